/*
 * Answers the commands that open a session: a login is confirmed with the player's id, a recheck
 * with an empty response, and a time request with the server's offset and clock. The handlers keep
 * no state of their own; AddSessionCommands registers them by name, and the message that each
 * returns becomes the body of a Reply.
 */
#include "localworld/game/SessionCommands.h"

#include "engine/core/Clock.h"
#include "foundation/timing/Date.h"
#include "localworld/game/Commands.h"
#include "proto/login.pb.h"
#include "proto/system.pb.h"

namespace LocalWorld {

namespace {

// Whoever gets here has shown a good token.
Reply Login(Visitor& visitor, const Pb::LoginRequest&) {
    const auto response = MakePtr<Pb::LoginResponse>();
    response->set_success(true);
    // The id comes from the visitor and not from the request, so Enter has to run before this
    // handler; until then it is 0.
    response->mutable_player_data()->mutable_info()->set_id(visitor.PlayerId());
    return response;
}

Reply RecheckSession(Visitor&, const Pb::RecheckSessionRequest&) {
    return MakePtr<Pb::RecheckSessionResponse>();
}

Reply Timestamp(Visitor&, const Pb::TimestampRequest&) {
    const auto response = MakePtr<Pb::TimestampResponse>();
    response->mutable_time()->set_utc_offset(Date::ServerUtcOffset());
    response->mutable_time()->set_timestamp(Engine::Clock::Current().UtcMilliseconds());
    return response;
}

} // namespace

void AddSessionCommands(Commands& commands) {
    commands.On<Pb::LoginRequest>("Player.Login", Login);
    commands.On<Pb::RecheckSessionRequest>("Player.RecheckSession", RecheckSession);
    commands.On<Pb::TimestampRequest>("System.Timestamp", Timestamp);
}

} // namespace LocalWorld
