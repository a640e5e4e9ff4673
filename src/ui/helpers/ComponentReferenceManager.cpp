/*
 * Keeps a hold on the shared slot of each component given to it, so that a later log can name
 * destroyed components that others still hold. RefComonent registers itself when it is created,
 * AddRef stores the slot under a descriptive key, and PrintLog sets each slot's holder count
 * against the holds kept here.
 */
#include "ui/helpers/ComponentReferenceManager.h"

#include <unordered_map>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "ui/helpers/RefComonent.h"

using Engine::EngineLog;

void RefComonent::OnCreate() { ComponentReferenceManager::Instance().AddRef(this); }

ComponentReferenceManager& ComponentReferenceManager::Instance() {
    static ComponentReferenceManager instance;
    return Engine::Sandbox::Own(instance);
}

void ComponentReferenceManager::AddRef(const Engine::Ref<Engine::Component>& component) {
    const Engine::Component& held = *component;
    Engine::RefSlot* const slot = component->Slot();
    // Taken by hand and given back by the deleter below, so the two must stay paired.
    slot->Take();
    // The running number keeps keys distinct, so adding the same component twice makes two
    // entries.
    refs.Set(Engine::Format("Index:<color=red>{0}</color> ComponentType:<color=red>{1}</color> "
                            "GameObject:<color=red>{2}</color>",
                            count++, Engine::TypeName(typeid(held)), component->GetObject()->Path()),
             std::shared_ptr<Engine::RefSlot>(slot, [](Engine::RefSlot* taken) { taken->Drop(); }));
}

void ComponentReferenceManager::PrintLog() const {
    EngineLog::Error("打印销毁了但还被引用的物件:");
    // A component that was added twice is held twice here.
    std::unordered_map<const Engine::RefSlot*, int> own;
    for (const auto& [key, slot] : refs)
        ++own[slot.get()];
    // With one entry here and one observer, 2 holders stand against 1 and the key is logged; with
    // 1 against 1 only this record is left.
    for (const auto& [key, slot] : refs)
        if (!slot->alive && slot->holders > own[slot.get()]) EngineLog::Error("Component is null {0}", key);
}
