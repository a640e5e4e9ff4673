/*
 * Plays one battle from the hall on by tapping buttons, and follows CurrentProjectileId, which
 * goes from 1 to 2 with the second shot, to see which tap fires.
 */
#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

using Client::Battle::BattleManager;

// The gun answers at once; the weapon of a skill is chosen first, and fires when the battle server agrees.
TEST(WholeFire, GunAndSkillWeaponAreFiredByTheirButtons) {
    WholeClient game{{.sql = "UPDATE skills SET anger = 0"}};
    game.EnterHall();
    PlayerData::Instance().BattleId = 201;
    ServiceUtil::Queue(1, 201);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 6");
    const auto fire = BattleManager::Instance->PlayerGameTank()->FireCtrl();
    game.Play("tap MainGunFireButton");
    game.Until([&] { return fire->CurrentProjectileId == 1; }, 1s);
    game.Play("picture Fire-gun.png");

    game.Play("tap InitiativeSkill1");
    game.Until([&] { return !fire->IsMainWeapon(); }, 1s);
    game.Play("wait 2");
    // Two seconds after the first tap the number still stands at 1, so that tap has only chosen
    // the weapon. The second one fires it, and the controller then returns to the main weapon by
    // itself.
    EXPECT_EQ(fire->CurrentProjectileId, 1);
    game.Play("tap InitiativeSkill1");
    game.Until([&] { return fire->CurrentProjectileId == 2; }, 5s);
    game.Play("wait 0.4");
    game.Play("picture Fire-missile.png");
    EXPECT_TRUE(fire->IsMainWeapon());
}
