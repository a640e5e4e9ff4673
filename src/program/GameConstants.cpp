/*
 * Holds the changeable settings of the build and derives the game's screen measures from the real
 * screen.
 */
#include "program/GameConstants.h"

#include "Settings.h"
#include "engine/draw/Screen.h"

namespace Client {

std::string GameConstants::Channel = "TankSorel";
ChannelTypeFlag GameConstants::ChannelFlag = ChannelTypeFlag::UDID;
std::string GameConstants::TestAccounts = Settings::DevelopmentServer;

std::int32_t GameConstants::GetPhysicalScreenHeight(std::int32_t height) {
    // 1440 becomes 720 and stays. 1080 becomes 540, which is below 630, so the answer is 768.
    while (height > 780)
        height /= 2;
    return height < 630 ? 768 : height;
}

std::int32_t GameConstants::PHYSICS_SCREEN_HEIGHT() {
    return GetPhysicalScreenHeight(Engine::World::Current().Part<Engine::Screen>().Height());
}

std::int32_t GameConstants::PHYSICS_SCREEN_WIDTH() {
    const auto& screen = Engine::World::Current().Part<Engine::Screen>();
    // Keeps the screen's proportions, multiplying first so that little is lost: 1920 x 1080 gives
    // 1920 * 768 / 1080 = 1365. A height of 0 would divide by zero.
    return screen.Height() == 0 ? 0 : screen.Width() * PHYSICS_SCREEN_HEIGHT() / screen.Height();
}

} // namespace Client
