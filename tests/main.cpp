#include <cstdlib>

#include "engine/core/EngineLog.h"
#include "fixtures/Pictures.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Engine::EngineLog::SetEnabled(false);           // tests that care take a capture
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1); // it would lie in the home folder
    MissingPictures::Watch();
    return RUN_ALL_TESTS();
}
