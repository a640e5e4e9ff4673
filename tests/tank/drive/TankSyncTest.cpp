/*
 * Checks that a tank steered on one client is seen in the right place and pose on another.
 * TwoClients holds two fields in one process: the real tank runs in one, its state records and
 * inputs are written to bytes, wait in a queue for the given delay and are read into the battle of
 * the other, where a copy follows. The copy is compared with where the tank was that long ago.
 * Other tests ask the sync controller for single records or hand it some, entering a field before
 * they use it if there are two.
 */
#include <cmath>
#include <deque>

#include "battle/channel/VLObject.h"
#include "fixtures/BattleFieldTest.h"
#include "rules/packets/PbSyncDatas.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"

using namespace Client::Tank;
using Engine::Ref;
using Engine::Vector3;

namespace {

// The enum's value picks the letter, 0 P, 1 R, 2 V, 3 T, so a type beyond 3 would need a longer
// string. No record gives an empty text.
std::string Kinds(const PbSyncData* record) {
    if (!record) return "";
    std::string kinds;
    for (const PbVector4* each : record->SyncData)
        kinds += "PRVT"[static_cast<int>(each->Type)];
    return kinds;
}

PbSyncData& Record(PbSyncData& record, PbDataType type, const Vector3& vector) {
    record.Reset(1, 0);
    record.AddSyncData(type, vector);
    return record;
}

// Two clients of one battle. What the first sends reaches the second, as bytes and after a delay.
class TwoClients {
public:
    // The fields list the players in opposite order, so that player 1 is the client's own here and
    // a remote one there. A run of 1.5 seconds lets both tanks settle before the maxima are
    // cleared.
    explicit TwoClients(std::int64_t delay, std::int32_t tankId)
        : here({{1, 1, tankId}, {2, 2}}),
          there({{2, 2}, {1, 1, tankId}}),
          delay(delay) {
        tank = here.Place(1, {300, 0, 100});
        copy = there.Place(1, {300, 0, 100}, 0, 1); // tank and copy share an id, which finds the later one
        here.Frame();
        tank->Get<DriveControlInput>()->InputEnabled = false; // the test drives
        Run(1.5f);
        worst = jump = 0;
    }

    void Run(float seconds) {
        // Adding 0.5 rounds to whole steps; without it a quotient such as 54.999 would lose its
        // last step.
        for (int i = 0; i < static_cast<int>(seconds / Engine::kPhysicsStep + 0.5f); ++i)
            Step();
    }

    BattleField here, there;
    Ref<GameTank> tank, copy;
    float worst = 0; // distance between the copy and where the tank was so long ago
    float jump = 0;  // most that the copy was off its way from one step to the next

private:
    struct Packet {
        std::int64_t at;
        bool isState;
        std::string bytes;
    };

    // The order matters: the tank moves and sends, then the packets that are due go in before the
    // copy's own frame, so with a delay of 0 a record acts in the same step. Sending and arrival
    // are both timed by the clock of here, which leaves no offset between them.
    void Step() {
        here.Frame(Engine::kPhysicsStep);
        Send();
        places.push_back(tank->GetObject()->Position());

        there.Enter();
        const std::int64_t now = here.clock.UtcMilliseconds();
        // The delay is the same for all packets, so the queue is in order of arrival and the loop
        // can stop at the first that isn't due.
        for (; !wire.empty() && wire.front().at <= now; wire.pop_front()) {
            BinaryReader reader(wire.front().bytes);
            if (wire.front().isState)
                there.battle->SyncRemoteData(reader);
            else
                there.battle->SyncRemoteInputData(reader);
        }
        const Vector3 speed = copy->Rigid()->Velocity();
        there.Frame(Engine::kPhysicsStep);
        const Vector3 place = copy->GetObject()->Position();
        if (last != Vector3(0)) {
            // Horizontal distance between the new place and the one that a constant speed would
            // have given. At 5 units a second a step of 20 ms makes 0.1; a copy that moved 0.3
            // straight on is off by 0.2.
            const auto off = [&](const Vector3& by) {
                const Vector3 way = place - last - by * Engine::kPhysicsStep;
                return std::hypot(way.x, way.z);
            };
            // Taking the smaller of the errors by the speed before and after the step keeps plain
            // speeding up or braking from counting as a jump.
            jump = std::max(jump, std::min(off(speed), off(copy->Rigid()->Velocity())));
        }
        last = place;
        // There is one place for each step of 20 ms. A delay of 150 gives 7, so at the eighth
        // place the front is 7 steps old; it is compared and dropped, and 7 remain.
        if (static_cast<std::int64_t>(places.size()) > delay / 20) {
            worst = std::max(worst, glm::distance(place, places.front()));
            places.pop_front();
        }
    }

    // Sends at the pace of the battle manager.
    void Send() {
        const std::int64_t now = here.clock.UtcMilliseconds();
        // In steps of 20 ms this is met at every second step, so the tank is asked 40 ms apart; it
        // may answer with nothing.
        if (now - stateAt >= 30) {
            stateAt = now;
            if (const PbSyncData* record = tank->SyncCtrl()->GetSyncData(now)) {
                PbSyncDatas batch;
                batch.Datas = {record};
                std::string bytes;
                BinaryWriter writer(bytes);
                batch.Write(writer);
                wire.push_back({now + delay, true, bytes});
            }
        }
        // Inputs go out at every third step, 60 ms apart, whether or not they changed.
        if (steps++ % 3 == 0) {
            PbSyncInputs batch;
            batch.Inputs = {*tank->SyncCtrl()->GetSyncInput()};
            std::string bytes;
            BinaryWriter writer(bytes);
            batch.Write(writer);
            wire.push_back({now + delay, false, bytes});
        }
    }

    std::int64_t delay;
    std::deque<Packet> wire;
    std::deque<Vector3> places;
    Vector3 last{0};
    std::int64_t stateAt = 0;
    int steps = 0;
};

} // namespace

class TankSyncTest : public BattleFieldTest {};

TEST_F(TankSyncTest, SaysItsPlaceOnceASecondAndItsCourseAndAimInBetween) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    const std::int64_t start = field.clock.UtcMilliseconds();
    std::string said;
    std::int64_t asked = -30;
    for (std::int64_t at = 0; at <= 1040; at += 20) {
        if (at - asked < 30) continue; // as the battle manager asks
        asked = at;
        if (const PbSyncData* record = tank->SyncCtrl()->GetSyncData(start + at))
            said += std::to_string(at) + Kinds(record) + " ";
    }
    // Records without a place are 120 ms apart, except that one follows at the next question after
    // a record with the place, at 40 and 1040.
    EXPECT_EQ(said, "0PVRT 40VRT 160VRT 280VRT 400VRT 520VRT 640VRT 760VRT 880VRT 1000PVRT 1040VRT ");
    EXPECT_EQ(Kinds(tank->SyncCtrl()->GetSyncPosition(start)), "P");
    tank->Engine()->SetValues(-1, 1);
    EXPECT_NEAR(tank->SyncCtrl()->GetSyncInput()->x, -std::sqrt(0.5f), 1e-6f);
}

TEST_F(TankSyncTest, SetsACopyRightButKeepsItsFooting) {
    BattleField field({{1, 1}, {2, 2}});
    const Ref<GameTank> own = field.Place(1, {100, 0, 100}), copy = field.Place(2, {300, 0, 300}, 0, 2);
    copy->Rigid()->SetPosition({300, 5, 300});
    copy->Rigid()->SetRotation(Engine::FromEuler({3, 0, 0}));
    PbSyncData record;
    record.Reset(2, 0);
    // The body is at height 5: 0.15 off is tolerated and its own height stays, while 0.25 off is
    // taken over further down. Likewise the pitch stays at 3 while the yaw follows the record.
    record.AddSyncData(PbDataType::Position, {10, 5.15f, 20});
    record.AddSyncData(PbDataType::Velocity, {0, 0, 7});
    record.AddSyncData(PbDataType::Rotation, {10, 90, 0});
    copy->SyncCtrl()->SetRemoteData(record);
    const Engine::Body& body = *copy->Rigid();
    EXPECT_LT(glm::distance(body.Position(), Vector3(10, 5, 20)), 1e-4f);
    EXPECT_LT(glm::distance(body.Velocity(), Vector3(0, 0, 7)), 1e-4f);
    const Vector3 turn = Engine::ToEuler(body.Rotation());
    EXPECT_NEAR(turn.x, 3, 0.01f);
    EXPECT_NEAR(turn.y, 90, 0.01f);
    copy->SyncCtrl()->SetRemoteData(Record(record, PbDataType::Position, {10, 5.25f, 20}));
    EXPECT_NEAR(body.Position().y, 5.25f, 1e-4f);

    // Nobody else moves a tank of this client.
    const Vector3 place = own->GetObject()->Position();
    own->SyncCtrl()->SetRemoteData(Record(record, PbDataType::Position, {10, 5, 20}));
    own->SyncCtrl()->SetRemoteInput(0, 1);
    EXPECT_EQ(own->GetObject()->Position(), place);
    EXPECT_EQ(own->Engine()->inputData, Engine::Vector2(0));
}

// On one client a tank stands in the turret's place and pushes it aside.
TEST_F(TankSyncTest, ATurretStandsAtOnePlaceForAll) {
    constexpr std::int32_t kTurret = 2701;
    BattleField here({{1, 1}, {2, 2}}), there({{2, 2}, {1, 1}});
    const Vector3 place{300, 0, 300};
    const Ref<GameTank> turret = here.Summon(kTurret, 1, place, 1);
    here.Run(0.5f);
    there.Place(2, place);
    const Ref<GameTank> copy = there.Summon(kTurret, 1, place, 1);
    there.Run(0.5f);
    const auto distance = [&] {
        return glm::distance(turret->GetObject()->Position(), copy->GetObject()->Position());
    };
    // Without this check the test could pass though the record did nothing.
    EXPECT_GT(distance(), 5);
    here.Enter();
    const PbSyncData* const record = turret->SyncCtrl()->GetSyncData(here.clock.UtcMilliseconds());
    there.Enter();
    copy->SyncCtrl()->SetRemoteData(*record);
    there.Run(0.5f);
    EXPECT_LT(distance(), 0.3f);
}

// With a slow connection the turret falls later. Reported too early, it would hang in the air for the others.
TEST_F(TankSyncTest, NobodyHearsOfATurretInTheAir) {
    for (const std::int64_t delay : {0, 150, 400}) {
        SCOPED_TRACE(delay);
        BattleField here({{1, 1}, {2, 2}});
        const Ref<GameTank> turret = here.Summon(2701, 1, {300, 0, 300}, 1);
        // Dating the creation back makes the turret 150 or 400 ms old before its first frame, as
        // if news of it had come late.
        turret->TankObject()->Object()->set_created_at(here.clock.UtcMilliseconds() - delay);
        std::vector<float> heights;
        for (int i = 0; i < 150; ++i) {
            here.Run(0.02f);
            here.Enter();
            const PbSyncData* const record = turret->SyncCtrl()->GetSyncData(here.clock.UtcMilliseconds());
            if (!record) continue;
            for (const PbVector4* each : record->SyncData)
                if (each->Type == PbDataType::Position) heights.push_back(each->Vector3.ToVector3().y);
        }
        ASSERT_GT(heights.size(), 1u);
        for (const float height : heights)
            EXPECT_NEAR(height, turret->GetObject()->Position().y, 0.1f);
    }
}

TEST_F(TankSyncTest, ASecondClientFollows) {
    for (const std::int32_t id : {2000, 2101, 2303})
        for (const std::int64_t delay : {0, 150}) {
            SCOPED_TRACE(std::to_string(id) + " after " + std::to_string(delay) + " ms");
            TwoClients clients(delay, id);
            const struct {
                float steer, throttle, seconds;
            } ways[] = {{0, 1, 7}, {0.5f, 1, 3}, {0, 1, 3}, {-1, 0, 2}, {0, -1, 3}, {0, 0, 2}, {0, 1, 6}};
            for (const auto& way : ways) {
                clients.tank->Engine()->SetValues(way.steer, way.throttle);
                clients.Run(way.seconds);
                EXPECT_LT(clients.worst, 0.5f) << way.steer << " " << way.throttle;
                EXPECT_LT(clients.jump, 0.4f) << way.steer << " " << way.throttle;
                clients.worst = clients.jump = 0;
            }
        }
}

TEST_F(TankSyncTest, ACopysGunPointsToWhereItsClientAims) {
    for (const std::int64_t delay : {0, 150}) {
        SCOPED_TRACE(delay);
        TwoClients clients(delay, 2000);
        clients.tank->Get<TankLockController>()->SetEnabled(false); // or it would aim in place of the test
        std::deque<float> yaws; // the gun's, from when the records that arrive now were sent
        const auto yawOf = [](const GameTank& tank) { return tank.FireCtrl()->CannonTransform()->Euler().y; };
        const auto run = [&](float seconds, const auto& aim) {
            float worst = 0;
            for (float time = 0; time < seconds; time += Engine::kPhysicsStep) {
                clients.tank->FireCtrl()->TargetPosition(Vector3(300, 1.5f, 100) + aim(time));
                clients.Run(Engine::kPhysicsStep);
                yaws.push_back(yawOf(*clients.tank));
                if (static_cast<std::int64_t>(yaws.size()) <= delay / 20) continue;
                worst = std::max(worst, std::abs(Engine::DeltaAngle(yaws.front(), yawOf(*clients.copy))));
                yaws.pop_front();
            }
            return worst;
        };
        // The near and the far target lie in one direction, so going between them should hardly
        // turn the gun, and a copy that swings aside on the way is caught.
        const Vector3 way = Engine::Normalized({1, 0, 2});
        run(3, [&](float) { return way * 1000.0f; });
        for (int i = 0; i < 5; ++i) {
            EXPECT_LT(run(1.1f, [&](float) { return way * 12.0f; }), 2) << "from the horizon to the ground";
            EXPECT_LT(run(1.3f, [&](float) { return way * 1000.0f; }), 2) << "and back";
        }
        run(3, [](float) { return Vector3(-30, 0, 40); });
        // x goes from -30 to 30 in 5 seconds at a distance of 40, about 74 degrees in all. The run
        // before it brings the gun to the starting point.
        EXPECT_LT(run(5, [](float time) { return Vector3(12 * time - 30, 0, 40); }), 5)
            << "an enemy drives by";
    }
}

TEST_F(TankSyncTest, ATankThatIsHandedOverAndBackDrivesOn) {
    BattleField field({{1, 1}, {-9999, 1}, {2, 2}});
    field.Place(1, {100, 0, 100});
    const Ref<GameTank> robot = field.Place(-9999, {300, 0, 100});
    const auto speed = [&] { return glm::length(robot->Rigid()->Velocity()); };
    robot->Engine()->SetValues(0, 1);
    field.Run(4);
    const float full = speed();
    EXPECT_GT(full, 5);
    field.HandOver(*robot, 2);
    robot->SyncCtrl()->SetRemoteInput(0, 1);
    field.Run(1);
    EXPECT_NEAR(speed(), full, 0.1f * full);
    robot->SyncCtrl()->SetRemoteInput(0, 0);
    field.Run(2);
    EXPECT_LT(speed(), 0.1f);
    field.HandOver(*robot);
    robot->Engine()->SetValues(0, 1);
    // The robot starts from rest again, so it gets the same 4 seconds as at first.
    field.Run(4);
    EXPECT_NEAR(speed(), full, 0.1f * full);
}
