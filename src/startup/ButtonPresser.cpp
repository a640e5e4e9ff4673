/*
 * Turns button names, a script file or the standard input into steps for one ScriptPlayer, and
 * watches that player once a frame. Need creates the component and its player on demand, so
 * several sources can feed the same player. OnLateFrame ends the program on quit or failure, and
 * otherwise lets go of the player once no step is left and no more input can come. The reason for
 * a failure outlives the player, so that ThrowFailure can report it after the last frame.
 */
#include "startup/ButtonPresser.h"

#include <cstdlib>
#include <stdexcept>
#include <utility>

#include <poll.h>
#include <unistd.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/window/Program.h"

using namespace Engine;

namespace Client {

Ref<ButtonPresser> ButtonPresser::instance;

ButtonPresser& ButtonPresser::Need() {
    if (!instance) {
        const Ref<Object> object = World::Current().Create("ButtonPresser");
        object->KeepAcrossScenes();
        instance = object->Add<ButtonPresser>();
    }
    // OnLateFrame and End drop the player while the component stays, so a later call gets a fresh
    // one here.
    if (!instance->player) instance->player = std::make_unique<ScriptPlayer>(instance->GetWorld());
    return *instance;
}

void ButtonPresser::Begin(std::vector<std::string> names) {
    std::string script;
    for (const std::string& name : names) {
        // A line break in a name would split it into two script lines.
        if (name.find('\n') != std::string::npos) throw std::invalid_argument("no widget is named " + name);
        // "1.5" becomes "wait 1.5" and "Start" becomes "tap Start"; "0" isn't above zero and is
        // tapped as a name.
        script += (std::strtof(name.c_str(), nullptr) > 0 ? "wait " : "tap ") + name + "\n";
    }
    Need().player->Add(script);
}

void ButtonPresser::Play(const std::string& file) {
    if (file == "-") {
        Need().readsInput = true;
        return;
    }
    const auto script = Files::Read(file);
    if (!script) throw std::runtime_error("The script " + file + " can't be read");
    try {
        Need().player->Add(*script);
    } catch (const std::invalid_argument& error) {
        throw std::runtime_error(file + ", " + error.what());
    }
}

void ButtonPresser::ThrowFailure() {
    if (instance && !instance->failure.empty()) throw std::runtime_error(instance->failure);
}

void ButtonPresser::OnLateFrame() {
    if (!player) return;
    if (player->HasQuit() || !player->Failure().empty()) return End(player->Failure());
    try {
        ReadInput();
    } catch (const std::invalid_argument& error) {
        return End(error.what());
    }
    // An idle player isn't finished while the standard input is open, as the next line may still
    // come.
    if (readsInput || !player->IsIdle()) return;
    EngineLog::Normal("Pressed all");
    player = nullptr; // the script player would keep every line of the log
}

void ButtonPresser::ReadInput() {
    pollfd standard{STDIN_FILENO, POLLIN, 0};
    // With a timeout of 0 poll returns at once, so a frame never waits for somebody to type.
    if (!readsInput || ::poll(&standard, 1, 0) <= 0) return;
    char block[4096];
    const ssize_t size = ::read(STDIN_FILENO, block, sizeof block);
    readsInput = size > 0;
    // At the end of the input a line break is added, which completes a last line that came without
    // one.
    input += readsInput ? std::string(block, static_cast<std::size_t>(size)) : "\n";
    // After "tap A\nta" the first line is added and "ta" stays in input for the next block. The
    // erase comes after the Add, since the view points into input.
    for (std::size_t end; (end = input.find('\n')) != std::string::npos; input.erase(0, end + 1))
        player->Add(std::string_view(input).substr(0, end), ++inputLines);
}

void ButtonPresser::End(const std::string& reason) {
    failure = reason;
    player = nullptr;
    EndProgram();
}

} // namespace Client
