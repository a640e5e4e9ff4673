// Draws pictures of scenes: those that menus and minimaps show, or any view that somebody wants to look at.
//   draw_scenes ASSETS LIST FOLDER
// The list, a line for each thing:
//   scene NAME                                          alone from here on
//   add TEMPLATE  X Y Z [turn YAW] [scale S]            something for the following pictures
//   hall KEY                                            with its backdrop, as players choose it
//   picture FILE WIDTH HEIGHT above X Z REACH           from straight above, north up
//   picture FILE WIDTH HEIGHT from X Y Z turn PITCH YAW [zoom DEGREES]

#include <filesystem>
#include <fstream>
#include <iostream>
#include <span>

#include "Smaller.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/WordLine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Sky.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "ui/hall/MainStage.h"

using namespace Engine;

namespace {

constexpr int kFiner = 3;    // drawn so many times larger, for smooth edges
constexpr float kHigh = 300; // above everything

class Photographer {
public:
    explicit Photographer(std::filesystem::path folder) : folder(std::move(folder)) {
        ReadScenesFromFiles(world);
    }

    void Read(WordLine& line) {
        const std::string_view kind = line.Word();
        if (kind == "scene") {
            LoadScene(line.Word());
        } else if (kind == "add") {
            const std::string_view path = line.Word();
            const Ref<Object> made = Instantiate(Template::Load(path));
            if (!made) WordLine::Fail(path, "is no template");
            made->SetPosition(line.Triple());
            if (line.Take("turn")) made->SetEuler({0, line.Number(), 0});
            if (line.Take("scale")) made->SetLocalScale(made->LocalScale() * line.Positive());
        } else if (kind == "hall") {
            const std::string_view key = line.Word();
            const auto hall = Client::UI::MainStage::Create3DStage(key, world.Create("Stage"));
            if (!hall) WordLine::Fail(key, "is no hall");
            const Ref<Object> backdrop = world.Create("Backdrop", hall->GetObject());
            backdrop->SetPosition({0, 17, -70});
            backdrop->SetEuler({0, 180, 0});
            const auto shown = backdrop->Add<SpriteRenderer>();
            shown->sprite = hall->BackgroundBg();
            shown->unitsPerPixel = 0.11f;
        } else if (kind == "picture") {
            Draw(line);
        } else {
            WordLine::Fail(kind, "is none of scene, add, hall, picture");
        }
    }

private:
    void LoadScene(std::string_view name) {
        const double start = Clock::Current().Seconds();
        const auto load = world.GetScenes().Load(name);
        world.Step();
        if (!load->IsDone()) WordLine::Fail(name, "can't be loaded");
        world.Part<Navigation>().Sample({300, 0, 300}, 10); // works out where one can drive
        const int took = ToInteger((Clock::Current().Seconds() - start) * 1000);
        int triangles = 0, meshes = 0;
        for (const Ref<MeshRenderer>& seen : All<MeshRenderer>())
            if (seen->mesh) triangles += seen->mesh->TriangleCount(), ++meshes;
        std::cout << name << ": " << triangles << " triangles in " << meshes << " meshes, loaded in " << took
                  << " ms\n";
    }

    void Draw(WordLine& line) {
        const std::filesystem::path file = folder / (std::string(line.Word()) + ".png");
        const int width = line.Count(1, 2048), height = line.Count(1, 2048);
        const Ref<Object> eye = world.Create("Eye");
        const Ref<Camera> camera = eye->Add<Camera>();
        if (line.Take("above")) {
            const Vector2 middle = line.Pair();
            camera->orthographic = true;
            camera->orthographicSize = line.Positive();
            eye->SetPosition({middle.x, kHigh, middle.y});
            eye->SetEuler({90, 0, 0});
        } else if (line.Take("from")) {
            eye->SetPosition(line.Triple());
            if (line.Take("turn")) {
                const Vector2 angles = line.Pair();
                eye->SetEuler({angles.x, angles.y, 0});
            }
            if (line.Take("zoom")) camera->fieldOfView = line.Positive();
        }
        Texture picture(width * kFiner, height * kFiner);
        world.Step();
        const auto skies = camera->orthographic ? All<Sky>() : std::vector<Ref<Sky>>();
        for (const Ref<Sky>& sky : skies) // a map has no haze
            sky->hazeStart += kHigh, sky->hazeEnd += kHigh;
        camera->Render(picture);
        for (const Ref<Sky>& sky : skies)
            sky->hazeStart -= kHigh, sky->hazeEnd -= kHigh;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << Smaller(picture, kFiner).ToPng();
        eye->DestroyNow();
    }

    template <class T>
    std::vector<Ref<T>> All() const {
        std::vector<Ref<T>> found;
        for (const Ref<Object>& root : world.Roots())
            for (const Ref<T>& each : root->GetAllInChildren<T>())
                found.push_back(each);
        return found;
    }

    std::filesystem::path folder;
    World world;
};

} // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "draw_scenes ASSETS LIST FOLDER\n";
        return 2;
    }
    const std::span<char*> words(arguments, arguments + count);
    const std::filesystem::path scratch = std::filesystem::temp_directory_path();
    try {
        Folders::Install({words[1], scratch, scratch});
        Photographer photographer(words[3]);
        WordLine::ReadEach(Files::Read(words[2]).value_or(""),
                           [&](WordLine& line) { photographer.Read(line); });
        return 0;
    } catch (const std::exception& error) {
        std::cerr << words[2] << ":" << error.what() << "\n";
        return 1;
    }
}
