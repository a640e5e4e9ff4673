/*
 * Checks how an XML table of services and commands is read, and how lookups in the client's own
 * table fail. Read writes a small table into a temporary folder, and ServiceFile finds it by its
 * bare name because the fixture has installed that folder for the engine. The last two tests also
 * go through ClientProtocol(), which works on client-service.xml instead of a table written here.
 */
#include <google/protobuf/descriptor.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "session/net/fixture/Service.h"

using BodyType = ServicePacket::BodyType;

namespace {

class ServiceFileTest : public testing::Test {
protected:
    ServiceFileTest() { Engine::Folders::Install({folder.Path(), folder / "data", folder / "scratch"}); }
    // The body runs before the members are destroyed, so the temporary folder still exists while
    // the old folders are put back. If none were installed before, paths in the temporary folder
    // are left instead of empty ones.
    ~ServiceFileTest() override {
        Engine::Folders::Install(before.data.empty() ? Engine::Folders{"", folder.Path(), folder.Path()}
                                                     : before);
    }

    ServiceFile Read(const std::string& xml) {
        std::filesystem::create_directories(folder / "Config");
        Engine::Files::Write(folder / "Config/service.xml", xml);
        return ServiceFile("service.xml");
    }

    TemporaryFolder folder;
    // Initialised before the constructor's body runs, so it holds the folders from before Install.
    const Engine::Folders before = Engine::Folders::Current();
};

} // namespace

TEST_F(ServiceFileTest, CommandsTheirTypesAndTimeouts) {
    const ServiceFile file = Read(R"(<any namespaces="Nowhere|Pb" timeout="8000">
        <service id="0A" name="Player">
          <command id="01" name="Login" input=" LoginRequest" output="Pb.LoginResponse"/>
          <command id="02" name="Quick" input="" output="int64" timeout="3000"/>
        </service>
        <service id="0B" name="Slow" timeout="5000">
          <command id="01" name="Step" input="string" output="NoSuchMessage"/>
        </service></any>)");
    const ServiceFile::Command& login = file["Player.Login"];
    // Ids are hexadecimal: service 0A is the high byte and command 01 the low one, which gives
    // 0x0A01.
    EXPECT_EQ(login.FullId, 0x0A01);
    EXPECT_EQ(login.FullInfo, "[0A01]Player.Login");
    EXPECT_EQ(login.InputType.model->GetDescriptor()->full_name(), "Pb.LoginRequest");
    EXPECT_EQ(login.OutputType.model->GetDescriptor()->full_name(), "Pb.LoginResponse");
    // The nearest timeout wins: 3000 on the command, else 5000 on the service, else 8000 on the
    // root, else 12000.
    EXPECT_EQ(login.Timeout, 8000);
    EXPECT_EQ(file[0x0A02].Timeout, 3000);
    EXPECT_EQ(file[0x0A02].OutputType.kind, BodyType::Integer);
    EXPECT_EQ(file["Slow.Step"].Timeout, 5000);
    EXPECT_EQ(file["Slow.Step"].InputType.kind, BodyType::String);
    // A type name that isn't found counts as no body, so no response is needed.
    EXPECT_FALSE(file["Slow.Step"].NeedResponse());
    EXPECT_EQ(
        Read(R"(<a><service id="1" name="S"><command id="1" name="C" input="" output=""/></service></a>)")
            ["S.C"]
                .Timeout,
        12000);
}

TEST_F(ServiceFileTest, TheFirstOfTwoAlikeWins) {
    Engine::LogCapture log;
    const ServiceFile file = Read(R"(<a>
        <service id="0A" name="One"><command id="1" name="A" input="" output=""/><command id="1" name="B" input="" output=""/></service>
        <service id="0A" name="Two"><command id="2" name="C" input="" output=""/></service></a>)");
    // Service Two is dropped as a whole for its repeated id, although its command id 2 is still
    // free.
    EXPECT_EQ(file.Commands().size(), 1u);
    EXPECT_EQ(log.Lines(Engine::LogChannel::Warning),
              (std::vector<std::string>{"duplicate command 0A/One", "duplicate command 0A/Two"}));
}

TEST_F(ServiceFileTest, Errors) {
    // In turn: no service id, an id too large for one byte, an id that isn't a number, no input
    // attribute, and XML that breaks off.
    for (const char* xml :
         {"<a><service name='S'/></a>", "<a><service id='100' name='S'/></a>",
          "<a><service id='1' name='S'><command id='x' name='C' input='' output=''/></service></a>",
          "<a><service id='1' name='S'><command id='1' name='C' output=''/></service></a>", "<a>"})
        EXPECT_THROW(Read(xml), std::runtime_error) << xml;
    EXPECT_THROW(ServiceFile("missing.xml"), std::runtime_error);
    const auto message = [](auto key) -> std::string {
        try {
            ClientProtocol()->Cmd(key);
            return "";
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
    };
    EXPECT_EQ(message(std::string_view("No.Such")),
              "unknown command with name No.Such in file client-service.xml");
    EXPECT_EQ(message(std::uint16_t(0xFFFF)), "unknown command with id 0XFFFF in file client-service.xml");
}

// A mistyped name would pass for a command without body.
TEST_F(ServiceFileTest, TheClientsTableNamesOnlyKnownTypes) {
    std::size_t commands = 0;
    for (const auto& [serviceId, service] : ClientProtocol()->File().Services())
        for (const auto& [id, command] : service.Commands) {
            ++commands;
            EXPECT_EQ(command["input"].empty(), !command.InputType) << command.FullName;
            EXPECT_EQ(command["output"].empty(), !command.OutputType) << command.FullName;
        }
    // The flat index must hold as many commands as the services do together; a lower number would
    // mean that one was dropped.
    EXPECT_EQ(ClientProtocol()->File().Commands().size(), commands);
}
