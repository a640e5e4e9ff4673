// Draws pictures of scenes: those that menus and minimaps show, or any view that somebody wants to look at.
//   draw_scenes ASSETS LIST FOLDER
// The list, a line for each thing:
//   scene NAME                                          alone from here on
//   add TEMPLATE  X Y Z [turn YAW] [scale S]            something for the following pictures
//   picture FILE WIDTH HEIGHT above X Z REACH           from straight above, north up
//   picture FILE WIDTH HEIGHT from X Y Z turn PITCH YAW [zoom DEGREES]

#include <filesystem>
#include <fstream>
#include <iostream>
#include <span>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sky.h"
#include "engine/scene/World.h"
#include "engine/shapes/WordLine.h"
#include "engine/templates/Template.h"

using namespace Engine;

namespace {

constexpr int kSmoothing = 3; // drawn so many times as large, then averaged

Texture Smaller(const Texture& large) {
    Texture small(large.Width() / kSmoothing, large.Height() / kSmoothing);
    for (int y = 0; y < small.Height(); ++y)
        for (int x = 0; x < small.Width(); ++x)
            for (int shift = 0; shift < 32; shift += 8) {
                std::uint32_t sum = 0;
                for (int i = 0; i < kSmoothing * kSmoothing; ++i)
                    sum +=
                        large.Row(y * kSmoothing + i / kSmoothing)[x * kSmoothing + i % kSmoothing] >> shift &
                        255;
                small.Row(y)[x] |= sum / (kSmoothing * kSmoothing) << shift;
            }
    return small;
}

class Photographer {
public:
    explicit Photographer(std::filesystem::path folder) : folder(std::move(folder)) {
        ReadScenesFromFiles(world);
    }

    void Read(WordLine& line) {
        const std::string_view kind = line.Word();
        if (kind == "scene") {
            const std::string_view name = line.Word();
            const auto load = world.GetScenes().Load(name);
            world.Step();
            if (!load->IsDone()) WordLine::Fail(name, "can't be loaded");
        } else if (kind == "add") {
            const std::string_view path = line.Word();
            const Ref<Object> made = Instantiate(Template::Load(path));
            if (!made) WordLine::Fail(path, "is no template");
            made->SetPosition(line.Triple());
            if (line.Take("turn")) made->SetEuler({0, line.Number(), 0});
            if (line.Take("scale")) made->SetLocalScale(made->LocalScale() * line.Positive());
        } else if (kind == "picture") {
            Draw(line);
        } else {
            WordLine::Fail(kind, "is none of scene, add, picture");
        }
    }

private:
    void Draw(WordLine& line) {
        const std::filesystem::path file = folder / (std::string(line.Word()) + ".png");
        const int width = line.Count(1, 2048), height = line.Count(1, 2048);
        const Ref<Object> eye = world.Create("Eye");
        const Ref<Camera> camera = eye->Add<Camera>();
        if (line.Take("above")) {
            const Vector2 middle = line.Pair();
            camera->orthographic = true;
            camera->orthographicSize = line.Positive();
            eye->SetPosition({middle.x, 300, middle.y});
            for (const Ref<Object>& root : world.Roots()) // no haze on a map
                for (const Ref<Sky>& sky : root->GetAllInChildren<Sky>())
                    sky->hazeStart = 1e5f, sky->hazeEnd = 2e5f;
            eye->SetEuler({90, 0, 0});
        } else if (line.Take("from")) {
            eye->SetPosition(line.Triple());
            if (line.Take("turn")) {
                const Vector2 angles = line.Pair();
                eye->SetEuler({angles.x, angles.y, 0});
            }
            if (line.Take("zoom")) camera->fieldOfView = line.Positive();
        }
        Texture picture(width * kSmoothing, height * kSmoothing);
        world.Step();
        camera->Render(picture);
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << Smaller(picture).ToPng();
        eye->DestroyNow();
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
