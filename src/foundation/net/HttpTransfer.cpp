#include "foundation/net/HttpTransfer.h"

#include <list>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

#include <curl/curl.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"

namespace Corvane::Tidewire::Common {

namespace {

constexpr long kConnectMilliseconds = 10'000;
constexpr long kMostRedirects = 50;

using Easy = std::unique_ptr<CURL, void (*)(CURL*)>;
using HeaderList = std::unique_ptr<curl_slist, void (*)(curl_slist*)>;

// Throws std::invalid_argument for what is no address.
std::string PartOf(const std::string& url, CURLUPart part) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), curl_url_cleanup);
    const CURLUcode result = curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0);
    if (result != CURLUE_OK) throw std::invalid_argument(curl_url_strerror(result));
    char* found = nullptr;
    curl_url_get(parts.get(), part, &found, 0);
    const std::string text = found ? found : "";
    curl_free(found);
    return text;
}

void CheckAddress(const std::string& url) {
    const std::string scheme = PartOf(url, CURLUPART_SCHEME);
    if (scheme != "http" && scheme != "https") throw std::invalid_argument("no web address");
}

// Whether the address is on this machine. No proxy can reach that, whatever http_proxy says.
bool IsOnThisMachine(const std::string& url) {
    const std::string host = PartOf(url, CURLUPART_HOST);
    return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}

} // namespace

class HttpLoop {
public:
    static HttpLoop& Shared() {
        if (Engine::Sandbox* const sandbox = Engine::Sandbox::Current()) return sandbox->Single<HttpLoop>();
        static HttpLoop loop;
        return loop;
    }

    HttpLoop() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        if (sandbox)
            sandbox->AddTurn(this, [this] { return TakeTurn(); });
        else
            thread = std::thread([this] { Run(); });
    }
    ~HttpLoop() {
        isEnding = true;
        Wake();
        if (sandbox)
            sandbox->RemoveTurn(this);
        else
            thread.join();
        running.clear();
        curl_multi_cleanup(multi);
    }

    void Add(std::shared_ptr<HttpTransfer> transfer) {
        {
            std::lock_guard guard(lock);
            added.push_back(std::move(transfer));
        }
        Wake();
    }
    void Wake() { curl_multi_wakeup(multi); }

private:
    struct Running {
        std::shared_ptr<HttpTransfer> transfer;
        HeaderList headers{nullptr, curl_slist_free_all};
        std::unique_ptr<char[]> error = std::make_unique<char[]>(CURL_ERROR_SIZE);
        Easy easy{nullptr, curl_easy_cleanup}; // destroyed first, since it points to the others
    };

    void Run() {
        while (!isEnding) {
            Advance();
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
    }

    // Does the thread's work in a sandbox, which has no thread.
    bool TakeTurn() {
        if (running.empty() && added.empty()) return false;
        int ready = 0;
        long milliseconds = -1;
        curl_multi_poll(multi, nullptr, 0, 0, &ready);
        curl_multi_timeout(multi, &milliseconds);
        return Advance() || ready > 0 || milliseconds == 0;
    }

    // Whether a transfer has begun or ended.
    bool Advance() {
        std::vector<std::shared_ptr<HttpTransfer>> fresh;
        {
            std::lock_guard guard(lock);
            fresh.swap(added);
        }
        for (std::shared_ptr<HttpTransfer>& transfer : fresh)
            Begin(std::move(transfer));

        const std::size_t before = running.size();
        int count = 0;
        curl_multi_perform(multi, &count);
        while (const CURLMsg* message = curl_multi_info_read(multi, &count))
            if (message->msg == CURLMSG_DONE)
                Finish(
                    std::find_if(running.begin(), running.end(),
                                 [&](const Running& run) { return run.easy.get() == message->easy_handle; }),
                    message->data.result);
        for (auto next = running.begin(); next != running.end();) {
            const auto run = next++;
            if (run->transfer->isAborted) Finish(run, CURLE_ABORTED_BY_CALLBACK);
        }
        return !fresh.empty() || running.size() != before;
    }

    void Begin(std::shared_ptr<HttpTransfer> transfer) {
        Running& run = running.emplace_back();
        run.easy.reset(curl_easy_init());
        CURL* easy = run.easy.get();
        const HttpRequest& request = transfer->request;

        curl_easy_setopt(easy, CURLOPT_URL, request.Url.c_str());
        if (IsOnThisMachine(request.Url)) curl_easy_setopt(easy, CURLOPT_PROXY, "");
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // never wait for a name that is still looked up
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, kMostRedirects);
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, kConnectMilliseconds);
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, run.error.get());
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &HttpLoop::Receive);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer.get());
        curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &HttpLoop::Count);
        curl_easy_setopt(easy, CURLOPT_XFERINFODATA, transfer.get());

        const bool isPost = request.Method == "POST";
        if (request.Body || isPost) {
            const std::size_t size = request.Body ? request.Body->size() : 0;
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(size));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, size ? request.Body->data() : "");
            if (!request.Headers.Contains("Content-Type"))
                run.headers.reset(curl_slist_append(run.headers.release(), "Content-Type:"));
        }
        if (request.Method == "HEAD") curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
        // A redirected POST goes on as GET, unless the method was forced.
        else if (!isPost && (request.Method != "GET" || request.Body))
            curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.Method.c_str());
        for (const auto& [name, value] : request.Headers)
            run.headers.reset(
                curl_slist_append(run.headers.release(), Engine::Format("{0}: {1}", name, value).c_str()));
        curl_easy_setopt(easy, CURLOPT_HTTPHEADER, run.headers.get());

        run.transfer = std::move(transfer);
        curl_multi_add_handle(multi, easy);
    }

    static std::size_t Receive(const char* bytes, std::size_t, std::size_t size, void* transfer) {
        HttpReply& reply = static_cast<HttpTransfer*>(transfer)->reply;
        const std::size_t longest = static_cast<HttpTransfer*>(transfer)->request.LongestReply;
        if (reply.Body.size() + size > longest) {
            reply.Error = Engine::Format("a reply of more than {0} MB", longest >> 20);
            return 0;
        }
        reply.Body.append(bytes, size);
        return size;
    }

    static int Count(void* transfer, curl_off_t whole, curl_off_t received, curl_off_t, curl_off_t) {
        static_cast<HttpTransfer*>(transfer)->whole = whole;
        static_cast<HttpTransfer*>(transfer)->received = received;
        return 0;
    }

    void Finish(std::list<Running>::iterator run, CURLcode result) {
        CURL* easy = run->easy.get();
        curl_multi_remove_handle(multi, easy);
        HttpTransfer& transfer = *run->transfer;
        HttpReply reply = std::move(transfer.reply);
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            reply.Status = static_cast<std::int32_t>(status);
        } else {
            reply.Body.clear(); // an incomplete reply counts as none
            if (reply.Error.empty())
                reply.Error = run->error[0] ? run->error.get() : curl_easy_strerror(result);
        }
        const std::function<void(HttpReply)> done = std::move(transfer.done);
        running.erase(run);
        try {
            done(std::move(reply));
        } catch (const std::exception& error) {
            Engine::EngineLog::Error("an HTTP reply failed: {0}", error.what());
        }
    }

    Engine::Sandbox* const sandbox = Engine::Sandbox::Current();
    CURLM* multi = nullptr;
    std::list<Running> running; // the thread's own
    std::mutex lock;
    std::vector<std::shared_ptr<HttpTransfer>> added; // guarded by the lock
    std::atomic<bool> isEnding = false;
    std::thread thread;
};

std::shared_ptr<HttpTransfer> HttpTransfer::Start(HttpRequest request, std::function<void(HttpReply)> done) {
    CheckAddress(request.Url);
    const auto transfer = std::make_shared<HttpTransfer>();
    transfer->request = std::move(request);
    transfer->done = std::move(done);
    HttpLoop::Shared().Add(transfer);
    return transfer;
}

void HttpTransfer::Abort() {
    isAborted = true;
    HttpLoop::Shared().Wake();
}

} // namespace Corvane::Tidewire::Common
