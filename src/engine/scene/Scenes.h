#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class World;

// A requested scene. Progress stands at 0.9 while the scene is ready but may not appear yet.
class SceneLoad {
public:
    float Progress() const { return done ? 1.0f : ready ? 0.9f : 0.0f; }
    bool IsDone() const { return done; }
    void AllowActivation(bool allow) { allowed = allow; }

private:
    friend class Scenes;
    std::string name;
    bool beside = false;
    bool allowed = true;
    bool done = false;
    std::function<void()> ready; // makes the scene's objects
};

// Which scenes are loaded. A load is a request: it is carried out at the end of the frame, in the order of
// the requests, and the asking code goes on in the old scene.
class Scenes {
public:
    // Finds a scene by name and gives what makes its objects. Throws when there is no such scene, before
    // anything has changed.
    using Source = std::function<std::function<void()>(World&, const std::string& name)>;

    explicit Scenes(World& world) : world(world) {}
    void SetSource(Source newSource) { source = std::move(newSource); }

    // Replaces all scenes: objects that don't survive scene changes are destroyed first, hooks included.
    std::shared_ptr<SceneLoad> Load(std::string_view name, bool hold = false);
    // Adds the scene to those that are there; the active scene stays the same.
    std::shared_ptr<SceneLoad> LoadBeside(std::string_view name, bool hold = false);

    const std::string& ActiveName() const { return activeName; }

    void CarryOut();

private:
    std::shared_ptr<SceneLoad> Request(std::string_view name, bool beside, bool hold);
    void Activate(SceneLoad& load);

    World& world;
    Source source;
    std::vector<std::shared_ptr<SceneLoad>> requests;
    std::string activeName;
};

} // namespace Engine
