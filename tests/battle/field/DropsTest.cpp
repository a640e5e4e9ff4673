/*
 * Checks the items that lie on the battlefield: how they appear, are removed and get reported when
 * a tank takes them. Messages are posted as notifications from inside a frame, and DropOutManager
 * keeps the visible drops in a dictionary by id. An item can carry a time of creation that is
 * still to come, so it may be hidden, replaced by a new list or outlived by its manager before it
 * is seen. Picking up sends a packet to the server, and the drop itself stays until the server
 * hides it.
 */
#include "battle/field/DropOutManager.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/sound/Sounds.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/SentPackets.h"
#include "fixtures/TestTank.h"
#include "foundation/timing/TimeoutHelper.h"
#include "session/player/PlayerData.h"

namespace {

using Engine::Ref;

using Engine::Vector3;
using Packet = VolleyPacket::Packet;

class Drops : public BattleFieldTest {
protected:
    Drops() {
        field.world.Create("timers")->Add<TimeoutHelper>();
        manager = field.world.Create("Drops")->Add<DropOutManager>();
        field.Frame();
    }

    // Builds items that appear delay ms from now. The place follows from the id: 100 + 20 * id
    // along z, so drop 1 lies at 120 and drop 3 at 160.
    Pb::PbItemObjects List(std::initializer_list<std::uint32_t> ids, std::int64_t delay = 0) {
        Pb::PbItemObjects items;
        for (const std::uint32_t id : ids) {
            Pb::PbItemObject& item = *items.add_objects();
            item.set_object_id(id);
            item.set_item_id(150'001);
            item.set_count(1);
            item.set_created_at(field.clock.UtcMilliseconds() + delay);
            item.mutable_location()->mutable_location()->set_x(300);
            item.mutable_location()->mutable_location()->set_z(100 + 20 * static_cast<float>(id));
        }
        return items;
    }
    template <class Message>
    void Say(const char* key, const Message& message) {
        // The notification is posted from a delayed call, in the middle of a frame, and the
        // message is captured by copy because the call runs after this statement. The further
        // frames leave time for what it sets off.
        field.world.Create("post")->Add<DropOutTrigger>()->CallLater("post", 0, [=] {
            NotificationCenter::DefaultCenter().PostNotification(key, MakePtr<Message>(message));
        });
        for (int i = 0; i < 3; ++i)
            field.Frame();
    }
    void Hide(std::initializer_list<std::uint32_t> ids) {
        Pb::Uints gone;
        for (const std::uint32_t id : ids)
            gone.add_values(id);
        Say("HideItemObjects", gone);
    }
    std::vector<std::uint32_t> Lying() const {
        std::vector<std::uint32_t> ids;
        for (const auto& [id, drop] : manager->GetdropOutDic())
            ids.push_back(id);
        return ids;
    }
    using Ids = std::vector<std::uint32_t>;

    BattleField field{{{1, 1}, {2, 2}, {-3, 2}}, 301};
    Ref<DropOutManager> manager;
};

TEST_F(Drops, ComeAndGoAsTheServerSays) {
    Say("CreateItemObjects", List({1, 2}));
    Say("CreateItemObjects", List({2, 3}, 5'000));
    EXPECT_EQ(Lying(), (Ids{1, 2}));
    Hide({9, 1});
    EXPECT_EQ(Lying(), (Ids{2}));
    Say("CreateItemObjects", List({5, 6}, 5'000));
    Hide({3}); // before it has appeared
    // This is the whole list as the server knows it: 2 stays, 6 comes now instead of in five
    // seconds, and 5, which was still waiting, must never come. Nor may 3, which was hidden while
    // it waited.
    Say("SyncItemObjects", List({2, 6}));
    field.Run(5.1f);
    EXPECT_EQ(Lying(), (Ids{2, 6}));
    Say("SyncItemObjects", List({3, 4}));
    EXPECT_EQ(Lying(), (Ids{3, 4}));
    const auto again = manager->GetdropOutDic().At(3)->GetObject();
    EXPECT_EQ(again->Position(), Vector3(300, 2, 160));
    EXPECT_EQ(again->ChildCount(), 2) << "its ground and one model, also when it was another drop before";
}

TEST_F(Drops, StackTheirUnits) {
    Pb::PbItemObjects items = List({1, 2});
    items.mutable_objects(0)->set_count(3);
    items.mutable_objects(1)->set_item_id(999'999);
    Say("CreateItemObjects", items);
    const auto drop = manager->GetdropOutDic().At(1)->GetObject();
    float height = 2, turn = 0;
    // Three units stand at heights 2, 5 and 8, each turned by about 120 degrees from the one
    // below. The remainder makes angles such as 359 and -1 equal. The height of 11 after the loop
    // proves that three models were found.
    for (const auto& child : drop->Children()) {
        if (!child->Name().starts_with("Airdrop")) continue;
        EXPECT_EQ(child->LocalPosition(), Vector3(0, height, 0));
        EXPECT_NEAR(std::remainder(child->LocalEuler().y - turn, 360), 0, 15);
        height += 3;
        turn += 120;
    }
    EXPECT_EQ(height, 11);
    EXPECT_TRUE(manager->GetdropOutDic().At(2)->GetObject()->ChildByName("AirdropBattery"));
    EXPECT_EQ(drop->Get<Engine::CapsuleCollider>()->Radius(), 4);
}

// For example the energy of a tank that was destroyed on a bridge.
TEST_F(Drops, LieOnABridge) {
    // The box is 2 high around y 4, so its top is at 5, and the drop floats 2 above that. On the
    // ground it would be at 2.
    AddBox(field.world, "Bridge", {300, 4, 120}, {10, 2, 10});
    Pb::PbItemObjects items = List({1});
    items.mutable_objects(0)->mutable_location()->mutable_location()->set_y(5);
    Say("CreateItemObjects", items);
    EXPECT_NEAR(manager->GetdropOutDic().At(1)->TriggerPos().y, 7, 0.1f);
}

TEST_F(Drops, TellWhichOfOurTanksTookThem) {
    SentPackets sent;
    Say("CreateItemObjects", List({1}));
    const auto own = field.Place(1, {300, 0, 200}), foreign = field.Place(2, {300, 0, 220}, 0, 2);
    const auto robot = field.Place(-3, {300, 0, 240});
    // Drives the tank onto the drop and home again, then returns who was reported. It takes
    // whatever was sent since the visit before, including reports made in between.
    const auto visit = [&](const Ref<GameTank>& tank) {
        const Vector3 home = tank->GetObject()->Position();
        tank->GetObject()->SetPosition({300, home.y, 120});
        field.Run(0.2f);
        tank->GetObject()->SetPosition(home);
        field.Run(0.2f);
        std::vector<std::int64_t> players;
        for (const std::string& bytes : sent.TakeBytes(Packet::PickUpItem)) {
            BinaryReader reader(bytes);
            EXPECT_EQ(reader.Read<std::uint32_t>(), 1u);
            players.push_back(reader.Read<std::int64_t>());
            EXPECT_EQ(bytes.size(), 12u);
        }
        return players;
    };
    using Players = std::vector<std::int64_t>;
    EXPECT_EQ(visit(own), Players{}) << "the fight hasn't begun";
    // The sound comes with the touch itself, even though nothing is sent before the fight begins.
    EXPECT_TRUE(field.world.Part<Engine::Sounds>().IsPlaying("get_energy"));
    field.battle->GameStart = true;
    EXPECT_EQ(visit(own), Players{1});
    EXPECT_EQ(visit(own), Players{}) << "once a second";
    field.Run(1);
    EXPECT_EQ(visit(foreign), Players{}) << "his own client tells it";
    EXPECT_EQ(visit(robot), Players{-3});
    field.Run(1);
    field.Summon(2701, 1, {300, 0, 120}); // a turret lands on it
    field.Run(0.5f);
    // One report in all, although the turret has been lying on the drop since before this visit.
    EXPECT_EQ(visit(own), Players{1});
    field.Run(1);
    own->Player()->Tank->Destroyed = true;
    EXPECT_EQ(visit(own), Players{});
}

// The first report may be lost with the connection, so the client sends it again.
TEST_F(Drops, AreTakenByWhoStandsThereAfterACut) {
    SentPackets sent;
    Say("CreateItemObjects", List({1}));
    field.battle->GameStart = true;
    field.Place(1, {300, 0, 120});
    field.Run(0.5f);
    // Half a second on the drop gives one report, not one for each frame. The tank doesn't move
    // afterwards, so the second report comes from the notification alone.
    EXPECT_EQ(sent.TakeBytes(Packet::PickUpItem).size(), 1u);
    NotificationCenter::DefaultCenter().PostNotification("ShowBattleState");
    field.Run(0.5f);
    EXPECT_EQ(sent.TakeBytes(Packet::PickUpItem).size(), 1u);
}

TEST_F(Drops, EndWithTheirBattle) {
    Say("CreateItemObjects", List({1}, 1'000));
    // The drop is still a second away when its manager goes. The waiting call must not create it
    // after that.
    manager->GetObject()->DestroyNow();
    field.Run(2);
    EXPECT_FALSE(field.world.Find("battery01tx"));
    EXPECT_FALSE(DropOutManager::Instance);
    const auto next = field.world.Create("Drops")->Add<DropOutManager>();
    EXPECT_EQ(DropOutManager::Instance, next);
}

} // namespace
