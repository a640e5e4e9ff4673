#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "data/records/items/ItemKinds.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/player/profile/AvatarIconController.h"
#include "ui/player/profile/AvatarUIPresenter.h"

namespace Client::UI::GrowthRoad {

// Here the player chooses the picture that others see of him.
class AvatarUIController : public PanelController<AvatarUIPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    using Avatars = std::vector<Ptr<AvatarPrototype>>;

    Avatars GetAvatarPrototypeByType(AvatarType type) const;
    Avatars SortAvatarProto(Avatars avatars);
    void CreateAvatarTypeBtn();
    void CreateAvatarIcon(AvatarType type);
    void OnIconRefresh(const Engine::Ref<QRVListView::IUListItemView>& item, const Value& data);
    void OnAvatarClick(const Ptr<AvatarPrototype>& avatar, const Engine::Ref<AvatarIconController>& icon);
    void ShowSelected();

    void Use();
    void GetAward();
    void ChangeType(AvatarType type);
    void ChangeAvatarSuccess();

    AvatarType curAvatarType = AvatarType::None; // the type that the list shows; None for all
    Ptr<AvatarPrototype> selectAvatarProt;       // the selected avatar; none when that in use is unknown
    Engine::Ref<AvatarIconController> selectAvatarIcon;   // its cell, once it was seen
    std::unordered_map<std::int32_t, bool> avatarOpenDic; // by id: whether he may use it
    std::int32_t requested = 0;                           // the avatar that the server was asked for
    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::GrowthRoad
