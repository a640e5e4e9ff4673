/*
 * Gives the interface one shared item tip through static methods. The Show methods resolve their
 * argument to a prototype or a good and reach the controller through Tip, which creates the panel
 * when there is none and keeps it in a static Ref. Position and offset pass through unchanged.
 */
#include "ui/items/CommonItemTipUi.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipController.h"

using Engine::Vector3;

namespace Client::UI::Common {

Engine::Ref<CommonItemTipController> CommonItemTipUi::tip;

Engine::Ref<CommonItemTipController> CommonItemTipUi::Create() {
    const Engine::Ref<Engine::Object> panel = ClientUtil::CreateUIPanel("UI/Confirm/CommonItemTip");
    return panel ? panel->Get<CommonItemTipController>() : nullptr;
}

CommonItemTipController& CommonItemTipUi::Tip() {
    // The Ref is empty before first use and again once its panel is destroyed, so the test covers
    // both cases.
    if (!tip) tip = Create();
    return *tip;
}

void CommonItemTipUi::ShowCommonItemTip(const Ptr<ItemPrototype>& item, const Vector3& position,
                                        float offsetY) {
    Tip().ShowItem(*item, position, offsetY);
}

void CommonItemTipUi::ShowCommonItemTip(std::int32_t itemId, const Vector3& position, float offsetY) {
    // The id must be one that the tables know, because the other overload dereferences the item.
    ShowCommonItemTip(ConfigManager::Instance()->GetItem(itemId), position, offsetY);
}

void CommonItemTipUi::ShowGoodsItemTip(const Ptr<Good>& good, const Vector3& position, float offsetY) {
    Tip().ShowGood(*good, position, offsetY);
}

void CommonItemTipUi::ShowSkillTip(const Ptr<Skill>& skill, const Vector3& position, float offsetY) {
    Tip().ShowSkill(*skill->Prototype, skill->Level, position, offsetY);
}

void CommonItemTipUi::ShowSkillProtoTip(const Ptr<SkillPrototype>& skill, const Vector3& position,
                                        float offsetY) {
    // A prototype has no level of its own, so the tip describes level 1.
    Tip().ShowSkill(*skill, 1, position, offsetY);
}

void CommonItemTipUi::CloseTip() { Tip().CloseTip(); }

void CommonItemTipUi::RevertRecordPos() {
    // Without a tip there is no recorded position to forget, so none is created for this.
    if (tip) tip->RevertRecordPos();
}

} // namespace Client::UI::Common
