#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/play/ScriptPlayer.h"
#include "engine/reflect/Marks.h"
#include "engine/scene/Component.h"

namespace Client {

// Plays the scripts of the command line, so that the program can be shown and tested without anybody at it.
// It ends the program at "quit", and when a step can't be carried out.
class ButtonPresser : public Engine::Component {
public:
    // Taps the widgets of these names; a number instead waits so many seconds.
    static void Begin(std::vector<std::string> names);
    // "-" plays the lines of the standard input as they come. Throws std::runtime_error for a file that can't
    // be read or understood.
    REFL(hidden) static void Play(const std::string& file);
    // After the last frame: throws std::runtime_error with the line and the reason, if a step has failed.
    static void ThrowFailure();

protected:
    void OnLateFrame() override;

private:
    static ButtonPresser& Need();
    void ReadInput();
    void End(const std::string& reason);

    static Engine::Ref<ButtonPresser> instance;
    REFL(hidden) std::unique_ptr<Engine::ScriptPlayer> player;
    REFL(hidden) bool readsInput = false;
    REFL(hidden) std::string input; // the part of its next line that has come
    int inputLines = 0;
    std::string failure;
};

} // namespace Client
