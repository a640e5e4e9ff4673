#include <csignal>
#include <cstdlib>
#include <string>

#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "fixtures/Pictures.h"
#include "foundation/timing/Date.h"

namespace {

// A test finds the same in every run, whichever ran before it. Shuffled, it draws other random numbers.
class SameStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        const std::string name = std::string(test.test_suite_name()) + test.name();
        const auto run = static_cast<std::size_t>(testing::UnitTest::GetInstance()->random_seed());
        dynamic_cast<Engine::SeededRandom&>(Engine::RandomSource::Current()) =
            Engine::SeededRandom(std::hash<std::string>()(name) + run);
        Date::SetServerClock(8, 0);
        // Ctrl-C ends the run, although a script has put it into the background or a test has caught the
        // signals.
        for (const int ending : {SIGINT, SIGTERM})
            std::signal(ending, SIG_DFL);
    }
};

} // namespace

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Engine::EngineLog::SetEnabled(false);           // tests that care take a capture
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1); // it would lie in the home folder
    MissingPictures::Watch();
    testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
    return RUN_ALL_TESTS();
}
