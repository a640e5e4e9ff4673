// The services that the client talks to, on this machine.

#include <csignal>
#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <string>

#include "data/config/BaseConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/SeedAndDate.h"
#include "foundation/util/Util.h"
#include "localworld/Services.h"

namespace {

// Read prints the help of the seed and date options right behind this text, so they are not listed
// here.
constexpr const char* kUsage =
    R"(localworld [--port N] [--game-port N] [--data FOLDER] [--assets FOLDER] [--player TOKEN=ID]... [--script FILE]
           [--players KIND] [--keep FOLDER] [--trace hits]
  --port       of the web services; 10100 if not given, where the client looks for them. 0 takes a free one
  --game-port  of the game service; a free one if not given
  --data       what clients download, see README.md; "resources" beside this program if not given
  --assets     what comes with the client; "assets" if not given
  --player     lets a client log in with this token as this player
  --script     JSON with the answers to some commands, see README.md
  --players    what new players are: fresh, trained or veteran; trained if not given
  --keep       where players outlast this program; without it they are forgotten
  --trace      hits: a line for each report of a hit in battle, and why it came to nothing
)";

// What the command line sets. A member whose option is absent keeps the default given here; an
// empty script means that no commands are scripted, and an empty kept folder that accounts are not
// written to disk.
struct Settings {
    std::filesystem::path assets = "assets";
    std::filesystem::path resources = std::filesystem::path(Util::ExeDir()) / "resources";
    LocalWorld::Ports ports{.web = 10100};
    std::string script;
    Engine::SeedAndDate seedAndDate;
    LocalWorld::Tokens tokens;
    LocalWorld::PlayerKind newPlayers = LocalWorld::PlayerKind::Trained;
    std::filesystem::path kept;
    bool tracesHits = false;
};

// The range is checked before the cast, which would otherwise turn 65536 into 0 and so ask for any
// free port. Text that doesn't begin with a number makes stoi throw, and main reports that like
// the other errors.
std::uint16_t ToPort(const std::string& text) {
    const int port = std::stoi(text);
    if (port < 0 || port > UINT16_MAX) throw std::invalid_argument("no such port: " + text);
    return static_cast<std::uint16_t>(port);
}

LocalWorld::PlayerKind ToKind(const std::string& text) {
    if (text == "fresh") return LocalWorld::PlayerKind::Fresh;
    if (text == "trained") return LocalWorld::PlayerKind::Trained;
    if (text == "veteran") return LocalWorld::PlayerKind::Veteran;
    throw std::invalid_argument("no such kind of player: " + text);
}

// Walks the arguments in pairs, so i always stands on a name: with --port 0 --keep x it is 1 and
// then 3. --help is handled before a value is asked for, since it has none. If --port is given
// twice the last one counts, while each --player adds its token to the others.
Settings Read(int count, char** arguments) {
    Settings settings;
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        if (name == "--help") {
            std::cout << kUsage << Engine::SeedAndDate::kHelp;
            std::exit(EXIT_SUCCESS);
        }
        if (i + 1 == count) throw std::invalid_argument(name + " needs a value");
        const std::string value = arguments[i + 1];
        if (name == "--port") {
            settings.ports.web = ToPort(value);
        } else if (name == "--game-port") {
            settings.ports.game = ToPort(value);
        } else if (name == "--data") {
            settings.resources = value;
        } else if (Engine::SeedAndDate::IsOption(name)) {
            settings.seedAndDate.Take(name, value);
        } else if (name == "--assets") {
            settings.assets = value;
        } else if (name == "--script") {
            settings.script = value;
        } else if (name == "--players") {
            settings.newPlayers = ToKind(value);
        } else if (name == "--keep") {
            settings.kept = value;
        } else if (name == "--trace" && value == "hits") {
            // The value is part of the condition, so --trace with anything but hits runs on to the
            // error at the end.
            settings.tracesHits = true;
        } else if (const std::size_t at = value.rfind('='); name == "--player" && at != value.npos) {
            // The split is at the last equals sign, so a token may contain some itself: a=b=7 lets
            // the token a=b in as player 7.
            settings.tokens.Add(value.substr(0, at), std::stoll(value.substr(at + 1)));
        } else {
            throw std::invalid_argument("don't know " + name);
        }
    }
    return settings;
}

// The tables are opened where a client would have them, in a temporary folder that is deleted at the end.
class Tables {
public:
    explicit Tables(const std::filesystem::path& assets) {
        std::string pattern = (std::filesystem::temp_directory_path() / "localworld-XXXXXX").string();
        // mkdtemp replaces the six X in the buffer with a unique ending and makes the folder. It
        // needs a string it can write to, and pattern holds the real path only afterwards.
        if (!mkdtemp(pattern.data())) throw std::runtime_error("can't make " + pattern);
        folder = pattern;
        Engine::Folders::Install({assets, folder, folder});
        // copy makes the file but no missing folders above it, so the folder has to be there
        // first.
        std::filesystem::create_directories(DB::RESOURCE_FILE_PATH());
        std::filesystem::copy(assets / "Config/ferrow.sqlite3", DB::FERROW_SQLITE3_PATH());
        BaseConfigManager::InitInstance(MakePtr<BaseConfigManager>());
        BaseConfigManager::Instance()->LoadData();
    }
    // The order matters: the manager goes first, then the databases, and the folder last, when
    // their files are no longer needed. Passing an error code keeps a failed removal from
    // throwing, which would end the program from inside a destructor.
    ~Tables() {
        BaseConfigManager::InitInstance(nullptr);
        DB::ReleaseAllDb();
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }
    // A copy would delete the same folder when it goes, perhaps while the other one still uses it.
    Tables(const Tables&) = delete;
    Tables& operator=(const Tables&) = delete;

private:
    std::filesystem::path folder;
};

} // namespace

// Reads the settings, opens the tables, starts the services and then ticks until a signal comes.
// Whatever throws a std::exception on the way ends up in the one handler below, which prints it
// and returns a failure.
int main(int count, char** arguments) {
    // Blocked before any thread starts, so that only the wait below gets them.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    // Threads inherit this mask from the one that starts them. A blocked signal stays pending
    // until sigtimedwait takes it, so an early Ctrl+C doesn't kill the process but ends the loop
    // below, and the destructors still run.
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);
    try {
        const Settings settings = Read(count, arguments);
        Engine::EngineLog::SetEnabled(false); // the first lines of the output have to be the ports
        for (const std::filesystem::path& folder : {settings.assets, settings.resources})
            if (!std::filesystem::is_directory(folder))
                throw std::runtime_error("there is no folder " + folder.string());
        // Declared before the services and therefore destroyed after them, so the tables are there
        // for as long as a handler can run.
        const Tables tables(settings.assets);
        LocalWorld::Services services(MakePtr<Protocol>(MakePtr<ServiceFile>("client-service.xml")),
                                      settings.resources, settings.ports, settings.kept);
        LocalWorld::GameService& game = services.world.service;
        // Commands and tokens may only be touched on the service's thread. Run waits for the
        // action, so capturing by reference is fine, and it passes on exceptions, so a script that
        // can't be read ends the program through the handler below.
        game.Run([&] {
            services.world.newPlayers = settings.newPlayers;
            game.tokens = settings.tokens;
            if (settings.tracesHits)
                services.battles.numbers.traceHits = [](const std::string& line) {
                    std::cout << line << std::endl;
                };
            if (settings.script.empty()) return;
            const auto script = Engine::Files::Read(settings.script);
            if (!script) throw std::runtime_error("can't read " + settings.script);
            game.commands.Script(*script);
        });
        services.TakeOverRules();
        // Port gives the port that was really taken, also when 0 was asked for. endl flushes, so a
        // program that reads this through a pipe gets the lines at once.
        std::cout << "web services on " << services.web.Host()
                  << "\ngame service on 127.0.0.1:" << game.Port() << std::endl;
        Engine::EngineLog::SetEnabled(true);
        const timespec beat{.tv_sec = 0, .tv_nsec = 50'000'000};
        // sigtimedwait returns -1 when 50 ms pass without a signal, so Tick runs about twenty
        // times a second. For SIGINT or SIGTERM it returns the signal's number, which is positive
        // and ends the loop.
        while (sigtimedwait(&endings, nullptr, &beat) < 0)
            services.Tick();
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        std::cerr << "localworld: " << error.what() << "; see --help\n";
        return EXIT_FAILURE;
    }
}
