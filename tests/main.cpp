#include "engine/core/EngineLog.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Engine::EngineLog::SetEnabled(false); // tests that care take a capture
    return RUN_ALL_TESTS();
}
