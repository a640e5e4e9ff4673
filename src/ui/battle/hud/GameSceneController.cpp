/*
 * Controls the main screen of a battle: minimap, controls, mode panel and own tank's state. It
 * stays hidden from its creation until StartBattle, and hides again when the player starts to
 * watch. GameStart comes with the schedule and chooses the panel of the mode. Two flags, isDead
 * and isSpoted, are kept apart so that the controls and the sign of a spotted tank can be restored
 * after a rebirth or a visit to the settings.
 */
#include "ui/battle/hud/GameSceneController.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/core/Format.h"
#include "foundation/effects/GameSoundManager.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/own/PlayerInfoController.h"
#include "ui/battle/panels/BattleFieldController.h"
#include "ui/battle/panels/PlayerBattleHeadController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/player/setting/SettingController.h"

using Engine::Ref;

namespace Client::UI::Battle {

void GameSceneController::OnCreate() {
    PanelController::OnCreate();
    HideGameSceneUI();
    // The music is chosen by the id of the battle that was assigned; without an assignment it
    // isn't switched.
    if (const Ptr<Pb::GameGo>& assigned = PlayerData::Instance().GameGo)
        GameSoundManager::Instance().SwitchBGM(Engine::Format("Battle-{0}", assigned->channel().battle_id()),
                                               0);
}

void GameSceneController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "StartBattle", &GameSceneController::Show);
    center.AddObserver(this, "ShowWatchBattleUI", &GameSceneController::HideGameSceneUI);
    center.AddObserver(this, "GameStart", &GameSceneController::FlushGameDownTime);
    center.AddObserver(this, "PlayerSpoted", &GameSceneController::PlayerSpoted);
    center.AddObserver(this, "RecieveBattleExpression", &GameSceneController::RecieveBattleExpression);
    center.AddObserver(this, "PlayerDead", &GameSceneController::HideControlActive);
    center.AddObserver(this, "PlayerRebirth", &GameSceneController::ShowControlActive);

    const ConfigManager& tables = *ConfigManager::Instance();
    // For a battle that isn't in the tables the minimap gets no data.
    if (const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId)) {
        const Ptr<BattleScenePrototype> map = tables.GetScene(battle->SceneId);
        Presenter().SetMiniMapData(map->Map, static_cast<float>(map->RangeX),
                                   static_cast<float>(map->FullRangeX));
    }
    if (const auto game = GameManager::Instance()) game->RefreshCurrentQuality();
    // The battlefield panel starts closed and is opened by a command.
    battleFieldCtrl->GetObject()->SetActive(false);
}

void GameSceneController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GameSceneController> commands{
        {"ChangeJoystickStyle", &GameSceneController::ChangeJoystickStyle},
        {"setting", &GameSceneController::OpenSettings},
        {"battlefield", &GameSceneController::OpenBattleField},
        {"glance", &GameSceneController::GlanceAtBattleField},
    };
    commands.Run(*this, command, args);
}

void GameSceneController::ChangeJoystickStyle(const std::string& style) {
    GameManager::Instance()->JoystickStyle = style;
}

// Opens the settings without the choice of language. Their back function runs later, so it checks
// that this controller still exists before it uses it.
void GameSceneController::OpenSettings() {
    Setting::SettingController::ShowSettingUI(
        {.showLanguage = false, .backFunc = [self = Ref<GameSceneController>(this)] {
             if (self) self->LeaveSettings();
         }});
}

void GameSceneController::LeaveSettings() {
    // The control type may have been changed in the settings, so the controls are set up anew.
    // This has to come before the check for death, which hides them again for a player who is
    // still waiting.
    Presenter().InitPlayerCtrlType();
    if (isDead) Presenter().SetControlActive(false);
}

void GameSceneController::OpenBattleField() {
    battleFieldCtrl->GetObject()->SetActive(true);
    battleFieldCtrl->ShowBattleField(true);
    battleFieldCtrl->FlushBattleFieldData();
}

void GameSceneController::GlanceAtBattleField(bool on) {
    // A glance fills the panel just like a full opening and then switches it to its glance form.
    // The end of a glance only calls ShowGlance(false) and loads nothing.
    if (on) OpenBattleField();
    battleFieldCtrl->ShowGlance(on);
}

// --- the own tank

void GameSceneController::PlayerSpoted(Arguments& args) {
    // The state is kept even while the player is dead, though the sign is shown only for a living
    // one. ShowControlActive relies on it.
    isSpoted = args.at(0).As<bool>();
    Presenter().SetPlayerSpoted(isSpoted && !isDead);
}

void GameSceneController::HideControlActive(Arguments&) {
    isDead = true;
    Presenter().SetControlActive(false);
    Presenter().SetPlayerSpoted(false);
}

// PlayerSpoted only tells changes, so the sign of a spotted tank comes back as it was.
void GameSceneController::ShowControlActive() {
    isDead = false;
    Presenter().SetControlActive(true);
    Presenter().SetPlayerSpoted(isSpoted);
}

// --- modes

Ref<ModeBase> GameSceneController::GetModeBase(std::int32_t mode) const {
    switch (mode) {
    case BattleModeId::Base: return baseCtrl;
    case BattleModeId::Hunt: return huntCtrl;
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: return survivalCtrl;
    case BattleModeId::Boss: return bossModeCtrl;
    case BattleModeId::Capture: return occupyMode;
    default: return nullptr;
    }
}

void GameSceneController::SetModeActive(std::int32_t mode) {
    const Ref<ModeBase> chosen = GetModeBase(mode);
    // If the mode has no panel, chosen is null and equals none of the existing panels, so all of
    // them are hidden.
    for (const Ref<ModeBase>& panel : {baseCtrl, huntCtrl, survivalCtrl, bossModeCtrl, occupyMode})
        if (panel) panel->GetObject()->SetActive(panel == chosen);
}

void GameSceneController::FlushGameDownTime(Arguments& args) {
    const std::int32_t mode = BattleManager::Instance->GetModeId();
    SetModeActive(mode);
    if (const Ref<ModeBase> panel = GetModeBase(mode)) {
        // Survival panels are filled without an end time. The others count down to end_at of the
        // schedule, which is read from the arguments only here.
        if (IsSurvival(mode))
            panel->FlushModelData();
        else
            panel->FlushModeDownTime(args.at(0).As<Ptr<Pb::ChannelSchedule>>()->end_at());
    }
    playerBattleHeadCtrl->CreatePlayerHead(mode);
    // The rest is for the training alone: it forces control type 0 and creates the tutorial's UI.
    if (mode != BattleModeId::Newbie) return;
    Presenter().ForceSetCtrlType(0);
    GameTutorialManager::CreateNewbieBattleTutorialUI();
}

// The training shows the panels itself.
void GameSceneController::Show() {
    // The hit points are set up in every mode, the training included, before the screen may be
    // shown.
    playerInfoCtrl->InitPlayerHp();
    if (BattleManager::Instance->GetModeId() != BattleModeId::Newbie) ShowGameSceneUI();
}

void GameSceneController::RecieveBattleExpression(Arguments& args) {
    const auto player = args.at(0).As<std::int64_t>();
    const auto expression = args.at(1).As<std::int32_t>();
    // The player's own expression comes back to him as well: it goes to StartCd, and those of
    // others go to the battle manager.
    if (player == PlayerData::OwnId())
        Presenter().StartCd(expression);
    else
        BattleManager::Instance->SetExpression(player, expression);
}

} // namespace Client::UI::Battle
