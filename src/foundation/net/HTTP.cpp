#include "foundation/net/HTTP.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Util.h"

namespace Corvane::Tidewire::Common {

namespace {

// Queries carry passwords and tokens, and so may the part before the host.
std::string WithoutSecrets(std::string url) {
    url.erase(std::min(url.find_first_of("?#"), url.size()));
    const std::size_t scheme = url.find("://");
    const std::size_t host = scheme == std::string::npos ? 0 : scheme + 3;
    const std::size_t at = url.rfind('@', url.find('/', host));
    if (at != std::string::npos && at >= host) url.erase(host, at + 1 - host);
    return url;
}

// Shared by the time-out and the reply, which may come at the same moment on two threads.
struct Exchange {
    std::string url; // as it may be logged
    std::function<void(const HTTP::Response&)> answer;
    std::atomic<bool> isAnswered = false;
    std::atomic<std::int64_t> timer = 0;

    bool MayAnswer() { return !isAnswered.exchange(true); }
};

void OnReply(Exchange& exchange, HttpReply reply) {
    TimerManager::Instance().Remove(exchange.timer);
    HTTP::Response response;
    if (reply.Status == 0) {
        HTTP::LogError(Engine::Format("GetAsync  url:{0} WebException:{1}", exchange.url, reply.Error));
    } else {
        if (reply.Status >= 400)
            HTTP::LogError(Engine::Format("GetAsync  url:{0} WebException:the server answered {1}",
                                          exchange.url, reply.Status));
        response.Status = reply.Status;
        response.Text = Engine::ToUtf8(Engine::ToUtf16(reply.Body));
        response.Bytes = std::move(reply.Body);
    }
    if (exchange.MayAnswer()) HTTP::SafeResponseInvoke(exchange.answer, std::move(response));
}

} // namespace

void HTTP::GetAsync(std::function<void(const Response&)> answer, const std::string& url,
                    std::optional<std::string> body, const std::string& method,
                    const std::function<void(HttpRequest&)>& adjust, std::int64_t timeout) {
    const auto exchange = std::make_shared<Exchange>();
    exchange->url = WithoutSecrets(url);
    exchange->answer = std::move(answer);
    try {
        HttpRequest request{url, method, {}, std::move(body)};
        if (adjust) adjust(request);
        const auto transfer = HttpTransfer::Start(
            std::move(request), [exchange](HttpReply reply) { OnReply(*exchange, std::move(reply)); });
        exchange->timer = TimerManager::Instance().AddWait(timeout, [exchange, transfer, method] {
            if (!exchange->MayAnswer()) return;
            transfer->Abort();
            LogError(Engine::Format("request {0} method:{1} timeout!!!", exchange->url, method));
            exchange->answer({408, {}, {}});
        });
        // The reply may have come before there was a timer to remove.
        if (exchange->isAnswered) TimerManager::Instance().Remove(exchange->timer);
    } catch (const std::exception& error) {
        LogError(Engine::Format("GetAsync  url:{0} Exception:{1}", exchange->url, error.what()));
        if (exchange->MayAnswer()) exchange->answer({});
    }
}

void HTTP::RestGetAsync(std::function<void(const RestResponse&)> answer, const std::string& url,
                        const NamedValues& queries, std::optional<std::string> body,
                        const std::string& method, std::int64_t timeout) {
    GetAsync(
        [answer = std::move(answer)](const Response& response) {
            RestResponse rest{response.Status, {}};
            if (response.Text) {
                Json data = ReadForeignJson(*response.Text);
                if (data.is_object()) rest.Data = std::move(data);
            }
            answer(rest);
        },
        queries.empty() ? url : url + "?" + Util::FormatHttpQueries(queries), std::move(body), method,
        [](HttpRequest& request) {
            request.Headers.Set("Content-Type", "application/json");
            request.Headers.Set("Accept", "application/json;q=0.9,*/*;q=0.8");
        },
        timeout);
}

void HTTP::SafeResponseInvoke(std::function<void(const Response&)> answer, Response response) {
    const auto shared = std::make_shared<Response>(std::move(response));
    if (!SafeInvoke::Run([answer, shared] { answer(*shared); })) answer(*shared);
}

void HTTP::LogError(std::string_view text) { Engine::EngineLog::Error(text); }

} // namespace Corvane::Tidewire::Common
