#pragma once

#include <deque>
#include <filesystem>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/EngineLog.h"
#include "engine/core/Ref.h"
#include "engine/play/PlayStep.h"
#include "engine/reflect/Marks.h"

namespace Engine {

class Object;
class World;

// Plays a script with fingers and keys, as a window would send them. It acts right before the touches of each
// frame, and counts time as the frames do. A world has one player at most, and has to outlive it.
class REFL(hidden) ScriptPlayer {
public:
    // Pictures go into the folder, unless their path is absolute.
    explicit ScriptPlayer(World& world, std::filesystem::path pictures = {});
    ~ScriptPlayer();
    ScriptPlayer(const ScriptPlayer&) = delete;
    ScriptPlayer& operator=(const ScriptPlayer&) = delete;

    // Adds steps behind those that wait, and forgets a failure. Throws std::invalid_argument with the line
    // and what is wrong with it; then none of the lines is played.
    void Add(std::string_view lines, int firstLine = 1);

    // Steps that go on beside the others don't count.
    bool IsBusy() const { return current || !waiting.empty(); }
    bool IsIdle() const { return !IsBusy() && beside.empty(); }
    bool HasQuit() const { return hasQuit; }
    // The line and the reason, once a step couldn't land. Nothing is played after it.
    const std::string& Failure() const { return failure; }

private:
    struct Action {
        PlayStep step;
        std::string line; // number and text, for the reader of a failure
        double began = 0;
        std::optional<double> landed;
        bool isOver = false; // it has sent its last event, and is removed in the next frame
        int finger = -1;
        Ref<Object> widget;
        Vector2 from{0}, to{0}; // pixels
        Vector2 grip{0};        // the place on the widget
    };

    void Advance();
    // Goes on with the action. True when it has ended.
    bool Run(Action& action);
    // Tries to begin the action. Says why it can't yet; empty when it has begun.
    std::string Land(Action& action);
    std::string PutFinger(Action& action);
    std::string FindInLog(const std::string& text);
    // Called in each frame after the landing.
    void GoOn(Action& action, float seconds);
    void EndTap(Action& action);
    void Lift(Action& action, TouchPhase phase = TouchPhase::Ended);
    void Stop();

    World& world;
    TouchInput& input;
    std::function<void()> dispatchTouches; // the world's own
    std::filesystem::path pictures;
    LogCapture log;
    std::size_t oldLines = 0; // how many lines of the log no step can wait for any more
    std::deque<Action> waiting;
    std::optional<Action> current;
    std::vector<Action> beside;
    std::set<int> fingers; // that are down
    bool hasQuit = false;
    std::string failure;
};

} // namespace Engine
