/*
 * Shows the founding form and keeps its create button in step with the player's gold and the typed
 * name. Initialize loads the choices and fills the labels once, Clear empties the texts for a new
 * start, and changes to the name end in ShowButton.
 */
#include "ui/social/group/CreateGroupPresenter.h"

#include "data/config/BaseConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "proto/group.pb.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

std::int32_t CreateGroupPresenter::Cost() {
    return BaseConfigManager::Instance()->GetOption("create_group_golds", 0);
}

void CreateGroupPresenter::Initialize() {
    // Has to come first: CupsRequired below indexes cupsList with at, which throws while the list
    // is empty.
    LoadCups();
    ShowType(Pb::FreeAccession);
    ShowCups(CupsRequired());
    costText->SetText(std::to_string(Cost()));
}

void CreateGroupPresenter::Clear(std::int32_t badgeId) {
    OnClearNameClick();
    OnClearDesClick();
    clearDesObj->SetActive(false);
    ShowBadge(badgeId);
}

void CreateGroupPresenter::ShowBadge(std::int32_t badgeId) {
    slectBadgeId = badgeId;
    groupIconImg->SetSprite(ClientUtil::GetGroupBadgeIcon(badgeId));
    groupIconImg->SetNativeSize();
}

void CreateGroupPresenter::ShowButton() {
    const bool isRich = PlayerData::Instance().ItemEntities->GetItemCount(ItemId::Golds) >= Cost();
    // With a cost of 1000, a player with 999 gold sees grey whatever the name; with 1000 it takes
    // a name as well.
    ClientExtensions::ChangeImageGray(btnImg, !isRich || Name().empty());
}

void CreateGroupPresenter::OnNameEndEdit() {
    clearNameObj->SetActive(!Name().empty());
    ShowButton();
}

void CreateGroupPresenter::OnClearNameClick() {
    GroupFormPresenter::OnClearNameClick();
    OnNameEndEdit();
}

} // namespace Client::UI::ArmyGroup
