/*
 * Follows one enemy base through server messages: its creation, who stands in its circle, and hits
 * on it. A message given to server.Say takes effect in the next Frame, and the test then reads the
 * builder, the scores and the notifications gathered in posted. The steps build on each other, so
 * their order matters.
 */
#include "battle/objects/GameBuilder.h"

#include "battle/fixture/BattleSceneTest.h"
#include "ui/battle/score/BattleFieldDataManager.h"

using Code = VolleyPacket::Packet;

namespace {

class GameBuilderTest : public BattleSceneTest {};

TEST_F(GameBuilderTest, KeepsWhoStandsInItsCircle) {
    constexpr std::int64_t kBase = -19999;
    Assign(101, {{own, 1}, {12, 2}});
    Join();
    // Watching has to begin before the base is created, or its first notification would be missed.
    Watch({"InitBaseMaxHp", "FlushBaseModeHp"});
    Pb::PbBaseInitialization added;
    Pb::PbNpcPlayer& npc = *added.mutable_bases()->add_pb_npcs();
    npc.set_npc_id(kBase);
    npc.set_alliance(2);
    npc.set_robot_id(2901);
    npc.set_level(1);
    *npc.mutable_object() = ObjectOf(kBase, 7);
    // Set after the object has been assigned as a whole, which would overwrite it.
    npc.mutable_object()->set_prototype_id(2901);
    server.Say(Code::CreateNpc, added);
    Frame();
    const auto builder = battle->GetGameBuilder(kBase);
    ASSERT_TRUE(builder);
    EXPECT_EQ(posted, "InitBaseMaxHp(2) ");
    // The argument is the side that asks: side 1 gets the base of side 2.
    EXPECT_EQ(battle->GetGameEnemyBuilderByAllience(1), builder);
    EXPECT_FALSE(builder->isAlliance());
    EXPECT_EQ(builder->GetObject()->Descendant("BuilderCircle")->LocalScale(), Engine::Vector3(60, 100, 60));

    // The message carries the whole list, which replaces the one before; an empty list clears the
    // circle. The result is a copy, so later messages don't change it.
    const auto open = [&](std::int64_t id, std::vector<std::int64_t> players) {
        Pb::PbBaseApertureSwitch change;
        change.set_npc_id(id);
        change.mutable_player_ids()->Add(players.begin(), players.end());
        server.Say(Code::EnterExitBuilderReport, change);
        Frame();
        return builder->CirclePlayers();
    };
    using Players = std::vector<std::int64_t>;
    EXPECT_EQ(open(kBase, {own, 12}), (Players{own, 12}));
    EXPECT_EQ(open(-19998, {}), (Players{own, 12})); // another base
    // Posted directly and not through the server, so that the test still holds the very message
    // the builder got and can look at it afterwards.
    const Ptr<Pb::PbBaseApertureSwitch> kept = MakePtr<Pb::PbBaseApertureSwitch>();
    kept->set_npc_id(kBase);
    kept->add_player_ids(own);
    kept->add_player_ids(12);
    NotificationCenter::DefaultCenter().PostNotification("OpenBaseProtectionCover", kept);
    builder->RemovePlayerId(own);
    EXPECT_EQ(builder->CirclePlayers(), Players{12});
    EXPECT_EQ(kept->player_ids_size(), 2); // others get the same message, so it has to stay as it is
    Pb::PbSceneState state;
    state.add_npcs()->set_player_id(kBase); // says nothing about the circle
    server.Say(Code::SceneStateNotify, state);
    Frame();
    EXPECT_EQ(builder->CirclePlayers(), Players{12});
    // Removing somebody who isn't in the circle has to be harmless.
    builder->RemovePlayerId(99);
    EXPECT_EQ(open(kBase, {}), Players{});

    // The text gathers up over the test, so it is emptied before the next exact comparison.
    posted.clear();
    Pb::DamagePacket hit;
    hit.set_a_type(Pb::PlayerAttackNpc);
    hit.set_attack_player_id(own);
    hit.set_under_attack_player_id(kBase);
    hit.set_damage(50);
    // The durability is taken from the message and not reckoned from the damage of 50.
    hit.set_health(1234);
    server.Say(Code::DamagePacketNotify, hit);
    Frame();
    EXPECT_EQ(posted, "FlushBaseModeHp(2) ");
    EXPECT_EQ(builder->Durability(), 1234);

    hit.set_attack_player_id(12); // on the base's own side
    server.Say(Code::DamagePacketNotify, hit);
    Frame();
    const auto& score = Client::UI::Battle::BattleFieldDataManager::Instance();
    // Looked at after both hits: own has the 50 of the first alone, and the hit by player 12 on
    // the base of his own side made no entry.
    EXPECT_EQ(score.GetBattleFieldDataById(own)->totleKillNum, 50);
    EXPECT_FALSE(score.GetBattleFieldDataById(12));
}

} // namespace
