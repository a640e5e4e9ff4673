/*
 * Answers one HTTP request on each connection. Serve reads up to the blank line and then the rest
 * of the body, Reply parses the request line and writes the answer, and Answer finds what to say:
 * a reply queued by Next goes before any handler. Changes to the handlers and the queue are handed
 * to the service's thread through thread.Run, which is why they have no lock. The callbacks share
 * ownership of the socket and the buffers, which keeps them alive between the steps.
 */
#include "localworld/web/WebService.h"

#include <algorithm>
#include <charconv>

#include <asio/read.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>

#include "engine/core/EngineLog.h"

namespace LocalWorld {

namespace {

// 65536 bytes. A head that reaches this without a blank line ends the read with an error, and the
// request gets no reply.
constexpr std::size_t kLongestHead = 64 << 10;
constexpr std::size_t kLongestBody = 1 << 20;

std::string Decoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        const char* digits = text.data() + i + 1;
        // Both digits have to be read, or the '%' stays as it is: "%41+b" becomes "A b", but "%4g"
        // stays "%4g".
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            decoded += static_cast<char>(code);
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

// Takes the first part of the text, up to the sign. What follows the sign stays in the text.
std::string_view Take(std::string_view& text, char sign) {
    const std::size_t end = std::min(text.find(sign), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return part;
}

WebRequest ReadHead(std::string_view head) {
    WebRequest request;
    Take(head, ' '); // handlers take any method
    std::string_view query = Take(head, ' ');
    // Parts are split before they are decoded, so that an encoded '&' or '=' stays inside its
    // value.
    request.path = Decoded(Take(query, '?'));
    while (!query.empty()) {
        std::string_view pair = Take(query, '&');
        const std::string_view name = Take(pair, '=');
        request.query[Decoded(name)] = Decoded(pair);
    }
    return request;
}

std::size_t ContentLength(std::string head) {
    std::ranges::transform(head, head.begin(), [](unsigned char c) { return std::tolower(c); });
    constexpr std::string_view kField = "\r\ncontent-length:";
    const std::size_t at = head.find(kField);
    return at == head.npos ? 0 : std::stoul(head.substr(at + kField.size()));
}

} // namespace

WebService::WebService(std::uint16_t wanted) {
    thread.Run([&] {
        door.emplace(thread.Context(), wanted,
                     [this](const std::shared_ptr<Door::Socket>& socket) { Serve(socket); });
        port = door->Port();
    });
}

void WebService::Stop() {
    if (!door) return;
    // The door shuts on the service's thread and is destroyed only after that thread has stopped,
    // so no callback can meet a destroyed door. A second call finds no door and returns.
    thread.Run([this] { door->Shut(); });
    thread.Stop();
    door.reset();
}

void WebService::On(const std::string& path, Handler handler) {
    thread.Run([&] { handlers[path] = std::move(handler); });
}

void WebService::Refuse(bool refuse) {
    thread.Run([&] { refuse ? door->Shut() : door->Open(); });
}

void WebService::Next(const std::string& part, WebReply reply) {
    thread.Run([&] { next.emplace(part, std::move(reply)); });
}

void WebService::Serve(const std::shared_ptr<Door::Socket>& socket) {
    std::error_code ignored;
    socket->set_option(asio::ip::tcp::no_delay(true), ignored);
    const auto data = std::make_shared<std::string>();
    const auto readBody = [this, socket, data](std::error_code error, std::size_t head) {
        if (error) return;
        const std::size_t length = ContentLength(data->substr(0, head));
        if (length > kLongestBody) return;
        // The first read may have taken some of the body along: with a head of 100, a length of 50
        // and 120 bytes read, 30 are still to come.
        const std::size_t rest = head + length - std::min(data->size(), head + length);
        asio::async_read(*socket, asio::dynamic_buffer(*data), asio::transfer_exactly(rest),
                         [this, socket, data, head](std::error_code failure, std::size_t) {
                             if (!failure) Reply(socket, *data, head);
                         });
    };
    asio::async_read_until(*socket, asio::dynamic_buffer(*data, kLongestHead), "\r\n\r\n", readBody);
}

void WebService::Reply(const std::shared_ptr<Door::Socket>& socket, const std::string& data,
                       std::size_t head) {
    WebRequest request = ReadHead(std::string_view(data).substr(0, data.find("\r\n")));
    request.body = data.substr(head);
    const WebReply reply = Answer(request);
    const auto answer = std::make_shared<std::string>(
        "HTTP/1.1 " + std::to_string(reply.status) + " -\r\nContent-Type: " + reply.type +
        "\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\nConnection: close\r\n\r\n");
    const bool isWhole = !reply.isCut && !reply.isStalled;
    *answer += isWhole ? reply.body : reply.body.substr(0, reply.body.size() / 2);
    // Content-Length above told the full size, so the client waits for the other half while the
    // socket is kept here.
    if (reply.isStalled) stalled.push_back(socket);
    asio::async_write(*socket, asio::buffer(*answer), [socket, answer](std::error_code, std::size_t) {});
}

WebReply WebService::Answer(const WebRequest& request) {
    // Replies are tried in the order of their parts, not of their queueing; those with the same
    // part go first come, first served.
    for (auto one = next.begin(); one != next.end(); ++one)
        if (request.path.find(one->first) != std::string::npos) return std::move(next.extract(one).mapped());
    auto found = handlers.find(request.path);
    // "/resources/a.zip" has no handler of its own and falls back to "/resources/".
    if (found == handlers.end()) found = handlers.find(request.path.substr(0, request.path.rfind('/') + 1));
    if (found == handlers.end()) return {404, "There is nothing here."};
    try {
        return found->second(request);
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("The web service can't answer {0}: {1}", request.path, error.what());
        return {500, error.what()};
    }
}

} // namespace LocalWorld
