/*
 * Turns notifications of the battle and commands of the presenter into steps of one flow.
 * GameStart runs the banner, whose end comes back as "animationComplete" and starts the battle. A
 * death leads to the respawn countdown, which a rebirth or a buyback ends; a player who watches
 * instead moves the camera from tank to tank. BattleEnd keeps the report in a static field, shows
 * the result for waitTime seconds and then goes on to the MVP screen or the end scene, depending
 * on the mode.
 */
#include "ui/battle/flow/BattleFlowController.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/Survival.h"
#include "data/records/items/ItemIds.h"
#include "engine/draw/Camera.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/mvp/MVPUIController.h"

using Engine::Ref;
using Engine::Tweens;

namespace Client::UI::Battle {

namespace {

void Post(std::string_view key) { NotificationCenter::DefaultCenter().PostNotification(key); }

// Without a voice manager the line is left out and the flow goes on.
void Announce(BattleVoiceType line) {
    if (const auto voice = BattleVoiceManager::Instance) voice->PlayBattleVoice(line);
}

} // namespace

std::string BattleFlowController::bossModeDes;
Ptr<Pb::PbBattleReport> BattleFlowController::reportNotify;
std::int32_t BattleFlowController::doublersThen = 0;

void BattleFlowController::OnCreate() {
    PanelController::OnCreate();
    // The canvas stays hidden until GameStart, watching or the end of the battle shows it.
    Presenter().Show(false);
}

void BattleFlowController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "GameStart", &BattleFlowController::GameStart);
    center.AddObserver(this, "BattleEnd", &BattleFlowController::BattleEnd);
    center.AddObserver(this, "PlayerDead", &BattleFlowController::PlayerDead);
    center.AddObserver(this, "ShowWatchBattleUI", &BattleFlowController::ShowWatchBattleUI);
    center.AddObserver(this, "FlushAlivePlayer", &BattleFlowController::FlushAlivePlayer);
    center.AddObserver(this, "StromCircleActive", &BattleFlowController::StromCircleActive);
    center.AddObserver(this, "SetGameBlur", &BattleFlowController::SetGameBlur);
    center.AddObserver(this, "RecieveBuyBack", &BattleFlowController::RecieveBuyBack);
    center.AddObserver(this, "PlayerRebirth", &BattleFlowController::PlayerRebirth);
    center.AddObserver(this, "ShowBattleState", &BattleFlowController::ShowBattleState);
    // The report is static and would otherwise still be that of the battle before.
    reportNotify = nullptr;
    if (mvpCtrl) mvpCtrl->GetObject()->SetActive(false);
    Presenter().ShowCircle(false);
    bossModeDes = ClientUtil::GetBossModeTypeLocalization();
}

void BattleFlowController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleFlowController> commands{
        {"animationComplete", &BattleFlowController::AnimationComplete},
        {"showstage", &BattleFlowController::ShowStage},
        {"exit", &BattleFlowController::Exit},
        {"changewatch", &BattleFlowController::ChangeWatch},
        {"rebirth", &BattleFlowController::Rebirth},
    };
    commands.Run(*this, command, args);
}

// --- the begin

void BattleFlowController::GameStart(Arguments& args) {
    Presenter().Show(true);
    const auto& schedule = args.at(0).As<Ptr<Pb::ChannelSchedule>>();
    const ConfigManager& tables = *ConfigManager::Instance();
    const BattleModePrototype& mode = *BattleManager::Instance->BattlePrototype->ModePrototype;
    // The banner gets the seconds that are left until start_at. A player who joins after that
    // moment gets 0 or less, and the presenter then begins at once.
    Presenter().RunStartBanner(tables.GetLocalization(mode.I18NName), tables.GetLocalization(mode.I18NGoal),
                               ClientUtil::GetEndSecond(schedule->start_at()));
}

void BattleFlowController::AnimationComplete() {
    BattleManager::Instance->StartBattle();
    Post("ShowTankHUD");
}

void BattleFlowController::ShowStage() { Post("ShowTankStage"); }

// --- the player waits

void BattleFlowController::PlayerDead(Arguments& args) {
    Presenter().ShowRespawn(args.at(0).As<std::int64_t>());
}

void BattleFlowController::PlayerRebirth() { Presenter().EndRespawn(); }

// This only sends the request. The respawn panel stays until RecieveBuyBack or PlayerRebirth
// arrives, or its countdown ends.
void BattleFlowController::Rebirth() { BattleManager::SendCustomPacket(VolleyPacket::Packet::Buyback); }

void BattleFlowController::RecieveBuyBack() {
    Presenter().EndRespawn();
    // Switching the tank off and on restarts its controllers.
    if (const Ref<Tank::GameTank> own = BattleManager::Instance->PlayerGameTank()) {
        own->GetObject()->SetActive(false);
        own->GetObject()->SetActive(true);
    }
}

void BattleFlowController::ShowWatchBattleUI() {
    Presenter().Show(true);
    viewIndex = 0;
    allTankList = BattleManager::Instance->AllTanks();
    for (const Ref<Tank::GameTank>& tank : allTankList)
        if (tank && tank->Hud()) tank->IsLocked(true);
    const bool teams = BattleManager::Instance->GetModeId() == BattleModeId::Survival;
    // The button for allies depends on whether a living ally exists now; it isn't worked out again
    // when allies die later.
    Presenter().ShowWatch(
        ConfigManager::Instance()->GetLocalization(teams ? "L413-ResidueTeam" : "L95-ResidueTank"),
        std::ranges::any_of(allTankList,
                            [](const Ref<Tank::GameTank>& tank) { return CanWatch(tank, true); }));
}

// The own tank and destroyed tanks can't be watched. With onlyAllies the tank must also be in the
// player's alliance.
bool BattleFlowController::CanWatch(const Ref<Tank::GameTank>& tank, bool onlyAllies) {
    return tank && !tank->IsDestroyed() && !tank->IsPlayerTank &&
           (!onlyAllies || tank->Alliance() == BattleManager::Instance->PlayerAlliacne());
}

// Attaches the camera to the next tank that can be watched, going round the list from viewIndex.
// Each tank is looked at once at most, so the search ends even if none fits, and the camera then
// stays where it is. An empty list never reaches the modulo.
void BattleFlowController::ChangeWatch(bool onlyAllies) {
    allTankList = BattleManager::Instance->AllTanks();
    for (std::size_t looked = 0; looked < allTankList.size(); ++looked) {
        const Ref<Tank::GameTank> tank = allTankList[viewIndex % allTankList.size()];
        // viewIndex points behind the tank just looked at, so the next call goes on from there.
        // With 3 tanks it goes 0, 1, 2, 3, and 3 % 3 leads back to tank 0. The modulo also keeps
        // it in range when the new list is shorter.
        viewIndex = viewIndex % allTankList.size() + 1;
        if (!CanWatch(tank, onlyAllies)) continue;
        tank->CameraController()->AttachCamera();
        NotificationCenter::DefaultCenter().PostNotification("OnGameTankChanged", tank);
        return;
    }
}

void BattleFlowController::Exit() {
    // hasLeft is set before the request is sent and isn't cleared here, so each later
    // ShowBattleState repeats the request.
    hasLeft = true;
    BattleManager::SendCustomPacket(VolleyPacket::Packet::Exit);
    Presenter().Show(false);
}

// The server removes players who leave. If the player is still in the battle, his request was lost: it is
// sent again.
void BattleFlowController::ShowBattleState() {
    if (hasLeft) Exit();
}

void BattleFlowController::FlushAlivePlayer(Arguments& args) {
    Presenter().ShowTanksLeft(args.at(0).As<std::int32_t>());
}

// --- the end

void BattleFlowController::BattleEnd(Arguments& args) {
    // The static field keeps the report alive: own below refers into it, and EndWithMvp reads it
    // after the delay.
    reportNotify = args.at(0).As<Ptr<Pb::PbBattleReport>>();
    const auto& items = PlayerData::Instance().ItemEntities;
    doublersThen = items ? items->GetItemCount(ItemId::TokenDoublers) : 0;
    const Pb::PbPersonalBattleRecord& own = reportNotify->personal();
    const auto result = static_cast<Pb::BattleResult>(own.result());
    if (!BattleManager::Instance->GameStart)
        Presenter().Show(true); // a player who has just come back missed the start
    Presenter().StopRespawn();  // the end of the countdown would hide the result
    Presenter().SetGameobjectActive(BattleFlowPresenter::BattleFlowType::BattleEnd);

    const std::int32_t mode = BattleManager::Instance->GetModeId();
    // Survival modes show a rank instead of a result. Only the first place gets a voice line.
    if (IsSurvival(mode)) {
        if (own.rank() <= 1) Announce(BattleVoiceType::FirstPlace);
        Presenter().ShowRank(own.rank());
    } else {
        // Against the boss the result is shown without a voice line and without the MVP screen.
        if (mode != BattleModeId::Boss)
            Announce(result == Pb::Win    ? BattleVoiceType::Victory5v5
                     : result == Pb::Even ? BattleVoiceType::Draw5v5
                                          : BattleVoiceType::Failure5v5);
        Presenter().ShowResult(result);
        if (mode != BattleModeId::Boss) {
            Tweens::Later(this, waitTime, [this] { EndWithMvp(); }, true);
            // The MVP screen takes over from here. Without this return the timer below would also
            // run and enter the end scene.
            return;
        }
    }
    Tweens::Later(
        this, waitTime,
        [this] {
            Presenter().Show(false);
            GameManager::Instance()->EnterBattleEndScene();
        },
        true);
}

// Replaces the result with the MVP screen. mvpCtrl is created on the first call and used again
// later; Initialize hides it if it exists. If it can't be created, nothing follows.
void BattleFlowController::EndWithMvp() {
    Presenter().SetGameobjectActive(BattleFlowPresenter::BattleFlowType::None);
    if (!mvpCtrl) mvpCtrl = MVPUIController::ShowMVPUI();
    if (!mvpCtrl) return;
    mvpCtrl->GetObject()->SetActive(true);
    mvpCtrl->FlushMVPUI(reportNotify);
}

// --- what lies over the picture

void BattleFlowController::StromCircleActive(Arguments& args) {
    const bool on = args.at(0).As<bool>();
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // The effect is created once, below the main camera, and later only switched. Without a camera
    // the next notification tries again, while the presenter's circle is switched in either case.
    if (!circleEffectObj && camera)
        circleEffectObj = ClientUtil::Create("FX/SceneFX/CameraEffect", camera->GetObject());
    if (circleEffectObj) circleEffectObj->SetActive(on);
    Presenter().ShowCircle(on);
}

void BattleFlowController::SetGameBlur(Arguments& args) {
    // The first argument tells whether to show the blur, the second whether to stop it without a
    // fade.
    Presenter().SetBlur(args.at(0).As<bool>(), args.at(1).As<bool>());
}

} // namespace Client::UI::Battle
