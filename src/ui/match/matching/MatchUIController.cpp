#include "ui/match/matching/MatchUIController.h"

#include <algorithm>
#include <utility>

#include "data/inventory/ItemEntityData.h"
#include "data/records/items/ItemIds.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Layers.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/GameSoundManager.h"
#include "program/GameManager.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/matching/TeamTankModel.h"

using Engine::Ref;

namespace Client::UI::Match {

namespace {

// What the hall's camera sees; the last layer has the effects of the tank on its stage.
constexpr Engine::LayerMask kHallLayers =
    Engine::Layers::Mask({"Tank", "PlayerTank", "Default", "Trees", "Terrain", "TransparentFX"});
constexpr float kProbePause = 10; // s
constexpr std::int32_t kPlaces = 3;
constexpr std::int32_t kMiddle = 1;

void SetSceneLayers(Engine::LayerMask layers) {
    if (const Ref<Engine::Camera> camera = Engine::Camera::Main()) camera->layerMask = layers;
}

} // namespace

// Observes events from the beginning: a full team may be assigned to a battle before the panel's first frame.
void MatchUIController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "MatchSuccess", &MatchUIController::MatchSuccess);
    for (const char* const change : {"QueueRefused", "TeamStateChange"})
        events.AddObserver(this, change, &MatchUIController::LeaveUnlessQueued);
    events.AddObserver(this, "UpdateMatchStatistics", NotificatonHandlerN([this](NotificationArgs& args) {
                           UpdateMatchStatistics(args.at(0).Or(Ptr<Pb::BattleMatchStatistics>()));
                       }));
}

void MatchUIController::Initialize() {
    if (TeamTankModel::Instance) TeamTankModel::Instance->SetCameraStack();
}

void MatchUIController::UpdateMatchStatistics(const Ptr<Pb::BattleMatchStatistics>&) {}

void MatchUIController::OnEnable() {
    GameSoundManager::Instance().SwitchBGM("Match", 4);
    if (TeamTankModel::Instance) TeamTankModel::Instance->ShowCamera(true);
    Presenter().ShowBackdrop(!TeamTankModel::Instance);
    SetSceneLayers(0);
}

void MatchUIController::OnDisable() {
    if (TeamTankModel::Instance) {
        TeamTankModel::Instance->ShowCamera(false);
        TeamTankModel::Instance->DestroyAllTankPlane();
    }
    SetSceneLayers(kHallLayers);
    isCanClick = true;
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    menus.OverrideBackAction = nullptr;
    menus.OverrideBackToMainAction = nullptr;
}

// "Home" leads back here from a menu that was opened over the queue: the waiting time goes on.
void MatchUIController::Show() {
    const MainUIMenuManager& menus = MainUIMenuManager::Instance();
    goesOn = &menus.CurrentMenu() != &MenuType::MatchUI && !menus.CheckUIActive(MenuType::MatchUI) &&
             menus.IsActiveOrBehind(MenuType::MatchUI);
    MenuBaseController::Show();
}

void MatchUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    CancelCalls("ProbeConnection");
    Presenter().BeginWaiting(!args.empty() ? args[0].As<std::int64_t>()
                             : goesOn      ? Presenter().Since()
                                           : OnlineManager::ServerNowTimestamp());
    isCanClick = true;
    SetBackActions();
    CallRepeatedly("ProbeConnection", kProbePause, kProbePause, [this] { ProbeConnection(); });
    CreateMatchIcon();
    // Beginners have to stay in the queue, so they get no top bar.
    if (PlayerData::Instance().ItemEntities->GetItemCount(ItemId::HuntNewbieBattleCount) <= 2)
        NotificationCenter::DefaultCenter().PostNotification("CloseTop");
}

std::optional<Arguments> MatchUIController::WayBack() const { return Arguments{presenter->Since()}; }

// Without a connection the call to the battle would get lost, even while the player reads his mail.
void MatchUIController::ProbeConnection() {
    if (MainUIMenuManager::Instance().IsActiveOrBehind(MenuType::MatchUI))
        ServiceUtil::ProbeConnection();
    else
        CancelCalls("ProbeConnection");
}

// --- who waits

void MatchUIController::CreateMatchIcon() {
    if (TeamTankModel::Instance) TeamTankModel::Instance->DestroyAllTankPlane();
    if (Own::IsInTeam())
        CreateTeamMatchIcon();
    else
        CreateOwnMatchIcon();
}

Ref<MatchTeamIconController> MatchUIController::GetMatchIcon(std::size_t index) {
    while (matchIconList.size() <= index)
        matchIconList.push_back(ClientUtil::Create("UI/Match/MatchTeamIcon", Presenter().IconParent())
                                    ->Get<MatchTeamIconController>());
    matchIconList[index]->GetObject()->SetActive(true);
    return matchIconList[index];
}

MatchUIController::Members MatchUIController::SortTeamMember(Members members) {
    const auto own =
        std::ranges::find_if(members, [](const auto& member) { return member->id() == PlayerData::OwnId(); });
    if (members.size() < 2 || own == members.end()) return members;
    if (own == members.begin())
        std::iter_swap(own, own + kMiddle);
    else
        std::rotate(members.begin() + kMiddle, own, own + 1);
    return members;
}

void MatchUIController::CreateTeamMatchIcon() {
    TeamData& team = Own::Team();
    team.ResetMemberState();
    const Members members = SortTeamMember(team.teamMembers());
    for (std::size_t i = 0; i < std::max<std::size_t>(members.size(), kPlaces); ++i) {
        if (i >= members.size()) {
            GetMatchIcon(i)->ShowNobody();
            continue;
        }
        const Pb::PbTeamMember& member = *members[i];
        const bool isSelf = member.id() == PlayerData::OwnId();
        Place(i,
              isSelf ? Self()
                     : MatchedPlayer{.id = member.id(),
                                     .name = member.name(),
                                     .avatar = member.avatar(),
                                     .tank = member.tank()},
              static_cast<std::int32_t>(i));
    }
    for (std::size_t i = std::max<std::size_t>(members.size(), kPlaces); i < matchIconList.size(); ++i)
        matchIconList[i]->GetObject()->SetActive(false);
}

void MatchUIController::CreateOwnMatchIcon() {
    if (!PlayerData::Instance().CurrentTankEntity()) return;
    if (TeamTankModel::Instance) TeamTankModel::Instance->TurnPlane(kMiddle, 45);
    Place(0, Self(), kMiddle);
    for (std::size_t i = 1; i < matchIconList.size(); ++i)
        matchIconList[i]->GetObject()->SetActive(false);
}

// The team's record of the player is from when he joined it, so his present data is shown.
MatchedPlayer MatchUIController::Self() {
    const PlayerData& player = PlayerData::Instance();
    MatchedPlayer self{
        .id = PlayerData::OwnId(), .name = player.Info()->name(), .avatar = player.Info()->avatar()};
    if (const Ptr<TankEntity> tank = player.CurrentTankEntity()) {
        self.tank.set_tank_id(tank->PrototypeId());
        self.tank.set_level(tank->Level());
        self.tank.set_cups(tank->Cups());
        self.tank.set_decoration(tank->Decoration());
    }
    return self;
}

void MatchUIController::Place(std::size_t card, const MatchedPlayer& player, std::int32_t stand) {
    GetMatchIcon(card)->ShowPlayer(player, stand);
    const Pb::PbEquipedTank& tank = player.tank;
    if (TeamTankModel::Instance)
        TeamTankModel::Instance->CreateTank(tank.tank_id(), tank.level(), stand, tank.decoration());
}

// --- out of the queue

void MatchUIController::SetBackActions() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    menus.OverrideBackAction = [this] { OnBackClick(); };
    menus.OverrideBackToMainAction = [this] { OnBackClick(); };
}

void MatchUIController::OnBackClick() {
    if (!isCanClick) {
        // The running action is cleared afterwards. It is set again, as the next way back must not lead out
        // of here.
        CallLater("SetBackActions", 0, [this] { SetBackActions(); });
        return;
    }
    ConfirmPanelController::ShowWithoutTitle(
        Engine::Phrases::Get("L16-Content"), "L229-Exit",
        [self = Ref<MatchUIController>(this)] {
            if (self && self->isCanClick) self->Leave();
        },
        [self = Ref<MatchUIController>(this)] {
            if (self && self->GetObject()->IsActive()) self->SetBackActions();
        });
}

void MatchUIController::Leave() {
    PlayerData::Instance().TeamData->isQueued = false; // the hall may open before the answer comes
    if (Own::IsInTeam())
        ServiceUtil::TeamDequeue();
    else
        ServiceUtil::Dequeue();
    BackToHall();
}

// The queue has refused the player, he has joined a team, or lost the one that he waited with. Beginners have
// no way to go back by themselves.
void MatchUIController::LeaveUnlessQueued() {
    if (GetObject()->IsActive() && isCanClick && !Own::Team().isQueued) BackToHall();
}

void MatchUIController::BackToHall() {
    ConfirmPanelController::CloseConfirmPanel(); // it may still ask him whether to leave
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    menus.OverrideBackAction = nullptr;
    menus.OverrideBackToMainAction = nullptr;
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
}

// --- into the battle

void MatchUIController::MatchSuccess() {
    if (!std::exchange(isCanClick, false)) return; // the event came twice
    ConfirmPanelController::CloseConfirmPanel();   // he can't leave any more
    SetBackActions();
    Presenter().ShowSuccess();
    Engine::Tweens::Later(
        Ref<MatchUIController>(this), 2, [] { GameManager::Instance()->EnterBattle(); }, true);
}

} // namespace Client::UI::Match
