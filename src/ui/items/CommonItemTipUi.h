#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "data/records/shops/Good.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "rules/records/Skill.h"

namespace Client::UI::Common {

class CommonItemTipController;

// Shows the item tip beside a tapped icon. Positions are those of icons in the world; the tip stands
// "offsetY" canvas units higher, or lower where the screen ends. Asked again for the same position it hides,
// and so it does at a tap anywhere else.
class CommonItemTipUi {
public:
    static void ShowCommonItemTip(const Ptr<ItemPrototype>& item, const Engine::Vector3& position,
                                  float offsetY);
    static void ShowCommonItemTip(std::int32_t itemId, const Engine::Vector3& position, float offsetY);
    static void ShowGoodsItemTip(const Ptr<Good>& good, const Engine::Vector3& position, float offsetY);
    static void ShowSkillTip(const Ptr<Skill>& skill, const Engine::Vector3& position, float offsetY);
    static void ShowSkillProtoTip(const Ptr<SkillPrototype>& skill, const Engine::Vector3& position,
                                  float offsetY);
    static void CloseTip();
    // The next tip at the same position opens again.
    static void RevertRecordPos();

    static Engine::Ref<CommonItemTipController> Create();

private:
    static CommonItemTipController& Tip(); // made at first use and anew in each scene

    static Engine::Ref<CommonItemTipController> tip;
};

} // namespace Client::UI::Common
