/*
 * Signs players in as a client does, over HTTP and then at the game service. The gate names the
 * server list and the resources, the connect token brings a player id, a port and a token, and the
 * login at that port ends the path. The same helpers try wrong proofs, a restart over kept
 * accounts, a store that can't be written and changed resource files.
 */
#include <fstream>
#include <future>

#include <pugixml.hpp>

#include "Settings.h"
#include "data/records/ErrorCode.h"
#include "engine/core/Files.h"
#include "foundation/net/HttpTransfer.h"
#include "foundation/util/Util.h"
#include "localworld/fixture/WorldTest.h"
#include "session/net/ErrorCodes.h"

using Corvane::Tidewire::Common::HttpReply;
using Corvane::Tidewire::Common::HttpTransfer;

namespace {

class SignInTest : public WorldTest {
protected:
    // Turns the transfer with its callback into a plain call. The callback writes to a local
    // promise, and waiting for the future keeps that promise alive until the reply is there.
    static HttpReply Send(const std::string& url, const std::string& method = "GET",
                          const std::string& body = "") {
        std::promise<HttpReply> reply;
        HttpTransfer::Start({.Url = url, .Method = method, .Body = body},
                            [&](HttpReply r) { reply.set_value(std::move(r)); });
        return reply.get_future().get();
    }
    // Asks for the host on each call, so addresses stay right after a test has built the services
    // anew.
    std::string Url(const std::string& path) const { return "http://" + services.web.Host() + path; }
    Json Gate() const {
        return Json::parse(
            Send(Url("/gate/get-resource-url.php?serverTag=A%20B&mainVersion=58"), "POST").Body);
    }
    Json ConnectToken(const Json& request) const {
        return Json::parse(Send(Url("/account/connect-token"), "POST", request.dump()).Body);
    }
    // Returns the login token, or the error code if there is none. The fallback is read before
    // value is called, so the reply must hold an errorCode string even on success. Both arguments
    // go into the address as they are, so a space must be passed as %20.
    std::string TestToken(const std::string& account, const std::string& password) const {
        const Json reply = Json::parse(
            Send(Url("/account/login.php?api=login&account=" + account + "&password=" + password), "POST")
                .Body);
        return reply.value("loginToken", reply["errorCode"].get<std::string>());
    }
    static Json Device(const std::string& name) {
        return {{"udid-account", {{"domain", "UDID"}, {"name", name}}}, {"version", "58"}};
    }
    // The stream is a temporary that closes with the statement, so the whole content is in the
    // file before the next request.
    void Write(const char* name, const std::string& content) const {
        std::ofstream(resources / name) << content;
    }
};

} // namespace

TEST_F(SignInTest, LeadsFromTheGateToTheGameService) {
    const Json gate = Gate();
    EXPECT_EQ(gate["errorCode"], "OK");
    EXPECT_EQ(gate["noticeUrl"], "");
    // The gate's address already has a query, so the server id is added with an ampersand. The tag
    // comes back as "A B", decoded from the A%20B that was sent.
    const Json list = Json::parse(Send(gate["gateAddress"].get<std::string>() + "&serverId=0").Body);
    const Json& server = list["servers"].at(0);
    EXPECT_EQ(server["tag"], "A B");
    EXPECT_EQ(server["serverid"], list["recommend-serverId"]);
    EXPECT_EQ(server["address"], services.web.Host());

    const Json first = ConnectToken(Device("phone"));
    ASSERT_EQ(first["success"], true) << first;
    EXPECT_EQ(first["isNew"], true);
    EXPECT_EQ(first["udid"], "phone");
    const Json again = ConnectToken(Device("phone"));
    EXPECT_EQ(again["isNew"], false);
    EXPECT_EQ(again["playerId"], first["playerId"]);
    EXPECT_NE(ConnectToken(Device("other phone"))["playerId"], first["playerId"]);

    // Uses nothing but the port and token of the reply, and must arrive as the same player. The
    // web service gives his id as a string and the game service as a number.
    Guest guest(first["port"].get<std::uint16_t>());
    const auto login = guest.Ask<Pb::LoginResponse>(
        "Player.Login",
        Make<Pb::LoginRequest>([&](auto& request) { request.set_token(first["token"].get<std::string>()); }));
    EXPECT_TRUE(login->success());
    EXPECT_EQ(std::to_string(login->player_data().info().id()), first["playerId"].get<std::string>());
}

TEST_F(SignInTest, VouchesForNobodyWithoutProof) {
    const std::string token = TestToken("ann", "right");
    const auto testAccount = [](const std::string& proof) {
        return Json{{"main-account", {{"domain", "CVTEST"}, {"name", ""}}},
                    {"authentication", {{"token", proof}}},
                    {"version", "58"}};
    };
    EXPECT_EQ(ConnectToken(testAccount(token))["success"], true);
    // A second login brings another token for the same account, so the player is known already.
    EXPECT_EQ(ConnectToken(testAccount(TestToken("ann", "right")))["isNew"], false);
    EXPECT_EQ(TestToken("ann", "wrong"), "ERROR_CODE_1010");

    Json old = Device("phone");
    old["version"] = "57";
    // Each request with the error it must get: a lack of proof, an outdated client and a body that
    // isn't an object are told apart.
    const std::pair<Json, int> refused[] = {
        {testAccount("guessed"), ErrorCode::ErrAccoutAuthFailed},
        {testAccount(""), ErrorCode::ErrAccoutAuthFailed},
        {Json{{"version", "58"}}, ErrorCode::ErrAccoutAuthFailed},
        {Device(""), ErrorCode::ErrAccoutAuthFailed},
        {old, ErrorCode::ErrVersionMismatch},
        {Json::array(), ErrorCode::ErrInvalidParameter},
    };
    for (const auto& [request, error] : refused) {
        const Json reply = ConnectToken(request);
        EXPECT_EQ(reply["success"], false) << request;
        EXPECT_EQ(reply["error"], error) << request;
    }
    Guest stranger(services.world.service.Port());
    EXPECT_EQ(
        stranger.ErrorOf("Player.Login", Make<Pb::LoginRequest>([](auto& login) { login.set_token("?"); })),
        Tidewire::Common::Net::InvaildToken);
}

TEST_F(SignInTest, KeptAccountsOutlastTheServicesAndShowNoSecret) {
    const std::filesystem::path folder = resources / "kept";
    const auto start = [&] {
        started.emplace(ClientProtocol(), resources.Path(), LocalWorld::Ports(), folder);
    };
    std::vector<std::string> secrets{"right password", "secret device", "vendor proof"};
    // Signs in by test account (0), device (1) or vendor (2), goes on to the game login, and
    // returns the player id. The proof and token used are added to the secrets looked for at the
    // end.
    const auto signIn = [&](int way) {
        const std::string proof = way == 0 ? TestToken("ann", "right%20password") : "vendor proof";
        const Json reply = ConnectToken(
            way == 1 ? Device("secret device")
                     : Json{{"main-account", {{"domain", way == 0 ? "CVTEST" : "VENDOR"}, {"name", "ann"}}},
                            {"authentication", {{"token", proof}}},
                            {"version", "58"}});
        const std::string token = reply.at("token");
        Guest(reply.at("port").get<std::uint16_t>())
            .Ask<Pb::LoginResponse>("Player.Login",
                                    Make<Pb::LoginRequest>([&](auto& m) { m.set_token(token); }));
        secrets.insert(secrets.end(), {proof, token});
        return reply.at("playerId").get<std::string>();
    };
    start();
    // A braced list is evaluated from left to right, so ids[way] belongs to that way. The services
    // are then built anew over the same folder and have just its files to go by.
    const std::string ids[] = {signIn(0), signIn(1), signIn(2)};
    start();
    EXPECT_EQ(TestToken("ann", "wrong"), "ERROR_CODE_1010");
    // Three players were kept, so the next is 10004: the numbering goes on after a restart. The
    // older ones then sign in in reverse order, which shows that ids follow the account and not
    // the order of arrival.
    EXPECT_EQ(ConnectToken(Device("new phone"))["playerId"], "10004");
    for (const int way : {2, 1, 0})
        EXPECT_EQ(signIn(way), ids[way]);

    // The folder must be open to its owner and closed to everyone else. In addition no file in it
    // may hold a password, device name, proof or token as plain text.
    EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all);
    for (const auto& file : std::filesystem::directory_iterator(folder))
        for (const std::string& secret : secrets)
            EXPECT_EQ(Engine::Files::Read(file).value().find(secret), std::string::npos)
                << secret << " in " << file;
}

TEST_F(SignInTest, LetsInWhoIsKnownWhenTheDiskIsFull) {
    const std::filesystem::path accounts = resources / "kept/accounts.json";
    started.emplace(ClientProtocol(), resources.Path(), LocalWorld::Ports(), resources / "kept");
    const Json known = ConnectToken(Device("phone"));
    TestToken("ann", "right");
    std::filesystem::remove(accounts);
    // A directory with something in it takes the place of the accounts file. It can't be opened
    // for writing, nor can a file be renamed over it, so saving fails as on a full disk.
    std::filesystem::create_directories(accounts / "in the way");
    EXPECT_EQ(ConnectToken(Device("phone"))["playerId"], known["playerId"]);
    EXPECT_EQ(TestToken("ann", "wrong"), "ERROR_CODE_1010");
    EXPECT_NE(TestToken("ann", "right"), "");
    // The second try must fail like the first. If the player stayed in memory after the failed
    // save, he would be let in now and lost with the next restart.
    for (int i = 0; i < 2; ++i) // a new player can't be kept, so he is refused each time
        EXPECT_EQ(Send(Url("/account/connect-token"), "POST", Device("new phone").dump()).Status, 500);
}

TEST_F(SignInTest, HandsOutResourcesUnderTheirDigests) {
    Write("tables.zip", "a zip");
    Write("patch.lua", "print('patched')");
    Write("notice.txt", "v1\nHello");
    const Json gate = Gate();
    EXPECT_EQ(Send(gate["noticeUrl"].get<std::string>()).Body, "v1\nHello");

    pugi::xml_document list;
    ASSERT_TRUE(list.load_string(Send(gate["resourceUrl"].get<std::string>()).Body.c_str()));
    const pugi::xml_node resource = list.child("res").child("doc");
    EXPECT_STRNE(resource.attribute("min-version").value(), "");
    std::map<std::string, std::string> contents;
    for (const pugi::xml_node url : resource.children("url")) {
        // Taken as a path so that stem gives the file name without its extension, which must be
        // the MD5 of the bytes sent. For the patch those are the encrypted bytes, so digest and
        // size can be checked before decrypting.
        const std::filesystem::path address = url.text().get();
        contents[url.attribute("type").value()] = Send(address).Body;
        EXPECT_EQ(Util::MD5(contents[url.attribute("type").value()]), address.stem());
        EXPECT_EQ(url.attribute("size").as_uint(), contents[url.attribute("type").value()].size());
    }
    // Also catches a list without entries, for which the loop above would check nothing.
    EXPECT_EQ(contents["sqlite"], "a zip");
    EXPECT_EQ(Util::AesDecrypt(contents["code"], Settings::PatchCodeKey), "print('patched')");

    Write("patch.lua", "print('better')");
    // The list's address changes with the patch, so a client that remembers the old address sees
    // that there is something new.
    EXPECT_NE(Gate()["resourceUrl"], gate["resourceUrl"]);
    EXPECT_EQ(Send(Url("/resources/../patch.lua")).Status, 404);
}

TEST_F(SignInTest, APlayerHasOneSession) {
    const auto first = Enter(5);
    // The later login wins: the first guest is told the reason and loses his rights, though he can
    // still send and gets an error back. The second must not receive that notice.
    const auto second = Enter(5);
    EXPECT_EQ(first->Pushed<Pb::NotifyLogout>("Player.NotifyLogout")->reason(), "E_OTHER_DEVICE");
    EXPECT_EQ(first->ErrorOf("Player.GetSocialData"), Tidewire::Common::Net::IsNotAuthed);
    EXPECT_EQ(second->ErrorOf("Player.GetSocialData"), 0);
    EXPECT_EQ(second->PushCount("Player.NotifyLogout"), 0u);
}
