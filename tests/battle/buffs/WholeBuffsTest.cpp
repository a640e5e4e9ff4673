// Buffs in a whole battle, and after it.

#include <set>

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Material.h"
#include "engine/sound/Sounds.h"
#include "fixtures/WholeBattle.h"
#include "foundation/timing/Date.h"
#include "program/GameManager.h"

namespace {

using Client::Battle::BattleManager;
using Client::CustomCamera::CameraManager;
using Engine::Ref;

// Hands the same buff over twice: to the tank's player through AddBuff, and to the BattleManager,
// which takes a list, so the single buff is wrapped in one. The tank counts as the producer of its
// own buff, which expires 30'000 after its creation. A period of 0 leaves update_at unset.
void Give(const Client::Tank::GameTank& tank, int id, const std::vector<float>& data, int period = 0) {
    Pb::PbBuff buff;
    const std::int64_t now = Date::NowTimestamp();
    buff.set_id(id);
    buff.set_producer(tank.PlayerId());
    buff.set_created_at(now);
    buff.set_expired_at(now + 30'000);
    if (period) buff.set_update_at(now + period);
    buff.mutable_data()->Assign(data.begin(), data.end());
    tank.Player()->AddBuff(buff);
    BattlePlayer::PbBuffs added;
    *added.Add() = buff;
    BattleManager::Instance->NotifyAddBuffs(*tank.Player(), added);
}

// Two sounds that play the same clip count once, as the names go into a set.
std::set<std::string> Sounds(WholeClient& game) {
    std::set<std::string> names;
    for (const Ptr<Engine::Sound>& sound : game.World().Part<Engine::Sounds>().Playing())
        names.insert(sound->Clip().name);
    return names;
}

TEST(WholeBuffs, AreSeenAndNothingOfThemOutlivesABattleThatWasLeft) {
    WholeClient game;
    game.EnterHall();
    game.Play("wait 3");
    // Has to be taken in the hall, before the battle begins: the last loop measures against it
    // what still plays after the battle was left.
    const std::set<std::string> heardBefore = Sounds(game);
    WholeBattle::Begin(game, 201);
    const auto own = BattleManager::Instance->PlayerGameTank(), enemy = WholeBattle::AnyEnemy();
    EXPECT_TRUE(own->HasBuff(BuffId::BuffEnhanceFireControl)) << "of the gunner, from the battle's begin";

    // Asks the material by its path and not a tank, so the same question can be put again once the
    // battle is gone.
    const auto isHot = [] { return Engine::Material::Find("FX/Materials/TankEnemyOutline")->Has("_Tex01"); };
    EXPECT_TRUE(isHot()) << "the commander's eyes";

    const Ref<Engine::Object> place = own->GetObject();
    // The offset is turned by the own tank's rotation, so the enemy stands 3 to the side, 1 up and
    // 16 ahead whichever way that tank faces.
    enemy->GetObject()->SetPosition(place->Position() + place->Rotation() * Engine::Vector3(3, 1, 16));
    enemy->Spoted(true);
    for (const int id : {1004, 1009, 26, 25})
        Give(*enemy, id, {0, 0, 0, 0, 0, 0});
    CameraManager::Instance->LookAtTargetOnce(enemy->Center(), false);
    game.Play("wait 1.5");
    enemy->Spoted(true);
    Give(*enemy, 3, {});
    game.Play("wait 0.5");
    game.Play("picture Buffs-enemy.png");
    for (const auto& tank : {own, enemy}) {
        Give(*tank, 22, {5, 1000}, 1000);
        Give(*tank, 1001, {0, 0.01f, 1000}, 1000);
        Give(*tank, 1503, {});
        Give(*tank, 1506, {0, 0.3f, 0, 0});
        Give(*tank, 8, {});
    }
    game.Play("wait 1");
    game.Play("picture Buffs-many.png");
    // Given to the own tank alone; the glitch and the sound expected below follow from it.
    Give(*own, 24, {});
    game.Play("wait 0.3");
    game.Play("picture Buffs-stunned.png");
    EXPECT_TRUE(CameraManager::GlobalAnalogGlitch());
    EXPECT_TRUE(game.World().Part<Engine::Sounds>().IsPlaying("Stun"));

    Client::GameManager::Instance()->EnterMainScene();
    game.Until([&] { return game.World().GetScenes().ActiveName() == "MainUIScene"; });
    game.Play("wait 4");
    game.Play("picture Buffs-left.png"); // whatever a buff still drew would use objects that are gone
    // Fails if either of the two is still on.
    EXPECT_FALSE(CameraManager::GlobalAnalogGlitch() || isHot());
    // Compares one way: a sound of the hall may have stopped, but one that wasn't heard there
    // before fails.
    for (const std::string& sound : Sounds(game))
        EXPECT_TRUE(heardBefore.contains(sound)) << sound;
}

} // namespace
