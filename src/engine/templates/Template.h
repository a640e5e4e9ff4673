#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"

namespace Engine {

class Object;
class World;
struct Blueprint;

// A tree of objects with their components and fields, read from an XML file under assets. How such a file is
// written stands in assets/README.md.
class Template {
public:
    // Loads a template by its path under assets, without the ending: "UI/Shop/Shop". None when there is no
    // such file. Each file is read once. What can't be placed in it is logged and left out.
    static Ptr<Template> Load(std::string_view path);
    static Ptr<Template> Read(std::string_view xml, std::string_view path);
    // Files are read afresh from now on. Whoever holds a template can go on using it.
    static void ForgetAll();

    explicit Template(std::shared_ptr<const Blueprint> plan) : plan(std::move(plan)) {}

    const std::string& Name() const; // of the file: "Shop"
    // Whether its root will carry a component of this class.
    bool HasComponent(const std::type_info& type) const;
    // What couldn't be placed, with file, line, object, component and member.
    const std::vector<std::string>& Faults() const;
    // The presenters' references to widgets that the file doesn't set.
    const std::vector<std::string>& Unset() const;

    // Makes the objects; hooks run when all are in place. Without a parent they become a root of the active
    // scene. None when the file could not be read at all.
    Ref<Object> Make(World& world, const Ref<Object>& parent = nullptr) const;

private:
    std::shared_ptr<const Blueprint> plan;
};

// Makes an object from a template, or from an object with everything below it as it is now: its name, pose,
// texts, pictures and what the layout has set. References inside the original lead into the copy. What
// scripts keep for themselves and the handlers that code has added aren't copied. None makes none.
Ref<Object> Instantiate(const Ptr<Template>& original, const Ref<Object>& parent = nullptr);
Ref<Object> Instantiate(const Ref<Object>& original, const Ref<Object>& parent = nullptr);
// The same, with this pose in the world from the start.
Ref<Object> Instantiate(const Ptr<Template>& original, const Vector3& position, const Quaternion& rotation,
                        const Ref<Object>& parent = nullptr);
Ref<Object> Instantiate(const Ref<Object>& original, const Vector3& position, const Quaternion& rotation,
                        const Ref<Object>& parent = nullptr);

// Scenes are the files of assets/Scenes: <scene> with the root objects in it.
void ReadScenesFromFiles(World& world);

} // namespace Engine
