/*
 * Drives the tanks of PlayersTankIds together over whole maps, and one tank against single rocks.
 * Fleet places a tank for each id in a shared field; Push writes the stick's axes, runs frames and
 * notes the top speeds, which Drive and Turn then judge, while Stop looks at the tanks after a
 * push without input. SetDown comes before a run, since it puts the tanks back and lets them
 * settle. The free functions search a map for slopes and for a tree that can be run down.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/field/TreeTrigger.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Template.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "ui/battle/hud/GameScenePresenter.h"

using namespace Client::Tank;
using namespace Engine;
using Client::Battle::TreeTrigger;
using Client::UI::Battle::GameScenePresenter;

namespace {

constexpr float kRoom = 60; // between tanks that climb

struct Spot {
    Vector3 point{0};
    float yaw = 0;
};

// Casts down from height 200 to -200 whatever height the place has; the result is empty where the
// ray meets nothing.
std::optional<RayHit> Ground(BattleField& field, const Vector3& place) {
    return field.world.Part<Physics>().Ray({place.x, 200, place.z}, -kUp, 400, Layers::kScenery,
                                           Triggers::Ignore);
}

// All tanks that players have, on one map and driven by the same stick.
class Fleet {
public:
    Fleet(std::int32_t battle, std::string_view map) : field(Seats(), battle, map) {
        for (std::size_t i = 0; i < ids.size(); ++i) {
            // A tank without a start of its own goes into a row at x 300: index 0 at z 60, index 1
            // at z 120 and so on.
            starts.push_back(StartOf(i).value_or(Spot{{300, 0, 60 * static_cast<float>(i + 1)}}));
            tanks.push_back(
                field.Place(static_cast<std::int64_t>(i) + 1, starts.back().point, starts.back().yaw));
            tanks.back()->IsPlayerTank = true; // so that the stick drives it, too
        }
    }

    // Needs a spot for each tank, as at() throws otherwise. The tanks drop from 0.3 above it;
    // their old velocities are cleared, or they would carry the last run into this one.
    void SetDown(const std::vector<Spot>& spots) {
        for (std::size_t i = 0; i < tanks.size(); ++i) {
            tanks[i]->GetObject()->SetPosition(spots.at(i).point + kUp * 0.3f);
            tanks[i]->GetObject()->SetEuler({0, spots[i].yaw, 0});
            tanks[i]->Rigid()->SetVelocity(Vector3(0));
            tanks[i]->Rigid()->SetAngularVelocity(Vector3(0));
        }
        Push({0, 0}, 1.5f);
    }

    // No tank may lean over meanwhile.
    void Push(const Vector2& stick, float seconds) {
        // With crossType set the axes have other names, JVertical1 in place of JVertical. The name
        // is chosen anew at each push.
        const char* const number = GameScenePresenter::crossType ? "1" : "";
        auto& input = field.world.Part<TouchInput>();
        input.SetAxis(std::string("JHorizontal") + number, stick.x);
        input.SetAxis(std::string("JVertical") + number, stick.y);
        // Starting from 0 makes the maxima belong to this push alone.
        fastest.assign(tanks.size(), 0);
        quickest.assign(tanks.size(), 0);
        for (float left = seconds; left > 0; left -= 1.0f / kFramesPerSecond) {
            field.Frame();
            for (std::size_t i = 0; i < tanks.size(); ++i) {
                fastest[i] = std::max(fastest[i], glm::length(tanks[i]->Rigid()->Velocity()));
                // Keeps the sign: a turn to the left is negative and leaves the maximum at 0.
                quickest[i] = std::max(quickest[i], tanks[i]->Rigid()->AngularVelocity().y);
                EXPECT_GT(tanks[i]->GetObject()->Up().y, 0.8f) << Name(i);
            }
        }
    }

    // In a short run a tank may not reach its top speed, so the bar is the lower of that and
    // acceleration times time. With a top speed of 10, an acceleration of 2 and 3 seconds it is 6,
    // and a share of 0.9 asks for 5.4.
    void Drive(float seconds, float share) {
        Push({0, 1}, seconds);
        for (std::size_t i = 0; i < tanks.size(); ++i) {
            const DriveEngineBaseController& engine = *tanks[i]->Engine();
            EXPECT_GT(fastest[i], share * std::min(engine.originalMaxSpeed, engine.accelaration * seconds))
                << Name(i);
        }
    }

    void Turn() {
        Push({1, 0}, 1);
        for (std::size_t i = 0; i < tanks.size(); ++i)
            EXPECT_GT(quickest[i], 0.9f * tanks[i]->Engine()->MaxAngularSpeed()) << Name(i);
    }

    // The tanks have to come to rest on the ground, without trembling.
    void Stop() {
        Push({0, 0}, 3);
        for (std::size_t i = 0; i < tanks.size(); ++i) {
            EXPECT_LT(glm::length(tanks[i]->Rigid()->Velocity()), 0.1f) << Name(i);
            EXPECT_LT(glm::length(tanks[i]->Rigid()->AngularVelocity()), 0.03f) << Name(i);
            const Vector3 place = tanks[i]->GetObject()->Position();
            EXPECT_NEAR(place.y, Ground(field, place).value().point.y, 0.15f) << Name(i);
        }
    }

    std::string Name(std::size_t tank) const {
        const Vector3 place = tanks[tank]->GetObject()->Position();
        return std::to_string(ids[tank]) + " at " + std::to_string(place.x) + ", " + std::to_string(place.z);
    }

    // Has to stay above field: members are initialised in this order, and the constructor calls
    // Seats, which reads ids, to build field.
    const std::vector<std::int32_t> ids = PlayersTankIds();
    BattleField field;
    std::vector<Ref<GameTank>> tanks;
    std::vector<Spot> starts;

private:
    std::vector<BattleField::Seat> Seats() const {
        std::vector<BattleField::Seat> seats;
        for (const std::int32_t tank : ids)
            seats.push_back({static_cast<std::int64_t>(seats.size()) + 1, 1, tank});
        return seats;
    }

    // Tanks of one type get the starts of that type in turn; each side has two. The training has starts for
    // its own tanks only.
    std::optional<Spot> StartOf(std::size_t tank) const {
        const auto isLike = [&](std::int32_t other) { return other / 100 == ids[tank] / 100; };
        // Counts the earlier tanks of the same type, then serves as a countdown over that type's
        // places. The third tank of a type starts with 2, passes over two places and takes the
        // next. If the places run out, the result is empty and the constructor falls back on its
        // row.
        auto before = std::count_if(ids.begin(), ids.begin() + static_cast<std::ptrdiff_t>(tank), isLike);
        for (const auto& group : field.battle->BattlePrototype->RespawnLocations->Locations)
            for (const Pb::SenceLocation& place : group->Locations)
                if (group->ShipType == ids[tank] / 100 && before-- == 0)
                    return Spot{{place.location_x(), place.location_y(), place.location_z()}, place.angle()};
        return std::nullopt;
    }

    std::vector<float> fastest, quickest; // units a second, radians a second to the right
};

// How far the ground rises over the next 40 units, or -1 if a tank can't drive up there.
float Rise(BattleField& field, const Spot& spot) {
    const Vector3 way = AngleAxis(spot.yaw, kUp) * kForward;
    float last = spot.point.y;
    for (float far = 5; far <= 40; far += 5) {
        const auto ground = Ground(field, spot.point + way * far);
        // The ball of radius 3.5 has its centre 4.5 above the ground, so its lowest point stays 1
        // above it and flat ground does not count as an obstacle.
        if (!ground || ground->GetObject()->Layer() != Layers::Number("Terrain") || ground->point.y < last ||
            !field.world.Part<Physics>()
                 .InBall(ground->point + kUp * 4.5f, 3.5f, Layers::kScenery, Triggers::Ignore)
                 .empty())
            return -1;
        last = ground->point.y;
    }
    return last - spot.point.y;
}

// The steepest ways up, one for each tank.
std::vector<Spot> FindSlopes(Fleet& fleet) {
    std::vector<std::pair<float, Spot>> found;
    for (float x = 60; x <= 540; x += 12)
        for (float z = 60; z <= 540; z += 12)
            for (int yaw = 0; yaw < 360; yaw += 45)
                if (const auto ground = Ground(fleet.field, {x, 0, z})) {
                    const Spot spot{ground->point, static_cast<float>(yaw)};
                    if (const float rise = Rise(fleet.field, spot); rise > 1) found.emplace_back(rise, spot);
                }
    // Compares the rise alone, since Spot has no order. Equal rises stay in the order in which
    // they were found.
    std::ranges::stable_sort(found, std::greater(), &std::pair<float, Spot>::first);
    std::vector<Spot> chosen;
    // Takes the steepest first and passes over what starts within kRoom of a chosen spot,
    // including the same point with another heading. The list may end up shorter than the fleet.
    for (const auto& [rise, spot] : found)
        if (chosen.size() < fleet.tanks.size() && std::ranges::none_of(chosen, [&](const Spot& other) {
                return glm::distance(other.point, spot.point) < kRoom;
            }))
            chosen.push_back(spot);
    return chosen;
}

// A tree on level ground with nothing between it and a tank that comes from the south.
Ref<TreeTrigger> FindFreeTree(BattleField& field) {
    Physics& physics = field.world.Part<Physics>();
    // The ground must be within 0.3 of the tree's own height, and a ball from 0.5 to 5.5 above
    // that height must be clear.
    const auto isFree = [&](const Vector3& point) {
        const auto ground =
            physics.Ray(point + Vector3(0, 50, 0), -kUp, 100, Layers::kScenery, Triggers::Ignore);
        return ground && std::abs(ground->point.y - point.y) < 0.3f &&
               physics.InBall(point + Vector3(0, 3, 0), 2.5f, Layers::kScenery, Triggers::Ignore).empty();
    };
    for (const Ref<Object>& root : field.world.Roots())
        for (const Ref<TreeTrigger>& tree : root->GetAllInChildren<TreeTrigger>()) {
            const Vector3 place = tree->GetObject()->Position();
            const auto isGround = [&](float z) { return isFree(place + Vector3(0, 0, z)); };
            if (isGround(-15) && isGround(-10) && isGround(-5)) return tree;
        }
    return nullptr;
}

} // namespace

class MapDriveTest : public BattleFieldTest {
protected:
    // crossType is static and outlives the test, so it is reset for whatever runs next.
    ~MapDriveTest() override { GameScenePresenter::crossType = false; }
};

TEST_F(MapDriveTest, EveryTankDrivesOnEveryMap) {
    for (const auto& [battle, map] :
         {std::pair(101, "SnowStation"), {102, "RustHarbor"}, {201, "AmberSteppe"}, {501, "ProvingGround"}}) {
        SCOPED_TRACE(map);
        Fleet fleet(battle, map);
        for (const bool cross : {false, true}) {
            if (battle == 501) break; // few starts, for the tanks of the training
            SCOPED_TRACE(cross ? "by the cross" : "by the stick");
            GameScenePresenter::crossType = cross;
            fleet.SetDown(fleet.starts);
            fleet.Drive(3, 0.9f);
            fleet.Turn();
            fleet.Stop();
        }
        // crossType keeps its value from the loop above, so after a full loop the climb and the
        // run at the tree use the cross's axes.
        SCOPED_TRACE("uphill");
        fleet.SetDown(FindSlopes(fleet));
        fleet.Drive(3, 0.6f);
        fleet.Stop();

        const Ref<TreeTrigger> tree = FindFreeTree(fleet.field);
        EXPECT_TRUE(tree) << "none that a tank can fell";
        if (!tree) continue;
        const Ref<Object> trunk = tree->GetObject();
        const Ref<Object> tank = fleet.tanks[0]->GetObject();
        tank->SetPosition(trunk->Position() + Vector3(0, 0.3f, -15));
        tank->SetEuler(Vector3(0));
        fleet.Push({0, 1}, 3);
        // The tree may be gone altogether or lie there: Up().y is the cosine of its lean, so below
        // 0.5 means more than 60 degrees.
        EXPECT_TRUE(!trunk || trunk->Up().y < 0.5f);
    }
}

// At full speed, a tank that got up a slanting side would drive on until it stood on end.
TEST_F(MapDriveTest, NoTankClimbsARock) {
    BattleField field({{1, 1, 2101}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    for (const char* const rock : {"Rock", "Boulder", "SnowRock", "SnowWall", "RedRock", "Cliff"})
        for (const float beside : {0.0f, 1.5f}) {
            Ref<Object> made;
            field.world.Together([&] {
                made = Template::Load(std::string("Scenery/") + rock)->Make(field.world);
                made->SetPosition({300 + beside, 0, 130});
                made->SetEuler({0, 180, 0});
            });
            tank->GetObject()->SetPosition({300, 0.3f, 100});
            tank->GetObject()->SetEuler(Vector3(0));
            tank->Rigid()->SetVelocity(Vector3(0));
            field.world.Part<TouchInput>().SetAxis("JVertical", 1);
            float upright = 1;
            for (int frame = 0; frame < 4 * kFramesPerSecond; ++frame) {
                field.Frame();
                // Keeps the worst moment of the four seconds; 0.8 stands for a lean of about 37
                // degrees.
                upright = std::min(upright, tank->GetObject()->Up().y);
            }
            EXPECT_GT(upright, 0.8f) << rock << ", " << beside;
            made->DestroyNow();
        }
}
