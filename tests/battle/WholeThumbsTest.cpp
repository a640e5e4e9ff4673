// What one thumb does in a battle while the other one is busy.

#include "battle/cameras/CameraManager.h"
#include "battle/fixture/FiringRange.h"
#include "battle/session/BattleManager.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/WholeBattle.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/battle/hud/GameScenePresenter.h"

using Client::Battle::BattleManager;

namespace {

constexpr std::int32_t kMallet = 2000, kBellows = 2601;

// How far the own tank comes while the script is played.
float Way(WholeClient& game, const std::string& script) {
    // The distance is the straight line between where the tank stands before and after the script,
    // so a detour counts for nothing and a drive out and back gives about 0.
    const auto tank = BattleManager::Instance->PlayerGameTank()->GetObject();
    const Engine::Vector3 start = tank->Position();
    game.Play(script);
    return glm::distance(start, tank->Position());
}

TEST(WholeThumbs, DriveInTheViewFromAbove) {
    FiringRange range(kBellows);
    range.game.Play("wait 6"); // the camera flies
    // Both sights and both ways to drive start from here. The first tap or key leads to the view
    // from above and the second one leads back, so a sight that didn't toggle would spoil the
    // second round.
    range.Place(range.own, 150, 200, 0);
    const std::string stick = "stick Joystick0 0,1 2", keys = "key Up 2";
    for (const char* sight : {"tap SniperButton", "key Shift"})
        for (int i = 0; i < 2; ++i) { // from above, and behind the tank again
            range.game.Play(sight);
            range.game.Play("wait 1");
            for (const std::string& drive : {stick, keys})
                EXPECT_GT(Way(range.game, drive), 3) << sight << ", " << drive << ", " << i;
            range.Place(range.own, 150, 200, 0);
        }
}

// The stick can stay in its place or follow the thumb; the arrows always stay.
TEST(WholeThumbs, DriveAndLookAroundWithAllControls) {
    FiringRange range(kMallet);
    range.game.Play("wait 6"); // the camera flies
    const auto hud = range.game.World().Find("Hud")->Get<Client::UI::Battle::GameScenePresenter>();
    // Metres that the tank drives, and whether the view turns.
    const auto play = [&](const std::string& script) {
        // Each script starts from the same spot. The view's direction is read after the half
        // second, so whatever the camera still does in it isn't taken for a turn.
        range.Place(range.own, 150, 200, 0);
        range.game.Play("wait 0.5");
        const Engine::Ref<Engine::Object> rig = CameraManager::Instance->GetObject();
        const Engine::Vector3 before = rig->Forward();
        const float way = Way(range.game, script);
        // Two flags in one pair let a single comparison also prove what must not happen: a thumb
        // that looks around mustn't move the tank by more than 3, nor may driving alone turn the
        // view by more than 5 degrees.
        return std::pair(way > 3, Engine::Angle(before, rig->Forward()) > 5);
    };
    const std::pair drives(true, false), looks(false, true), both(true, true);
    for (const bool hasArrows : {false, true})
        for (const bool follows : {false, true}) {
            SCOPED_TRACE(std::string(hasArrows ? "arrows" : "stick") + (follows ? " that follow" : ""));
            // Both preferences are written before the HUD sets up its control and the notification
            // goes out, so that whoever reads them then finds the new values.
            range.game.preferences.SetInt(PreferenceKey::CtrlType, hasArrows);
            range.game.preferences.SetInt(PreferenceKey::DynamicEasyTouch, follows);
            hud->InitPlayerCtrlType();
            NotificationCenter::DefaultCenter().PostNotification("DynamicJoystickChanged");
            const std::string push = hasArrows ? "hold CrossPad at 0.5,0.7 2" : "stick Joystick0 0,1 2";
            EXPECT_EQ(play(push), drives);
            EXPECT_EQ(play(push + " & \n wait 0.5 \n drag 0.6,0.5 by 0.1,0 \n wait"), both);
            // This thumb lands above the control. Of the four combinations just one drives, the
            // stick that follows; with the fixed stick and with the arrows in both settings the
            // same drag turns the view.
            EXPECT_EQ(play("drag 0.28,0.6 by 0,0.12 2"), follows && !hasArrows ? drives : looks)
                << "above the control";
        }
}

TEST(WholeThumbs, RestOnTheStickThroughADeath) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    const auto own = BattleManager::Instance->PlayerGameTank();
    // The thumb stays down for 60 seconds, longer than the death and the return take. No new touch
    // on the stick is sent later, so the way measured at the end has to come from this one.
    game.Play("stick Joystick0 0,1 60 & \n wait 1");
    WholeBattle::Destroy(game, *own, *WholeBattle::AnyEnemy());
    game.Play("tap buyBack \n wait gone buyBack \n wait MainGunFireButton \n wait 0.5");
    EXPECT_GT(Way(game, "wait 2"), 3);
}

TEST(WholeThumbs, RestWhereTheStickWillBeWhenTheBattleHasLoaded) {
    WholeClient game;
    game.EnterHall();
    PlayerData::Instance().BattleId = 201;
    ServiceUtil::Queue(1, 201);
    game.Until([] { return Client::GameManager::IsInGameScene(); }, 90s);
    // The touch begins once the scene is there but before GameStart is set, and no end is ever
    // sent. The tank drives in the six seconds below only if the stick picks up a thumb that was
    // already resting there.
    game.World().Part<Engine::TouchInput>().Send({0, Engine::TouchPhase::Began, {168, 220}});
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    EXPECT_GT(Way(game, "wait 6"), 3);
}

// In either order: the thumb that drives comes first, or the one that holds the skill's sign.
TEST(WholeThumbs, DontKeepASkillsTextOpen) {
    FiringRange range(kMallet, "", {70301, 71401, 72101, 73101});
    std::string sign;
    // Counting down without stopping leaves the lowest number in view: if crew4 and crew2 are
    // seen, the sign ends up as crew2.
    for (int i = 5; i > 0; --i)
        if (const std::string name = "crew" + std::to_string(i); range.game.Sees(name)) sign = name;
    // The stick is held from 0 to 5 seconds and the sign from 0.5 to 1.5. The text is looked for
    // at about 1 and again at about 2, when the sign is free but the other thumb is still down.
    range.game.Play("stick Joystick0 0,1 5 & \n wait 0.5 \n hold " + sign + " 1 & \n wait 0.5");
    EXPECT_TRUE(range.game.Sees("CommonItemTip"));
    range.game.Play("wait 1");
    EXPECT_FALSE(range.game.Sees("CommonItemTip"));
    // Now the sign is held from 0 to 1 second and the stick from 0.5 on. The checks come at about
    // 0.7 and 1.7, so the stick is again still held when the text must be gone.
    range.game.Play("wait \n hold " + sign + " 1 & \n wait 0.5 \n stick Joystick0 0,1 5 & \n wait 0.2");
    EXPECT_TRUE(range.game.Sees("CommonItemTip"));
    range.game.Play("wait 1");
    EXPECT_FALSE(range.game.Sees("CommonItemTip"));
}

} // namespace
