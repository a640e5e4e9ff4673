// The services that the client talks to, on this machine.

#include <csignal>
#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <string>

#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "localworld/battle/EffctHandler.h"
#include "localworld/game/GameService.h"
#include "rules/SkillManager.h"

namespace {

constexpr const char* usage =
    R"(localworld [--assets FOLDER] [--port N] [--player TOKEN=ID]... [--script FILE]
  --assets  where Config/client-service.xml lies; "assets" if not given
  --port    of the game service; a free one if not given
  --player  lets a client log in with this token as this player
  --script  JSON with the answers to some commands, see README.md
)";

struct Settings {
    std::string assets = "assets";
    std::uint16_t port = 0;
    std::string script;
    LocalWorld::Tokens tokens;
};

Settings Read(int count, char** arguments) {
    Settings settings;
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        if (name == "--help") {
            std::cout << usage;
            std::exit(EXIT_SUCCESS);
        }
        if (i + 1 == count) throw std::invalid_argument(name + " needs a value");
        const std::string value = arguments[i + 1];
        if (name == "--assets") {
            settings.assets = value;
        } else if (name == "--port") {
            const int port = std::stoi(value);
            if (port < 0 || port > UINT16_MAX) throw std::invalid_argument("no such port: " + value);
            settings.port = static_cast<std::uint16_t>(port);
        } else if (name == "--script") {
            settings.script = value;
        } else if (const std::size_t at = value.rfind('='); name == "--player" && at != value.npos) {
            settings.tokens.Add(value.substr(0, at), std::stoll(value.substr(at + 1)));
        } else {
            throw std::invalid_argument(Engine::Format("don't know {0} {1}", name, value));
        }
    }
    return settings;
}

} // namespace

int main(int count, char** arguments) {
    // Blocked before any thread starts, so that only the wait below gets them.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);
    try {
        const Settings settings = Read(count, arguments);
        Engine::Folders folders = Engine::Folders::Current();
        folders.assets = settings.assets;
        folders.data = folders.scratch = std::filesystem::temp_directory_path(); // nothing is kept there
        Engine::Folders::Install(folders);
        SkillManager::RegistAllHandlers(MakePtr<LocalWorld::EffctHandler>());
        const auto protocol = MakePtr<Protocol>(MakePtr<ServiceFile>("client-service.xml"));
        LocalWorld::GameService game(protocol, settings.port);
        game.Run([&] {
            game.tokens = settings.tokens;
            if (settings.script.empty()) return;
            const auto script = Engine::Files::Read(settings.script);
            if (!script) throw std::runtime_error("can't read " + settings.script);
            game.commands.Script(*script);
        });
        std::cout << "game service on 127.0.0.1:" << game.Port() << std::endl;
        int signal = 0;
        sigwait(&endings, &signal);
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        std::cerr << "localworld: " << error.what() << "; see --help\n";
        return EXIT_FAILURE;
    }
}
