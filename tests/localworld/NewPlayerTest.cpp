/*
 * Enters as a new player of a certain kind and checks through the answers to his requests what he
 * begins with. The fresh one has no step done and gets his first from the queue for the training.
 * The veteran must have something on each screen, with numbers that agree among themselves, and
 * must still have things to upgrade, open, claim and save for.
 */
#include <set>

#include "foundation/util/Protobuf.h"
#include "localworld/fixture/WorldTest.h"
#include "proto/match.pb.h"
#include "proto/reward.pb.h"

using LocalWorld::PlayerKind;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

class NewPlayerTest : public WorldTest {
protected:
    static Ptr<Pb::LoginResponse> LoginOf(Guest& guest) {
        return guest.Ask<Pb::LoginResponse>("Player.Login", MakePtr<Pb::LoginRequest>());
    }
};

} // namespace

TEST_F(NewPlayerTest, AFreshOneHasDoneNoStepUntilHeQueuesForTheTraining) {
    const auto ann = Enter(1, PlayerKind::Fresh);
    const auto login = LoginOf(*ann);
    EXPECT_EQ(login->extra_data().newbie_step(), 0);
    // Returns how many such pushes have come so far in all, not how many this request brought: 0
    // after the other battle, 1 after the first training and still 1 after the second.
    const auto queue = [&](std::int32_t battle) {
        ann->Ask<Pb::QueueResponse>("Game.Queue", Make<Pb::QueueRequest>([&](auto& request) {
                                        request.set_battle_id(battle);
                                        request.set_player_tank_id(login->tanks().tanks(0).id());
                                    }));
        return ann->PushCount("Player.NotifyNewbie");
    };
    EXPECT_EQ(queue(201), 0u);
    EXPECT_EQ(queue(501), 1u);
    EXPECT_EQ(queue(501), 1u) << "it would undo the steps that only his client knows of";
    // Step n is bit n - 1, so 0b10 means that step 2 alone is done.
    EXPECT_EQ(ann->Pushed<Pb::PbInt64>("Player.NotifyNewbie")->value(), 0b10);
}

TEST_F(NewPlayerTest, AVeteranHasSomethingOnEveryScreen) {
    const BaseConfigManager& game = *BaseConfigManager::Instance();
    const auto ann = Enter(1, PlayerKind::Veteran);
    const auto login = LoginOf(*ann);
    for (int step = 1; step <= 27; ++step)
        EXPECT_TRUE(login->extra_data().newbie_step() >> (step - 1) & 1) << step;
    EXPECT_EQ(login->extra_data().mode_slots().slots_size(), 5);
    // The total of the player has to be the sum over his tanks.
    std::int32_t cups = 0;
    for (const Pb::PlayerTank& tank : login->tanks().tanks())
        cups += tank.cups();
    EXPECT_EQ(login->player_data().info().cups(), cups);
    EXPECT_GE(cups, 320) << "the last mode asks for so many";
    EXPECT_EQ(login->player_data().info().season_id(), 2);
    EXPECT_GT(login->tanks().tanks_size(), 3);
    EXPECT_GT(login->crews().crews_size(), 4);

    const auto ready = ann->Ask<Pb::ReadyResponse>("Player.Ready");
    EXPECT_EQ(ann->PushCount("Game.NotifySummarize"), 0u) << "old battles would count again";
    EXPECT_EQ(ready->last_season().season_data().season_instance_id(), 1);
    // A set keeps each state once, so its size is the number of different states among the mails.
    std::set<std::int32_t> enclosures;
    for (const Pb::MailHead& mail : ready->mails().mails())
        enclosures.insert(mail.enclosure_state());
    EXPECT_EQ(enclosures.size(), 3u) << "none, waiting and taken";

    std::set<std::int32_t> modes;
    const auto reports = ann->Ask<Pb::GetBattleReportsResponse>("Game.GetBattleReports");
    for (const Pb::PbData& data : reports->reports()) {
        // The report travels as bytes inside the answer and is parsed here. The channel is copied
        // because nothing holds the parsed report after this line.
        const Pb::PbChannel channel = Protobuf::Deserialize<Pb::PbBattleReport>(data.data())->channel();
        modes.insert(game.GetBattle(channel.battle_id())->ModeId());
        std::set<std::int64_t> members;
        // insert tells false for a player who is already there, so this fails for a member listed
        // twice as well as for an unknown tank.
        for (const Pb::PbBattleMember& member : channel.members())
            EXPECT_TRUE(members.insert(member.player_id()).second && game.GetTank(member.tank_id()));
        EXPECT_TRUE(members.contains(1) && members.contains(channel.mvp_player_id()));
    }
    // The set is in ascending order, as ElementsAre needs. One mode more or less fails too.
    EXPECT_THAT(modes, ElementsAre(1, 2, 3, 4, 6, 7));

    const auto social = ann->Ask<Pb::PbPlayerSocialData>("Player.GetSocialData");
    EXPECT_THAT(social->friend_data().friends(), Not(IsEmpty()));
    EXPECT_THAT(social->friend_data().recv_invitations(), Not(IsEmpty()));
    EXPECT_TRUE(login->player_data().info().has_joined_group());
}

TEST_F(NewPlayerTest, AVeteranHasThingsLeftToDo) {
    const auto ann = Enter(1, PlayerKind::Veteran);
    const auto upgrade = [](std::int32_t id) {
        return Make<Pb::UpgradeItemRequest>([&](auto& request) { request.set_item_id(id); });
    };
    const auto chest = [](std::int32_t index) {
        return Make<Pb::OpenTokenChestRequest>([&](auto& request) { request.set_index(index); });
    };
    // These two must fail for their cost and for no other reason: they are what he can still save
    // for.
    EXPECT_EQ(ann->ErrorOf("Player.UpgradeItem", upgrade(2101)), ErrorCode::ErrCostInsufficient);
    EXPECT_EQ(ann->ErrorOf("Player.UpgradeItem", upgrade(71101)), ErrorCode::ErrCostInsufficient);
    // Done in this order by one player, so each deed must be possible with what the ones before it
    // have left him. Commands that take no argument have nullptr for a body.
    const std::pair<const char*, PacketBody> deeds[] = {
        {"Player.UpgradeItem", upgrade(2000)},
        {"Player.UpgradeItem", upgrade(70101)},
        {"Player.OpenTokenChest", chest(0)},
        {"Player.OpenTokenChest", chest(1)},
        {"Player.ReceiveGrowthReward",
         Make<Pb::ReceiveGrowthRewardRequest>([](auto& m) { m.set_reward_id(21); })},
        {"Player.SetDecoration", Make<Pb::SetDecorationRequest>([](auto& request) {
             request.set_tank_id(2001);
             request.set_decoration(60022001);
         })},
        {"Player.SetBattleExpression", Make<Pb::SetBattleExpressionRequest>([](auto& request) {
             request.set_tank_id(2001);
             request.add_expressions(14040000);
         })},
        {"Season.BuyPremiumBattlePass", nullptr},
    };
    for (const auto& [command, body] : deeds)
        EXPECT_EQ(ann->ErrorOf(command, body), 0) << command;
    // Season 1 is his last and season 2 the running one. Both must still hold standard rewards
    // that he has not taken.
    for (const std::int32_t season : {1, 2})
        EXPECT_THAT(ann->Ask<Pb::SeasonOneClickPassResponse>("Season.OneClickBattlePass", Int32(season))
                        ->standard_rewards(),
                    Not(IsEmpty()));
}
