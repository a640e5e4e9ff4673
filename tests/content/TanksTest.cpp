/*
 * Builds tanks, summons and a base from their templates and checks them against what battle code
 * looks up by path, layer, component and place. The contracts are plain text: Holds reads them
 * line by line against an object tree, so a new demand is a new line rather than new code. Tank
 * joins hull, turret and gun into one tree, and searches that begin at the hull therefore cover
 * all three parts. Box and IsInside supply the geometry for the tests of colliders, armour and
 * modules. One test reads the game tables instead and looks for a template file for each level.
 */
#include <filesystem>
#include <map>
#include <sstream>

#include "battle/objects/TankModule.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/reflect/Registry.h"
#include "engine/templates/Template.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/PlayersTanks.h"
#include "tank/drive/TankOtherWheel.h"
#include "tank/drive/TankRoadWheel.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/hits/TankArmor.h"

namespace {

using namespace Engine;
using Client::Battle::TankModule;

// Keeps what follows the last dot of the type's name. A name without a dot stays whole, because
// rfind then gives npos and adding 1 wraps round to 0.
std::string ClassOf(const Ref<Component>& component) {
    const std::string_view name = Reflect::Instance::Of(component).Type()->name;
    return std::string(name.substr(name.rfind('.') + 1));
}

// T narrows the search, but the name decides: ClassOf is the projection of the count, so a
// component counts under its own class name and not under that of a base class.
template <class T = Component>
int Count(const Ref<Object>& root, std::string_view wanted) {
    return static_cast<int>(std::ranges::count(root->GetAllInChildren<T>(true), wanted, ClassOf));
}

// What code looks for: in each line a path below the root, the layer and components.
void Holds(const Ref<Object>& root, const std::string& file, const std::string& contract) {
    std::istringstream lines(contract);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string path, layer, wanted;
        // Skips blank lines. Each contract begins with a line break after its opening bracket,
        // which is also what lets contracts be joined end to end without running two lines
        // together.
        if (!(words >> path >> layer)) continue;
        const Ref<Object> child = path == "." ? root : root->ChildByPath(path);
        if (!child) {
            ADD_FAILURE() << file << " has no " << path;
            // Goes on with the next line, so one run reports all the paths that are lacking.
            continue;
        }
        EXPECT_EQ(Layers::kNames[static_cast<std::size_t>(child->Layer())], layer) << file << ", " << path;
        // Only presence is tested. An object may carry more components than its line names, and a
        // name written twice would be satisfied by a single component.
        const auto found = child->GetAll<Component>();
        while (words >> wanted)
            EXPECT_TRUE(std::ranges::find(found, wanted, ClassOf) != found.end())
                << file << ", " << path << " has no " << wanted;
    }
}

// Shared by tanks and summons, which is why it stands apart from kHull. The first word is the
// path, the second the layer, and the rest are components.
constexpr const char* kVolumes = R"(
    PhysicsCollider VehiclePhysics BoxCollider
    HullCollider TankHull BoxCollider
    AimLockCollider TankAimLockLayer BoxCollider)";

// Paths start at the hull, and square brackets are part of an object's name. In a line such as
// "Armor/Engine TankModule BoxCollider TankModule" the first TankModule is the layer and the last
// one the component.
constexpr const char* kHull = R"(
    . VehiclePhysics VLObject Body GameTank TankDriveEngineController TankCenterOfMassController BehaviorTree
    Wheels Wheel
    Body Tank MeshRenderer TankHull
    Scroll_Track_L Tank MeshRenderer
    Scroll_Track_R Tank MeshRenderer
    Broken_Track_L Tank MeshRenderer
    Broken_Track_R Tank MeshRenderer
    Armor ArmorSurface TankArmor MeshCollider MeshRenderer
    Armor/Engine TankModule BoxCollider TankModule
    Armor/HullAmmobays TankModule BoxCollider TankModule
    Armor/HullFuel TankModule BoxCollider TankModule
    Armor/LeftSuspension TankModule BoxCollider TankModule
    Armor/RightSuspension TankModule BoxCollider TankModule
    [TurretAxis] VehiclePhysics
    CameraPoint VehiclePhysics TankCameraPoint
    CameraPoint/Normalpoint VehiclePhysics
    CameraPoint/Sniperpoint VehiclePhysics
    Navigation VehiclePhysics NavAgent NavObstacle
    Effects VehiclePhysics TankFXController TankEngineSoundController
    Effects/FX VehiclePhysics
    Effects/fire VehiclePhysics
    Effects/boom VehiclePhysics
    Effects/exhaust VehiclePhysics
    Effects/exhaust-smoke VehiclePhysics
    Effects/left-track-slip VehiclePhysics
    Effects/right-track-slip VehiclePhysics
    Effects/left-wheel-dust VehiclePhysics
    Effects/right-wheel-dust VehiclePhysics
    Effects/device_point VehiclePhysics
    Effects/welding-sparks VehiclePhysics
    Effects/repair-modules VehiclePhysics)";

// Here "." is the turret itself, not the hull. [CannonAxis] is the object on which Tank hangs the
// gun, as it hangs the turret on the hull's [TurretAxis].
constexpr const char* kTurret = R"(
    . Tank Turret_Horizontal_CS Body
    Armor ArmorSurface TankArmor MeshCollider MeshRenderer
    Armor/TurretRotator TankModule BoxCollider TankModule
    Armor/TurretDevice TankModule BoxCollider TankModule
    Armor/TurretAmmobays TankModule BoxCollider TankModule
    Armor/Gun TankModule BoxCollider TankModule
    [CannonAxis] Tank)";

// Barrel_Base/[weapon] is also the muzzle that BringsTheWeaponsOfItsSkills expects below an object
// with Cannon_Fire_CS, so the two have to change together.
constexpr const char* kGun = R"(
    . Tank Cannon_Vertical_CS Body Cannon_Fire_CS
    Barrel_Base/Barrel Tank Recoil_Brake_CS MeshRenderer
    Barrel_Base/[weapon] Tank)";

// The keys of all tanks that have a turret and a gun.
std::vector<std::string> TankKeys() {
    // Colossus is put in front of the keys from PlayersTanks(). StaysWithinItsTriangles treats it
    // apart and builds it with "Gun" alone.
    std::vector<std::string> keys{"Colossus"};
    for (const PlayersTank& tank : PlayersTanks())
        keys.push_back(tank.key);
    return keys;
}

// A tank as the game puts it together.
class Tank {
public:
    // The order matters: each part is hung on an axis found in the part made before it. Only the
    // gun can be chosen; hull and turret are always "Hull" and "Turret".
    explicit Tank(const std::string& key, const std::string& gunName = "Gun") : key(key) {
        hull = Part("Hulls", "Hull", nullptr);
        turret = Part("Turrets", "Turret", hull->ChildByName("[TurretAxis]"));
        gun = Part("Guns", gunName, turret->ChildByName("[CannonAxis]"));
    }

    std::string key;
    Ref<Object> hull, turret, gun;

private:
    Ref<Object> Part(const std::string& folder, const std::string& name, const Ref<Object>& mount) const {
        // The part's name occurs twice in the path: key "Mallet" with gun "Gun2" gives
        // "Mallet/Guns/Gun2/Prefab/Gun2".
        const std::string file = key + "/" + folder + "/" + name + "/Prefab/" + name;
        const Ref<Object> made = Instantiate(Template::Load(file), mount);
        // Stops here because the constructor goes straight on to look for the next axis in this
        // part. The message carries the path that was tried.
        if (!made) throw std::runtime_error("there is no " + file);
        return made;
    }
};

// Serves for messages and also as the key of a corner in the armour test. The stream writes six
// significant digits, so corners that differ only beyond those count as one place.
std::string Named(const Vector3& place) {
    std::ostringstream text;
    text << place.x << ' ' << place.y << ' ' << place.z;
    return text.str();
}

bool IsClose(float a, float b) { return std::abs(a - b) < 0.01f; }

// Holds two opposite corners in world space. Only these two are transformed, so low lies below
// high on each axis as long as the collider's object is neither turned nor mirrored.
struct Box {
    Vector3 low, high;
    explicit Box(const BoxCollider& collider)
        : low(collider.GetObject()->ToWorldPoint(collider.Center() - collider.Size() * 0.5f)),
          high(collider.GetObject()->ToWorldPoint(collider.Center() + collider.Size() * 0.5f)) {}
    // A point on a face counts as outside, since the comparison is strict on all three axes.
    bool Holds(const Vector3& point) const {
        return glm::all(glm::greaterThan(point, low)) && glm::all(glm::lessThan(point, high));
    }
};

// The name must belong to a child that has a BoxCollider, as both results are dereferenced at
// once.
Box BoxOf(const Ref<Object>& root, const char* name) {
    return Box(*root->ChildByName(name)->Get<BoxCollider>());
}

// A ray that leaves a closed body has gone out once more than in.
bool IsInside(const Mesh& mesh, const Vector3& point) {
    // A slanted direction, so that the ray does not run parallel to faces that lie along the axes.
    const Vector3 way = glm::normalize(Vector3(0.317f, 0.871f, 0.223f));
    int left = 0;
    for (std::size_t i = 0; i < mesh.triangles.size(); i += 3) {
        const Vector3 a = mesh.vertices[mesh.triangles[i]], ab = mesh.vertices[mesh.triangles[i + 1]] - a,
                      ac = mesh.vertices[mesh.triangles[i + 2]] - a, normal = glm::cross(ab, ac);
        // Positive when the ray passes the triangle from its back to its front, which means out of
        // the body if the faces look outwards. The winding of the corners therefore matters.
        const float slope = glm::dot(way, normal);
        // Solves point + t * way = a + u * ab + v * ac by cross products. The triangle is struck
        // when u and v are not negative, their sum is at most 1 and t is above 0, so hits behind
        // the point do not count. With a slope of 0 the divisions give infinity or NaN, and the
        // test fails.
        const Vector3 from = point - a, turned = glm::cross(from, way);
        const float u = -glm::dot(ac, turned) / slope, v = glm::dot(ab, turned) / slope;
        // Adds 1 for going out and takes 1 away for going in. From inside a box the ray only
        // leaves, which gives 1; from outside it enters and leaves, which gives 0, or it misses
        // altogether.
        if (u >= 0 && v >= 0 && u + v <= 1 && glm::dot(-from, normal) / slope > 0) left += slope > 0 ? 1 : -1;
    }
    return left > 0;
}

// A collider and a renderer may sit on one object only where TankArmor is too, as the contracts
// for Armor demand of hull and turret.
void ShareNoObject(const Ref<Object>& root, const std::string& file) {
    for (const auto& collider : root->GetAllInChildren<Collider>(true))
        if (!collider->Get<Client::Tank::TankArmor>())
            EXPECT_FALSE(collider->Get<Renderer>()) << file << ": " << collider->GetObject()->Path();
}

TEST(TankContent, HasAllThatBattlesLookFor) {
    InterfaceStage stage;
    for (const std::string& key : TankKeys()) {
        SCOPED_TRACE(key);
        const Tank tank(key);
        Holds(tank.hull, key + "/Hull", kHull + std::string(kVolumes));
        Holds(tank.turret, key + "/Turret", kTurret);
        Holds(tank.gun, key + "/Gun", kGun);
        // Turret and gun hang below the hull by now, so this one call covers them as well.
        ShareNoObject(tank.hull, key);
        for (const char side : {'L', 'R'})
            EXPECT_FALSE(tank.hull->ChildByName(std::string("Broken_Track_") + side)->IsActive());

        // The colliders lie where the code expects them.
        const Ref<BoxCollider> box = tank.hull->ChildByName("HullCollider")->Get<BoxCollider>();
        // With a scale of 1 and a centre of 0, the object's position and the collider's size alone
        // say where the box lies.
        EXPECT_EQ(box->GetObject()->LocalScale(), Vector3(1));
        EXPECT_EQ(box->Center(), Vector3(0));
        EXPECT_NEAR(Box(*box).low.y, 0, 0.001f);
        EXPECT_TRUE(Box(*box).Holds(tank.gun->Position()));
        // The volume for physics has to stay more than 0.3 above the height at which HullCollider
        // ends.
        EXPECT_GT(BoxOf(tank.hull, "PhysicsCollider").low.y, 0.3f);
        const Box aim = BoxOf(tank.hull, "AimLockCollider");
        // Two opposite corners are enough, because a box along the axes that holds both holds all
        // that lies between them.
        EXPECT_TRUE(aim.Holds(Box(*box).low) && aim.Holds(Box(*box).high));

        // The wheels that carry the tank, and those that are seen.
        std::map<bool, int> sides;
        int marks = 0;
        for (const auto& seen : tank.hull->GetAllInChildren<TankRoadWheel>(true)) {
            ++sides[seen->IsLeft];
            // Ends the test on failure, since the lines below dereference the wheel.
            ASSERT_TRUE(seen->Wheel);
            // The wheel that is seen must not hang below the one that carries the tank; it only
            // has to stand at the same z, to within 0.01.
            EXPECT_FALSE(seen->GetObject()->IsChildOf(*seen->Wheel->GetObject()));
            EXPECT_EQ(seen->IsLeft, seen->GetObject()->Position().x < 0);
            EXPECT_TRUE(IsClose(seen->GetObject()->Position().z, seen->Wheel->GetObject()->Position().z));
            EXPECT_EQ(seen->GetObject()->Scale(), Vector3(1));
            // Summed over all road wheels, so two components in the whole tank leave skid marks,
            // however many wheels there are.
            marks += Count(seen->Wheel->GetObject(), "TankWheelSkid");
        }
        EXPECT_EQ(sides[true], sides[false]);
        EXPECT_GE(sides[true], 3);
        EXPECT_EQ(marks, 2);

        // Tracks run over wheels that turn with them.
        const bool hasTracks = key != "Sickle" && key != "Quiver";
        const auto ends = tank.hull->GetAllInChildren<TankOtherWheel>(true);
        EXPECT_EQ(ends.size(), hasTracks ? 4 : 0);
        for (const auto& end : ends)
            EXPECT_EQ(end->IsLeft, end->GetObject()->Position().x < 0);
    }
}

// Builds each tank with each of three guns, since the components have to be there whichever gun is
// mounted. A count of 0 demands that a component is absent; components that are not listed go
// unchecked.
TEST(TankContent, BringsTheWeaponsOfItsSkills) {
    InterfaceStage stage;
    const struct {
        const char* tank;
        std::map<std::string, int> components;
    } cases[] = {
        {"Mallet", {{"SkillWeaponLauncher", 1}, {"SkillWeaponCannon", 1}}},
        {"Anvil", {{"SkillWeaponLauncher", 1}, {"SkillWeaponCannon", 1}, {"SkillWeaponTurret", 1}}},
        {"Lantern", {{"SecondaryCannonFire", 1}}},
        {"Sickle", {{"SkillWeaponLauncher", 2}, {"SkillWeaponCannon", 1}}},
        {"Spindle", {{"SkillWeaponLauncher", 4}, {"SkillWeaponCannon", 4}}},
        {"Harrow", {{"SkillWeaponLauncher", 1}, {"SkillWeaponCannon", 0}}},
        {"Quiver", {{"SkillWeaponLauncher", 1}, {"SkillWeaponCannon", 0}}},
        {"Bellows", {{"SkillWeaponLauncher", 2}, {"SkillWeaponCannon", 2}}},
    };
    for (const auto& [key, components] : cases)
        for (const char* gun : {"Gun", "Gun2", "Gun3"}) {
            const Tank tank(key, gun);
            for (const auto& [name, count] : components)
                EXPECT_EQ(Count(tank.hull, name), count) << key << "/" << gun << ", " << name;
            // LauncherBase also finds the main gun's Cannon_Fire_CS, so its muzzle is checked
            // along with those of the skills.
            for (const auto& launcher : tank.hull->GetAllInChildren<LauncherBase>(true)) {
                const std::string kind = ClassOf(launcher);
                // The class decides which muzzle is needed: [weapon] for the main gun, [v-weapon]
                // for the second cannon and [s-weapon] for any other launcher. The path is looked
                // up from the launcher's own object.
                const std::string muzzle = kind == "Cannon_Fire_CS"        ? "Barrel_Base/[weapon]"
                                           : kind == "SecondaryCannonFire" ? "Barrel_Base/[v-weapon]"
                                                                           : "Barrel_Base/[s-weapon]";
                EXPECT_TRUE(launcher->GetObject()->ChildByPath(muzzle))
                    << key << "/" << gun << ", " << muzzle;
                EXPECT_NE(launcher->MuzzleEffectName, "") << key << "/" << gun << ", " << kind;
            }
        }
    std::vector<int> places;
    for (const auto& launcher : Tank("Spindle").turret->GetAllInChildren<SkillWeaponLauncher>())
        places.push_back(launcher->weaponIndex);
    // ElementsAre compares in order, so the launchers must be found in the order of their
    // weaponIndex, and not merely carry the four different numbers.
    EXPECT_THAT(places, testing::ElementsAre(0, 1, 2, 3));
    for (const auto& launcher : Tank("Bellows").turret->GetAllInChildren<SkillWeaponLauncher>())
        EXPECT_TRUE(launcher->SpecifiedWeaponType);
}

TEST(TankContent, HasTheModelOfEveryLevel) {
    GameTables tables;
    const std::vector<std::string> keys = TankKeys();
    int levels = 0;
    // Items of this family that are no TankPrototype are passed over, and the rest are looked at
    // level by level.
    for (const auto& item : tables.Load().GetItemsByFamily(2))
        if (const Ptr<TankPrototype> tank = item.As<TankPrototype>())
            for (const auto& level : tank->UpgradeableTanks) {
                ++levels;
                const bool isWhole = std::ranges::count(keys, tank->Keyname) > 0;
                for (const auto& [type, folder] :
                     std::map<ComponentType, std::string>{{ComponentType::Hull, "Hulls"},
                                                          {ComponentType::Turret, "Turrets"},
                                                          {ComponentType::Gun, "Guns"}}) {
                    // Tanks outside TankKeys() are asked for their hulls only.
                    if (type != ComponentType::Hull && !isWhole) continue;
                    // The file is named after the level's component, in the same pattern as
                    // Tank::Part with ".xml" added. Only its existence is checked; nothing is
                    // loaded.
                    const std::string name = level->GetComponent(type)->Keyname;
                    const std::string file =
                        tank->Keyname + "/" + folder + "/" + name + "/Prefab/" + name + ".xml";
                    EXPECT_TRUE(std::filesystem::exists(ProjectDir() / "assets" / file)) << file;
                }
            }
    // At least 270 levels must have been seen. Without this the test would pass on an empty table,
    // as the loops would then check nothing.
    EXPECT_GE(levels, 9 * 30);
}

// Shells go by the triangle that they strike, so armour must be whole and its faces look where they should.
TEST(TankContent, IsArmouredOnAllSidesAndHoldsItsModules) {
    InterfaceStage stage;
    for (const std::string& key : TankKeys()) {
        const Tank tank(key);
        for (const auto& part : {tank.hull, tank.turret}) {
            const Ref<Object> armour = part->ChildByName("Armor");
            SCOPED_TRACE(key + " " + part->Name());
            const auto surfaces = armour->Get<Client::Tank::TankArmor>();
            EXPECT_EQ(surfaces->IsHull(), part == tank.hull);
            const Ptr<Mesh> mesh = armour->Get<MeshCollider>()->GetMesh();

            std::map<std::pair<std::string, std::string>, int> edges;
            // Corners are told apart by place and not by index, so triangles that have their own
            // copies of a corner still count as joined.
            const auto place = [&](int corner) { return Named(mesh->vertices[corner]); };
            // Counts directed edges. Within a triangle the last corner leads back to the first: i
            // = 4 goes on to 5, and i = 5 returns to 3.
            for (std::size_t i = 0; i < mesh->triangles.size(); ++i)
                ++edges[{place(mesh->triangles[i]), place(mesh->triangles[i % 3 == 2 ? i - 2 : i + 1])}];
            // In a closed body with one winding each edge is run through as often in one direction
            // as in the other. Looking up an opposite that is lacking adds it with 0, which
            // std::map permits during the loop, and 1 against 0 then fails.
            for (const auto& [edge, count] : edges)
                EXPECT_EQ(count, (edges[{edge.second, edge.first}])) << "open at " << edge.first;

            // The ammunition bay gives a point within the armour, since its box is one of those
            // that must lie wholly inside.
            const Vector3 core =
                armour->ChildByName(part == tank.hull ? "HullAmmobays" : "TurretAmmobays")->Position();
            // Each direction is the way the shell flies, not the side on which it lands: flying
            // towards -z it meets the front, and flying down it meets the face called Up.
            const std::pair<Vector3, ArmorDirection> shots[] = {
                {{0, 0, -1}, ArmorDirection::Front}, {{0, 0, 1}, ArmorDirection::Back},
                {{1, 0, 0}, ArmorDirection::Side},   {{-1, 0, 0}, ArmorDirection::Side},
                {{0, -1, 0}, ArmorDirection::Up},    {{0, 1, 0}, ArmorDirection::Down}};
            Physics& physics = stage.world.Part<Physics>();
            for (const auto& [way, expected] : shots) {
                // The ray starts 20 before the core and is 20 long, so it ends at the core and
                // cannot reach the armour on the far side.
                const auto hit = physics.RayOn(*armour->Get<Collider>(), core - way * 20.0f, way, 20);
                ASSERT_TRUE(hit) << Named(way);
                EXPECT_EQ(surfaces->GetHitArmorSurface(hit->triangle)->Type, expected) << Named(way);
            }
            // Nothing that comes level from the front meets the thin roof.
            const Vector3 middle = armour->ToWorldPoint(mesh->GetBounds().center),
                          reach = mesh->GetBounds().halfSize;
            // Ten steps each way make 100 level rays, spread from -0.9 to 0.9 of the half size.
            // The outermost ones stay just within the bounds.
            for (int x = -9; x < 10; x += 2)
                for (int y = -9; y < 10; y += 2) {
                    const Vector3 from = middle + reach * Vector3(x, y, 0) * 0.1f + kForward * 20.0f;
                    // A miss is allowed, because the outline of the armour need not fill its
                    // bounding box.
                    if (const auto hit = physics.RayOn(*armour->Get<Collider>(), from, -kForward, 40))
                        EXPECT_NE(surfaces->GetHitArmorSurface(hit->triangle)->Type, ArmorDirection::Up)
                            << "at " << Named(hit->point);
                }

            for (const auto& module : armour->GetAllInChildren<TankModule>()) {
                // Suspensions and guns must have at least one corner outside the armour; any other
                // module must have all eight inside.
                const bool sticksOut = module->Type == ModuleType::LeftSuspension ||
                                       module->Type == ModuleType::RightSuspension ||
                                       module->Type == ModuleType::Gun;
                const Ref<BoxCollider> box = module->Get<BoxCollider>();
                int inside = 0;
                // The three bits of the number choose the sides: corner 5 is binary 101, hence +x,
                // -y and +z. The points are in the armour's own space, as the mesh's vertices are.
                for (int corner = 0; corner < 8; ++corner)
                    inside += IsInside(*mesh, module->GetObject()->LocalPosition() +
                                                  box->Size() * Vector3(corner & 1 ? 0.5f : -0.5f,
                                                                        corner & 2 ? 0.5f : -0.5f,
                                                                        corner & 4 ? 0.5f : -0.5f));
                if (sticksOut)
                    EXPECT_LT(inside, 8) << module->GetObject()->Name();
                else
                    EXPECT_EQ(inside, 8) << module->GetObject()->Name();
            }
        }
    }
}

TEST(TankContent, StaysWithinItsTriangles) {
    InterfaceStage stage;
    for (const std::string& key : TankKeys())
        for (const char* gun : {"Gun", "Gun2", "Gun3"}) {
            // The gun is turned into a std::string so that the text is compared and not two
            // pointers.
            if (key == "Colossus" && gun != std::string("Gun")) continue;
            int triangles = 0;
            const Tank tank(key, gun);
            // The armour's mesh is left out of the sum. The lower limit below catches a tank whose
            // visible meshes have gone.
            for (const auto& seen : tank.hull->GetAllInChildren<MeshRenderer>())
                if (!seen->Get<Client::Tank::TankArmor>()) triangles += seen->mesh->TriangleCount();
            EXPECT_LE(triangles, 4000) << key << " with " << gun;
            EXPECT_GE(triangles, 1000) << key << " with " << gun;
        }
}

TEST(SummonContent, HasAllThatBattlesLookFor) {
    // What all four summons share. Their own contracts repeat "." with further components, which
    // works because Holds takes each line by itself.
    constexpr const char* kSummon = R"(
        . VehiclePhysics VLObject Body DriveEngineBaseController SummonWeaponArmorController SummonRadarController TankSyncController
        Armor ArmorSurface CapsuleArmor CapsuleCollider
        Armor/Engine TankModule TankModule BoxCollider
        Effects/FX VehiclePhysics
        Effects/fire VehiclePhysics
        Effects/boom VehiclePhysics
        Effects/exhaust-smoke VehiclePhysics
        Effects/device_point VehiclePhysics)";
    // A summon brings turret and gun within its one template, so these paths lead from its root
    // through both axes, while a tank gets them from separate templates.
    constexpr const char* kArms = R"(
        [TurretAxis]/Turret/[CannonAxis]/Gun/Barrel_Base/[weapon] Tank
        [TurretAxis]/Turret Tank Turret_Horizontal_CS
        [TurretAxis]/Turret/[CannonAxis]/Gun Tank Cannon_Vertical_CS Cannon_Fire_CS)";
    const struct {
        std::string key, contract;
    } cases[] = {
        {"Sentry", kArms + std::string(R"(
            . VehiclePhysics GameSummonWeapon SummonWeaponFireController
            Body Tank MeshRenderer TankHull
            Effects VehiclePhysics SummonFXController)")},
        {"Beacon", kArms + std::string(R"(
            . VehiclePhysics GameDropMark DropMarkFireController
            Circle TransparentFX MeshRenderer
            Effects VehiclePhysics SummonFXController)")},
        {"Burrow", R"(
            . VehiclePhysics GameSummonBunker
            MeshNormal PlayerTank MeshRenderer TankHull
            MeshBroken PlayerTank MeshRenderer
            Effects VehiclePhysics SummonBunkerFXController)"},
        {"Wasp", R"(
            . VehiclePhysics GameDrone
            Body Tank MeshRenderer TankHull
            Effects VehiclePhysics SummonFXController)"},
    };
    InterfaceStage stage;
    for (const auto& [key, contract] : cases) {
        SCOPED_TRACE(key);
        const Ref<Object> summon = Instantiate(Template::Load(key + "/Hulls/Hull/Prefab/Hull"));
        ASSERT_TRUE(summon);
        // The added line break may leave a blank line, which Holds skips.
        Holds(summon, key, kVolumes + std::string(kSummon) + "\n" + contract);
        ShareNoObject(summon, key);
        EXPECT_NEAR(BoxOf(summon, "HullCollider").low.y, 0, 0.001f);
    }
}

TEST(BaseContent, StaysInsideItsShieldAndBlocksNoLineOfFire) {
    InterfaceStage stage;
    const Ref<Object> base = Instantiate(Template::Load("Foundry/Hulls/Hull/Prefab/Hull"));
    ASSERT_TRUE(base);
    Holds(base, "Foundry", R"(
        . Volume VLObject GameBuilder BuilderFXController SphereCollider NavObstacle
        Meshes Tank
        BuilderCircle TransparentFX MeshRenderer
        Solid VehiclePhysics BoxCollider
        Armor BuilderArmorLayer BoxCollider
        HullCollider TankHull BoxCollider
        AimLockCollider TankAimLockLayer BoxCollider)");
    ShareNoObject(base, "Foundry");
    // No collider of the base, on whatever object, may lie on a layer that belongs to kSight.
    for (const auto& collider : base->GetAllInChildren<Collider>(true))
        EXPECT_FALSE(Layers::Has(Layers::kSight, collider->GetObject()->Layer()))
            << collider->GetObject()->Name();
    const Box armour = BoxOf(base, "Armor"), solid = BoxOf(base, "Solid");
    // Box::Holds is strict, so the lower corner is raised by 0.01; otherwise two boxes that stand
    // at the same height would fail.
    EXPECT_TRUE(armour.Holds(solid.low + Vector3(0, 0.01f, 0)) && armour.Holds(solid.high));
    EXPECT_LE(solid.high.x - solid.low.x, 8);
    // Tries all eight corners of the armour against a ball of radius 7.5 around (0, 4.3, 0). A
    // ball is convex, so once the corners are inside, the whole box is.
    for (const float x : {armour.low.x, armour.high.x})
        for (const float y : {armour.low.y, armour.high.y})
            for (const float z : {armour.low.z, armour.high.z})
                EXPECT_LT(glm::distance(Vector3(x, y, z), Vector3(0, 4.3f, 0)), 7.5f);
}

} // namespace
