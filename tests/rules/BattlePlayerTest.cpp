/*
 * Checks what a participant in a round keeps track of: who is near, which buffs run, and what
 * damage the server or a hit brings. Four players share one list through AllPlayers, and lookups
 * by id, alliance or distance go through it. Buffs are driven by a clock that the test moves and
 * by timers that fire when the test checks them. Changes made by skills are collected in a message
 * on one player and applied from there by another.
 */
#include "rules/BattlePlayer.h"

#include "fixtures/Messages.h"
#include "fixtures/RoundTanks.h"
#include "foundation/timing/TimerManager.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Alliances are 1, 1, 2 and 2. The list holds plain pointers to the members, in the order in which
// the tests expect results.
class Participants : public RoundTanks {
protected:
    Participants() {
        // Has to happen before a test adds a buff, as a buff's effects come from the registered
        // handlers.
        SkillManager::RegistBuffHandlers();
        for (BattlePlayer* player : {&one, &friendly, &enemy, &npc}) {
            player->AllPlayers = everybody;
            everybody->push_back(player);
            player->Tank->Object(MakePtr<Pb::PbGameObject>());
        }
        npc.IsNpc = true;
    }

    static Pb::PbBuff MakeBuff(BuffId id, std::int64_t expiry) {
        Pb::PbBuff buff;
        buff.set_id(static_cast<std::int32_t>(id));
        buff.set_expired_at(expiry);
        return buff;
    }
    static void Place(BattlePlayer& player, float x, float y) {
        Pb::PbPoint& point = *player.Tank->Object()->mutable_location()->mutable_location();
        point.set_x(x);
        point.set_y(y);
    }

    Ptr<BattlePlayer::Players> everybody = MakePtr<BattlePlayer::Players>();
    BattlePlayer one{Record(1, 1)}, friendly{Record(2, 1)}, enemy{Record(3, 2)}, npc{Record(4, 2)};
};

// With one at (0, 0), the others are exactly 5 and 10 away (3-4-5 and 6-8-10), so the range
// includes its limit. The friendly range contains the player himself, which GetFriendlyTroops
// doesn't. The NPC is among the enemies but not in their range list.
TEST_F(Participants, FindEachOther) {
    Place(friendly, 3, 4);
    Place(enemy, 6, 8);
    EXPECT_THAT(one.GetFriendlyTroops(), ElementsAre(&friendly));
    EXPECT_THAT(one.GetEnemys(), ElementsAre(&enemy, &npc));
    EXPECT_THAT(one.GetRangeFriendly(0), ElementsAre(&one));
    EXPECT_THAT(one.GetRangeFriendly(5), ElementsAre(&one, &friendly));
    EXPECT_THAT(one.GetRangeEnemy(9.9), IsEmpty());
    EXPECT_THAT(one.GetRangeEnemy(10), ElementsAre(&enemy));
    EXPECT_EQ(one.GetPlayer(3), &enemy);
    EXPECT_FALSE(one.GetPlayer(9));
    // A tank without an object has no position and must be passed over.
    friendly.Tank->Object(nullptr); // not on the field yet
    EXPECT_THAT(one.GetRangeFriendly(5), ElementsAre(&one));
}

TEST_F(Participants, UpdateTheirBuffsAsLongAsTheyHaveAny) {
    int updates = 0;
    std::vector<std::int32_t> removed;
    one.OnUpdateBuffs = [&] { ++updates; };
    // The list of ids may be null. Each call replaces the last one, so finding both ids afterwards
    // means that they were removed together.
    one.OnRemoveBuffs = [&](BattlePlayer&, const std::vector<std::int32_t>* ids) {
        if (ids) removed = *ids;
    };
    // Timers only run inside Check, so time moves in small steps with a check after each; one big
    // jump would merge the updates.
    const auto run = [&](int steps) {
        for (int i = 0; i < steps; ++i) {
            clock.Advance(100);
            TimerManager::Instance().Check();
        }
    };
    one.AddBuff(MakeBuff(BuffId::DebuffVibrate, 1'000'500));
    one.AddBuff(MakeBuff(BuffId::DebuffLaserBlinding, 1'000'500));
    // Three seconds, far beyond the expiry at 500 ms, so a timer that went on would show in the
    // count. The expiry is noticed by the update at 600 ms.
    run(30);
    EXPECT_EQ(updates, 3); // at 100, 300 and 600 ms: two buffs have one timer, which ends with them
    EXPECT_THAT(removed, ElementsAre(24, 23));
    EXPECT_THAT(one.HitBuffs(), IsEmpty());

    one.AddBuff(MakeBuff(BuffId::DebuffVibrate, -2));
    // After Clear, not even a new buff brings the updates back.
    one.Clear();
    updates = 0;
    one.AddBuff(MakeBuff(BuffId::DebuffLaserBlinding, -2));
    run(10);
    EXPECT_EQ(updates, 0);
}

// Health is taken from the packet and not worked out from the damage: module 44 has the same 90
// damage as the others but is broken, because its health is 0. Entry 30 doesn't overwrite the
// tank's 300, and the unknown 99 is ignored.
TEST_F(Participants, TakeOverWhatTheServerSays) {
    Pb::DamagePacket packet;
    packet.set_at(5);
    packet.set_health(300);
    *packet.add_buffs() = MakeBuff(BuffId::DebuffVibrate, -1);
    for (const std::int32_t module : {31, 35, 44, 30, 99}) {
        Pb::PbModuleDamage& entry = *packet.add_module_damages();
        entry.set_module(module);
        entry.set_damage(90);
        entry.set_health(module == 44 ? 0 : 10);
    }
    one.UpdateTankByDamage(packet);
    EXPECT_EQ(one.Tank->Health, 300); // the tank as a whole is no module
    EXPECT_EQ(one.Tank->Hull->Health, 10);
    EXPECT_EQ(one.Tank->Engine()->Health, 10);
    EXPECT_TRUE(one.Tank->LeftSuspension()->Destroyed);
    EXPECT_TRUE(one.BuffExist(BuffId::DebuffVibrate));

    // The packet is used again and still adds buffs, but a destroyed tank must end up with none.
    packet.set_destroyed(true);
    packet.set_health(0);
    *packet.add_buffs() = MakeBuff(BuffId::DebuffLaserBlinding, -1);
    one.UpdateTankByDamage(packet);
    EXPECT_TRUE(one.Tank->Destroyed);
    EXPECT_THAT(one.HitBuffs(), IsEmpty());
    one.RespawnAt = 9;
    one.Rebirth(3);
    EXPECT_EQ(one.Tank->Health, 1000);
    EXPECT_EQ(one.RespawnAt, 0);
}

// Only changes that succeed are noted. The removal of 24 gets an entry, whereas the call that
// can't find 23 adds neither the stun nor a line to the message.
TEST_F(Participants, NoteWhatSkillsChanged) {
    one.CleanChangedInfo();
    EXPECT_FALSE(one.GetChangedInfo());
    const Pb::PbBuff stun = MakeBuff(BuffId::DebuffVibrate, -1);
    EXPECT_TRUE(one.AddChangedBuff(&enemy, &stun, 0, 5));
    EXPECT_TRUE(enemy.BuffExist(BuffId::DebuffVibrate));
    EXPECT_TRUE(one.AddChangedBuff(&enemy, nullptr, 24, 5));
    EXPECT_FALSE(one.AddChangedBuff(&stun, 23, 5)); // nothing to remove, so nothing is added
    EXPECT_FALSE(one.BuffExist(BuffId::DebuffVibrate));
    EXPECT_FALSE(one.AddChangedBuff(nullptr, &stun, 0, 5));
    one.AddReleasedSkill(9, {1, 2});
    one.AddReleasedSkill(8, {3});
    // Removing hands the entry back and takes it out of the message, which leaves skill 8.
    EXPECT_THAT(one.RemoveReleasedSkill(9)->effect_ids(), ElementsAre(1, 2));
    EXPECT_FALSE(one.RemoveReleasedSkill(9));
    one.Tank->Health = 70;
    ExpectMessage(*one.GetChangedInfo(), R"(
        player_id: 1 changed_tank { health: 70 } released_skills { skill_id: 8 effect_ids: 3 }
        changed_buffs { buffs { player_id: 3 add_buff { id: 24 expired_at: -1 } }
                        buffs { player_id: 3 removed_buff_id: 24 } })");

    // The other side applies it.
    BattlePlayer::PbBuffs added;
    // The entries name player 3, so friendly finds him through the shared list and gets no buff
    // himself.
    EXPECT_TRUE(friendly.OnBuffChanged(one.GetChangedInfo()->changed_buffs().buffs(), 5, &added));
    EXPECT_EQ(added.size(), 1);
    EXPECT_FALSE(friendly.BuffExist(BuffId::DebuffVibrate));
    EXPECT_FALSE(friendly.OnBuffChanged({}, 5));
}

// The hull has 31 points and keeps the last, so of 100 damage 30 are taken. The tank loses those
// same 30, 1000 - 30 = 970, and the packet's damage is corrected to match.
TEST_F(Participants, TakeDamageByParts) {
    // Comes first, as it sets up the UnderDamage that the lines below fill in.
    enemy.ResetDamageCache(one, Report(one, enemy), 5);
    enemy.Tank->Hull->Health = 31;
    enemy.UnderDamage->set_damage(100);
    enemy.DecrComponentHealth();
    ExpectMessage(*enemy.UnderDamage,
                  R"(attack_player_id: 1 under_attack_player_id: 3 weapon_type: 1 component: 31
        at: 5 damage: 30 health: 970 module_damages { module: 31 damage: 30 health: 1 })");
}

} // namespace
