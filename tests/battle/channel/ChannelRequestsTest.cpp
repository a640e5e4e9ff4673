/*
 * Plays a server that answers by hand and checks what the client asks for, what it makes of the
 * answers and how it tries addresses; two short tests cover the lobby's static state and the log.
 * A channel test enters the channel, lets the client act, then reads the bytes the server heard or
 * sends responses and runs a frame. Callbacks write into one string, so their order is checked
 * along with their content.
 */
#include <gtest/gtest.h>

#include "battle/channel/VLLobbyClient.h"
#include "battle/channel/VLLog.h"
#include "battle/channel/VLManager.h"
#include "battle/fixture/ChannelPeer.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/scene/World.h"

using Volley::Packet;

namespace {

class ChannelRequestsTest : public testing::Test {
protected:
    // The server settles first, so that what it said can reach the client in the same frame.
    void Frame() {
        server.Settle();
        client.ProcessPackets();
    }
    // Ends with a call of Heard, which empties the record of what arrived, so that a test sees
    // only its own requests.
    void EnterChannel() {
        client.Connect(server.Address());
        Frame();
        server.Welcome(1001, Volley::Now());
        server.Say(Packet::ResponseJoinChannel, "\1");
        Frame();
        server.Heard();
    }

    // Members are built in this order: the sandbox is entered before server and client exist, and
    // left after they are gone.
    Engine::LogCapture log;
    Engine::Sandbox sandbox{1};
    Engine::Sandbox::Scope inside{sandbox};
    ChannelPeer server;
    GameClient client;
};

TEST_F(ChannelRequestsTest, SaysWhatItWants) {
    // A packet is a length of four bytes, lowest first, then the type and the body; the length
    // counts the type too. In 03 00 00 00 09 0A 00 the three bytes are type 09 and the limit 10 in
    // two bytes. Names have one byte of length before them, the content of a file has four.
    const struct {
        void (*ask)(GameClient& client);
        const char* heard;
    } cases[] = {
        {[](GameClient& c) { c.LeaveChannel(); }, "01 00 00 00 07"},
        {[](GameClient& c) { c.CloseChannel(); }, "01 00 00 00 08"},
        {[](GameClient& c) { c.SetPlayerLimit(10); }, "03 00 00 00 09 0A 00"},
        {[](GameClient& c) { c.LoadLevel("Ice"); }, "05 00 00 00 0A 03 49 63 65"},
        {[](GameClient& c) { c.playerName("Ann"); }, "05 00 00 00 0B 03 41 6E 6E"},
        {[](GameClient& c) { c.SetHost(7); }, "09 00 00 00 0C 07 00 00 00 00 00 00 00"},
        {[](GameClient& c) { c.SaveFile("a", "xyz"); }, "0A 00 00 00 10 01 61 03 00 00 00 78 79 7A"},
        {[](GameClient& c) { c.DeleteFile("a"); }, "03 00 00 00 12 01 61"},
        {[](GameClient& c) { c.SetTimeout(60); }, "05 00 00 00 31 3C 00 00 00"},
        {[](GameClient& c) {
             c.playerData(true);
             c.SyncPlayerData();
         },
         "0B 00 00 00 34 E9 03 00 00 00 00 00 00 01 01"},
    };
    EnterChannel();
    for (const auto& each : cases) {
        each.ask(client);
        EXPECT_EQ(server.Heard(), each.heard);
    }
    EXPECT_EQ(client.GetPlayer(1001)->name, "Guest"); // a new name counts once the server confirms it
    server.Say(Packet::ResponseRenamePlayer, FromHex("E9 03 00 00 00 00 00 00 03 41 6E 6E"));
    Frame();
    EXPECT_EQ(client.GetPlayer(1001)->name, "Ann");
}

TEST_F(ChannelRequestsTest, HandsOutTheAnswers) {
    std::string told;
    client.onSetHost = [&](bool isOwn) { told += isOwn ? "host|" : "guest|"; };
    client.onSetChannelData = [&](const std::string& data) { told += data + "|"; };
    client.onLoadLevel = [&](const std::string& level) { told += "level " + level + "|"; };
    EnterChannel();
    for (const char* name : {"a", "b"})
        client.LoadFile(name, [&, name](const std::string& file, const std::string& content) {
            told += std::string(name) + "=" + file + ":" + content + "|";
        });
    server.Say(Packet::ResponseLoadFile, FromHex("01 61 02 00 00 00 78 79"));
    server.Say(Packet::ResponseLoadFile, FromHex("01 62 FF FF FF FF 78 79")); // an impossible size
    // The file b is answered twice but told once, with no content.
    server.Say(Packet::ResponseLoadFile, FromHex("01 62 00 00 00 00"));
    server.Say(Packet::ResponseLoadFile, FromHex("01 63 00 00 00 00")); // nobody asked for this file
    server.Say(Packet::ResponseSetHost, FromHex("E9 03 00 00 00 00 00 00"));
    server.Say(Packet::ResponseLoadLevel, "\3Ice");
    server.Say(Packet::ResponseSetChannelData, "\4rain");
    Frame();
    EXPECT_EQ(told, "a=a:xy|b=b:|host|level Ice|"); // what follows a new level waits for the next frame
    Frame();
    EXPECT_EQ(client.channelData(), "rain");
}

TEST_F(ChannelRequestsTest, TriesASecondAddress) {
    ChannelPeer closed;
    // Taken while the door is still open; afterwards nobody listens there, so a connect is
    // refused.
    const auto nowhere = closed.Address();
    closed.CloseDoor();
    const struct {
        GameClient::EndPoint external, internal;
    } cases[] = {{server.Address(), nowhere}, {nowhere, server.Address()}};
    for (const auto& each : cases) {
        client.Connect(each.external, each.internal);
        for (int i = 0; i < 3; ++i)
            Frame();
        server.Welcome(1001, Volley::Now());
        Frame();
        EXPECT_TRUE(client.isConnected());
    }
    std::string message;
    // Added up, so that a second message would show.
    client.onConnect = [&](bool, const std::string& text) { message += text; };
    client.Connect(nowhere, nowhere);
    for (int i = 0; i < 3; ++i)
        Frame();
    EXPECT_EQ(message, "Connection refused"); // told once, not for each address
}

TEST(ChannelLobby, ForgetsItsServersWithItsScene) {
    Engine::World world;
    const auto lobby = world.Create("lobby")->Add<VLLobbyClient>();
    EXPECT_EQ(lobby->remotePort, 5129);
    VLLobbyClient::knownServers.list.push_back({"north", 3});
    VLLobbyClient::errorString = "far away";
    // Both values are static and would outlive the world, so disabling the component empties them.
    lobby->SetEnabled(false);
    EXPECT_TRUE(VLLobbyClient::knownServers.list.empty());
    EXPECT_EQ(VLLobbyClient::errorString, "");
}

TEST(ChannelLog, GoesToWhoeverKeepsIt) {
    struct Keeper : IVLLog {
        void Write(const std::string& level, const std::string& text) override { kept += level + ":" + text; }
        std::string kept;
    } keeper;
    const Engine::LogCapture log;
    VLLog::Write("INFO", "{0} left", 3);
    // The logger gets the level apart from the text, with the number filled in. It is a plain
    // pointer to a local, so it is reset before keeper dies.
    VLLog::Logger = &keeper;
    VLLog::Write("INFO", "{0} left", 2);
    VLLog::Logger = nullptr;
    EXPECT_TRUE(log.Contains("[INFO] 3 left"));
    EXPECT_EQ(keeper.kept, "INFO:2 left");
}

} // namespace
