/*
 * Queues requests for scenes and carries them out when World::Step calls CarryOut, after the
 * frame's destroyed objects have gone. Each request first gets its maker from the source; then
 * requests are activated from the front until one is held back or not ready. Activate clears the
 * old scenes if need be and makes the new objects inside World::Together.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <exception>

#include "engine/core/EngineLog.h"
#include "engine/scene/SceneWatcher.h"
#include "engine/scene/World.h"

namespace Engine {

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name, bool hold) {
    return Request(name, false, hold);
}

std::shared_ptr<SceneLoad> Scenes::LoadBeside(std::string_view name, bool hold) {
    return Request(name, true, hold);
}

std::shared_ptr<SceneLoad> Scenes::Request(std::string_view name, bool beside, bool hold) {
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    load->beside = beside;
    load->allowed = !hold;
    requests.push_back(load);
    return load;
}

void Scenes::CarryOut() {
    for (const auto& load : std::vector(requests)) {
        if (load->ready) continue;
        try {
            if (!source) throw std::runtime_error("no source of scenes is set");
            load->ready = source(world, load->name);
        } catch (const std::exception& error) {
            // The request is dropped and the present scenes stay; its SceneLoad remains at
            // progress 0 and never becomes done.
            EngineLog::Error("Scene '{0}' can't be loaded: {1}", load->name, error.what());
            std::erase(requests, load);
        }
    }
    // A scene that is held back keeps those behind it waiting, unless one of them replaces it anyway.
    const auto replaces = [](const auto& load) { return !load->beside && load->allowed; };
    const auto last = std::find_if(requests.rbegin(), requests.rend(), replaces);
    if (last != requests.rend())
        std::erase_if(requests, [&, end = *last, passed = false](const auto& load) mutable {
            // With A held, B beside and C replacing, A is dropped, B still appears and C then
            // replaces it. Held requests behind C stay.
            passed = passed || load == end;
            return !passed && !load->allowed;
        });
    // Scenes that these request as they come to life are only made ready in the next frame.
    while (!requests.empty() && requests.front()->allowed && requests.front()->ready) {
        // Taken off the queue first, because hooks run by Activate may add requests.
        const std::shared_ptr<SceneLoad> load = requests.front();
        requests.erase(requests.begin());
        Activate(*load);
    }
}

void Scenes::Activate(SceneLoad& load) {
    if (!load.beside) {
        for (const Ref<Object>& root : world.Roots())
            if (root && !root->SurvivesScenes()) root->DestroyNow();
        world.TellAll("OnSceneChange", [](Component& component) {
            if (auto* const watcher = dynamic_cast<SceneWatcher*>(&component)) watcher->OnSceneChange();
        });
        // Set after the watchers were told, so in OnSceneChange ActiveName still gives the old
        // scene.
        activeName = load.name;
    }
    // Already true when the hooks of the new objects run.
    load.done = true;
    try {
        world.Together(load.ready);
    } catch (const std::exception& error) {
        // What was made before the error has come to life by now, and the load still counts as
        // done.
        EngineLog::Error("Scene '{0}' is incomplete: {1}", load.name, error.what());
    }
    load.ready = nullptr;
    EngineLog::Normal("Scene {0}", load.name);
}

} // namespace Engine
