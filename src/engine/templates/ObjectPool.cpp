/*
 * Lends out objects by template name and takes them back, so that a copy is built only when none
 * is parked. Spawn moves an object from parked to spawned, and Despawn moves it back under the
 * name recorded there.
 */
#include "engine/templates/ObjectPool.h"

#include "engine/core/EngineLog.h"
#include "engine/templates/Template.h"

namespace Engine {

Ref<Object> ObjectPool::Spawn(std::string_view templateName) {
    Ref<Object> made;
    auto place = parked.find(templateName);
    if (place == parked.end()) place = parked.emplace(templateName, std::vector<Ref<Object>>()).first;
    std::vector<Ref<Object>>& copies = place->second;
    while (!made && !copies.empty()) { // a copy can be gone with its scene
        made = copies.back();
        copies.pop_back();
    }
    if (made) {
        made->SetParent(nullptr, false);
        made->SetActive(true);
    } else {
        const std::string path = "Pools/" + name + "/" + std::string(templateName);
        made = Instantiate(Template::Load(path));
        if (!made) {
            EngineLog::Error("The pool {0} has no template {1}", name, templateName);
            return nullptr;
        }
    }
    // An entry that a vanished object left at the same address is overwritten here.
    spawned[made.Get()] = {made, std::string(templateName)};
    return made;
}

void ObjectPool::Despawn(const Ref<Object>& object) {
    if (!object) return;
    object->SetActive(false);
    const auto place = spawned.find(object.Get());
    if (place == spawned.end() || place->second.first != object) return; // another object had this address
    if (!lot) lot = world.Create("Pool " + name);
    object->SetParent(lot, false);
    // The find can't fail, because Spawn makes the list for a name before it records an object
    // under it.
    parked.find(place->second.second)->second.push_back(object);
    spawned.erase(place);
}

ObjectPool& ObjectPools::operator[](std::string_view name) {
    auto place = pools.find(name);
    if (place == pools.end()) place = pools.emplace(name, ObjectPool(world, name)).first;
    return place->second;
}

} // namespace Engine
