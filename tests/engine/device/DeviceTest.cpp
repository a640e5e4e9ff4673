/*
 * Checks that the device's id is kept in the data folder and made anew when the file is unusable,
 * and that addresses other than web pages are refused.
 */
#include "engine/device/Device.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "fixtures/Paths.h"

using namespace Engine;

TEST(Device, HasOneIdentityForEachDataFolder) {
    const Folders before = Folders::Current();
    const TemporaryFolder folder;
    const auto idIn = [&](const char* data) {
        Folders::Install({folder.Path(), folder / data, folder / "scratch"});
        // A new Device each time, so that the id can only be the same through the data folder.
        return Device().Id();
    };
    const std::string first = idIn("first");
    EXPECT_EQ(first.size(), 32u);
    EXPECT_NE(idIn("second"), first);
    EXPECT_EQ(idIn("first"), first);
    Files::Write(folder / "first/device-id", first + "\n"); // as an editor saves it
    EXPECT_EQ(idIn("first"), first);
    // The length is right but no character is a hex digit, so checking the size alone would accept
    // it.
    Files::Write(folder / "first/device-id", std::string(32, '\0'));
    EXPECT_EQ(idIn("first").find_first_not_of("0123456789abcdef"), std::string::npos);
    EXPECT_EQ(idIn("first").size(), 32u);
    Folders::Install(before);
}

TEST(Device, OpensOnlyWebPages) {
    const LogCapture log;
    Device device;
    for (const char* const address : {"file:///etc/passwd", "/bin/sh", "javascript:alert(1)", ""})
        device.OpenPage(address);
    // One error for each of the four addresses, the empty one included.
    EXPECT_EQ(log.Lines(LogChannel::Error).size(), 4u);
}
