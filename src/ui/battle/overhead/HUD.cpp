/*
 * Runs the sign over one tank: what it shows, for how long and where. Name, health, points and hit
 * numbers are passed on to bloodPresent, modelInfoCtrl and dropBloodCtrl, while the sign itself
 * decides when the details appear. isInLock steers much of this: it keeps the details open after
 * hits and lets SetPosition hold the sign at the canvas border or at a panel. hideTimer and
 * attackTypeTimer change the details later, and SetAlliance clears both for a new life.
 */
#include "ui/battle/overhead/HUD.h"

#include <algorithm>
#include <cmath>

#include "battle/SideColors.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/tween/Tweens.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimerManager.h"
#include "tank/GameTank.h"
#include "ui/battle/overhead/DropBloodController.h"
#include "ui/battle/overhead/HUDBloodPresenter.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/overhead/HUDModeInfoController.h"
#include "ui/battle/overhead/HitPop.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Client::ClientUtil;
using Engine::Color;
using Engine::Ref;
using Engine::Tweens;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr Color kDeadAlly{0.5568628f, 0.6745098f, 0.61960787f},
    kDeadEnemy{0.6627451f, 0.5254902f, 0.08627451f};

} // namespace

void HUD::OnCreate() { rt = Get<Engine::Rectangle>(); }

// --- whose tank it is

void HUD::SetPlayerName(const GameTank& tank, bool isRobot, bool isTeam, std::int64_t playerId) {
    const BattleManager& battle = *BattleManager::Instance;
    const std::int32_t mode = battle.GetModeId(), level = tank.TankObject()->Tank->level();
    std::string name = tank.PlayerName();
    if (tank.IsSummonGameObject())
        if (const Ptr<BattlePlayer> master = battle.GetPlayerData(battle.GetNpcMasterId(playerId)))
            name = master->PlayerName();
    // SethudTopInfoActive reads this flag and isBoss, so SetPlayerName should run before
    // SetAlliance, whose ShowInfo would otherwise work with the old values.
    isSurvivalTeam = isTeam && mode == BattleModeId::Survival;
    isBoss = tank.Player()->IsBoss();
    const bool named = mode != BattleModeId::Newbie && (mode != BattleModeId::Boss || isTeam);
    bloodPresent->SetPlayerName(name, isRobot, isTeam, playerId, isSurvivalTeam, isBoss, named);
    modelInfoCtrl->SetTankName(
        ConfigManager::Instance()->GetLocalization(tank.TankObject()->TankPrototype->GetI18NName(level)),
        isTeam, named, level);
    bloodPresent->SetGrade(level);
}

// Also runs after a respawn, so it cancels the timers of the tank's last life.
void HUD::SetAlliance(bool ownSide, const std::string& newTankTypeName) {
    // Left running, a hideTimer from HideHUD would close the details of the new tank and paint its
    // sign in a dead colour.
    for (const std::int64_t timer : {hideTimer, attackTypeTimer})
        TimerManager::Instance().Remove(timer);
    isAlliance = ownSide;
    tankTypeName = newTankTypeName;
    bloodPresent->SetHUDAllience(ownSide);
    ShowTankType(ownSide ? Client::kFriendColor : Client::kEnemyColor);
    ShowInfo(false, false);
}

void HUD::ShowTankType(const Color& color) {
    // The call that HideHUD left waiting would otherwise hide the sign that is shown here.
    CancelCalls("HideTankType");
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", tankTypeName));
    tankTypeImg->SetNativeSize();
    Tweens::Stop(tankTypeImg);
    tankTypeImg->SetColor(color);
    tankTypeImg->GetObject()->SetActive(true);
}

void HUD::SethudTopInfoActive(bool active, bool dead) {
    // A boss keeps its details even when dead, a team member in survival only while alive; for
    // other tanks active decides.
    hudTopInfoObj->SetActive(active || (isSurvivalTeam && !dead) || isBoss);
}

void HUD::ShowInfo(bool active, bool dead) {
    SethudTopInfoActive(active, dead);
    bloodPresent->ShowActive(active, dead);
}

// --- health, points, buffs

// Runs for fire, storm and repairs. The heads of the team are updated from here; after a hit,
// HUDBloodPresenter does it.
void HUD::InitTankBlood(float durability, float total) {
    bloodPresent->InitTankBlood(durability, total);
    if (isSurvivalTeam) NotificationCenter::DefaultCenter().PostNotification("SurvivalModeTeamHurt");
}

void HUD::SetHealth(float durability, float total) const { bloodPresent->SetHp(durability, total); }

void HUD::SetBlood(float durability, float total, const Pb::DamagePacket& hit) {
    if (!bloodPresent->SetBlood(durability, total, hit, BattleManager::Instance->GetModeId())) return;
    if (!isInLock) {
        ShowInfo(true, false);
        // Each hit starts the 2 seconds again. The lock is checked once more at their end, because
        // the sight may have caught the tank meanwhile.
        TimerManager::Instance().Restart(attackTypeTimer, this, 2000, [this] {
            if (!isInLock) ShowInfo(false, false);
        });
    }
    constexpr auto kBlown = static_cast<std::int32_t>(BuffId::DebuffAmmobaysBreakdown);
    // Kept in a member because SetHudInfoActive needs it later; it holds until the next hit that
    // gets this far.
    Ammobay = std::ranges::any_of(hit.buffs(), [](const Pb::PbBuff& buff) { return buff.id() == kBlown; });
    dropBloodCtrl->SetHurtBlood(hit, Ammobay, screenPos);
    Client::UI::Battle::HitPop::Blink(tankTypeImg);
}

void HUD::SetBuffBlood(float durability, float total, const BuffDamagePacket& tick) {
    InitTankBlood(durability, total);
    dropBloodCtrl->SetBuffBlood(tick);
}

void HUD::RemoveBuff(const Buff& buff) { dropBloodCtrl->RemoveBuff(buff); }

void HUD::SetTankPoint(std::int32_t points) { modelInfoCtrl->SetTankPoint(points); }

void HUD::SetBuff(const OrderedMap<BuffId, Ptr<Buff>>& buffs, const BattlePlayer::PbBuffs* changed) {
    modelInfoCtrl->SetBuff(buffs, changed);
}

// --- what is shown, and when

void HUD::SetHudInfoActive(bool active) {
    constexpr int kLinger = 300; // ms; without it, tanks that the sight only passes would flicker
    // Set at once and not in the timer, so that hits and SetPosition follow the new state during
    // the delay.
    isInLock = active;
    const int delay = active ? 0 : kLinger;
    // A new lock shows the details after 0 ms and a lost one hides them after 300, but while
    // Ammobay is set both wait 2000.
    TimerManager::Instance().Restart(hideTimer, this, Ammobay ? 2000 : delay, [this, active] {
        if (active) dropBloodCtrl->SetHurtAlpha(0, 0);
        ShowInfo(active, false);
    });
}

void HUD::SetHudNameActive(bool active) {
    if (!isInLock) bloodPresent->SetTeamNameActive(active);
}

void HUD::HideHUD() {
    isInLock = false;
    // The details stay for 2 seconds, then the sign has its dead colour for another 1.5 and goes
    // 3.5 seconds after the call. CallLater has to follow ShowTankType, which cancels
    // HideTankType.
    TimerManager::Instance().Restart(hideTimer, this, 2000, [this] {
        ShowInfo(false, true);
        ShowTankType(isAlliance ? kDeadAlly : kDeadEnemy);
        CallLater("HideTankType", 1.5f, [this] { tankTypeImg->GetObject()->SetActive(false); });
    });
}

void HUD::SetExpression(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(itemId);
    if (!item) return;
    expressionImg->SetSprite(ClientExtensions::GetSprite(*item));
    expressionImg->SetNativeSize();
    expressionImg->GetObject()->SetActive(true);
    // A second expression gets its full 2 seconds and isn't cut off by the first one's call.
    CancelCalls("HideExpression");
    CallLater("HideExpression", 2, [this] { expressionImg->GetObject()->SetActive(false); });
}

// Ask this before Details, which returns the name's rectangle even when no name is shown.
bool HUD::HasDetails() const { return hudTopInfoObj->IsActive() || bloodPresent->ShowsName(); }

const Engine::Rectangle& HUD::Details() const {
    return hudTopInfoObj->IsActive() ? Engine::Rectangle::Need(*detailsObj) : bloodPresent->Name();
}

// --- where it stands

void HUD::SetPosition(const Vector3& point) {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return;
    screenPos = camera->WorldToScreen(point);
    const Ref<GameTank> own = BattleManager::Instance->PlayerGameTank();
    // A boss is followed in any case, a locked tank only while the player's own tank is there and
    // not destroyed.
    isFollowed = isBoss || (isInLock && own && !own->IsDestroyed());
    if (isFollowed && (PlaceAtEdge(camera->WayTo(point)) || PlaceAtPanel())) return;
    ShowDirectionImage(false);
    // Behind the camera the projected x and y don't tell where the tank is, so the sign is moved
    // out of view and stays active.
    if (screenPos.z <= 0) {
        rt->SetAnchoredPosition(OUTSIDE_POSITION);
        return;
    }
    Vector2 place = Engine::Rectangle::Need(*GetObject()->Parent()).ScreenToLocal(Vector2(screenPos));
    // y counts from the middle: on a canvas 1080 high, a locked sign stops at 540 - 200 = 340.
    if (isInLock) place.y = std::min(place.y, HUDCanvas::root->Size().y / 2 - 200);
    rt->SetAnchoredPosition(place);
}

// Puts the sign on the border of the canvas, where the line from the middle to the target crosses it. False
// when the target is on the screen.
bool HUD::PlaceAtEdge(const Vector2& way) {
    constexpr float kBack = 0.95f; // the target has to come further in, or the sign would flicker at the edge
    const float reach = std::max(std::abs(way.x), std::abs(way.y));
    if (reach <= (directionRt->GetObject()->IsActive() ? kBack : 1)) return false;
    // Dividing by the larger part puts the sign on the border: a way of (2, 1) becomes (1, 0.5),
    // which on a canvas of 1920 x 1080 is (960, 270).
    rt->SetAnchoredPosition(way / reach * HUDCanvas::root->Size() / 2.0f);
    ShowDirectionImage(true);
    return true;
}

// False when no panel covers the target. Otherwise HUDCanvas pushes the sign to where it can be seen.
bool HUD::PlaceAtPanel() {
    constexpr float kBack = 30; // pixels that it has to come out, or the sign would flicker at the panel
    const float margin = directionRt->GetObject()->IsActive() ? kBack : 0;
    if (!HUDCanvas::root->IsCovered(Vector2(screenPos), margin)) return false;
    rt->SetAnchoredPosition(
        Engine::Rectangle::Need(*GetObject()->Parent()).ScreenToLocal(Vector2(screenPos)));
    ShowDirectionImage(true);
    return true;
}

void HUD::ShowDirectionImage(bool show) {
    const Ref<Engine::Object> arrow = directionRt->GetObject();
    arrow->SetActive(show);
    if (show) {
        // The angle comes from rt's position, so the callers set that first; a sign straight above
        // the middle gives 0.
        arrow->SetLocalEuler({0, 0, -Engine::SignedAngle(rt->AnchoredPosition(), Vector2(0, 1))});
        panelRt->GetObject()->SetPosition(directionPivotRt->GetObject()->Position());
    } else {
        panelRt->SetAnchoredPosition({20, 44});
    }
    bloodPresent->ShowPlayerNameWithColor(!show);
}
