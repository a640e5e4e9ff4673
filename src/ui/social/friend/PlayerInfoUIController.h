#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"
#include "proto/profile.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/friend/PlayerInfoUIPresenter.h"
#include "ui/tanks/TankCardItemController.h"

namespace Client::UI::Friend {

// What everybody may know of a player.
class PlayerInfoUIController : public PanelController<PlayerInfoUIPresenter, MenuBaseController> {
public:
    enum class PlayerInfoUIType : std::int32_t { None = 0, Tank = 1, Member = 2 };

    void Refresh(Arguments& args) override; // Ptr<Pb::PlayerProfile>, and the page if it isn't the first
    std::optional<Arguments> WayBack() const override { return Arguments{playerProfile, curUIType}; }
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void CreateScrollView(PlayerInfoUIType page); // unless it is shown already
    void CreateTanks();
    void CreateCrews();

    void OnTank() { CreateScrollView(PlayerInfoUIType::Tank); }
    void OnMember() { CreateScrollView(PlayerInfoUIType::Member); }
    void OnGroup();
    void OnShare();
    void OnChangeShareBegin() { Presenter().ShowShare(false); }
    void OnChangeShareEnd() { Presenter().ShowShare(true); }

    Ptr<Pb::PlayerProfile> playerProfile;
    // Only the tanks and crew members that the tables contain.
    std::vector<Ptr<Pb::PlayerProfile::Tank>> validTankList;
    std::vector<Ptr<Pb::PlayerProfile::Crew>> crewList;
    PlayerInfoUIType curUIType = PlayerInfoUIType::Tank;
    std::vector<Engine::Ref<Garage::TankCardItemController>> tankCardList; // kept for the next player
    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::Friend
