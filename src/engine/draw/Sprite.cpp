#include "engine/draw/Sprite.h"

#include <iomanip>
#include <optional>
#include <sstream>
#include <vector>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"

namespace Engine {

namespace {

std::filesystem::path MadeFolder(std::string_view atlas) {
    return Folders::Current().assets / "Made/Sprites" / std::filesystem::path(atlas).filename();
}

// Names, sizes and borders. None when there is no list.
std::optional<std::vector<Sprite>> ReadList(const std::filesystem::path& folder) {
    const std::optional<std::string> text = Files::Read(folder.string() + ".atlas");
    if (!text) return std::nullopt;
    std::vector<Sprite> list;
    std::istringstream words(*text);
    for (Sprite one; words >> std::quoted(one.name) >> one.size.x >> one.size.y >> one.border.x >>
                     one.border.y >> one.border.z >> one.border.w;)
        list.push_back(one);
    return list;
}

Ptr<Sprite> WithPicture(Sprite listed, const std::filesystem::path& folder) {
    listed.texture = Texture::Load(folder / (listed.name + ".png"));
    return listed.texture ? MakePtr<Sprite>(std::move(listed)) : Sprite::Plate(listed.name, listed.size);
}

} // namespace

Ptr<Sprite> Sprite::Of(Ptr<Texture> texture, std::string_view name) {
    const Vector2 size(texture->Width(), texture->Height());
    return MakePtr<Sprite>(Sprite{std::string(name), std::move(texture), size});
}

Ptr<Sprite> Sprite::Plate(std::string_view name, Vector2 size) {
    EngineLog::Error("a plate stands in for the unknown picture {0}", name);
    return MakePtr<Sprite>(Sprite{std::string(name), nullptr, size});
}

Ptr<Atlas> Atlas::Load(std::string_view path) {
    const std::filesystem::path folder = MadeFolder(path);
    const std::optional<std::vector<Sprite>> list = ReadList(folder);
    if (!list) return nullptr;
    const auto atlas = MakePtr<Atlas>();
    for (const Sprite& listed : *list)
        atlas->Add(WithPicture(listed, folder));
    return atlas;
}

Ptr<Sprite> Atlas::LoadSprite(std::string_view path, std::string_view name) {
    const std::filesystem::path folder = MadeFolder(path);
    for (const Sprite& listed : ReadList(folder).value_or(std::vector<Sprite>()))
        if (listed.name == name) return WithPicture(listed, folder);
    return nullptr;
}

Ptr<Sprite> Atlas::Find(std::string_view name) const {
    const Ptr<Sprite>* const found = sprites.Find(std::string(name));
    return found ? *found : nullptr;
}

void Atlas::Add(Ptr<Sprite> sprite) {
    std::string name = sprite->name;
    sprites.Add(name, std::move(sprite)); // of two with one name the first stays
}

} // namespace Engine
