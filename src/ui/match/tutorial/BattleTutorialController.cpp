/*
 * Runs the training from the opening camera ride to the return to the main scene. OnCreate hides
 * the battle's screen and the computer tanks, and Open asks for a name or offers the start.
 * StartTutorial sets the first step, after which OnFrame checks the current step and moves on by
 * number once it is finished. EndTutorial, reached by finishing or by a button, reports the end
 * repeatedly while the scene change waits. isOver is shared by these paths, so that only one of
 * them leaves the battle.
 */
#include "ui/match/tutorial/BattleTutorialController.h"

#include <array>

#include "battle/cameras/CameraManager.h"
#include "battle/channel/VLManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/TimerManager.h"
#include "program/GameManager.h"
#include "program/bridges/TrackEventManager.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/voice/BattleVoiceManager.h"

using Client::UI::Battle::BattleVoiceManager;
using Client::UI::Battle::BattleVoiceType;

namespace Client::UI::Tutorial {

namespace {

constexpr std::int64_t kOpeningTime = 5000; // ms, while the camera comes down to the tank
constexpr float kCameraSlider = 0.75f;
constexpr float kTellInterval = 2; // s

struct Dialogue {
    const char* key;
    std::int32_t crew; // who speaks
};
// Indexed by the step's number, so the order has to follow BattleTutorialStep. A step with a
// number of 15 or more makes at() in ShowDialogue throw.
constexpr std::array<Dialogue, 15> kDialogues{{{"L536-Tutorial", 72101},
                                               {"L537-Tutorial", 72101},
                                               {"L538-Tutorial", 70101},
                                               {"L539-Tutorial", 71101},
                                               {"L540-Tutorial", 70101},
                                               {"L541-Tutorial", 71101},
                                               {"L669-Tutorial", 72101},
                                               {"L663-Tutorial", 70101},
                                               {"L664-Tutorial", 71101},
                                               {"", 71101},
                                               {"L542-Tutorial", 73101},
                                               {"L543-Tutorial", 73101},
                                               {"L665-Tutorial", 73101},
                                               {"", 72101},
                                               {"", 72101}}};

// Without a voice manager the line is simply not spoken.
void Say(BattleVoiceType line) {
    if (const auto& voice = BattleVoiceManager::Instance) voice->PlayBattleVoice(line);
}

bool HasFinished(ClientNewbieStep step) {
    return PlayerData::Instance().HasFinishNewbieStep(static_cast<std::int32_t>(step));
}

} // namespace

// --- its life

void BattleTutorialController::OnCreate() {
    PanelController::OnCreate();
    gameSceneController = GetObject()->Root()->GetInChildren<UI::Battle::GameSceneController>(true);
    nickName = MakePtr<Newbie::NickNameRequest>([this](const std::string& name) { ShowName(name); });
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OnPlayerUseWeaponSkill", &BattleTutorialController::OnPlayerUseWeaponSkill);
    center.AddObserver(this, "PickUpNameSuccess", &BattleTutorialController::PickUpNameSuccess);
    center.AddObserver(this, "OnPlayerFire", &BattleTutorialController::OnPlayerFire);

    // The battle has to exist before this panel is created, since the tanks are fetched here once
    // and kept.
    const BattleManager& battle = *BattleManager::Instance;
    playerTank = battle.PlayerGameTank();
    firstAITank = battle.GetTank(Constants::FirstAIPlayerId);
    secondAITank = battle.GetTank(Constants::SecondAIPlayerId);
    thirdAITank = battle.GetTank(Constants::ThirdAIPlayerId);
    forthAITank = battle.GetTank(Constants::ForthAIPlayerId);
    for (const GameTankRef& tank : {firstAITank, secondAITank, thirdAITank, forthAITank}) {
        ShowHud(tank, false);
        Show(tank, false);
    }
    if (gameSceneController) gameSceneController->HideGameSceneUI();
    if (const auto& canvas = HUDCanvas::root) canvas->GetObject()->SetActive(false);
    // Nothing can be pressed to start before this delay is over; StartTutorial brings the battle's
    // screen back.
    TimerManager::Instance().AddDelay(this, kOpeningTime, [this] { Open(); });
}

void BattleTutorialController::OnDestroy() {
    PanelController::OnDestroy();
    // A panel that goes in the middle of the course still has to leave the battle. Once isOver is
    // set, EndTutorial has already sent the packet or CheckChannelEnd has closed the connection.
    if (!isOver && BattleManager::Instance) BattleManager::SendCustomPacket(VolleyPacket::Packet::Exit);
}

void BattleTutorialController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = BattleTutorialController;
    // Jumping over takes the same way as the regular end, so it also reports the newbie step as
    // done.
    static const Commands<Self> commands{{"DialogueEnd", &Self::DialogueEnd},
                                         {"pickUpName", &Self::PickUpName},
                                         {"start", &Self::StartTutorial},
                                         {"end", &Self::EndTutorial},
                                         {"jump", &Self::EndTutorial}};
    commands.Run(*this, command, args);
}

// --- before the first step

void BattleTutorialController::Open() {
    // Both branches lead to the same start button; without a name, PickUpNameSuccess shows it
    // later.
    if (HasFinished(ClientNewbieStep::PickNickName)) {
        // The training was assigned before the player had chosen his name.
        ShowName(PlayerData::Instance().Info()->name());
        Presenter().SetStartGoVisible(true);
        Presenter().ShowJumpOverButton(true);
        Say(BattleVoiceType::BattleGuideStart);
    } else {
        Presenter().SetPickUpNameVisible(true);
        Say(BattleVoiceType::BattleGuidePickUpName);
    }
    CameraManager::Instance->ChangeCameraDistance(kCameraSlider);
}

// Writes the name into the battle's own record before posting, so that an observer who reads the
// record finds the new name. Without a battle nothing is posted either.
void BattleTutorialController::ShowName(const std::string& name) {
    if (!BattleManager::Instance) return;
    if (const Ptr<BattlePlayer> own = BattleManager::Instance->GetPlayerData(PlayerData::OwnId()))
        own->Info->set_name(name);
    NotificationCenter::DefaultCenter().PostNotification("OnBattlePlayerNameChagned", name);
}

void BattleTutorialController::PickUpNameSuccess() {
    Presenter().SetPickUpNameVisible(false);
    Presenter().SetStartGoVisible(true);
    Presenter().ShowJumpOverButton(true);
    Say(BattleVoiceType::BattleGuideStart);
    if (const auto channels = ChannelManager::Instance()) channels->SetInfo("createRole");
}

void BattleTutorialController::StartTutorial() {
    Presenter().SetStartGoVisible(false);
    if (gameSceneController) gameSceneController->ShowGameSceneUI();
    Presenter().HideMiniMapAndButtons();
    ShowHud(firstAITank, false);
    ShowHud(secondAITank, false);
    BattleManager::Instance->StopAI = true;
    SteadyGun(playerTank);
    // From here on OnFrame runs the checks; while the step was None it returned early. BeginStep
    // reads the step, so it has to be set first.
    step = BattleTutorialStep::GoForward;
    BeginStep();
}

// --- the course

void BattleTutorialController::OnFrame() {
    // isOver is tested first, so an ended channel is torn down only once.
    if (isOver || CheckChannelEnd()) return;
    if (step == BattleTutorialStep::None || step == BattleTutorialStep::Finished) return;
    (this->*HandlersOf(step).check)();
    // FinishStep only raises this flag. The step changes here, at most once a frame and after its
    // check has returned.
    if (!stepFinished) return;
    // Needs step numbers without gaps, in the order of the course, with Finished right after the
    // last step.
    step = static_cast<BattleTutorialStep>(static_cast<std::int32_t>(step) + 1);
    if (step == BattleTutorialStep::Finished)
        FinishTutorial();
    else
        BeginStep();
}

// The training goes on without an assigned game, and also while its end is equal to or later than
// the server's time. Past that end it closes the connection and loads another scene, without
// reporting the training as done.
bool BattleTutorialController::CheckChannelEnd() {
    const Ptr<Pb::GameGo>& assigned = PlayerData::Instance().GameGo;
    if (!assigned || assigned->channel().schedule().end_at() >= OnlineManager::ServerNowTimestamp())
        return false;
    Engine::EngineLog::Error("[Tank] channel is end !");
    // Set before the connection is closed, so that OnDestroy doesn't try to send the exit packet
    // afterwards.
    isOver = true;
    VLManager::Disconnect();
    VLManager::StopUDP();
    BattleManager::Instance->ReleaseBehaviorTree();
    GetWorld().GetScenes().Load("Loading");
    return true;
}

void BattleTutorialController::BeginStep() {
    // Cleared before the begin handler runs: a handler that finishes its step at once would
    // otherwise have its flag wiped.
    stepFinished = false;
    (this->*HandlersOf(step).begin)();
}

void BattleTutorialController::ShowDialogue(BattleTutorialStep of, std::function<void()> endAction) {
    const auto number = static_cast<std::int32_t>(of);
    const Dialogue& dialogue = kDialogues.at(static_cast<std::size_t>(number));
    // The presenter switches the tap sign off in this call, so ShowTapSign has to come after it.
    Presenter().ShowDialogue(Engine::Phrases::Get(dialogue.key),
                             *ConfigManager::Instance()->GetCrew(dialogue.crew));
    // Stored even when empty, so that a new dialogue drops the action left by the one before.
    dialogueEndAction = std::move(endAction);
    Presenter().ShowTapSign(dialogueEndAction != nullptr);
    // The guide voices have to be numbered like the steps: step 3 speaks BattleGuide0 + 3.
    Say(static_cast<BattleVoiceType>(static_cast<std::int32_t>(BattleVoiceType::BattleGuide0) + number));
}

void BattleTutorialController::DialogueEnd() {
    // Before the first step a tap must not remove the text that asks for a name or for the start.
    if (step == BattleTutorialStep::None) return;
    Presenter().HideDialogue();
    // The action is taken out before it runs. It may open another dialogue with an action of its
    // own, which clearing afterwards would erase.
    if (const auto action = std::exchange(dialogueEndAction, nullptr)) action();
}

void BattleTutorialController::Later(const char* name, float seconds, std::function<void()> action) {
    // Remembers the step at the time of the call. An action planned in step 5 that falls due in
    // step 6 is dropped, so it can't disturb the later step.
    CallLater(name, seconds, [this, begun = step, action = std::move(action)] {
        if (step == begun && !isOver) action();
    });
}

// --- the end

void BattleTutorialController::FinishTutorial() {
    Presenter().ShowSettingUI(false);
    Presenter().HideNotReachableParent();
    if (gameSceneController) gameSceneController->HideGameSceneUI();
    EndTutorial();
}

void BattleTutorialController::EndTutorial() {
    Presenter().SetEndGoVisible(false);
    Presenter().ShowJumpOverButton(false);
    // The buttons above are hidden on every call, but the end is reported only once, even if the
    // player presses twice.
    if (isOver) return;
    isOver = true;
    // Asked before TellEnd, which reports this very step; players who have it already are not
    // counted again.
    if (!HasFinished(ClientNewbieStep::NewbieBattleEnd))
        TrackEventManager::Instance().RecordAppsflyerTrackEvent("战斗教程结束", "", "NewbieBattleEnd");
    TellEnd();
    CallRepeatedly("TellEnd", kTellInterval, kTellInterval, [this] { TellEnd(); });
    GameManager::Instance()->TransferLoadMainScene(); // waits until both services know of it
}

// Runs at once and then every two seconds. Each half asks again whether it is still needed: the
// step until the player's data has it, the packet until the player is out of the battle. A lost
// message is thus made good by a later call.
void BattleTutorialController::TellEnd() {
    if (!HasFinished(ClientNewbieStep::NewbieBattleEnd))
        ServiceUtil::DoNewbieStep(static_cast<std::int32_t>(ClientNewbieStep::NewbieBattleEnd));
    if (GameManager::IsInBattle()) BattleManager::SendCustomPacket(VolleyPacket::Packet::Exit);
}

} // namespace Client::UI::Tutorial
