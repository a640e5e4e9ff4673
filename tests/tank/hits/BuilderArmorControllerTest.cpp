/*
 * Checks how a base reports hits on its armour and the enemies who enter or leave its circle. The
 * fixture builds the base for a player of side 2, with tank 1 as an enemy and tank 3 as a friend.
 * Hits go straight to the armour controller and are read back with Reports. Visits come from
 * moving a tank with Put, waiting for more than a second and asking Circle, which also plays the
 * battle server's part. Reading takes the packets away, so each question covers what was sent
 * since the last.
 */
#include "tank/hits/BuilderArmorController.h"

#include <gmock/gmock.h>

#include "battle/objects/GameBuilder.h"
#include "engine/physics/SphereCollider.h"
#include "fixtures/BattleRecords.h"
#include "tank/hits/fixture/HitField.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kBaseId = -15000;

class BaseArmor : public HitField {
protected:
    BaseArmor() {
        const auto player = MakePtr<BattlePlayer>(PlayerRecord(kBaseId, 2, 2901));
        battle->Players().Set(kBaseId, player);
        world.Together([&] {
            root = world.Create("base");
            root->SetLayer(Layers::Number("Volume"));
            // Owner 1 makes this client the one that simulates the base; tests hand the base to
            // owner 2 to silence it.
            root->Add<VLObject>()->ownerID(1);
            root->Add<SphereCollider>()->SetTrigger(true);
            builder = root->Add<GameBuilder>();
            builder->Radius = 20;
            builder->GameBaseObject::SetData(player, 0);
            armor = root->Add<BuilderArmorController>();
            const Ref<Object> wall = AddBox(world, "BuilderArmorLayer", {0, 3, 0}, Vector3(6));
            wall->SetParent(root);
        });
        AddTank(1, 1, {0, 0, 60});
        AddTank(3, 2, {40, 0, 60});
    }
    std::vector<Pb::UnderAttackPacket> Reports() {
        return Sent<Pb::UnderAttackPacket>(VolleyPacket::Packet::UnderAttack);
    }
    // The reports since the last question, as "in 1 out 2". If the battle server has heard them, it answers
    // with those who are inside.
    std::string Circle(bool isHeard = true) {
        std::string text;
        // Starts from the players the base already knows of, so a report that changes nothing adds
        // no text, and one sent twice before the question is listed once.
        std::set<std::int64_t> inside(builder->CirclePlayers().begin(), builder->CirclePlayers().end());
        for (const auto& report : Sent<Pb::PbEnterExitBuilder>(VolleyPacket::Packet::EnterExitBuilderEvent)) {
            EXPECT_EQ(report.builder_id(), kBaseId);
            for (const std::int64_t id : report.enter_player_ids())
                if (inside.insert(id).second) text += "in " + std::to_string(id) + " ";
            for (const std::int64_t id : report.exit_player_ids())
                if (inside.erase(id) > 0) text += "out " + std::to_string(id) + " ";
        }
        // Without this answer the base's own list stays as it was, which makes it report the same
        // change again.
        if (isHeard) builder->SetCirclePlayers({inside.begin(), inside.end()});
        return text;
    }
    void Put(std::int64_t id, const Vector3& place) {
        battle->GetTank(id)->GetObject()->SetPosition(place);
        Run(0.1f);
    }

    Ref<Object> root;
    Ref<GameBuilder> builder;
    Ref<BuilderArmorController> armor;
};

} // namespace

TEST_F(BaseArmor, EveryHitIsOneOnTheFrontOfAHull) {
    const auto shell = Shoot(1, {0, 0, -100});
    armor->OnBulletHitAmor(*shell, {0, 3, 3}, 25);
    // The blast is 2 away from the shell, z 6 against z 4. Unlike the direct hit, which is handed
    // its 25 degrees, it is given no angle, and 0 is reported.
    shell->GetObject()->SetPosition({0, 3, 4});
    armor->OnAOEProjectileHit(*shell, {0, 3, 6});
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 2);
    for (const Pb::UnderAttackPacket& report : reports) {
        EXPECT_EQ(report.under_attack_player_id(), kBaseId);
        EXPECT_EQ(report.a_type(), 1);
        EXPECT_EQ(report.attack_info().component(), 31);
        EXPECT_EQ(report.attack_info().armor_direction(), 2);
        EXPECT_THAT(report.hit_modules(), IsEmpty());
    }
    EXPECT_FLOAT_EQ(reports[0].attack_info().incidence_angle(), 25);
    EXPECT_NEAR(reports[1].attack_info().incidence_angle(), 0, 0.01f);
    EXPECT_FLOAT_EQ(reports[1].attack_info().distance(), 2);
}

TEST_F(BaseArmor, SaysNothingOfFriendsStrangersAndRuins) {
    const auto hit = [&](std::int64_t shooter) {
        armor->OnBulletHitAmor(*Shoot(shooter, {0, 0, -100}), {0, 3, 3}, 0);
        armor->OnAOEProjectileHit(*Shoot(shooter, {0, 0, -100}), {0, 3, 6});
        // Both kinds of hit are counted together, so 2 means that each was reported and 0 that
        // neither was.
        return Reports().size();
    };
    EXPECT_EQ(hit(3), 0);  // of its side
    EXPECT_EQ(hit(99), 0); // unknown
    EXPECT_TRUE(log.Contains("Player not found 99"));
    root->Get<VLObject>()->ownerID(2);
    EXPECT_EQ(hit(1), 0); // another client simulates it
    root->Get<VLObject>()->ownerID(1);
    EXPECT_EQ(hit(1), 2);
    root->Get<GameBuilder>()->TankObject()->SetHealth(0, 1);
    EXPECT_EQ(hit(1), 0);
}

TEST_F(BaseArmor, TellsOnceASecondWhoCameAndWent) {
    Run(1.5f);
    Put(1, {0, 0, 10});
    // At x 10, z 10 the tank is about 14 from the centre, inside the radius of 20, and still isn't
    // reported.
    Put(3, {10, 0, 10}); // on the base's own side
    Run(1.1f);
    EXPECT_EQ(Circle(), "in 1 ");
    Run(2);
    EXPECT_EQ(Circle(), "");
    Put(1, {0, 0, 60});
    Run(1.1f);
    EXPECT_EQ(Circle(), "out 1 ");
}

TEST_F(BaseArmor, TellsUntilTheBattleServerKnows) {
    Put(1, {0, 0, 10});
    Run(1.1f);
    EXPECT_EQ(Circle(false), "in 1 ");
    Run(1.1f);
    EXPECT_EQ(Circle(), "in 1 ");

    root->Get<VLObject>()->ownerID(2); // another client simulates it, and is lost before it can tell
    Put(1, {0, 0, 60});
    Run(1.1f);
    EXPECT_EQ(Circle(), "");
    root->Get<VLObject>()->ownerID(1);
    Run(1.1f);
    // The base compares who is inside with the list that the battle server last confirmed, so a
    // client that takes over later still reports who left while another was in charge.
    EXPECT_EQ(Circle(), "out 1 ");
}
