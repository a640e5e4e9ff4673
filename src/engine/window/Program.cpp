/*
 * Turns the command line into options, settles the folders of the process and drives the world
 * frame by frame. The options that Parse returns feed both InstallFolders and RunProgram, and bad
 * input leaves as an exception. Each pass of the loop takes the window's events, steps the world,
 * updates the sound, saves the preferences and sleeps until the next frame is due. Signals and
 * EndProgram share one flag that is read between frames, so a frame that has begun is still
 * finished.
 */
#include "engine/window/Program.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <functional>
#include <optional>
#include <stdexcept>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundOutput.h"
#include "engine/window/Window.h"

namespace Engine {

namespace {

// A signal handler may write this type safely, which isn't so for ordinary objects.
volatile std::sig_atomic_t ended = 0;

// Both limits are allowed.
int Number(std::string_view text, int least, int most) {
    const std::optional<int> value = NumberFromText<int>(text);
    if (!value || *value < least || *value > most)
        throw std::invalid_argument("'" + std::string(text) + "' is no number from " + std::to_string(least) +
                                    " to " + std::to_string(most));
    return *value;
}

void ReadSize(ProgramOptions& options, std::string_view text) {
    const std::size_t cross = text.find('x');
    if (cross == std::string_view::npos)
        throw std::invalid_argument("a size is written as 1280x720, not '" + std::string(text) + "'");
    options.width = Number(text.substr(0, cross), 1, Texture::kMostSide);
    options.height = Number(text.substr(cross + 1), 1, Texture::kMostSide);
}

// An unset or empty variable is passed over. With only HOME=/home/me the result is
// /home/me/.local/share/tankbattle; with neither it is a folder relative to the working one.
std::filesystem::path PlayersFolder() {
    for (const auto& [variable, below] : {std::pair("XDG_DATA_HOME", ""), std::pair("HOME", ".local/share")})
        if (const char* const folder = std::getenv(variable); folder && *folder)
            return std::filesystem::path(folder) / below / "tankbattle";
    return "data";
}

// Climbs from the program's own folder: for /p/build/bin/game it tries /p/build/bin, /p/build and
// /p in turn, and stops before the root. When nothing is found the path comes back unchanged, so
// the result need not exist.
std::filesystem::path FoundAssets(const std::filesystem::path& wanted) {
    if (wanted.is_absolute() || std::filesystem::exists(wanted)) return wanted;
    std::error_code error;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    // The build lies two folders below the project.
    for (std::filesystem::path at = program.parent_path(); !error && at.has_relative_path();
         at = at.parent_path())
        if (std::filesystem::exists(at / wanted)) return at / wanted;
    return wanted;
}

} // namespace

const char* const ProgramOptions::kHelp = R"(Options:
  --headless        without window, sound and touches
  --size 1280x720   of the picture
  --log FILE        also write the log there
  --data FOLDER     where the player's files are kept
  --assets FOLDER   what comes with the game
  --frames N        end after so many frames
  --picture FILE    write the last frame as PNG
  --sound FILE      write what is heard as WAV instead of playing it
  --scene NAME      start with this scene
  --help            show this
)";

ProgramOptions ProgramOptions::Parse(std::span<const char* const> arguments) {
    ProgramOptions options;
    struct Option {
        std::string_view name;
        std::function<void(std::string_view)> take;
        bool hasValue = true;
    };
    const Option known[] = {
        {"--headless", [&](auto) { options.headless = true; }, false},
        {"--help", [&](auto) { options.help = true; }, false},
        {"--size", [&](auto value) { ReadSize(options, value); }},
        {"--log", [&](auto value) { options.log = value; }},
        {"--data", [&](auto value) { options.data = value; }},
        {"--assets", [&](auto value) { options.assets = value; }},
        {"--frames", [&](auto value) { options.frames = Number(value, 1, 1'000'000'000); }},
        {"--picture", [&](auto value) { options.picture = value; }},
        {"--sound", [&](auto value) { options.sound = value; }},
        {"--scene", [&](auto value) { options.scene = value; }},
    };
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        const Option* const option = std::ranges::find(known, name, &Option::name);
        if (option == std::end(known))
            throw std::invalid_argument("unknown option '" + std::string(name) + "'");
        // Only an option with a value moves i on. What follows is taken as it stands, so "--log
        // --help" names a log file "--help".
        if (option->hasValue && ++i == arguments.size())
            throw std::invalid_argument(std::string(name) + " needs a value");
        option->take(option->hasValue ? arguments[i] : "");
    }
    return options;
}

void InstallFolders(const ProgramOptions& options) {
    const std::filesystem::path data = options.data.empty() ? PlayersFolder() : options.data;
    std::error_code error;
    // A folder that already exists is no error here.
    std::filesystem::create_directories(data, error);
    if (error)
        throw std::runtime_error("Nothing can be kept in " + data.string() + ": " + error.message() +
                                 "; --data FOLDER takes another one");
    Folders::Install({FoundAssets(options.assets), data, data / "scratch"});
    if (!options.log.empty()) EngineLog::SetFile(options.log.string());
}

void EndProgram() { ended = 1; }

void RunProgram(World& world, const ProgramOptions& options, const std::string& title,
                const std::string& icon) {
    // Cleared so that a second run can start; a call of EndProgram before this point has no
    // effect.
    ended = 0;
    for (const int signal : {SIGINT, SIGTERM})
        std::signal(signal, [](int) { ended = 1; });
    // Has to come before the window, which is created with the screen's size.
    world.Part<Screen>().SetSize(options.width, options.height);
    std::shared_ptr<SceneLoad> first;
    if (!options.scene.empty()) first = world.GetScenes().Load(options.scene);
    std::optional<Window> window;
    if (!options.headless) window.emplace(world, title, icon);
    SoundOutput sound(world, !options.headless, options.sound);

    // A frame is as long as the time since the last one, so that the game keeps up with the clock also when a
    // frame was late. After a stop of the whole process it doesn't jump.
    constexpr double kFrame = 1.0 / kFramesPerSecond, kLongest = 0.25;
    const Clock& clock = Clock::Current();
    // Starting one frame back gives the first step about a normal length instead of almost none.
    double last = clock.Seconds() - kFrame, due = clock.Seconds();
    for (int frame = 0; !ended && (options.frames == 0 || frame < options.frames); ++frame) {
        if (window && !window->TakeEvents()) break;
        const double now = clock.Seconds();
        // After a stop of 5 s the world moves on by 0.25 s only, and the lower limit keeps every
        // step above zero.
        world.Step(static_cast<float>(std::clamp(now - last, 0.001, kLongest)));
        sound.Update();
        last = now;
        // The exchange empties the pointer, so this is checked once, after the first step, by
        // which time the load must be done.
        if (first && !std::exchange(first, nullptr)->IsDone())
            throw std::runtime_error("The first scene can't be shown");
        Preferences::Current().Save();
        // The schedule may lag by one frame at most. After a frame that took a second, due lies
        // one frame in the past, the negative sleep returns at once, and the rest of the delay is
        // dropped instead of being made up by a burst of frames.
        due = std::max(due + kFrame, clock.Seconds() - kFrame);
        std::this_thread::sleep_for(std::chrono::duration<double>(due - clock.Seconds()));
    }
    if (!options.picture.empty()) world.Part<Screen>().SavePicture(options.picture);
    world.Quit();
    // Saved again, as the last save in the loop came before Quit.
    Preferences::Current().Save();
}

} // namespace Engine
