#include "engine/draw/Material.h"

#include <map>
#include <memory>
#include <sstream>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/HexColor.h"

namespace Engine {

void MaterialValues::Set(std::string_view name, Content value) {
    for (auto& [known, content] : values)
        if (known == name) {
            content = std::move(value);
            return;
        }
    values.emplace_back(name, std::move(value));
}

const MaterialValues::Content* MaterialValues::Find(std::string_view name) const {
    for (const auto& [known, content] : values)
        if (known == name) return &content;
    return nullptr;
}

void MaterialValues::Remove(std::string_view name) {
    std::erase_if(values, [&](const auto& value) { return value.first == name; });
}

namespace {

// False when the line says nothing that a material knows.
bool ReadLine(Material& material, const std::string& line) {
    std::istringstream words(line);
    std::string kind, name;
    if (!(words >> kind)) return true;
    if (kind == "unlit") {
        material.lit = false;
        return true;
    }
    if (kind == "shader") return static_cast<bool>(std::getline(words >> std::ws, material.shader));
    if (!(words >> name)) return false;
    if (kind == "float") {
        float value = 0;
        words >> value;
        material.SetFloat(name, value);
    } else if (kind == "vector") {
        Vector4 value(0);
        words >> value.x >> value.y >> value.z >> value.w;
        material.SetVector(name, value);
    } else if (kind == "color") {
        std::string digits;
        words >> digits;
        const std::optional<Color> color = ReadHexColor(digits);
        if (!color) return false;
        material.SetColor(name, *color);
    } else if (kind == "texture") {
        std::string path;
        if (!std::getline(words >> std::ws, path)) return false;
        material.SetTexture(name, Texture::Find(path));
    } else {
        return false;
    }
    return !words.fail();
}

} // namespace

Ptr<Material> Material::Find(std::string_view path) {
    static std::map<std::string, Ptr<Material>, std::less<>> known;
    if (const auto found = known.find(path); found != known.end()) return found->second;
    const std::filesystem::path file = Files::Asset(std::string(path) + ".material");
    const auto text = Files::Read(file);
    if (!text) return nullptr;

    const auto material = MakePtr<Material>();
    material->name = file.stem().string();
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number)
        if (!ReadLine(*material, line))
            EngineLog::Error("{0}, line {1}: \"{2}\" is nothing that a material has", file.string(), number,
                             line);
    known.emplace(path, material);
    return material;
}

} // namespace Engine
