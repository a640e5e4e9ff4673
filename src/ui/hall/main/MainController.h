#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/battles/BattlePrototype.h"
#include "proto/chest.pb.h"
#include "proto/mode_slot.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/MenuType.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/main/MainPresenter.h"
#include "ui/hall/main/MainTopMenuController.h"

namespace Client::UI::MainScene {

// The panel of MenuType::Main, which comes and goes with the hall's scene: the way into battles and to every
// menu, and the place where gains are shown.
class MainController : public PanelController<MainPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    // --- what is shown (MainController.cpp)
    void FlushMainUI();
    void FlushAll();
    void ShowSteps();
    void ShowPlayerData();
    void ShowTank(bool alwaysRuns);
    void FollowTeam();
    void ShowBattleButton();
    void ShowGarageRedPoints();
    void ShowSocialRedPoint();
    void ShowActivityRedPoint();
    void ShowExpression();
    void ShowSeason();
    void ShowSeasonRedPoint();
    void DownSeasonTime();
    void ShowShopMark();
    void OnMailCount(NotificationArgs& args);
    void OnActivities();
    void OnItemsChanged(NotificationArgs& args);
    Engine::Routine ShowPopUps();
    void ShowPopUpWindow(); // the next one of those that wait since the login

    // --- buttons (MainCommands.cpp)
    void StartBattle();
    void SetReady();
    void OpenModes();
    void OpenModeInfo();
    void OpenGarage();
    void OpenCrew();
    void OpenTank();
    void OpenExpressions();
    void OpenSocial();
    void OpenFriends();
    void OpenNotices();
    void OpenSeason();
    void OpenGrowthRoad();
    void OpenRanks();
    void OpenShop();
    void OpenActivities();
    void OpenHalls();
    void OpenWebActivity();

    // --- the mode that is fought next (MainModeButton.cpp)
    static std::int32_t NextBattleId(); // the team's, or the player's own choice without a team
    void FlushModelBtnInfo();
    void FlushModelSelectUI();
    void SyncTeamMode(const BattlePrototype& battle);
    void ClaimRefreshReward(const Pb::PlayerModeSlot* slot);
    void ShowModeClock(std::int64_t now);
    void ModelSelectDownTime(std::int64_t next);

    // --- medals and chests (MainTokens.cpp)
    void ShowChests();
    void ShowStarTokens(float seconds);
    void ShowObtainableTokens();
    void TokenDownTime();
    void WriteRenewal();
    void OnBoxClick();
    void OnStarBoxClick();
    void OpenTokenBox(std::int32_t index);
    void OpenTokenBoxSuccess(NotificationArgs& args);
    Engine::Routine ShowGains(); // the gains of battles fly to their counters, one kind after the other
    void FlyStarTokens();
    void FlyCups();
    void CheckIsDelockGrowthRoadItem();

    Engine::Ref<MainTopMenuController> topCtrl;
    std::int32_t awardNum = 0;             // medals that were claimed and are still to be shown
    std::int32_t totalSecound = 0;         // seconds to the next new battles
    std::vector<std::int32_t> modeSlotIds; // the slots that get them
    std::int32_t tankId = 0;               // of the tank on the stage
    std::int32_t tokenSecound = 0;         // seconds to the next medals that can be won
    std::int32_t seasonDownTime = 0;       // seconds to the next season, for patches
    std::int32_t myIndexs = 0;             // of the chest that was opened last: 0 the star chest
    std::uint32_t shownActivities = 0;     // ActivityData::Changes() when it was last shown
    double enteredAt = 0;                  // when the player came into the hall, not back from another page
    bool showsGains = false;
};

} // namespace Client::UI::MainScene
