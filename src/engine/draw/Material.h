#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Named inputs of a shader. Reading an input that was never set gives the default.
class MaterialValues {
public:
    void SetColor(std::string_view name, const Color& value) { Set(name, value); }
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    void SetVector(std::string_view name, const Vector4& value) { Set(name, value); }
    void SetTexture(std::string_view name, Ptr<Texture> value) { Set(name, std::move(value)); }

    Color GetColor(std::string_view name, const Color& otherwise = {}) const { return Get(name, otherwise); }
    float GetFloat(std::string_view name, float otherwise = 0) const { return Get(name, otherwise); }
    Vector4 GetVector(std::string_view name, const Vector4& otherwise = Vector4(0)) const {
        return Get(name, otherwise);
    }
    Ptr<Texture> GetTexture(std::string_view name) const { return Get(name, Ptr<Texture>()); }

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    void Remove(std::string_view name);
    void Clear() { values.clear(); }

private:
    using Content = std::variant<Color, float, Vector4, Ptr<Texture>>;
    void Set(std::string_view name, Content value);
    const Content* Find(std::string_view name) const;
    template <class T>
    T Get(std::string_view name, const T& otherwise) const {
        const Content* const found = Find(name);
        const T* const value = found ? std::get_if<T>(found) : nullptr;
        return value ? *value : otherwise;
    }

    std::vector<std::pair<std::string, Content>> values; // a handful: a search from the front is the quickest
};

// What a surface looks like. Several renderers may share one; a change shows on all of them.
//
// A surface has one colour and at most one picture, whatever its shader is called. The colour is the product
// of "_Color", "_TeamColor" and "_TintColor", its alpha is also multiplied by "_Alpha". The picture is the
// first there is of "_CMap", "_Tex01" and "_MainTex"; "_Decal_Tile_Value" repeats (x, y) and shifts (z, w)
// it.
class Material : public MaterialValues {
public:
    std::string name;
    std::string shader;
    bool lit = true; // false shows the colour as it is

    // Finds a material by its path under assets, without ".material". The same path always gives the same
    // material. None when there is no such file. A line of the file is one of
    //   shader NAME | unlit | color NAME rrggbb[aa] | float NAME x | vector NAME x y z w | texture NAME PATH
    static Ptr<Material> Find(std::string_view path);
};

} // namespace Engine
