/*
 * Runs the avatar menu: type buttons filter a sorted list of cells, a click on a cell selects its
 * avatar, and the details follow the selection. A refresh starts from the avatar in use, then
 * builds buttons, list and details in turn. The selection lives in selectAvatarProt and not in the
 * cells, which are filled through a callback. Putting on an avatar takes two steps: a request to
 * the server, and a change of the session's data once the success notification arrives.
 */
#include "ui/player/profile/AvatarUIController.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::GrowthRoad {

void AvatarUIController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ChangeAvatarSuccess",
                                                    &AvatarUIController::ChangeAvatarSuccess);
}

void AvatarUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    // Set before the list is built, since the cells compare their avatar with it to decide on the
    // frame.
    selectAvatarProt = ConfigManager::Instance()->GetAvatar(PlayerData::Instance().Info()->avatar());
    selectAvatarIcon = nullptr;
    CreateAvatarTypeBtn();
    CreateAvatarIcon(AvatarType::None);
    ShowSelected();
}

// --- the types

AvatarUIController::Avatars AvatarUIController::GetAvatarPrototypeByType(AvatarType type) const {
    Avatars found;
    for (const Ptr<AvatarPrototype>& avatar : ConfigManager::Instance()->ItemConfigMgr->HeadPortrait)
        if (avatar->CanPreview() && (type == AvatarType::None || avatar->Type == type))
            found.push_back(avatar);
    return found;
}

void AvatarUIController::CreateAvatarTypeBtn() {
    Presenter().ClearTypes();
    for (const AvatarType type :
         {AvatarType::None, AvatarType::Basic, AvatarType::Special, AvatarType::Achievement}) {
        const Avatars avatars = GetAvatarPrototypeByType(type);
        // A type without any avatar that can be previewed gets no button.
        if (avatars.empty()) continue;
        Presenter().AddType(type, std::ranges::count_if(avatars, &ClientUtil::CheckAvatarIsOpen),
                            std::ssize(avatars));
    }
    Presenter().SetBtnsSelect(AvatarType::None);
}

void AvatarUIController::ChangeType(AvatarType type) {
    // Picking the type already shown keeps the list as it is, without a new sort.
    if (type != curAvatarType) CreateAvatarIcon(type);
}

// --- the list

void AvatarUIController::CreateAvatarIcon(AvatarType type) {
    curAvatarType = type;
    listView->SetData(QRVListView::MakeListData(SortAvatarProto(GetAvatarPrototypeByType(type))),
                      [this](const Ref<QRVListView::IUListItemView>& item, const Value& data) {
                          OnIconRefresh(item, data);
                      });
}

// The avatars that the player may use come first.
AvatarUIController::Avatars AvatarUIController::SortAvatarProto(Avatars avatars) {
    // Holds the ids of the sorted list only; it is filled before SetData gets that list, so
    // OnIconRefresh finds an entry for each of its avatars.
    avatarOpenDic.clear();
    for (const Ptr<AvatarPrototype>& avatar : avatars)
        avatarOpenDic[avatar->Id] = ClientUtil::CheckAvatarIsOpen(avatar);
    std::ranges::stable_sort(avatars, {}, [this](const Ptr<AvatarPrototype>& avatar) {
        // False sorts before true, so an unlocked avatar with Order 7, (false, 7), comes before a
        // locked one with Order 2, (true, 2).
        return std::pair(!avatarOpenDic[avatar->Id], avatar->Order);
    });
    return avatars;
}

void AvatarUIController::OnIconRefresh(const Ref<QRVListView::IUListItemView>& item, const Value& data) {
    const auto& avatar = data.As<Ptr<AvatarPrototype>>();
    const Ref<AvatarIconController> icon = item.As<AvatarIconController>();
    const std::int32_t selected = selectAvatarProt ? selectAvatarProt->Id : 0;
    // When the selected avatar's cell is filled, it is remembered so that a later click elsewhere
    // can hide its frame.
    if (selected == avatar->Id) selectAvatarIcon = icon;
    icon->SetAvatarData(avatar, avatarOpenDic[avatar->Id], selected,
                        [this](const Ptr<AvatarPrototype>& clicked, const Ref<AvatarIconController>& from) {
                            OnAvatarClick(clicked, from);
                        });
}

void AvatarUIController::OnAvatarClick(const Ptr<AvatarPrototype>& avatar,
                                       const Ref<AvatarIconController>& icon) {
    if (selectAvatarProt && avatar->Id == selectAvatarProt->Id) return;
    // The frame of the clicked cell is left to the cell itself, which shows it after this callback
    // returns.
    if (selectAvatarIcon && selectAvatarIcon != icon) selectAvatarIcon->HideIconSelectFrame();
    selectAvatarProt = avatar;
    selectAvatarIcon = icon;
    ShowSelected();
}

void AvatarUIController::ShowSelected() {
    if (selectAvatarProt)
        Presenter().FlushSelectHeadData(*selectAvatarProt, ClientUtil::CheckAvatarIsOpen(selectAvatarProt));
}

// --- what can be done with it

void AvatarUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = AvatarUIController;
    static const Commands<Self> commands{
        {"use", &Self::Use}, {"getaward", &Self::GetAward}, {"avatarType", &Self::ChangeType}};
    commands.Run(*this, command, args);
}

void AvatarUIController::Use() {
    if (!selectAvatarProt || selectAvatarProt->Id == PlayerData::Instance().Info()->avatar()) return;
    // Kept apart from the selection, which can move on before the answer: asking for 12 and then
    // selecting 15 still ends with 12 in use.
    requested = selectAvatarProt->Id;
    ServiceUtil::ChangePlayerAvatar(requested);
}

void AvatarUIController::GetAward() {
    if (selectAvatarProt)
        ClientUtil::ChangeToOriginTypeUI(selectAvatarProt->Origin, selectAvatarProt->OriginValue);
}

void AvatarUIController::ChangeAvatarSuccess() {
    // By the time of the answer another avatar may be selected, and another menu open.
    if (requested == 0) return;
    // The exchange clears the request, so a further notification without a new request stops at
    // the check above.
    PlayerData::Instance().Data->mutable_info()->set_avatar(std::exchange(requested, 0));
    if (MainUIMenuManager::Instance().CheckUIActive(MenuType::AvatarUI)) MainUIMenuManager::Instance().Back();
}

} // namespace Client::UI::GrowthRoad
