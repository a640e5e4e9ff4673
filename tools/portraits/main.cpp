// Paints the cards of tanks, summons and the base from their models, a picture for each gun. Run it after a
// change of a model, look at the pictures and commit them:
//   tools/build run make_portraits && build/run/make_portraits assets

#include <cmath>
#include <filesystem>
#include <iostream>

#include "../scenes/Smaller.h"
#include "engine/core/Files.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Texture.h"
#include "engine/physics/Layers.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"

namespace {

using namespace Engine;

constexpr int kWidth = 540, kHeight = 360; // as tank.atlas has them
// Paint renders at 1620 by 1080 and hands the same factor to Smaller, so both uses have to stay in
// step.
constexpr int kFiner = 3;                  // drawn so many times larger, for smooth edges
// Widens the half height of the view, so a model that fills the height covers 1 / 1.05, about 95
// percent, of it.
constexpr float kMargin = 1.05f;

// The haze starts at 1000, far beyond the camera's farClip of 300, so it can't tint a model. Frame
// keeps the eye 45 units from its target, which lies within both farClip and shadowReach.
constexpr const char* kStage = R"(
<node name="Stage">
  <node rotation="42 -75 0"><component class="Light" color="#fff0d8" intensity="0.95" shadowReach="60"/></node>
  <node><component class="Sky" hazeStart="1000" hazeEnd="2000" ambientSky="#a8b0c0" ambientEquator="#8c8e98"
                   ambientGround="#5c5448"/></node>
  <node name="Eye"><component class="Camera" clear="Color" background="#00000000" farClip="300"/></node>
</node>)";

// The name is both a folder and the file in it: Colossus, Guns and Gun2 give
// "Colossus/Guns/Gun2/Prefab/Gun2". A null mount is for the hull, which hangs on nothing.
Ref<Object> Part(const std::string& tank, const std::string& folder, const std::string& name,
                 const Ref<Object>& mount) {
    const std::string file = tank + "/" + folder + "/" + name + "/Prefab/" + name;
    const Ref<Object> made = Instantiate(Template::Load(file), mount);
    if (!made) throw std::runtime_error("there is no " + file);
    return made;
}

// An empty gun means a model that is a hull only. Otherwise the parts are hung from the hull
// outwards, since each mount is a child of the part made before it.
Ref<Object> Build(const std::string& tank, const std::string& gun) {
    const Ref<Object> hull = Part(tank, "Hulls", "Hull", nullptr);
    if (gun.empty()) return hull;
    const Ref<Object> turret = Part(tank, "Turrets", "Turret", hull->ChildByName("[TurretAxis]"));
    Part(tank, "Guns", gun, turret->ChildByName("[CannonAxis]"))->SetLocalEuler({-4, 0, 0});
    return hull;
}

// Circles on the ground, which code scales, are no part of the picture.
void HideCircles(const Ref<Object>& model) {
    // Switching the renderers off also keeps the circles out of the measuring in Frame, which
    // skips disabled ones. So this has to run first.
    for (const auto& seen : model->GetAllInChildren<MeshRenderer>())
        if (seen->GetObject()->Layer() == Layers::Number("TransparentFX")) seen->SetEnabled(false);
}

// The model fills the picture. A tank's aerials may reach out of it.
void Frame(const Ref<Object>& model, bool isTank, Camera& camera) {
    std::vector<Vector3> points;
    for (const auto& seen : model->GetAllInChildren<MeshRenderer>())
        if (seen->IsEnabled() && !(isTank && seen->GetObject()->Name() == "Fittings"))
            for (const Vector3& vertex : seen->mesh->vertices)
                points.push_back(seen->GetObject()->ToWorldPoint(vertex));
    const Ref<Object> eye = camera.GetObject();
    eye->SetEuler({13, -132, 0});
    // Moving the eye changes the depth of each point and with it the outline, so one shift doesn't
    // centre the model exactly. Each pass measures again from the place that the last one found.
    // Direction and distance stay fixed.
    Vector3 target = model->Position();
    for (int i = 0; i < 4; ++i) {
        eye->SetPosition(target - eye->Forward() * 45.0f);
        Vector2 low(1e9f), high(-1e9f);
        for (const Vector3& point : points) {
            const Vector3 seen = eye->ToLocalPoint(point);
            // Dividing by the depth gives the tangent of the angle from the view axis: a point 9
            // to the right at depth 45 gives 0.2. This needs all points in front of the eye.
            low = glm::min(low, Vector2(seen) / seen.z);
            high = glm::max(high, Vector2(seen) / seen.z);
        }
        const Vector2 middle = (low + high) * 0.5f, half = (high - low) * 0.5f;
        // Turns the tangent back into a length at the target's distance: a middle of 0.1 shifts
        // the target by 4.5 units.
        target += (eye->Right() * middle.x + eye->Up() * middle.y) * 45.0f;
        // The field of view is taken as vertical, so the width is converted by the picture's
        // shape: a half width of 0.3 needs a half height of 0.2. The float comes first in the
        // product, which keeps the division from being one of integers.
        const float reach = std::max(half.y, half.x * kHeight / kWidth) * kMargin;
        camera.fieldOfView = 2 * std::atan(reach) * kRadiansToDegrees;
    }
}

// Each picture gets a World of its own, so nothing of the last model is left in it. It is declared
// first and thus destroyed after the references to its objects.
void Paint(const std::string& tank, const std::string& gun, const std::filesystem::path& file) {
    World world;
    const Ref<Object> stage = Instantiate(Template::Read(kStage, "Stage.xml"));
    const Ref<Object> model = Build(tank, gun);
    const Ref<Camera> camera = stage->GetInChildren<Camera>();
    HideCircles(model);
    // This tank wears the paint that the tables give it.
    if (tank == "Colossus")
        for (const auto& seen : model->GetAllInChildren<MeshRenderer>())
            seen->overrides.SetTexture("_CMap", Texture::Find("Camouflages/Slate"));
    // A model without a gun isn't framed as a tank, so its "Fittings" count as well.
    Frame(model, !gun.empty(), *camera);
    Texture fine(kWidth * kFiner, kHeight * kFiner);
    camera->Render(fine);
    Files::Write(file, Smaller(fine, kFiner).ToPng());
    std::cout << file.string() << "\n";
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "make_portraits ASSETS\n";
        return 2;
    }
    try {
        const std::filesystem::path assets = std::filesystem::absolute(arguments[1]),
                                    scratch = std::filesystem::temp_directory_path();
        // The folders must be known before Paint, which loads templates and textures by name.
        Folders::Install({assets, scratch, scratch});
        const std::filesystem::path cards = assets / "AtlasPrefab/Tanks";
        std::filesystem::create_directories(cards);
        for (const auto& entry : std::filesystem::directory_iterator(assets)) {
            if (!std::filesystem::exists(entry.path() / "Hulls/Hull/Prefab/Hull.xml")) continue;
            const std::string tank = entry.path().filename().string();
            // The empty name is taken only where there is no turret, the others where the gun's
            // folder exists. "Gun" gives Colossus.png and "Gun2" gives Colossus2.png. An empty
            // name mustn't reach substr(3), which would throw.
            for (const std::string gun : {"", "Gun", "Gun2", "Gun3"})
                if (gun.empty() ? !std::filesystem::exists(entry.path() / "Turrets/Turret/Prefab")
                                : std::filesystem::exists(entry.path() / "Guns" / gun / "Prefab"))
                    Paint(tank, gun, cards / (tank + (gun.empty() ? gun : gun.substr(3)) + ".png"));
        }
    } catch (const std::exception& error) {
        // The first failure ends the whole run, but pictures written before it stay on the disk.
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
