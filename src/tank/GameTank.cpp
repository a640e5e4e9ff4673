/*
 * Sets a tank up for battle, hands its record to its controllers and carries it through sighting,
 * death and respawn. SetData decides whether this is the player's own tank; Initialize then adds
 * the components, picks a fire controller by who simulates the tank, and only afterwards applies
 * the properties, which need those components. Since Initialize can run again on a living tank,
 * its steps reuse what is already there. Dead and Rebirth are counterparts around IsWreck, while
 * the spotted flag governs HUD, minimap icon and mesh layer together.
 */
#include "tank/GameTank.h"

#include "ai/TankAIMoveController.h"
#include "battle/channel/VLObject.h"
#include "battle/objects/BattleGraphicsManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/templates/Template.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "tank/TankCameraController.h"
#include "tank/drive/TankCollisionController.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankAIFireController.h"
#include "tank/fire/TankAmmobayBreakdownController.h"
#include "tank/fire/TankPlayerFireController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankLockController.h"
#include "tank/hits/TankRadarController.h"
#include "tank/hud/TankHUDController.h"
#include "tank/hud/TankMiniMapController.h"
#include "tank/model/TankCenterOfMassController.h"
#include "tank/model/TankHull.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Tank {

using Engine::Ref;

namespace {

NotificationCenter& Events() { return NotificationCenter::DefaultCenter(); }

// The behaviour tree of a computer tank; empty where it has nothing to do.
const char* TreeOf(const GameTank& tank) {
    const TankType type = tank.Player()->Type();
    switch (BattleManager::Instance->GetModeId()) {
    case BattleModeId::Base: return "AI/BaseModelTankBehavior";
    case BattleModeId::Hunt:
        return type == TankType::MissileTruck ? "AI/RocketHuntTankBehavior" : "AI/HuntTankBehavior";
    case BattleModeId::SurvivalSolo: return "AI/SurvivalTankBehavior";
    case BattleModeId::Survival: return "AI/DoubleSurvivalTankBehavior";
    case BattleModeId::Boss:
        // The boss is picked out before the sides are compared, so its own alliance number has no
        // influence on the choice.
        if (type == TankType::Boss) return "AI/BossBehavior";
        return tank.Alliance() == 1 ? "AI/BossModeTeammateBehavior" : "AI/BossModeEenmyBehavior";
    case BattleModeId::Capture: return "AI/CaptureModelTankBehavior";
    // The empty path makes AddCommonScripts leave the tree component as it is.
    default: return "";
    }
}

// The player's own tank passes this test too; a search for a team mate must also compare ids.
bool IsFriend(const GameTank& tank) { return tank.Alliance() == BattleManager::Instance->PlayerAlliacne(); }

// The name of the tank's object in the scene and in logs.
std::string SceneName(const GameTank& tank) {
    if (tank.IsPlayerTank) return tank.PlayerName() + "(Player)";
    // In Boss mode an enemy with id 7 becomes "(Enemy7)", without its player name. Team mates
    // match neither test and fall through to the common form, such as "Name(Teammate)(AI)".
    if (BattleManager::Instance->GetModeId() == BattleModeId::Boss) {
        if (tank.Player()->IsBoss()) return "(Boss)";
        if (tank.Alliance() == 2) return "(Enemy" + std::to_string(tank.PlayerId()) + ")";
    }
    return tank.PlayerName() + (IsFriend(tank) ? "(Teammate)" : "(Enemy)") +
           (tank.tno()->isMine() ? "(AI)" : "(Remote)");
}

} // namespace

// IsPlayerTank has to be settled before Initialize, which branches on it for the fire controller,
// the name and the spotted state. It is worked out anew for each participant.
void GameTank::SetData(const Ptr<BattlePlayer>& participant, std::int64_t hiddenAt) {
    GameBaseObject::SetData(participant, hiddenAt);
    IsPlayerTank = PlayerId() == PlayerData::OwnId();
    Initialize();
}

// The order matters: the fire controller must be in place before ApplyAllProperties, which uses it
// unchecked, and the spotted state must be known before HUD, minimap and mesh layer are told of
// it. Outside a battle nothing is added or registered.
void GameTank::Initialize() {
    if (!GameManager::IsInBattle()) return;
    BattleManager::Instance->AddTank(PlayerId(), this);
    AddCommonScripts();
    if (IsPlayerTank) {
        AddComponent<TankLockController>();
        SetFireController<TankPlayerFireController>();
        FXCtrl()->ForceLOD0();
    } else if (tno()->isMine()) {
        AddAITankComponents();
    } else {
        // A tank simulated elsewhere gets the plain base controller, with neither the player's nor
        // the computer's handling.
        SetFireController<TankBaseFireController>();
    }
    CheckAttachScripts();
    ApplyAllProperties();
    SyncCtrl()->Register();
    if (!IsPlayerTank) {
        InitializeSpotedStatus();
        Hud()->ShowHud(spoted);
        MiniMapCtrl()->Show(spoted);
        FXCtrl()->ChangeTankMeshLayer();
    }
    SetDecoration();
    PreLoadSummonObjects();
}

// AddComponent returns a component that is already there, so a second set-up doubles nothing. The
// move hint is guarded by its own member for the same reason.
void GameTank::AddCommonScripts() {
    AddComponent<TankRadarController>();
    AddComponent<TankArmorController>();
    AddComponent<TankCollisionController>();
    AddComponent<TankHUDController>();
    AddComponent<TankSyncController>();
    AddComponent<TankMiniMapController>();
    AddComponent<TankRemoteMoveController>();
    // Revert runs on a reused component as well, so each set-up starts with the ammo bay animation
    // controller reverted.
    AddComponent<TankAmmobayBreakdownController>()->Revert();
    // Fills the reference that CameraController() would otherwise look up on first use.
    mCamera = AddComponent<TankCameraController>();

    if (IsPlayerTank && !tankMoveHint)
        if (const Ptr<Engine::Template> hint = Engine::Template::Load("UI/Battle/TankMoveHint")) {
            tankMoveHint = hint->Make(GetWorld());
            tankMoveHint->SetName("TankMoveHint");
        }

    const Ref<Engine::BehaviorTree> tree = Get<Engine::BehaviorTree>();
    if (const std::string_view path = TreeOf(*this); tree && !path.empty())
        tree->SetTree(Engine::TreeAsset::Find(path));
}

void GameTank::AddAITankComponents() {
    AddComponent<TankAIMoveController>();
    SetFireController<TankAIFireController>();
}

// The controller depends on who simulates the tank. One of the right type stays, with its weapon and its aim.
template <class T>
void GameTank::SetFireController() {
    // The exact type is compared because FireCtrl() finds derived controllers too. When a computer
    // tank passes to another client, T is the base class and the present one is
    // TankAIFireController: the types differ, so it is replaced. If the tank is merely set up
    // again, they match and nothing is lost.
    if (const Ref<TankBaseFireController> present = FireCtrl()) {
        const TankBaseFireController& fire = *present;
        if (typeid(fire) == typeid(T)) return;
    }
    RemoveComponent<TankBaseFireController>();
    // Drops the kept reference so that the next FireCtrl() looks up the new controller instead of
    // the removed one.
    mFire = nullptr;
    AddComponent<T>();
}

// Brings the computer's components in line with who simulates the tank now. Switching off doesn't
// add a missing component, so a tank that was remote from the start gets none of them, while one
// that was handed over keeps its move controller disabled.
void GameTank::CheckAttachScripts() {
    if (!IsPlayerTank) {
        const bool isMine = tno()->isMine();
        SetComponentEnabled<TankAIMoveController>(isMine);
        SetComponentEnabled<TankAIFireController>(isMine);
        SetComponentEnabled<Engine::BehaviorTree>(isMine);
    }
    // Set on each run because the "(AI)" or "(Remote)" ending changes with the simulating client.
    GetObject()->SetName(SceneName(*this));
}

// --- what the record says

void GameTank::ApplyAllProperties() {
    // Precondition for all of these: the controllers exist, since the accessors' results are used
    // without a check.
    ApplyHullProperties(TankObject()->Hull);
    ApplyEngineProperties();
    ApplyTurretAndGunProperties();
    ApplyArmorThickness(TankObject()->Hull, TankObject()->Turret);
    ApplyRadarProperties();
}

void GameTank::ApplyHullProperties(const Ptr<TankComponent>& hull) {
    Rigid()->SetMass(ClientUtil::GetGameMassByWorld(hull->GetProperty(TankPropertyId::Weight)));
}

void GameTank::ApplyEngineProperties() {
    const auto& record = *TankObject();
    // Power is multiplied by the tank's scale, so at scale 1.5 it is one and a half times the
    // converted value. SetScale doesn't repeat this step; a scale set later reaches the engine
    // only when the properties are applied again.
    Engine()->ApplyProperties(
        ClientUtil::GetGameVelocityByWorld(record.GetProperty(TankPropertyId::SpeedLimit)),
        ClientUtil::GetGameVelocityByWorld(record.GetProperty(TankPropertyId::ReversingSpeed)),
        ClientUtil::GetGamePowerByHorsePower(record.Engine()->GetProperty(TankPropertyId::Power)) * rootScale,
        record.LeftSuspension()->GetProperty(TankPropertyId::TraverseSpeed),
        record.GetProperty(TankPropertyId::AccelerationTime));
    // The record doesn't know that the engine is broken.
    if (HasBuff(BuffId::DebuffEngineBreakdown)) Engine()->SetEngineBreakdown(true);
}

void GameTank::ApplyTurretAndGunProperties() {
    const Ref<TankBaseFireController> fire = FireCtrl();
    fire->ApplyTurretProperties(TankObject()->Turret);
    fire->ApplyGunProperties(TankObject()->MainWeapon());
    // Comes last, when the controller has received both turret and gun.
    fire->FinishedApplyProperties();
}

void GameTank::ApplyArmorThickness(const Ptr<TankComponent>& hull, const Ptr<TankComponent>& turret) {
    ArmorCtrl()->ApplyArmorThickness(hull, turret);
}

void GameTank::ApplyRadarProperties() { Radar()->ApplyProperties(TankObject()); }

void GameTank::SetDecoration() {
    // A decoration that the configuration doesn't know yields null, and the tank's default one is
    // used instead.
    const Ptr<ItemPrototype> chosen = ConfigManager::Instance()->TryGetItem(TankObject()->Tank->decoration());
    if (chosen)
        FXCtrl()->SetDecoration(chosen);
    else
        FXCtrl()->SeGeneraltDecoration(TankObject()->TankPrototype->DefaultDecoration);
}

void GameTank::PreLoadSummonObjects() {
    for (const auto& [id, skill] : player->Skills->SkillById)
        ClientUtil::PreLoadSummonTemplate(*skill);
}

void GameTank::SetScale(float scale) {
    rootScale = scale;
    GetObject()->SetLocalScale(Engine::Vector3(scale));
}

// --- whether the player's side sees the tank

void GameTank::InitializeSpotedStatus() {
    // Writes the flag directly, without Spoted(bool), so no recheck is scheduled here and the
    // caller has to update the displays. A player who is already dead in a survival mode sees
    // every tank that is set up from then on.
    const BattleManager& battle = *BattleManager::Instance;
    const bool watches = IsSurvival(battle.GetModeId()) && battle.IsPlayerDead();
    const bool isStillSeen = spoted && !IsWreck; // a living tank that is set up again stays in sight
    spoted = isStillSeen || IsFriend(*this) || watches;
}

void GameTank::Spoted(bool value) {
    if (spoted != value) {
        spoted = value;
        if (Hud()) Hud()->ShowHud(spoted);
        if (MiniMapCtrl()) MiniMapCtrl()->Show(spoted);
        if (FXCtrl()) FXCtrl()->ChangeTankMeshLayer();
    }
    // Only a visible enemy needs a recheck; friends stay in sight without one.
    if (!spoted || IsFriend(*this)) return;
    // A new sighting replaces the pending check. Spotted at 0 s and again at 0.6 s, the tank is
    // checked at 1.6 s, not at 1 s.
    CancelCalls("CheckSpoted");
    CallLater("CheckSpoted", SpotedDuration, [this] { CheckSpoted(); });
}

// Passing the answer to Spoted(bool) keeps the cycle going: while the enemy is seen, another check
// follows after SpotedDuration; once it isn't, the tank is hidden and the checks end.
void GameTank::CheckSpoted() {
    Spoted(BattleManager::Instance->IsPlayerCanSeeObject(PlayerData::OwnId(), PlayerId()));
}

void GameTank::ShowOutline(bool show) { FXCtrl()->ShowOutline(show); }

void GameTank::IsLocked(bool locked) {
    if (Hud()) Hud()->IsLocked(locked); // a drop mark has no HUD
}

void GameTank::PlayerCanAim(bool can) { FXCtrl()->PlayerCanAim = can; }

// A tank without a hull counts as in view.
bool GameTank::InCameraView() const { return !Hull() || Hull()->InCameraView(); }

// --- death and respawn

void GameTank::Rebirth() {
    IsWreck = false;
    FXCtrl()->EndBoom(); // the wreck may still be shown
    if (const Ref<TankAIMoveController> driver = Get<TankAIMoveController>()) driver->Astern = false;
    Hud()->ShowHud(spoted);
    Hud()->InitializeHud();
    FireCtrl()->ResetTurretRotation();
    FireCtrl()->ResetToDefaultMainWeapon();
    ShowBreakdowns();
    MiniMapCtrl()->Rebirth();
    MiniMapCtrl()->Show(spoted || IsFriend(*this)); // the icon went with the wreck
    if (!IsPlayerTank) return;

    const auto graphics = BattleGraphicsManager::Instance;
    if (graphics && HasBuff(BuffId::BuffEnhanceView))
        graphics->ChangeEnemyOcclusionToHeatMap(); // the buff has outlasted the tank
    Events().PostNotification("PlayerRebirth");
    Events().PostNotification("InitPlayerData");
    Events().PostNotification(
        "PlayerFreshBombLoadNum",
        Engine::ToInteger(TankObject()->MainWeapon()->GetProperty(TankPropertyId::AmmoCapacity)));
    CameraController()->AttachCamera();
    CameraController()->ResetCameraPos();
    Events().PostNotification("OnPlayerTankRebirth");
}

// Nothing is broken any more, unless the tank was hit again before this client heard of its respawn.
void GameTank::ShowBreakdowns() {
    const bool left = HasBuff(BuffId::DebuffLeftSuspensionBreakdown),
               right = HasBuff(BuffId::DebuffRightSuspensionBreakdown);
    // The result is empty when the tank has another kind of drive, which has no suspension flag to
    // set.
    if (const Ref<TankDriveEngineController> drive = Engine().As<TankDriveEngineController>()) {
        drive->IsSuspensionBreakdown = left || right;
        drive->SetEngineBreakdown(HasBuff(BuffId::DebuffEngineBreakdown));
    }
    FireCtrl()->SetGunBreakdown(HasBuff(BuffId::DebuffGunbreakdown));
    FireCtrl()->SetRotatorBreakdown(HasBuff(BuffId::DebuffRotatorBreakdown));
    // Both tracks are made whole first and the broken ones marked afterwards; the other way round
    // the repair would wipe out the marks. With only the left debuff, the drive is still told of a
    // suspension breakdown, but just "L" is shown broken.
    FXCtrl()->RepairTracks();
    if (left) FXCtrl()->OnTrackBroken("L");
    if (right) FXCtrl()->OnTrackBroken("R");
}

void GameTank::Dead(std::int32_t reason) {
    IsWreck = true;
    // The fire buttons have closed the sight only of a player who will come back.
    if (IsPlayerTank && CameraController()->IsSniper()) CameraController()->Sniper(false);
    // Done for other tanks as well, because in Survival the camera may be following a team mate.
    CameraController()->DetachCamera();
    MiniMapCtrl()->DestroyItem();
    Engine()->IsBreakdown = true;
    FXCtrl()->OnTankBoom(reason);
    if (reason == Pb::AmmobaysBreakdown) Get<TankAmmobayBreakdownController>()->PlayAnimation();
    Hud()->HideHud();
    // Undone by ShowBreakdowns on respawn, which sets the rotator by its debuff again.
    FireCtrl()->SetRotatorBreakdown(true);
    Events().PostNotification("DeadTank", GetObject());
    if (!IsPlayerTank) return;

    if (const auto graphics = BattleGraphicsManager::Instance) graphics->RevertEnemyOcclusionToNormal();
    Events().PostNotification("SetGameBlur", false, true);
    Events().PostNotification("OnPlayerTankDead");
    if (BattleManager::Instance->GetModeId() == BattleModeId::Survival)
        CallLater("FollowAllianceWhenDeadInSurvival", 2, [this] { FollowAllianceWhenDeadInSurvival(); });
}

void GameTank::FollowAllianceWhenDeadInSurvival() {
    const BattleManager& battle = *BattleManager::Instance;
    // The player may have come back during the two seconds since death, and then the camera must
    // stay with the player's tank.
    if (!battle.PlayerGameTank()->IsDestroyed()) return;
    for (const Ref<GameTank>& other : battle.AllTanks()) {
        if (!other || !IsFriend(*other) || other->PlayerId() == PlayerId()) continue;
        if (other->IsDestroyed()) return;
        other->CameraController()->AttachCamera();
        other->CameraController()->ResetCameraPos();
        return;
    }
}

// --- who listens to its hits

int GameTank::AddTakeDamageCallback(TakeDamageCallback callback) {
    // Numbers rise along the list, so the last entry holds the highest and no two present entries
    // share one. With 1, 2 and 3 present and 2 removed, the next is 4.
    const int number = recevieDamageCallback.empty() ? 1 : recevieDamageCallback.back().first + 1;
    recevieDamageCallback.emplace_back(number, std::move(callback));
    return number;
}

void GameTank::RemoveTakeDamageCallback(int number) {
    // An unknown number removes nothing.
    std::erase_if(recevieDamageCallback, [number](const auto& each) { return each.first == number; });
}

void GameTank::ReceiveDamage(const Pb::DamagePacket& packet) {
    // The loop runs over a copy, since changing the list would invalidate its iterators. A
    // callback removed during the loop is still called for this packet; an added one first hears
    // the next.
    const auto callbacks = recevieDamageCallback; // a callback may add and remove others
    for (const auto& [number, callback] : callbacks)
        callback(packet);
}

} // namespace Client::Tank
