/*
 * Fetches one file into memory and notices when the transfer goes silent. The constructor starts
 * the transfer, whose callback fills a State that both sides own. The routine polls IsDone, which
 * also runs the clock for the pause; Error and Bytes are meant to be read after that. Since reply
 * and error have no lock, the atomic isDone is what hands them from one thread to the other.
 */
#include "startup/resources/Download.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <utility>

#include "engine/core/Format.h"
#include "engine/scene/World.h"

using Corvane::Tidewire::Common::HttpReply;
using Corvane::Tidewire::Common::HttpTransfer;

namespace Client {

namespace {

constexpr std::size_t kLongestFile = 512u << 20;
constexpr double kLongestPause = 30; // s

} // namespace

Download::Download(const std::string& address) {
    Corvane::Tidewire::Common::HttpRequest request{.Url = address};
    request.LongestReply = kLongestFile;
    state->receivedAt = Engine::World::Current().RealTime();
    try {
        // Captures the state and not the object, so a late callback still has valid memory after
        // the Download is gone.
        transfer = HttpTransfer::Start(std::move(request), [state = state](HttpReply reply) {
            state->error = reply.Status == 0 ? reply.Error : "";
            if (reply.Status >= 400)
                state->error = Engine::Format("HTTP {0} {1}", reply.Status, StatusName(reply.Status));
            state->reply = std::move(reply);
            // Has to come last: whoever sees isDone may read the error and the reply at once.
            state->isDone = true;
        });
    } catch (const std::invalid_argument& error) {
        // Without a transfer the download counts as done, which keeps IsDone and Progress from
        // using the null pointer.
        state->error = error.what();
        state->isDone = true;
    }
}

Download::~Download() {
    if (transfer && !state->isDone) transfer->Abort();
}

bool Download::IsDone() const {
    if (state->isDone || state->hasStalled) return true;
    const double now = Engine::World::Current().RealTime(); // time in which the phone sleeps doesn't count
    const std::int64_t received = transfer->Received();
    // Each change of the byte count restarts the clock. If the last bytes were seen at second 100,
    // a poll at 130.5 finds a pause of 30.5 and gives up for good.
    if (std::exchange(state->received, received) != received) state->receivedAt = now;
    return state->hasStalled = now - state->receivedAt > kLongestPause;
}

const std::string& Download::Error() const {
    static const std::string stalled = StatusName(408);
    return state->hasStalled ? stalled : state->error;
}

float Download::Progress() const {
    if (IsDone()) return 1;
    const auto whole = static_cast<float>(transfer->Whole());
    // A length that isn't known yet gives 0 instead of a division by zero.
    return whole > 0 ? std::min(static_cast<float>(transfer->Received()) / whole, 1.0f) : 0;
}

double Download::Megabytes() const {
    // While the length is unknown, the bytes received so far stand in for it.
    return transfer ? static_cast<double>(std::max(transfer->Whole(), transfer->Received())) / (1 << 20) : 0;
}

std::string StatusName(std::int32_t status) {
    static const std::map<std::int32_t, const char*> names = {
        {201, "Created"},
        {202, "Accepted"},
        {204, "NoContent"},
        {301, "MovedPermanently"},
        {302, "Found"},
        {304, "NotModified"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {413, "RequestEntityTooLarge"},
        {429, "TooManyRequests"},
        {500, "InternalServerError"},
        {501, "NotImplemented"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
    };
    const auto name = names.find(status);
    return name == names.end() ? std::to_string(status) : name->second;
}

} // namespace Client
