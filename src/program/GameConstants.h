#pragma once

#include <cstdint>
#include <string>

namespace Client {

// Who publishes this build, and so how players sign in.
enum class ChannelTypeFlag : std::int32_t {
    Test = 0,
    Editor = 1,
    UDID = 2,
    VantaroAndroid = 3,
    VantaroIos = 4,
    GooglePlayAndroid = 5,
    IOSOversea = 6,
    SorelAndroid = 7
};

// The versions, the publisher and the screen measures of this build.
class GameConstants {
public:
    GameConstants() = delete;

    // The version of the protocol and of the game's data. The services refuse others.
    static constexpr const char* ProtocolVersion = "58";
    static constexpr const char* AppVersion = "1.0"; // as players know it
    static constexpr const char* Revision = "";
    static constexpr float FIXED_SCREEN_HEIGHT = 768.0f;
    static constexpr std::int32_t SWALLOW_MASK_DEPTH = 2048;

    // The tag of the server entry that this build belongs to. The program's package can name another one.
    static std::string Channel;
    // The option --channel changes it. Without it, players sign in by the identity of their device.
    static ChannelTypeFlag ChannelFlag;
    static std::string TestAccounts; // host of the service that checks them

    // Halves the height until it is at most 780. A result below 630 becomes 768.
    static std::int32_t GetPhysicalScreenHeight(std::int32_t height);
    static std::int32_t PHYSICS_SCREEN_HEIGHT();
    static std::int32_t PHYSICS_SCREEN_WIDTH();
};

} // namespace Client
