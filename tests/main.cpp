#include "engine/core/EngineLog.h"
#include "fixtures/Pictures.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Engine::EngineLog::SetEnabled(false); // tests that care take a capture
    MissingPictures::Watch();
    return RUN_ALL_TESTS();
}
