/*
 * Stores a material's named values and loads materials from text files. Material::Find reads a
 * file once, passes each line to ReadLine, which fills the material through its setters, and keeps
 * the result for later calls with the same path.
 */
#include "engine/draw/Material.h"

#include <map>
#include <memory>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/WordLine.h"

namespace Engine {

void MaterialValues::Set(std::string_view name, Content value) {
    // Replaces in place, so a name occurs once. The kind may change too: a float set over a colour
    // makes GetColor give its default.
    for (auto& [known, content] : values)
        if (known == name) {
            content = std::move(value);
            return;
        }
    values.emplace_back(name, std::move(value));
}

const MaterialValues::Content* MaterialValues::Find(std::string_view name) const {
    // The pointer leads into the vector, so it holds only until values are added or removed.
    for (const auto& [known, content] : values)
        if (known == name) return &content;
    return nullptr;
}

void MaterialValues::Remove(std::string_view name) {
    std::erase_if(values, [&](const auto& value) { return value.first == name; });
}

namespace {

void ReadLine(Material& material, WordLine& line) {
    const std::string& kind = line.Word();
    // Has no name after it, so it is handled before the next word is read.
    if (kind == "unlit") {
        material.lit = false;
        return;
    }
    const std::string& name = line.Word();
    if (kind == "shader")
        material.shader = name;
    else if (kind == "float")
        material.SetFloat(name, line.Number());
    else if (kind == "vector")
        material.SetVector(name, {line.Number(), line.Number(), line.Number(), line.Number()});
    else if (kind == "color")
        material.SetColor(name, line.Colour());
    else if (kind == "texture")
        material.SetTexture(name, Texture::Find(line.Word()));
    else
        WordLine::Fail(kind, "is none of shader, unlit, color, float, vector, texture");
}

} // namespace

Ptr<Material> Material::Find(std::string_view path) {
    // Keyed by the path as written; entries stay, so later edits to a file aren't seen.
    static std::map<std::string, Ptr<Material>, std::less<>> known;
    if (const auto found = known.find(path); found != known.end()) return found->second;
    const std::filesystem::path file = Files::Asset(std::string(path) + ".material");
    const auto text = Files::Read(file);
    // A missing file isn't remembered, so the next call looks again.
    if (!text) return nullptr;

    const auto material = MakePtr<Material>();
    material->name = file.stem().string();
    // Faults go to the log with the file's name; the material is still kept and returned.
    WordLine::ReadEach(
        *text, [&](WordLine& line) { ReadLine(*material, line); },
        [&](const std::string& fault) { EngineLog::Error("{0}:{1}", file.string(), fault); });
    known.emplace(path, material);
    return material;
}

} // namespace Engine
