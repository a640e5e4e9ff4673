/*
 * Loads each battle map into a world of its own and checks it against the battles that the game
 * tables set on it. The fixture's constructor reads the tables, loads the map and turns its
 * battles into lists of places; the checks then probe the map with rays, balls and the navigation
 * mesh. They share that one world and run in a fixed order, and CheckProps leaves a fence broken
 * and a tree hit for those after it. Maps are 600 wide, with the middle at (300, 300) and the
 * field's border 250 from it.
 */
#include <DetourNavMeshQuery.h>

#include "battle/cameras/CameraTreeDetector.h"
#include "battle/field/PalingTrigger.h"
#include "battle/field/TreeTrigger.h"
#include "data/config/BaseConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Sky.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"

namespace {

using namespace Engine;

// Terrain isn't among them. CheckPlaces adds it to find the ground, but leaves it out when it
// looks for room, where a slope beside the place is no obstacle.
constexpr LayerMask kSolid = Layers::Mask({"Default", "Rock", "Building", "Boundary", "Bridge"});
constexpr float kTankHeight = 3; // up to the turret's roof, from where tanks look

Vector3 PointOf(const Pb::PbPoint& point) { return {point.x(), point.y(), point.z()}; }

// A place that the tables name, and how much room it needs around it.
struct Place {
    std::string what;
    Vector3 point;
    // The radius of the ball that has to fit above the point.
    float room = 3.5f;
};

struct Battle {
    int id;
    std::vector<Place> starts[2]; // the second side's stay empty where everybody fights for himself
    std::vector<Place> others;
};

// Flattens what the tables say about a battle into labelled points, so that CheckPlaces can treat
// starts, zones, bases, drops and robots alike. Parts that a battle doesn't have add nothing.
Battle ReadBattle(const BattlePrototype& battle) {
    Battle read{battle.Id};
    const auto name = [&](const char* what) { return "battle " + std::to_string(battle.Id) + ", " + what; };
    // Order counts from 1: group 1 goes to starts[0] and group 2 to starts[1]. Any other number
    // would lie outside the array.
    for (const Ptr<RespawnGroup>& group : battle.RespawnLocations->Locations)
        for (const Pb::SenceLocation& start : group->Locations)
            read.starts[group->Order - 1].push_back(
                {name("start"), {start.location_x(), start.location_y(), start.location_z()}});
    const auto add = [&](const char* what, const Vector3& point, float room) {
        read.others.push_back({name(what), point, room});
    };
    for (const CombatZone& zone : battle.CombatZones)
        add("zone", PointOf(zone.Location), 3.5f);
    for (const AiSearchLocation& search : battle.AiSearchLocations)
        add("search point", PointOf(search.Location), 3.5f);
    for (const Ptr<BaseConfig>& base : battle.BaseConfigs)
        if (base->CenterPoint) add("base", PointOf(base->CenterPoint->location()), 7.5f);
    // Drops and circles need as much room as their own radius, so a wider circle in the tables
    // needs a wider clearing on the map.
    if (battle.ResourceConfig)
        for (const Pb::PbLocation& drop : battle.ResourceConfig->Locations)
            add("drop", PointOf(drop.location()), battle.GetResourceRadius());
    if (battle.CaptureConfig)
        for (const CaptureCircle& circle : battle.CaptureConfig->Circles)
            add("circle", {circle.X, circle.Y, circle.Z}, circle.R);
    for (const auto& [hard, boss] : battle.Bosses)
        for (const BossRobotRefresh& wave : boss->RobotRefreshs)
            for (const BossRobot& robot : wave.Robots)
                add("boss", PointOf(robot.Location.location()), 5);
    // Both lists are optional; each point in them is an array of x, y and z.
    for (const char* const list : {"target_positions", "ai_target_positions"})
        if (battle.BattleParameters->contains(list))
            for (const auto& point : (*battle.BattleParameters)[list])
                add(list, {point[0].get<float>(), point[1].get<float>(), point[2].get<float>()}, 3.5f);
    return read;
}

class Maps : public testing::TestWithParam<const char*> {
protected:
    Maps() {
        tables.Load();
        ReadScenesFromFiles(world);
        world.GetScenes().Load(GetParam());
        world.Step();
        const BattleConfig& config = *BaseConfigManager::Instance()->BattleConfigMgr;
        // If no table names the map, scene stays null and battles stays empty. The test asserts
        // scene before the first check, because the checks use it without asking.
        for (const Ptr<BattleScenePrototype>& known : config.BattleScenes)
            if (known->Map == GetParam()) scene = known;
        for (const Ptr<BattlePrototype>& battle : config.Battles)
            if (scene && battle->SceneId == scene->Id)
                battles.push_back(ReadBattle(*BaseConfigManager::Instance()->GetBattle(battle->Id)));
    }

    template <class T>
    std::vector<Ref<T>> All() const {
        std::vector<Ref<T>> found;
        for (const Ref<Object>& root : world.Roots())
            for (const Ref<T>& each : root->GetAllInChildren<T>(true))
                found.push_back(each);
        return found;
    }
    // Looks from 40 above the point down to 80 below it. With solid layers in the mask, a roof or
    // a bridge over the point is met before the ground under it.
    std::optional<RayHit> Ground(const Vector3& above, LayerMask layers) const {
        return Physics::Current().Ray(above + kUp * 40.0f, -kUp, 120, layers, Triggers::Ignore);
    }
    // The ray ends at the target, so what stands behind it doesn't block. Only layers of kSight
    // and solid colliders do.
    static bool IsClear(const Vector3& from, const Vector3& to) {
        return !Physics::Current().Ray(from, to - from, glm::distance(from, to), Layers::kSight,
                                       Triggers::Ignore);
    }

    void CheckParts();
    void CheckBorder();
    void CheckProps();
    void CheckFeet();
    void CheckGround();
    void CheckPlaces();
    void CheckCircles();
    void CheckSight();

    GameTables tables;
    // Declared before the world, so it already listens while the map loads and still does while
    // the world is torn down.
    LogCapture log;
    World world;
    Ptr<BattleScenePrototype> scene;
    std::vector<Battle> battles;
};

void Maps::CheckParts() {
    EXPECT_TRUE(world.Find("/Sun") && world.Find("/Sun")->Get<Light>() && world.Find("/Sun")->Get<Sky>());
    EXPECT_TRUE(world.Find("/NavMesh") && world.Find("/NavMesh")->Get<NavMesh>());
    EXPECT_TRUE(world.Find("/Ground") && world.Find("/Ground")->Layer() == Layers::Number("Terrain"));
    EXPECT_TRUE(All<Camera>().empty() && All<Canvas>().empty()) << "those are GameScene's";
    // The rays start 5 above the height of the winners' place and must meet the boundary after 249
    // to 251 in all four directions, which puts the field between 50 and 550 on both axes.
    const Vector3 middle(300, scene->Center.y() + 5, 300);
    for (const Vector3& way : {kForward, -kForward, kRight, -kRight}) {
        const auto border =
            Physics::Current().Ray(middle, way, 400, Layers::Mask({"Boundary"}), Triggers::Ignore);
        ASSERT_TRUE(border) << "the border is open";
        EXPECT_NEAR(border->distance, 250, 1);
    }
}

// A player who drives against the end of the field has to see why he can't go on: something stands behind it
// all along, and doesn't reach into the field.
void Maps::CheckBorder() {
    std::vector<Vector3> seen;
    for (const Ref<MeshRenderer>& renderer : All<MeshRenderer>())
        if (renderer->GetObject()->Name() == "Border")
            for (const Vector3& point : renderer->mesh->vertices) {
                // The vertices are taken as they are, without ToWorldPoint, so the Border mesh has
                // to be modelled in the map's own coordinates. The larger offset decides: (300,
                // 551) is 251 away and passes, (300, 549) would reach into the field.
                ASSERT_GT(std::max(std::abs(point.x - 300), std::abs(point.z - 300)), 250);
                // Only what rises more than 1 above the terrain counts as something a player sees.
                if (point.y > Ground(point, Layers::Mask({"Terrain"}))->point.y + 1) seen.push_back(point);
            }
    // Walks all four sides at once in steps of 10, relative to the middle; along = -245 on the
    // first side is (55, 550) on the map. Each spot needs a vertex within 6, more than half a
    // step, so the circles of neighbouring spots overlap and leave no gap on the line.
    for (float along = -245; along < 250; along += 10)
        for (const Vector2& place : {Vector2(along, 250), {along, -250}, {250, along}, {-250, along}})
            EXPECT_TRUE(std::ranges::any_of(seen,
                                            [&](const Vector3& point) {
                                                return glm::distance(Vector2(point.x, point.z) - 300.0f,
                                                                     place) < 6;
                                            }))
                << "nothing at " << place.x + 300 << ", " << place.y + 300;
}

void Maps::CheckProps() {
    int triangles = 0, draws = 0;
    for (const Ref<MeshRenderer>& renderer : All<MeshRenderer>()) {
        EXPECT_TRUE(renderer->mesh) << renderer->GetObject()->Path();
        // Parts that are switched off count towards neither sum, such as the broken half of a
        // fence that still stands.
        if (!renderer->GetObject()->IsActive() || !renderer->mesh) continue;
        triangles += renderer->mesh->TriangleCount();
        ++draws;
    }
    EXPECT_LE(triangles, 135'000);
    EXPECT_LE(draws, 600);

    for (const Ref<Collider>& collider : All<Collider>()) {
        const std::string_view layer =
            Layers::kNames[static_cast<std::size_t>(collider->GetObject()->Layer())];
        // Colliders on these three layers have to be triggers, and those on all other layers
        // solid. The rays and balls of the other checks ignore triggers, so a wrong flag would
        // also change what they find.
        const bool isVolume = layer == "Grass" || layer == "Trees" || layer == "Default";
        EXPECT_EQ(collider->IsTrigger(), isVolume) << collider->GetObject()->Path() << " on " << layer;
    }
    for (const char* const layer : {"Grass", "Building", "Bridge"})
        EXPECT_TRUE(std::ranges::count(All<Collider>(), Layers::Number(layer),
                                       [](const auto& collider) { return collider->GetObject()->Layer(); }) >
                    0)
            << "nothing on " << layer;

    ASSERT_FALSE(All<TreeTrigger>().empty());
    for (const Ref<TreeTrigger>& tree : All<TreeTrigger>()) {
        const auto leaves = tree->GetObject()->GetInChildren<MeshRenderer>();
        ASSERT_TRUE(leaves && leaves->material && tree->Get<Collider>()) << tree->GetObject()->Path();
        EXPECT_NE(leaves->GetObject(), tree->GetObject()) << "the leaves would fell it";
        // Compared with the detector's own constant, so that the map and the camera's code can't
        // drift apart unnoticed.
        EXPECT_EQ(leaves->material->shader,
                  Client::CustomCamera::CameraTreeDetector::Constants::LeavesShader);
        EXPECT_TRUE(leaves->Get<Collider>());
    }
    ASSERT_FALSE(All<PalingTrigger>().empty());
    // From here on the map is changed: the first fence is broken and the first tree is hit by an
    // explosion. Checks that need both whole have to run before this.
    const Ref<PalingTrigger> fence = All<PalingTrigger>().front();
    const Ref<Object> whole = fence->GetObject()->ChildByName("whole"),
                      broken = fence->GetObject()->ChildByName("broken");
    ASSERT_TRUE(whole && broken);
    EXPECT_TRUE(whole->IsActive() && !broken->IsActive());
    fence->PlayDestroyedAnimation(kForward);
    EXPECT_TRUE(!whole->IsActive() && broken->IsActive());
    All<TreeTrigger>().front()->Explosion({300, 0, 300});
    for (const char* const sound : {"Fence_Break", "Tree_Fall"})
        EXPECT_TRUE(world.Part<Sounds>().IsPlaying(sound)) << sound;
}

// Where the ground falls away below a thing, the thing has to reach down to it or lean. If it hung in the
// air, a tank would drive under it and be caught there.
void Maps::CheckFeet() {
    // The layer is that of the renderer's parent, which is the prop. Renderers without a parent,
    // or below one on another layer, are skipped.
    constexpr LayerMask kStands = Layers::Mask({"Rock", "Building", "Grass", "Default"});
    for (const Ref<MeshRenderer>& seen : All<MeshRenderer>()) {
        const Ref<Object> prop = seen->GetObject()->Parent();
        if (!prop || !Layers::Has(kStands, prop->Layer())) continue;
        const Mesh::Bounds& bounds = seen->mesh->GetBounds();
        // Feet are the vertices within 0.1 of the mesh's lowest, measured in its own space, so
        // that a leaning prop is still tested at its bottom. With a centre at 2 and a half height
        // of 2, these are the ones below 0.1. They may sink into the ground to any depth, but
        // stand at most 0.3 above it.
        for (const Vector3& point : seen->mesh->vertices)
            if (point.y < bounds.center.y - bounds.halfSize.y + 0.1f) {
                const Vector3 foot = seen->GetObject()->ToWorldPoint(point);
                ASSERT_LT(foot.y, Ground(foot, Layers::Mask({"Terrain"}))->point.y + 0.3f)
                    << prop->Name() << " hangs in the air at " << foot.x << ", " << foot.z;
            }
    }
}

// The ground lies under the whole map, and wherever battles reach, tanks can drive up and down on it.
void Maps::CheckGround() {
    // A grid of 47 by 47 rays from 1 to 599. The slope is limited only within 245 of the middle,
    // so the land outside the field may be steeper.
    for (float z = 1; z < 600; z += 13)
        for (float x = 1; x < 600; x += 13) {
            const auto ground = Ground({x, 0, z}, Layers::Mask({"Terrain"}));
            ASSERT_TRUE(ground) << "no ground at " << x << ", " << z;
            if (std::max(std::abs(x - 300), std::abs(z - 300)) < 245)
                EXPECT_LT(Angle(ground->normal, kUp), 25) << "at " << x << ", " << z;
        }
}

// Each place has to lie on the ground, have room and be on the navigation mesh. All are tested for
// a way from the first, the winners' place, which also links them with each other.
void Maps::CheckPlaces() {
    std::vector<Place> places{{"the winners' place", PointOf(scene->Center), 25}};
    for (const Ptr<Pb::PbLocation>& winner : {scene->First, scene->Second, scene->Third})
        places.push_back({"a winner", PointOf(winner->location())});
    for (const Battle& battle : battles)
        for (const std::vector<Place>& some : {battle.starts[0], battle.starts[1], battle.others})
            places.insert(places.end(), some.begin(), some.end());

    const Ref<NavMesh> mesh = world.Find("/NavMesh")->Get<NavMesh>();
    ASSERT_TRUE(mesh->Query());
    const dtQueryFilter filter;
    dtPolyRef first = 0;
    Vector3 firstPoint(0);
    for (const Place& place : places) {
        const std::string where =
            place.what + " at " + std::to_string(place.point.x) + ", " + std::to_string(place.point.z);
        // Solid things count as ground here, so a place may lie on a bridge. A roof above it would
        // be hit first and fail the height below.
        const auto ground = Ground(place.point, kSolid | Layers::Mask({"Terrain"}));
        ASSERT_TRUE(ground) << where;
        EXPECT_NEAR(ground->point.y, place.point.y, 0.25f) << where << " lies not on the ground";
        // The ball's lowest point hangs 0.5 above the place, so low edges don't count. With a room
        // of 3.5 its centre is 4 up and it spans from 0.5 to 7.5. The message below reads front()
        // only on failure, when the list isn't empty.
        const auto inTheWay = Physics::Current().InBall(place.point + kUp * (place.room + 0.5f), place.room,
                                                        kSolid, Triggers::Ignore);
        EXPECT_TRUE(inTheWay.empty())
            << where << " has no room for " << inTheWay.front()->GetObject()->Path();

        // Half the size of the search box, so the mesh may be up to 2 away on each axis.
        const Vector3 reach(2);
        dtPolyRef polygon = 0, way[512];
        Vector3 point(0);
        mesh->Query()->findNearestPoly(&place.point.x, &reach.x, &filter, &polygon, &point.x);
        ASSERT_TRUE(polygon) << where << " can't be driven on";
        if (!first) first = polygon, firstPoint = point;
        int count = 0;
        // Detour also returns a path when the goal is out of reach, one that ends at the nearest
        // polygon it got to. That is why the last polygon is compared. A way of more than 512
        // polygons is cut off and fails too.
        mesh->Query()->findPath(first, polygon, &firstPoint.x, &point.x, &filter, way, &count, 512);
        EXPECT_TRUE(count > 0 && way[count - 1] == polygon) << where << " can't be reached";
    }
}

// The computer's tanks take the nearest circle. A side that went to one as a whole would meet nobody there,
// or everybody.
void Maps::CheckCircles() {
    for (const Battle& each : battles) {
        const Ptr<BattlePrototype> battle = BaseConfigManager::Instance()->GetBattle(each.id);
        if (!battle->CaptureConfig) continue;
        // Each respawn group stands for one tank here and adds it to the circle nearest to its
        // first location, by horizontal distance.
        std::map<std::pair<int, int>, int> takers; // by side and circle
        for (const Ptr<RespawnGroup>& group : battle->RespawnLocations->Locations) {
            const Pb::SenceLocation& start = group->Locations.front(); // which its first tank gets
            const auto distance = [&](const CaptureCircle& circle) {
                return std::hypot(circle.X - start.location_x(), circle.Z - start.location_z());
            };
            const auto nearest = std::ranges::min_element(battle->CaptureConfig->Circles, {}, distance);
            ++takers[{group->Order, nearest->Number}];
        }
        // With two sides and two circles, four entries mean that both sides go to both. Five tanks
        // split into 3 and 2 pass; 4 and 1 fail the limit of 2 below.
        EXPECT_EQ(takers.size(), 4u) << each.id;
        for (const auto& [way, tanks] : takers)
            EXPECT_GE(tanks, 2) << each.id << ": side " << way.first << ", circle " << way.second;
    }
}

void Maps::CheckSight() {
    // An enemy is seen if either its roof, at 3, or its middle, at 1.5, is in clear view from the
    // roof of the other tank. Both lines have to be blocked for a start to be hidden.
    const auto sees = [](const Vector3& eye, const Vector3& target) {
        return IsClear(eye + kUp * kTankHeight, target + kUp * kTankHeight) ||
               IsClear(eye + kUp * kTankHeight, target + kUp * (kTankHeight / 2));
    };
    for (const Battle& battle : battles) {
        const bool isForAll = battle.starts[1].empty();
        // Where everybody fights for himself, both loops run over the same list. It has to stay a
        // reference: the address comparison below skips a start against itself, and a copy would
        // have other addresses.
        const std::vector<Place>& enemies = battle.starts[isForAll ? 0 : 1];
        for (const Place& start : battle.starts[0])
            for (const Place& enemy : enemies)
                if (&start != &enemy)
                    EXPECT_FALSE(sees(start.point, enemy.point))
                        << start.what << " at " << start.point.x << ", " << start.point.z << " sees "
                        << enemy.point.x << ", " << enemy.point.z;
        if (battle.id != 501) continue;
        // The first robot, on the first start of a wheeled tank, has to be able to hit a player at the second
        // marker.
        const Ptr<BattlePrototype> training = BaseConfigManager::Instance()->GetBattle(501);
        const Pb::SenceLocation& robot =
            training->RespawnLocations->LocationsByOrder[2][21].front()->Locations.front();
        const auto& marker = (*training->BattleParameters)["target_positions"][2];
        const Vector3 from(robot.location_x(), robot.location_y(), robot.location_z()),
            to(marker[0].get<float>(), marker[1].get<float>(), marker[2].get<float>());
        EXPECT_TRUE(IsClear(from + kUp * 2.0f, to + kUp * 1.5f));
    }
}

// An ASSERT inside a check ends only that check, so the others still run and report. Only the one
// on scene, here in the body, stops the whole test.
TEST_P(Maps, HoldWhatBattlesNeed) {
    ASSERT_TRUE(scene) << "the tables know no such map";
    CheckParts();
    CheckBorder();
    CheckProps();
    CheckFeet();
    CheckGround();
    CheckPlaces();
    CheckCircles();
    CheckSight();
    EXPECT_THAT(log.Lines(LogChannel::Error), testing::IsEmpty());
}

// The map's name becomes the end of the test's name, as in
// All/Maps.HoldWhatBattlesNeed/SnowStation, so it may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, Maps,
                         testing::Values("SnowStation", "RustHarbor", "AmberSteppe", "ProvingGround"),
                         [](const auto& map) { return std::string(map.param); });

} // namespace
