/*
 * Plays one battle from the hall to the field and drives the player's tank through it with the
 * on-screen stick. The fixture's constructor queues, waits for the start and keeps the tank and
 * its object; the single test then fells a tree, rams an enemy, breaks a track and throws the tank
 * about. The steps share one running game, so their order matters: obstacles are placed relative
 * to where the last drive ended.
 */
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Physics.h"
#include "fixtures/WholeClient.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "ui/helpers/ClientUtil.h"

using Client::Battle::BattleManager;
using namespace Engine;

namespace {

// The player's tank in a whole battle, driven by his thumb. Each check goes on where the last one ended.
class WholeDrive : public testing::Test {
protected:
    WholeDrive() {
        game.EnterHall();
        PlayerData::Instance().BattleId = 201;
        ServiceUtil::Queue(1, 201);
        game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
        game.Play("wait 4"); // the camera flies in
        tank = BattleManager::Instance->PlayerGameTank();
        place = tank->GetObject();
    }

    void Drive(std::string_view seconds) { game.Play("stick Joystick0 0,1 " + std::string(seconds)); }
    float Speed() const { return glm::length(tank->Rigid()->Velocity()); }
    // Worked out from the pose at the moment of the call, so what is put there before a drive
    // stays put while the tank comes closer.
    Vector3 Ahead(float distance) const { return place->Position() + place->Forward() * distance; }
    float ViewPitch() { return Camera::Main(game.World())->GetObject()->Forward().y; }

    // The ray starts 100 above the tank and is 200 long, so it also finds ground that the tank has
    // sunk into: 8 too deep gives -8. Without ground the result is -100, which fails the check
    // below.
    float AboveGround() {
        const auto ground = game.World().Part<Physics>().Ray(place->Position() + kUp * 100.0f, -kUp, 200,
                                                             Layers::kDrivable, Triggers::Ignore);
        return ground ? place->Position().y - ground->point.y : -100;
    }

    Ref<Client::Tank::GameTank> AnEnemy() const {
        for (const auto& other : BattleManager::Instance->AllTanks())
            if (other->Alliance() != tank->Alliance()) return other;
        return {};
    }

    WholeClient game;
    Ref<Client::Tank::GameTank> tank;
    Ref<Object> place;
};

} // namespace

TEST_F(WholeDrive, TheBattleAnswersTheTankThatIsDriven) {
    const float pitch = ViewPitch();
    Drive("3");
    EXPECT_GT(Speed(), 5);
    EXPECT_NEAR(ViewPitch(), pitch, 0.01f) << "the thumb that drives turns the camera, too";
    game.Play("picture Drive-ahead.png");

    const Ref<Object> tree = Client::ClientUtil::Create("Scenery/Oak");
    tree->SetPosition(Ahead(12));
    Drive("1.5");
    // Below 0.5 the trunk leans more than 60 degrees from upright.
    EXPECT_LT(tree->Up().y, 0.5f) << "it stands";
    game.Play("picture Drive-tree.png");

    const Ref<Client::Tank::GameTank> enemy = AnEnemy();
    enemy->GetObject()->SetPosition(Ahead(16) + kUp);
    std::int32_t harm = 0;
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    // The handler refers to harm and enemy, which live on the stack, so it is taken off right
    // after the drive.
    center.AddObserver(tank.Get(), "ProjectileHitTank", NotificatonHandlerN([&](NotificationArgs& args) {
                           const auto& hit = *args.at(0).As<Ptr<Pb::DamagePacket>>();
                           const bool isRam =
                               hit.weapon_type() == static_cast<std::int32_t>(WeaponType::Collision);
                           if (isRam && hit.under_attack_player_id() == enemy->PlayerId())
                               harm += hit.damage();
                       }));
    Drive("2");
    center.RemoveObserver(tank.Get());
    EXPECT_GT(harm, 0) << "ramming";
    game.Play("picture Drive-ram.png");
    // Sixty behind the tank, the enemy no longer blocks the drives that follow.
    enemy->GetObject()->SetPosition(Ahead(-60) + kUp);

    const auto engine = tank->Engine().As<Client::Tank::TankDriveEngineController>();
    engine->IsSuspensionBreakdown = true;
    Drive("1.5");
    EXPECT_LT(Speed(), 0.05f) << "with a broken track";
    engine->IsSuspensionBreakdown = false;

    for (const float thrown : {30.0f, -8.0f}) {
        place->SetPosition(place->Position() + kUp * thrown);
        game.Play("wait 1");
        EXPECT_NEAR(AboveGround(), 0, 0.4f) << "after " << thrown;
    }
    // Turned by 100 degrees about its length, a level tank has an Up().y of about -0.17. The 0.9
    // asked for afterwards allows a lean of about 26 degrees.
    place->SetRotation(AngleAxis(100, place->Forward()) * place->Rotation());
    game.Play("wait 5");
    EXPECT_GT(place->Up().y, 0.9f) << "after it lay on its side";
}
