/*
 * Draws one reward as an icon and reports clicks on it. A flush sets the widgets anew, so an icon
 * can be used again for another item, and keeps the item and the callback for the click that comes
 * later.
 */
#include "ui/season/activity/ActivityBaseIconController.h"

#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"

using Engine::Ref;

namespace Client::UI::Activity {

Ref<ActivityBaseIconController>
ActivityBaseIconController::CreateActivityBaseIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Activity/ActivityBaseIcon", parent)->Get<ActivityBaseIconController>();
}

void ActivityBaseIconController::FlushItemData(const Pb::PlayerItem& item, ActivityState activityState,
                                               ClickItem callback) {
    playerItem = item;
    clickFunc = std::move(callback);

    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const Ptr<Engine::Sprite> picture = ClientUtil::GetItemProtSprite(item.id());
    // An item without a prototype is drawn as an ordinary one, not as an avatar.
    const bool isAvatar = prototype && prototype->IsHeadPortrait();
    if (isAvatar)
        img->SetImageScale(picture, {144, 144});
    else
        img->SetImageScale(picture);
    // Set for other items too, or an icon that showed an avatar before would stay one unit off.
    img->GetObject()->SetLocalPosition({isAvatar ? 1 : 0, 0, 0});

    itemNumTxt->SetText(AmountText(item.value()));
    itemQualityImg->SetSprite(ClientUtil::GetItemQualitySprite(item.id()));
    lightImg->GetObject()->SetActive(activityState == ActivityState::CanGetAward);
    ShowMaterialChip(*chipImg, prototype.Get());
}

void ActivityBaseIconController::OnItemClick() {
    if (clickFunc) clickFunc(playerItem, GetObject()->Position());
}

} // namespace Client::UI::Activity
