// The states and inputs of tanks between the clients of a battle.

#include <cmath>
#include <set>
#include <sstream>

#include "battle/fixture/BattleSceneTest.h"
#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "rules/packets/PbSyncDatas.h"
#include "rules/packets/PbSyncInputs.h"

using Code = VolleyPacket::Packet;

namespace {

// Checks which states and inputs a client sends for the tanks it simulates, and how it follows
// those that arrive for the others. Begin joins a battle and gives each seat an object, Sent lets
// a second pass and turns the packets into readable text, and Say plays another client. PlaceOf
// reads the tank's object in the scene, so the tests judge where a tank stands and not what a
// record said. Begin has to come first, and nothing is sent before StartBattle.
class SyncTest : public BattleSceneTest {
protected:
    // The own player's tank, object 1, and a robot, 3, are simulated here; player 12's, 2, elsewhere.
    void Begin(const Seats& seats) {
        Assign(201, seats);
        Join();
        Pb::PbGameObjects objects;
        for (const auto& [id, side] : seats) {
            Pb::PbGameObject& object = *objects.add_objects();
            // Counted after the object was added, so the seats get 1, 2, 3 in their order. As the
            // number is also the bit, three living tanks give the mask 2 + 4 + 8 = 14. They start
            // at x = 50, 100 and 150.
            const auto number = static_cast<std::uint32_t>(objects.objects_size());
            // Replaces the whole message, so the bit and the place have to be set after it.
            object = ObjectOf(id, number, id == 12 ? 12 : own);
            object.set_verify_bit(number);
            object.mutable_location()->mutable_location()->set_x(static_cast<float>(50 * number));
        }
        server.Say(Code::CreateObjects, objects);
        for (int i = 0; i < 5; ++i)
            Frame();
        // Drops what was sent while joining and loading, or the first Sent would have to sort it
        // out.
        server.HeardOfBattle();
    }

    // What was sent in a second, each batch once: "inputs 1 3; states 14: 1 3; ", where 14 is the mask.
    std::string Sent() {
        for (int i = 0; i < 30; ++i)
            Frame();
        // The set merges repeated batches and sorts them, so the order of sending isn't checked. A
        // mask that changed within the second would show as two entries.
        std::set<std::string> batches;
        std::istringstream heard(server.HeardOfBattle());
        for (std::string packet; std::getline(heard, packet, '|');) {
            const std::string bytes = FromHex(packet);
            BinaryReader reader(bytes);
            const auto code = static_cast<Code>(reader.Read<std::uint8_t>());
            std::string batch;
            if (code == Code::SyncState) {
                PbSyncDatas states;
                states.Read(reader,
                            [&](const PbSyncData& each) { batch += " " + std::to_string(each.ObjectId); });
                // The mask is known only once the batch has been read, so it is put in front
                // afterwards.
                batch = "states " + std::to_string(states.Verification) + ":" + batch;
            } else if (code == Code::SyncInput) {
                PbSyncInputs().Read(reader,
                                    [&](const PbSyncInput& each) { batch += " " + std::to_string(each.id); });
                batch = "inputs" + batch;
            }
            batches.insert(batch);
        }
        std::string all;
        // Packets of other kinds have left an empty text and are passed over.
        for (const std::string& each : batches)
            all += each.empty() ? "" : each + "; ";
        return all;
    }

    // Sends these states as another client would.
    void Say(const PbSyncDatas& batch) {
        std::string body(1, static_cast<char>(Code::SyncState));
        BinaryWriter writer(body);
        batch.Write(writer);
        server.Say(Volley::Packet::Custom, body);
        // A tank may glide to its new place, so it gets twice the frames of Sent to arrive.
        for (int i = 0; i < 60; ++i)
            Frame();
    }
    Engine::Vector3 PlaceOf(std::int64_t id) const { return battle->GetTank(id)->GetObject()->Position(); }
};

TEST_F(SyncTest, TellsWhatThisClientSimulates) {
    Begin({{own, 1}, {12, 2}, {-9999, 2}});
    EXPECT_EQ(Sent(), ""); // the battle hasn't begun
    battle->StartBattle();
    // The mask covers all living tanks, the list only those simulated here, so 2 is in 14 but not
    // in the list.
    EXPECT_EQ(Sent(), "inputs 1 3; states 14: 1 3; ");
    battle->GetPlayerData(-9999)->Death(clock.UtcMilliseconds());
    // The robot's bit is gone: 14 - 8 = 6. Its states and inputs stop as well.
    battle->UpdateVerification();
    EXPECT_EQ(Sent(), "inputs 1; states 6: 1; ");
    battle->BattlePrototype = BaseConfigManager::Instance()->GetBattle(501); // a training
    EXPECT_EQ(Sent(), "inputs 1; ");
    battle->GameEnd = true;
    EXPECT_EQ(Sent(), "");
}

TEST_F(SyncTest, TellsNoInputsWithoutOtherPlayers) {
    Begin({{own, 1}, {-9998, 1}, {-9999, 2}});
    battle->StartBattle();
    EXPECT_EQ(Sent(), "states 14: 1 2 3; ");
}

TEST_F(SyncTest, FollowsTheOthers) {
    Begin({{own, 1}, {12, 2}});
    const Engine::Vector3 before = PlaceOf(own);
    PbSyncDatas batch;
    PbSyncData records[3];
    for (std::uint32_t i = 0; i < 3; ++i) {
        records[i].Reset(i == 0 ? 99 : i, clock.UtcMilliseconds()); // nobody, the own tank, the other's
        records[i].AddSyncData(PbDataType::Position, {200, 0, 20});
        // The batch keeps pointers, so the records have to live until it is sent.
        batch.Datas.push_back(&records[i]);
    }
    Say(batch);
    EXPECT_TRUE(log.Contains("err SyncRemoteData NOT FIND 99"));
    EXPECT_LT(std::abs(PlaceOf(12).x - 200), 1);
    EXPECT_LT(std::abs(PlaceOf(own).x - before.x), 1); // no other client moves this one's tank
    // A place that is not a number would spread to whatever is computed from it, so the tank has
    // to stay at a finite one.
    records[2].AddSyncData(PbDataType::Position, {std::nanf(""), 0, 20});
    Say(batch);
    EXPECT_TRUE(Engine::IsFinite(PlaceOf(12)));
}

// The tank's own client says where the wreck has come to lie. Whatever else arrives is older.
TEST_F(SyncTest, AWreckTakesItsLastPlaceAndFollowsNothingElse) {
    Begin({{own, 1}, {12, 2}});
    battle->GetPlayerData(12)->Death(clock.UtcMilliseconds());
    battle->GetTank(12)->Dead(Pb::Nomarl);
    const float before = PlaceOf(12).x;
    PbSyncData record;
    PbSyncDatas batch;
    batch.Datas = {&record};
    record.Reset(2, clock.UtcMilliseconds());
    record.AddSyncData(PbDataType::Position, {before + 8, 0, 20});
    // A record with a velocity comes from a tank that was still driving, so the wreck must not
    // follow it. The later record has a place alone and is taken.
    record.AddSyncData(PbDataType::Velocity, {5, 0, 0});
    Say(batch);
    EXPECT_NEAR(PlaceOf(12).x, before, 0.1f);
    // The record starts anew, so that the velocity isn't sent a second time.
    record.Reset(2, clock.UtcMilliseconds());
    record.AddSyncData(PbDataType::Position, {before + 3, 0, 20});
    Say(batch);
    EXPECT_NEAR(PlaceOf(12).x, before + 3, 0.1f);
}

} // namespace
