// What is only needed by a peer that serves requests.

#include "proto/profile.pb.h"
#include "session/net/BufferManager.h"
#include "session/net/CommandHandler.h"
#include "session/net/ErrorCodes.h"
#include "session/net/fixture/Handlers.h"
#include "session/net/fixture/Service.h"

using Corvane::Tidewire::Common::Net::BufferManager;
using Corvane::Tidewire::Common::Net::ServiceCommandHandler;
using ParameterTypes = ServiceCommandHandler::ParameterTypes;

namespace {

// A method that doesn't fit its command throws here, while the handler is built and before a
// request is invoked. Each call makes a new Server, so the cases don't share a handler object.
ServiceCommandHandler HandlerOf(const char* command) {
    return {ClientProtocol()->Cmd(command), Engine::Reflect::Instance::Of(MakePtr<TestHandlers::Server>())};
}

// Falls back to the plain text when the body holds no message, so one expected string serves both
// kinds.
std::string Shown(const PacketBody& body) {
    const auto message = body.As<google::protobuf::Message>();
    return message ? message->ShortDebugString() : body.ToText();
}

} // namespace

TEST(ServiceCommandHandler, CallsTheMethodOfItsCommand) {
    const auto ann = MakePtr<Pb::NameNation>();
    ann->set_name("ann");
    // The error column is what Invoke returns. AckSummarize shows that it comes from the method
    // itself: the body 42 gives 42. ChangeAvatar has no method to call and gives
    // NotFindPkgHandler.
    const struct {
        const char* command;
        PacketBody request;
        ParameterTypes parameters;
        std::uint16_t error;
        const char* response;
    } cases[] = {
        {"Player.UpdateNickName", ann, ParameterTypes::BothRequestResponse, 0, R"(value: "ann!")"},
        {"Player.UpdateNickName", nullptr, ParameterTypes::BothRequestResponse, 7, R"(value: "!")"},
        {"Player.NotifyNewbie", nullptr, ParameterTypes::OnlyResponse, 0, "value: 3"},
        {"Game.GetGo", nullptr, ParameterTypes::OnlyResponse, 0, "go"},
        {"Game.AckSummarize", std::int64_t(42), ParameterTypes::OnlyRequest, 42, ""},
        {"Player.Share", nullptr, ParameterTypes::None, 1, ""},
        {"Player.ChangeAvatar", nullptr, ParameterTypes::None, Tidewire::Common::Net::NotFindPkgHandler, ""},
    };
    for (const auto& [command, body, parameters, error, expected] : cases) {
        SCOPED_TRACE(command);
        const ServiceCommandHandler handler = HandlerOf(command);
        ServicePacket request(*ClientProtocol(), true);
        request.Body = body;
        // The old response must be gone after Invoke even if the method writes none or there is no
        // method; the cases that expect "" show it.
        PacketBody response = "of an earlier request";
        EXPECT_EQ(handler.Invoke(request, response), error);
        EXPECT_EQ(Shown(response), expected);
        EXPECT_EQ(handler.ParameterType, parameters);
    }
}

TEST(ServiceCommandHandler, RefusesAMethodThatDoesNotFit) {
    const std::pair<const char*, const char*> cases[] = {
        {"Player.Login", "Player.Login Method must be public"},
        {"Player.OpenChest", "Player.OpenChest Method return type  must be ushort"},
        {"Team.Dequeue", "Team.Dequeue Method _params must void！"},
        {"Player.GetSocialData", "Player.GetSocialData Method params count mismatched need:1 != cur:0"},
        {"Player.NotifyLogout", "method Player.NotifyLogout mismatched parameter response type"},
        {"Player.RecheckSession", "request type: Pb.RecheckSessionRequest != Pb::PbInt32"},
    };
    for (const auto& refused : cases)
        EXPECT_THAT([&] { HandlerOf(refused.first); },
                    testing::ThrowsMessage<std::logic_error>(testing::HasSubstr(refused.second)));
}

TEST(BufferManager, HandsOutWholeSlicesAndTheLastFreedFirst) {
    // 25 bytes give two slices of 10; the remaining 5 are too few for a third.
    BufferManager pool(25, 10);
    BufferManager::Operation a, b, c;
    ASSERT_TRUE(pool.SetBuffer(a) && pool.SetBuffer(b));
    const char* const first = a.Buffer.data();
    EXPECT_EQ(b.Buffer.data(), first + 10);
    EXPECT_EQ(b.Buffer.size(), 10u);
    EXPECT_FALSE(pool.SetBuffer(c)) << "five bytes are left";

    pool.FreeBuffer(a);
    pool.FreeBuffer(b);
    // Must not list the slice as free a second time, or both SetBuffer calls below would get the
    // same memory.
    pool.FreeBuffer(b); // has none any more
    ASSERT_TRUE(pool.SetBuffer(c) && pool.SetBuffer(b));
    // b was freed last, so its slice at offset 10 comes out first and a's slice at offset 0
    // second.
    EXPECT_EQ(c.Buffer.data(), first + 10);
    EXPECT_EQ(b.Buffer.data(), first);
    // Both slices are out again, so the repeated free has added none.
    EXPECT_FALSE(pool.SetBuffer(a));
}
