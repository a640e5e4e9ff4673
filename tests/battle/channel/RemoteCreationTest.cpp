/*
 * Follows objects that are created and destroyed through the server. The client only asks for an
 * object; it appears when the server's answer arrives, built from a template and a numbered
 * creation function with its arguments. The fixture writes two small templates to a temporary
 * folder, plays the server with a ChannelPeer and drives the client by stepping the world. Without
 * a connection the same functions act at once on the local world.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <stdexcept>

#include "battle/channel/VLAutoCreate.h"
#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/fixture/ChannelPeer.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Sandbox.h"
#include "engine/scene/World.h"
#include "fixtures/Paths.h"

using namespace Engine;
using Volley::Packet;

namespace {

// Keeps what isMine said while the object was being made, because the answer is a different one
// after the creation has ended.
bool wasMine = false;

// Creation function 9. The packet gives the template separately, so the name is its one argument.
// It throws after the object exists, which lets the tests check that a half-made object is removed
// again.
Ref<Object> MakeNamed(const Ptr<Template>& original, const std::string& name) {
    const Ref<Object> made = Instantiate(original);
    made->SetName(name);
    wasMine = made->Get<VLObject>()->isMine();
    if (name == "bad") throw std::runtime_error("nobody is called so");
    return made;
}

class RemoteCreationTest : public testing::Test {
protected:
    RemoteCreationTest() : before(Folders::Current()) {
        Folders::Install({folder.Path(), folder / "data", folder / "scratch"});
        // The temporary stream is closed at the end of this statement, so the text is on the disk
        // before Template::Load reads it below.
        std::ofstream(folder / "Crate.xml") << R"(<node><component class="VLObject"/></node>)";
        std::ofstream(folder / "Stone.xml") << "<node/>";
        manager = world.Create("channel")->Add<VLManager>();
        // The position in this list is the number that goes over the wire: 0 is Stone, 1 is Crate.
        // Stone has no VLObject, so it can belong to nobody.
        manager->objects = {Template::Load("Stone"), Template::Load("Crate")};
        static constexpr CreationCall kCalls[] = {Creation<&MakeNamed>(9)};
        VLManager::AddRCCs(kCalls);
    }
    ~RemoteCreationTest() override { Folders::Install(before); }

    void Frame(float seconds = 0.03f) {
        server.Settle();
        world.Step(seconds);
    }
    void EnterChannel() {
        VLManager::Connect(server.Address());
        Frame();
        server.Welcome(1001, Volley::Now());
        server.Say(Packet::ResponseJoinChannel, "\1");
        Frame();
        server.Heard();
    }
    // The server says that player 1001 has created an object.
    void SayCreate(std::string_view rest) {
        // E9 03 is 1001, the id this client got in EnterChannel, so the client sees itself as the
        // creator. The rest holds the template's number, the object's id, the creation function
        // and its arguments.
        server.Say(Packet::ResponseCreate, FromHex("E9 03 00 00 00 00 00 00 " + std::string(rest)));
        Frame();
    }

    TemporaryFolder folder;
    Folders before;
    LogCapture log;
    Sandbox sandbox{1};
    Sandbox::Scope inside{sandbox};
    ChannelPeer server;
    World world;
    Ref<VLManager> manager;
};

TEST_F(RemoteCreationTest, IsAskedOfTheServer) {
    EnterChannel();
    const auto crate = manager->objects[1];
    const std::string place =
        " 02 09 00 00 80 3F 00 00 00 00 00 00 00 00 0B 00 00 00 00 00 00 00 00 00 00 00 "
        "00 00 00 80 3F";
    VLManager::Create(crate, {1, 0, 0}, Quaternion(1, 0, 0, 0));
    EXPECT_EQ(server.Heard(), "24 00 00 00 0E 01 00 01 01" + place);
    VLManager::Create("Crate", {1, 0, 0}, Quaternion(1, 0, 0, 0), false);
    // FF FF in place of the template's number says that a name follows, here with its length 05.
    // The byte before the name is 02 because the last argument is false; above it was 01.
    EXPECT_EQ(server.Heard(), "2A 00 00 00 0E FF FF 02 05 43 72 61 74 65 01" + place);
    VLManager::CreateEx(0, true, manager->objects[0], {});
    EXPECT_EQ(server.Heard(), "06 00 00 00 0E 00 00 00 00 00"); // belongs to nobody

    VLManager::CreateEx(0, true, Template::Read("<node/>", "Tree.xml"), {});
    VLManager::CreateEx(0, true, "Tree", {});
    VLManager::JoinChannel(78, "", "", 0);
    // Takes away the request to join, so that the empty answer below speaks of the last creation
    // alone.
    server.Heard();
    VLManager::CreateEx(0, true, "Crate", {});
    EXPECT_EQ(server.Heard(), "");
    EXPECT_TRUE(log.Contains("\"Tree\" has not been added to VLManager's list of objects"));
    EXPECT_TRUE(log.Contains("Unable to load Tree"));
    EXPECT_TRUE(log.Contains("Trying to create an object while switching scenes. Call will be ignored."));
}

TEST_F(RemoteCreationTest, HappensWhenTheServerSaysSo) {
    EnterChannel();
    SayCreate(
        "01 00 05 00 00 00 01 02 09 00 00 80 3F 00 00 00 00 00 00 00 00 0B 00 00 00 00 00 00 00 00 00 00 "
        "00 00 00 00 80 3F");
    ASSERT_TRUE(VLObject::Find(5));
    EXPECT_EQ(VLObject::Find(5)->GetObject()->Position(), Vector3(1, 0, 0));
    SayCreate("FF FF 06 00 00 00 05 43 72 61 74 65 09 01 07 03 42 6F 78");
    ASSERT_TRUE(VLObject::Find(6));
    EXPECT_EQ(VLObject::Find(6)->GetObject()->Name(), "Box");
    EXPECT_TRUE(wasMine);
    EXPECT_FALSE(VLObject::Find(6)->isMine()); // the host's from now on

    const struct {
        const char *packet, *log;
    } faults[] = {
        {"02 00 07 00 00 00 00", "Attempting to create an invalid object. Index: 2"},
        {"01 00 07 00 00 00 63 00", "[Volley] Failed to call RCC #99"},
        {"01 00 07 00 00 00 09 01 01 01", "[Volley] Failed to call RCC #9: the arguments don't fit"},
        {"01 00 07 00 00 00 09 01 07 03 62 61 64", "nobody is called so"},
        {"FF FF 07 00 00 00 08 2E 2E 2F 43 72 61 74 65 00", "Unable to load ../Crate"},
        {"01 00 07 00 00 00 09 01 07 03 42", "can't be read"},
    };
    // Each fault uses id 7, which must stay free, and must also end the state in which
    // isThisMyObject is true. The correct creation after the loop shows that the id can still be
    // used.
    for (const auto& each : faults) {
        SayCreate(each.packet);
        EXPECT_TRUE(log.Contains(each.log)) << each.log;
        EXPECT_FALSE(VLObject::Find(7)) << each.log;
        EXPECT_FALSE(VLManager::isThisMyObject()) << each.log;
    }
    SayCreate("01 00 07 00 00 00 00");
    EXPECT_TRUE(VLObject::Find(7));

    // A count of 03 00 and then the ids 5, 99 and 7. Nobody has 99, which must not keep 7 from
    // being destroyed.
    server.Say(Packet::ResponseDestroy, FromHex("03 00 05 00 00 00 63 00 00 00 07 00 00 00"));
    Frame();
    EXPECT_FALSE(VLObject::Find(5) || VLObject::Find(7));
    EXPECT_TRUE(VLObject::Find(6));
}

TEST_F(RemoteCreationTest, NeedsNoServerWhenNobodyElseIsThere) {
    const auto maker = world.Create("maker");
    maker->SetPosition({3, 0, 0});
    maker->Add<VLAutoCreate>()->prefab = manager->objects[1];
    Frame();
    EXPECT_FALSE(maker);
    const Ref<Object> made = world.Roots().back();
    ASSERT_TRUE(made->Get<VLObject>());
    EXPECT_EQ(made->Position(), Vector3(3, 0, 0));
    VLManager::Destroy(made);
    EXPECT_FALSE(made);
}

TEST_F(RemoteCreationTest, EndsOnAllClients) {
    EnterChannel();
    SayCreate("01 00 05 00 00 00 00");
    const Ref<VLObject> crate = VLObject::Find(5);
    server.Heard(); // a ping
    VLManager::Destroy(crate->GetObject());
    crate->DestroySelf();
    EXPECT_EQ(server.Heard(), "05 00 00 00 0F 05 00 00 00"); // once
    crate->Send(67, Target::Others, {});
    EXPECT_EQ(server.Heard(), "");
    // After the request the object waits for the server's word. It is still there after four
    // seconds and gone by the sixth, so a lost answer doesn't leave it lying about.
    for (int i = 0; i < 4; ++i)
        Frame(1);
    EXPECT_TRUE(crate);
    Frame(1);
    Frame(1);
    EXPECT_FALSE(crate); // though the server said nothing
}

} // namespace
