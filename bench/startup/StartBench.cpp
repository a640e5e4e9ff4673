#include <csignal>
#include <cstdio>
#include <stdexcept>
#include <string>

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "fixtures/Paths.h"
#include "session/service/OnlineManager.h"
#include "startup/StartOptions.h"

namespace {

// The local services as a program of their own, on a free port.
class Services {
public:
    Services() {
        const std::string program = BuildDir() / "localworld", assets = ProjectDir() / "assets",
                          output = folder / "output";
        process = fork();
        if (process == 0) {
            if (!std::freopen(output.c_str(), "w", stdout) || !std::freopen("/dev/null", "w", stderr))
                _exit(126);
            execl(program.c_str(), program.c_str(), "--port", "0", "--assets", assets.c_str(), nullptr);
            _exit(127);
        }
        constexpr std::string_view line = "web services on ";
        while (host.empty()) {
            if (waitpid(process, nullptr, WNOHANG) == process)
                throw std::runtime_error("localworld doesn't start; build it first");
            usleep(20'000);
            const std::string told = Engine::Files::Read(output).value_or("");
            const std::size_t at = told.find(line), end = told.find('\n', at);
            if (at != told.npos && end != told.npos)
                host = told.substr(at + line.size(), end - at - line.size());
        }
    }
    ~Services() {
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
    }

    std::string host;

private:
    TemporaryFolder folder;
    pid_t process = -1;
};

// From the first frame to the hall, as a second start: nothing is downloaded any more. Engine time runs so
// fast that the waits for the player's eyes take no time.
void StartToHall(benchmark::State& state) {
    const Services services;
    const TemporaryFolder folder;
    Engine::EngineLog::SetEnabled(false);
    Engine::Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
    Engine::Preferences preferences;
    Engine::Preferences::Install(&preferences);

    const auto start = [&] {
        Engine::World world;
        world.Part<Engine::Screen>().SetSize(1280, 720);
        Engine::ReadScenesFromFiles(world);
        Client::StartOptions{services.host, {"enter"}}.Apply();
        world.SetTimeScale(1000);
        world.GetScenes().Load("SplashScene");
        for (int frame = 0; world.GetScenes().ActiveName() != "MainUIScene"; ++frame) {
            if (frame > 200'000) throw std::runtime_error("the hall doesn't come");
            world.Step();
            usleep(100); // for the other threads and the services
        }
        world.Step();
        world.Part<Engine::Screen>().Picture();
    };
    preferences.SetInt("redYinsi", 1); // the agreements are accepted
    start();
    for (auto _ : state) {
        state.PauseTiming();
        OnlineManager::Clear();
        ConfigManager::Release();
        DB::ReleaseAllDb();
        Engine::Template::ForgetAll();
        state.ResumeTiming();
        start();
    }
    OnlineManager::Clear();
    ConfigManager::Release();
    DB::ReleaseAllDb();
    Engine::Preferences::Install(nullptr);
}
BENCHMARK(StartToHall)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

} // namespace
