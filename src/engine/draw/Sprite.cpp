#include "engine/draw/Sprite.h"

#include <iomanip>
#include <sstream>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"

namespace Engine {

Ptr<Sprite> Sprite::Of(Ptr<Texture> texture, std::string_view name) {
    const Vector2 size(texture->Width(), texture->Height());
    return MakePtr<Sprite>(Sprite{std::string(name), std::move(texture), size});
}

Ptr<Sprite> Sprite::Plate(std::string_view name, Vector2 size) {
    return MakePtr<Sprite>(Sprite{std::string(name), nullptr, size});
}

Ptr<Atlas> Atlas::Load(std::string_view path) {
    const std::string folder(path);
    const std::filesystem::path list = Files::Asset(folder + ".atlas");
    const auto text = Files::Read(list);
    if (!text) return nullptr;

    const auto atlas = MakePtr<Atlas>();
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line.substr(0, line.find('#')));
        const auto sprite = MakePtr<Sprite>();
        if (!(words >> std::quoted(sprite->name))) continue;
        words >> sprite->size.x >> sprite->size.y;
        if (!words || !(sprite->size.x > 0) || !(sprite->size.y > 0)) {
            EngineLog::Error("{0}, line {1}: a sprite needs a name, a width and a height", list.string(),
                             number);
            continue;
        }
        for (int side = 0; side < 4; ++side)
            words >> sprite->border[side];
        sprite->texture = Texture::Load(Files::Asset(folder + "/" + sprite->name + ".png"));
        atlas->Add(sprite);
    }
    return atlas;
}

Ptr<Sprite> Atlas::Find(std::string_view name) const {
    if (const Ptr<Sprite>* const found = sprites.Find(std::string(name))) return *found;
    // The name * in a list stands for every picture that isn't drawn yet.
    const Ptr<Sprite>* const others = sprites.Find("*");
    return others && !name.empty() ? Sprite::Plate(name, (*others)->size) : nullptr;
}

void Atlas::Add(Ptr<Sprite> sprite) {
    std::string name = sprite->name;
    sprites.Add(name, std::move(sprite)); // of two with one name the first stays
}

} // namespace Engine
