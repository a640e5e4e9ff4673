/*
 * Lets two clients play in one local world and checks that what one player does arrives at the
 * other, from friendship, chat, teams and groups to a battle. Do pushes a piece of Lua to a client
 * as a hotfix message. Sees uses the same way for a condition that prints a mark, and then looks
 * for the mark in that client's log; Expect turns a missing mark into an exception. The steps of a
 * test build on each other, so nearly each action is followed by a wait for its effect before the
 * next one relies on it.
 */
#include "data/config/BaseConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/NewPlayer.h"
#include "proto/group.pb.h"
#include "proto/hotfix.pb.h"
#include "startup/fixture/TwoPhones.h"

namespace {

// A text as a script writes it, whatever its bytes.
std::string Quoted(const std::string& bytes) {
    std::string text = "\"";
    // Unsigned, because a byte above 127 could otherwise come out as a negative number. Byte 10
    // becomes \010 and byte 200 becomes \200, so no quote, zero or line break in the message can
    // end the Lua text early.
    for (const unsigned char byte : bytes) {
        const std::string digits = std::to_string(byte);
        text += "\\" + std::string(3 - digits.size(), '0') + digits;
    }
    return text + "\"";
}

// Both clients run pieces of Lua, in which "Other" is the other player's id and "Text" what was said last.
class TwoPlayers : public TwoPhones {
protected:
    TwoPlayers() : TwoPhones(LocalWorld::PlayerKind::Trained) {}

    void SetUp() override {
        // Has to be in place before the players enter below. Without the option, copying onto an
        // existing file is an error.
        std::filesystem::copy(ProjectDir() / "tests/startup/TwoPlayers.lua", resources / "patch.lua",
                              std::filesystem::copy_options::overwrite_existing);
        for (Player* player : {&ann, &bob}) {
            Enter(*player);
            Expect(*player, "Me().Ready");
        }
    }

    void Do(const Player& player, const std::string& code) {
        const auto config = MakePtr<Pb::PbHotfixConfig>();
        // The text goes between single quotes as it is, so it must not contain quotes, backslashes
        // or line breaks. Because "Other" and "Text" are locals of this piece, every piece gets
        // them anew.
        config->set_prototypes("local Other, Text = " + std::to_string(player.other) + ", '" + text + "'\n" +
                               code);
        services->world.service.Run(
            [&] { services->world.Push(player.id, "System.NotifyHotfixConfigChanged", config); });
    }
    // Whether the condition comes true.
    bool Sees(Player& player, const std::string& condition) {
        // The number is new for each check, so a late print of an earlier one doesn't count. The
        // full stop keeps "Seen 1." from being found in "Seen 12.".
        const std::string mark = "Seen " + std::to_string(++seen) + ".";
        int turns = 0;
        return Logs(player, mark, [&] {
            // Asks on the first call, the sixth, the eleventh and so on, since the condition may
            // come true only later; the calls between only give the answer time to arrive.
            if (turns++ % 5 == 0) Do(player, "if " + condition + " then print('" + mark + "') end");
        });
    }
    // Ends the test when it doesn't: nothing that follows would work.
    void Expect(Player& player, const std::string& condition) {
        // An assertion of GoogleTest would leave only this function, while the exception leaves
        // the whole test.
        if (!Sees(player, condition))
            throw std::runtime_error(std::to_string(player.id) + " never sees " + condition + "\n" +
                                     player.client->Log());
    }
    void ExpectBoth(const std::string& condition) {
        Expect(ann, condition);
        Expect(bob, condition);
    }

    // Each says something that the other hears.
    void Talk(ChannelKind kind, const std::string& key, const std::string& heard) {
        // Private and hall messages are a bare string, while those of a team or group are a
        // message that also names the speaker.
        const bool isPlain = kind == ChannelKind::P2P || kind == ChannelKind::World;
        for (Player* speaker : {&ann, &bob}) {
            // Has to be set before Do and Expect, which both pass it on as "Text". As the number
            // is never used twice, a line from an earlier talk can't be mistaken for this one.
            text = "Line " + std::to_string(++seen);
            Pb::PbString plain;
            plain.set_value(text);
            Pb::PbGroupMessage line;
            line.set_type(Pb::Chat);
            line.add_members()->set_id(speaker->id);
            line.set_text(text);
            const std::string content = isPlain ? Protobuf::Serialize(plain) : Protobuf::Serialize(line);
            // The key is a piece of Lua too, which the speaker's own client evaluates. Only a
            // private message names a receiver; the others send 0.
            Do(*speaker, "Say(" + std::to_string(static_cast<int>(kind)) + ", " + key + ", " +
                             (kind == ChannelKind::P2P ? "Other" : "0") + ", " + Quoted(content) + ")");
            Expect(speaker == &ann ? bob : ann, heard);
        }
    }

    std::string text;
    // Counts marks and spoken lines together.
    int seen = 0;
};

TEST_F(TwoPlayers, MeetAndSeeEachOthersChanges) {
    Do(bob, "Service.SendInvitation(Other, 0)");
    Expect(ann, "Me().FriendData:CheckPlayerIsInFriendInvitation(Other)");
    Do(ann, "Service.SendHandleInvitation(Other, Accept)");
    ExpectBoth("Me().FriendData:IsFriend(Other)");
    // The key of a private message is the speaker's id, so it differs between the two; in the hall
    // it is 0 for both.
    Talk(ChannelKind::P2P, "Me():Info().id",
         "Holds(class('ChatDBManager').Instance():FriendMsgDic()[Other], Text)");
    Talk(ChannelKind::World, "0", "HearsInTheHall(Text)");

    // The team takes its model slot and battle from Ann's current choice, and the invitation is
    // sent along with its creation.
    Do(ann, R"(
        local model, invitation = new("Pb.PbTeamModle"), new("Pb.PbTeamInvitation")
        model.model_slot_id, model.battle_id = Me():ModelSlotId(), Me():CurrentBattleId()
        invitation.player = new("Pb.PbPlayerProfile")
        invitation.player.id = Other
        Service.CreateTeam(model, invitation, new("Pb.PbTeamMember")))");
    Expect(bob, "#Me().TeamData:InvitaList() == 1");
    Do(bob, "Service.AgreeTeamInvitation(Other, Me().Data.equiped_tank)");
    ExpectBoth("#Me().TeamData:teamMembers() == 2 and Me().TeamData:GetPbTeamMember(Other)");
    Talk(ChannelKind::Team, "Me().TeamData:TeamId()", "Holds(Me().ChatData:GetTeamChatList(), Text)");

    Do(ann, "Service.CreateGroup('Owls', 120004, '', NeedApproval, 0)");
    // Bob learns the group's id from his record of Ann as a friend, so this has to arrive before
    // he can apply.
    Expect(bob, "Me().FriendData:GetPlayerInfoByPlayerId(Other).joined_group");
    Do(bob, R"(Service.ApplyJoinGroup(
        Me().FriendData:GetPlayerInfoByPlayerId(Other).joined_group.group_id, "Let me in"))");
    Expect(ann, "Me().GroupData:GetApplyNoticeCount() == 1");
    // The test doesn't know the notice's number, so Ann's client looks for the notice that came
    // from Bob.
    Do(ann, R"(
        local notices = Me().GroupData:GetGroupNotices()
        for i = 1, #notices do
            if notices[i].memberId == Other then
                Service.HandleGroupApply(Me():GroupId(), notices[i].noticeId, Other, true)
            end
        end)");
    ExpectBoth("#Me().GroupData:PlayerInfoList() == 2 and Me().GroupData:GetPlayerInfobyId(Other)");
    Talk(ChannelKind::Group, "Me():GroupId()", "Holds(Me().ChatData:GetGroupChatList(), Text)");

    Do(ann, "Service.UpdateNickName('Annabel')");
    // Bob's client keeps Ann in three places, and each must get the new name. This needs them to
    // be in one team still, so he leaves it only afterwards.
    for (const char* const record :
         {"FriendData:GetPlayerInfoByPlayerId", "GroupData:GetPlayerInfobyId", "TeamData:GetPbTeamMember"})
        Expect(bob, "Me()." + std::string(record) + "(Other).name == 'Annabel'");

    Do(bob, "Service.LeaveTeam()");
    ExpectBoth("Me().TeamData:TeamId() == 0");

    // They are still friends and in their group when one of them comes back.
    Expect(ann, "Me().LinkedPlayerMgr:OnlinePlayerCount() == 1");
    // This start presses "choose" instead of "enter", so Bob's client runs without him being
    // online, and Ann's count falls from 1 to 0.
    bob.client->Restart({"--gate", services->web.Host(), "--press", "choose"});
    Expect(ann, "Me().LinkedPlayerMgr:OnlinePlayerCount() == 0");
    bob.client->Restart(Options("enter"));
    ASSERT_TRUE(bob.client->WaitFor("Scene MainUIScene")) << bob.client->Log();
    Expect(ann, "Me().LinkedPlayerMgr:OnlinePlayerCount() == 1");
    Expect(bob, "Me().FriendData:IsFriend(Other) and Me():GroupId() ~= 0");

    // Ann stays behind as the only member of her group.
    Do(bob, "Service.QuitGroup(Me():GroupId()) Service.SendRemoveFriend(Other)");
    Expect(ann, "#Me().GroupData:PlayerInfoList() == 1 and not Me().FriendData:IsFriend(Other)");
}

TEST_F(TwoPlayers, FightOneBattleAndTakeOverWhoIsLeft) {
    constexpr std::int32_t kHunt = 201;
    services->TakeOverRules();
    constexpr std::int32_t kHour = 3'600'000; // ms, longer than both take on a busy machine
    // Sets the wait of every room of this mode: first an hour, so that no robot takes a place
    // while the players are still on their way into the queue, and later 0, so that robots fill
    // the rest at once.
    const auto robotsJoinAfter = [&](std::int64_t wait) {
        services->world.service.Run([&] {
            for (const auto& [level, room] :
                 BaseConfigManager::Instance()->GetMode(BattleModeId::Hunt)->Rooms)
                room->Timeout = wait;
        });
    };
    robotsJoinAfter(kHour);
    // A Sickle can fire skills' weapons from its gun and from its turret. Ann's has one skill of each kind,
    // and no need of anger.
    constexpr std::int32_t kSickle = 2101;
    std::int64_t tankId = 0;
    services->world.service.Run([&] {
        BaseConfigManager::Instance()->GetBattle(kHunt)->Timeout = kHour;
        LocalWorld::Player& player = services->world.Of(ann.id);
        TankEntity& tank = LocalWorld::OwnTank(services->world, player, kSickle, 1, 0);
        // Kept for the patch below, by which Ann's client names this tank as her current one.
        tankId = tank.Id();
        auto& skills = tank.Skills();
        skills.Clear();
        for (const std::int32_t id :
             {200001, 200301, 200302, 200303, 210101, 210102, 220102, 250201, 260103, 7030101}) {
            skills.Add()->set_skill_id(id);
            skills.rbegin()->set_level(1);
            // This changes the shared table of skills and not the tank, so it holds for whoever
            // uses the skill at level 1.
            BaseConfigManager::Instance()->BattleConfigMgr->SkillDict->At(id)->GetLevelEffect(1)->Anger = 0;
        }
    });
    Do(ann,
       "patch('PlayerData', 'CurrentTankEntityId', function() return " + std::to_string(tankId) + " end)");
    for (const Player* player : {&ann, &bob})
        Do(*player, "Me().BattleId = " + std::to_string(kHunt) + "\nService.Queue(1, Me().BattleId)");
    const auto doBothQueue = [&] {
        bool is = false;
        // The result is read right after Run, which therefore has to be done with the lambda when
        // it returns.
        services->world.service.Run(
            [&] { is = services->world.queue.contains(ann.id) && services->world.queue.contains(bob.id); });
        return is;
    };
    // Robots may come only once both are in the queue; otherwise a battle could start with one
    // player and nine robots.
    ASSERT_TRUE(Becomes(doBothQueue, [&] { services->Tick(); }));
    robotsJoinAfter(0);
    ExpectBoth("Battle() and Battle().GameStart");
    // Two players and eight robots make ten tanks, and each client simulates five of them. When
    // Ann is gone, Bob's client has to simulate all ten, as the end of this test expects.
    ExpectBoth("#Battle():AllTanks() == 10 and Simulates(Me():Info().id, 5) and Simulates(Other, 5)");

    Do(ann, R"(
        local place = Tank(Me():Info().id):GetObject():Position()
        place.x, place.y = place.x + 20, place.y + 1
        Tank(Me():Info().id):Rigid():SetPosition(place))");
    // Ann was moved by 20, so there is a margin of 5 for what the tank does after landing.
    Expect(bob, "Tank(Other):GetObject():Position().x - Tank(Other).BornPosition.x > 15");

    // One player shoots the other from behind, where the armour is thin. Both see the shot, but only the
    // victim's client reports it.
    Do(bob, R"(
        local own = Tank(Me():Info().id):GetObject()
        own:SetEuler({x = 0, y = own:Position().z < 300 and 180 or 0, z = 0}))");
    // The limit of 300 must be the same as in Bob's piece. At z = 200 he is turned by 180 degrees
    // and she is put at 214; at z = 400 he isn't turned and she is put at 386. Both times she is
    // behind him.
    Do(ann, R"(
        local place = Tank(Other):GetObject():Position()
        place.z, place.y = place.z + (place.z < 300 and 14 or -14), place.y + 1
        Tank(Me():Info().id):Rigid():SetPosition(place))");
    Expect(ann, "HasHurt(Other) and not Reports[Me():Info().id]");
    // No shot may be reported twice, so there are at most as many reports as shots.
    Expect(bob, "Last(Damages[Other]) > 0 and #Reports[Other] <= #Shots[Other]");
    // At least and not exactly, because more shots may have hit by the time the condition is
    // checked.
    Expect(ann, "Lost(Other) >= Last(Damages[Me():Info().id])");
    Expect(bob, "Lost(Me():Info().id) >= Last(Damages[Other])");

    // What her skills do, he sees too: what dazzles him and what helps her, a beacon and its shell, a turret,
    // a bunker and a drone, smoke and a ballistic missile, another shell in her gun.
    Expect(bob, "Battle():CalculateDistance(Other, Me():Info().id) < 50"); // so the server knows it too
    // Nine of her ten skills; 200001 is held back until Bob has seen the effects of these.
    Do(ann, "Release(200302, 200301, 7030101, 220102, 260103, 210101, 210102, 250201, 200303)");
    Expect(bob, "Has(Buffs[Me():Info().id], 23) and Has(Buffs[Other], 1508)");
    Expect(bob, "#(Summons[Other] or {}) >= 3 and Clouds[Other] and Comets[Other]");
    Expect(bob, "Tank(Other):TankObject():MainWeapon().WeaponId == 2003031 and Shots[-19999]");
    Do(ann, "Release(200001)"); // a missile, from where the smoke came
    // Looks at the latest shot only, so nothing else may be fired after the missile.
    Expect(bob, "Last(Shots[Other]) == 303501");

    // Her client is gone from here on, so nothing below may wait for something in its log.
    ann.client.reset();
    Expect(bob, "Simulates(Me():Info().id, 10)");
}

} // namespace
