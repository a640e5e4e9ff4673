// What a shot sends to the other clients makes the same shot there.

#include <gmock/gmock.h>

#include "battle/channel/PacketWriter.h"
#include "battle/channel/VLObject.h"
#include "battle/fixture/BattleSceneTest.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/fixture/CallWatch.h"

using namespace Engine;

namespace {

// One client's view of a battle with its own tank on side 1 and player 13 on side 2. The
// constructor ends by reading and dropping what joining has sent, so that Echo finds just the
// calls of the test.
class ShotCalls : public BattleSceneTest {
protected:
    ShotCalls() {
        Assign(101, {{own, 1}, {13, 2}});
        Join();
        tank = AddTank(own, 1);
        fire = tank->GetObject()->Add<Client::Tank::TankBaseFireController>();
        weapon = tank->TankObject()->InitMainWeaponId;
        server.Heard();
    }
    // Runs what was sent as another client would get it from the battle server. Gives the number of calls.
    int Echo() {
        Volley::PacketStream stream;
        stream.Rest() = FromHex(server.Heard());
        int calls = 0;
        // The stream cuts the bytes into packets, and the first byte of a packet is its kind.
        // Other kinds are skipped; from a forwarded call that byte is cut off, because
        // OnForwardedPacket starts with what follows it.
        while (const auto packet = stream.Next()) {
            if (static_cast<Volley::Packet>(packet->front()) != Volley::Packet::ForwardToOthers) continue;
            BinaryReader reader(std::string_view(*packet).substr(1));
            VLObject::OnForwardedPacket(reader);
            ++calls;
        }
        return calls;
    }

    Ref<PlainTank> tank;
    Ref<Client::Tank::TankBaseFireController> fire;
    std::int32_t weapon = 0;
};

} // namespace

TEST_F(ShotCalls, MakeTheSameShotOnOtherClients) {
    const Vector3 place{1, 2, 3}, aim{4, 5, 6};
    const Quaternion turn = AngleAxis(30, kUp);
    int made = 0;
    CallWatch watch;
    // Shells, ballistic missiles and guided missiles share their first seven arguments; the aim
    // and the target follow at 7 and 8.
    const auto expect = [&](void* const* arguments) {
        EXPECT_EQ(Argument<Vector3>(arguments, 0), place);
        EXPECT_EQ(Argument<Quaternion>(arguments, 1), turn);
        EXPECT_EQ(Argument<float>(arguments, 2), 60);
        EXPECT_EQ(Argument<std::int64_t>(arguments, 3), tank->tno()->ownerID());
        EXPECT_EQ(Argument<std::int64_t>(arguments, 4), own);
        EXPECT_EQ(Argument<std::int32_t>(arguments, 5), weapon);
        EXPECT_EQ(Argument<std::int32_t>(arguments, 6), 9);
        ++made;
    };
    watch.On("Client.Battle.VLCreater", "CreateProjectile",
             [&](void*, void* const* arguments) { expect(arguments); });
    watch.On("Client.Battle.VLCreater", "CreateBallisticMissile", [&](void*, void* const* arguments) {
        expect(arguments);
        EXPECT_EQ(Argument<Vector3>(arguments, 7), aim);
    });
    watch.On("Client.Battle.VLCreater", "CreateMissile", [&](void*, void* const* arguments) {
        expect(arguments);
        EXPECT_EQ(Argument<Vector3>(arguments, 7), aim);
        EXPECT_EQ(Argument<std::int64_t>(arguments, 8), 13);
    });
    // A smoke grenade has a shorter list in another order, with the player at 2 and the weapon at
    // 3, so expect can't check it.
    watch.On("Client.Battle.VLCreater", "CreateSmokeGrenade", [&](void*, void* const* arguments) {
        EXPECT_EQ(Argument<Vector3>(arguments, 0), place);
        EXPECT_EQ(Argument<std::int64_t>(arguments, 2), own);
        EXPECT_EQ(Argument<std::int32_t>(arguments, 3), weapon);
        ++made;
    });
    fire->SendCreateProjectile(place, turn, 60, 0, 0, 1, weapon, 9);
    fire->SendCreateBallisticMissile(place, turn, 60, 0, 0, 1, weapon, 9, aim);
    fire->SendCreateMissile(place, turn, 60, 0, 0, 1, weapon, 9, aim, 13);
    fire->SendCreateSmokeGrenade(place, turn, own, weapon);
    EXPECT_EQ(Echo(), 4);
    // The checks run inside the callbacks and would go unnoticed if no call came. Four calls
    // echoed and four objects made show that none was lost, and that sending alone creates nothing
    // on the sender's side.
    EXPECT_EQ(made, 4);
}
