/*
 * Declares the panel for a new crew member and the state that outlives one call. The effects stay
 * in their fields once made, and the item is remembered because they are coloured only after a
 * delay.
 */
#pragma once

#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

class ChestNewCrewPresenter : public ChestCardPresenter {
public:
    void SetNewCrew(const ItemPrototype& item);
    void CloseEffect();

private:
    void PlayCrewAni();
    // Takes the effect by reference so that one made here is stored in the caller's field.
    void PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name,
                    const Engine::Ref<Engine::Object>& parent) const;

    Engine::Ref<Engine::Text> infoCrewName;
    Engine::Ref<Engine::Image> infoCrewIcon, infocrewType, infoCrewMatQuality;
    Engine::Ref<Engine::Object> crewMatEffect;
    Engine::Ref<Engine::Object> objShare;
    Engine::Ref<Engine::Object> effectNewCrewBgParent, effectNewCrewBaoParent;
    std::string effectNewCrewBgName, effectNewCrewBaoName;
    Engine::Ref<ParticleFX> effectNewCrewBg, effectNewCrewBao; // a glow and a burst in the quality's colour
    // OfQuality picks from this list by the crew member's quality, so the order of the sprites
    // matters.
    std::vector<Ptr<Engine::Sprite>> bgSprite;                 // white first

    // The small card, shared with crew files.
    Engine::Ref<Engine::Object> crewItem;
    Engine::Ref<Engine::Image> itemCrewIcon, itemCrewQuality;
    Engine::Ref<Engine::Object> unlockCrewItem;
    Engine::Ref<Engine::Text> itemCrewName;
    Engine::Ref<Engine::Object> objItemAdd;

    // Null until SetNewCrew has found a crew member; PlayEffect reads it without a check.
    Ptr<ItemPrototype> myItemProto; // the crew member who is shown
};

} // namespace Client::UI::BattleBox
