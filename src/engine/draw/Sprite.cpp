/*
 * Makes sprites from textures, PNG files and atlas lists. Those from files hold just a path and a
 * size, as no pixels are loaded here. An Atlas is filled from a text list by Load or one by one
 * with Add, and Find looks names up in the resulting map.
 */
#include "engine/draw/Sprite.h"

#include <array>
#include <fstream>
#include <iomanip>
#include <optional>
#include <sstream>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"

namespace Engine {

Ptr<Sprite> Sprite::Of(Ptr<Texture> texture, std::string_view name) {
    const Vector2 size(texture->Width(), texture->Height());
    return MakePtr<Sprite>(Sprite{std::string(name), std::move(texture), size});
}

Ptr<Sprite> Sprite::OfFile(const std::filesystem::path& file, std::string_view name) {
    std::array<unsigned char, 24> head{};
    std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(head.data()), head.size());
    // The array starts zeroed, so a missing or nearly empty file fails this check too.
    if (std::string_view(reinterpret_cast<char*>(&head[1]), 3) != "PNG") return nullptr;
    // Joins four bytes with the highest first, as a PNG stores its width at byte 16 and its height
    // at byte 20. Bytes 0, 0, 1, 44 give 300.
    const auto number = [&](std::size_t at) {
        return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
    };
    return MakePtr<Sprite>(Sprite{.name = std::string(name), .size = {number(16), number(20)}, .file = file});
}

Ptr<Sprite> Sprite::Plate(std::string_view name, Vector2 size) {
    EngineLog::Error("a plate stands in for the unknown picture {0}", name);
    return MakePtr<Sprite>(Sprite{std::string(name), nullptr, size});
}

Ptr<Atlas> Atlas::Load(std::string_view path) {
    // Only the last part of the path counts: UI/Icons leads to Made/Sprites/Icons.atlas and the
    // folder Icons.
    const std::filesystem::path folder =
        Folders::Current().assets / "Made/Sprites" / std::filesystem::path(path).filename();
    const std::optional<std::string> list = Files::Read(folder.string() + ".atlas");
    if (!list) return nullptr;
    const auto atlas = MakePtr<Atlas>();
    std::istringstream words(*list);
    // Reading stops at the first entry that doesn't parse; those before it are kept.
    for (Sprite one; words >> std::quoted(one.name) >> one.size.x >> one.size.y >> one.border.x >>
                     one.border.y >> one.border.z >> one.border.w;) {
        one.file = folder / (one.name + ".pixels");
        atlas->Add(MakePtr<Sprite>(one));
    }
    return atlas;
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
