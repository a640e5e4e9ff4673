/*
 * Reads the Effect text of several item kinds, each in a form of its own, into typed fields, and
 * tells which kinds are owned once.
 */
#include "data/records/items/ItemKinds.h"

#include "data/config/JsonReading.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Util.h"
#include "rules/SkillManager.h"

namespace Corvane::Ironvale::Common::Prototype {

bool IsOwnedOnce(const ItemPrototype& item) {
    return item.IsTank() || item.IsCrew() || item.IsDecoration() || item.IsBattleExpression() ||
           item.IsHeadPortrait() || item.IsHallScene() || item.IsSkillMaterial();
}

void SkillMaterialPrototype::InitialData() {
    // The list holds source type, source and skill id, in this order: [1, 20, 901] links skill
    // 901.
    const Json linked = ParseJsonList(Effect);
    Linked.SourceType = static_cast<LinkedSkill::Type>(JsonWhole(linked, 0));
    Linked.Source = JsonWhole(linked, 1);
    Linked.SkillId = JsonWhole(linked, 2);
}

Ptr<SkillPrototype> SkillMaterialPrototype::GetLinkedSkill() const {
    // Uses the id that InitialData has stored, so that must have run first.
    return SkillManager::GetSkillPrototype(Linked.SkillId);
}

void AvatarPrototype::InitialData() {
    // A text of "2" becomes the enumerator with value 2; the cast doesn't check that there is one.
    Type = Effect.empty() ? AvatarType::None : static_cast<AvatarType>(ParseInt(Effect));
}

void DropItemPrototype::InitialData() {
    const Json effect = ParseJson(Effect);
    if (!effect.is_object() || !effect.contains("buffs")) return;
    // Appends to Buffs without clearing it, so a second run would double the entries.
    for (const Json& buff : effect["buffs"])
        Buffs.push_back(Util::ToFloatList(buff));
}

} // namespace Corvane::Ironvale::Common::Prototype
