#include "foundation/util/Util.h"

#include <algorithm>
#include <istream>
#include <ostream>
#include <stdexcept>

#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <zlib.h>

#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Json.h"

namespace Corvane::Tidewire::Common {

namespace {

std::runtime_error ZlibError(const char* what, const z_stream& stream) {
    return std::runtime_error(std::string(what) + (stream.msg ? std::string(": ") + stream.msg : ""));
}

// zlib counts in 32 bits.
uInt Length(std::size_t size) {
    if (size > UINT32_MAX) throw std::runtime_error("too many bytes for one stream");
    return static_cast<uInt>(size);
}

Bytef* Input(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

template <class Number, class Read>
std::vector<Number> Numbers(const Json& list, Read read) {
    if (!list.is_structured()) throw std::invalid_argument("a JSON text that is no list");
    std::vector<Number> numbers;
    numbers.reserve(list.size());
    for (const Json& element : list)
        numbers.push_back(static_cast<Number>(read(element)));
    return numbers;
}

template <class Number, class Read>
std::vector<Number> Numbers(std::string_view text, Read read) {
    return text.empty() ? std::vector<Number>() : Numbers<Number>(Json::parse(text), read);
}

std::string PercentEncoded(std::string_view text) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    constexpr std::string_view kPlain = "-_.~";
    std::string encoded;
    for (const char c : text) {
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
        if (isLetter || kPlain.find(c) != std::string_view::npos) {
            encoded += c;
        } else {
            encoded += '%';
            encoded += kDigits[static_cast<unsigned char>(c) >> 4];
            encoded += kDigits[c & 0xF];
        }
    }
    return encoded;
}

} // namespace

std::string Util::CompressBytes(std::string_view bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, MAX_MEM_LEVEL - 1,
                     Z_DEFAULT_STRATEGY) != Z_OK)
        throw ZlibError("can't deflate", stream);
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
    std::string packed(deflateBound(&stream, Length(bytes.size())), '\0');
    stream.next_in = Input(bytes);
    stream.avail_in = Length(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = Length(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw ZlibError("can't deflate", stream);
    packed.resize(stream.total_out);
    return packed;
}

std::string Util::DecompressBytes(std::string_view bytes) {
    if (bytes.empty()) return {};
    z_stream stream{};
    stream.next_in = Input(bytes);
    stream.avail_in = Length(bytes.size());
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) throw ZlibError("can't inflate", stream);
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    // One byte more than is allowed, so that a content of exactly the limit reaches its end mark.
    std::string content(std::clamp<std::size_t>(bytes.size() * 4, 1024, MostInflated + 1), '\0');
    for (;;) {
        stream.next_out = reinterpret_cast<Bytef*>(content.data()) + stream.total_out;
        stream.avail_out = Length(content.size() - stream.total_out);
        const int result = inflate(&stream, Z_NO_FLUSH);
        if (stream.total_out > MostInflated) throw std::runtime_error("too much deflated content");
        if (result == Z_STREAM_END) break;
        if (result != Z_OK || stream.avail_out > 0) throw ZlibError("broken deflate data", stream);
        content.resize(std::min(content.size() * 2, MostInflated + 1));
    }
    content.resize(stream.total_out);
    return content;
}

std::string Util::ReadBytes(std::istream& source) {
    return std::string(std::istreambuf_iterator<char>(source), {});
}

void Util::CopyTo(std::istream& source, std::ostream& destination) {
    char block[4096];
    while (source.read(block, sizeof block) || source.gcount() > 0)
        destination.write(block, source.gcount());
}

std::string Util::ConvertToByteArray(const std::vector<std::string_view>& segments) {
    std::string bytes;
    for (const std::string_view segment : segments)
        bytes += segment;
    return bytes;
}

std::vector<std::int32_t> Util::ToIntList(std::string_view text) {
    return Numbers<std::int32_t>(text, JsonInteger);
}
std::vector<std::int32_t> Util::ToIntList(const Json& list) {
    return Numbers<std::int32_t>(list, JsonInteger);
}
std::vector<std::int64_t> Util::ToLongList(std::string_view text) {
    return Numbers<std::int64_t>(text, JsonInteger);
}
std::vector<float> Util::ToFloatList(std::string_view text) { return Numbers<float>(text, JsonFloat); }
std::vector<float> Util::ToFloatList(const Json& list) { return Numbers<float>(list, JsonFloat); }
std::vector<double> Util::ToDoubleList(std::string_view text) { return Numbers<double>(text, JsonInteger); }

std::string Util::IntListToJsonString(const std::vector<std::int32_t>& list) {
    std::string text = "[";
    for (const std::int32_t number : list)
        text += (text.size() > 1 ? "," : "") + std::to_string(number);
    return text + "]";
}

std::string Util::FormatHttpQueries(const NamedValues& queries) {
    std::string text;
    for (const auto& [key, value] : queries)
        text += (text.empty() ? "" : "&") + PercentEncoded(key) + "=" + PercentEncoded(ValueText(value));
    return text;
}

std::optional<std::string> Util::DNS(const std::string& host, AddressFamily family) {
    if (host.empty() || family == AddressFamily::Unspecified) return "0.0.0.0";
    addrinfo wanted{};
    wanted.ai_family = family == AddressFamily::IPv4 ? AF_INET : AF_INET6;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return std::nullopt;
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> end(found, freeaddrinfo);
    char text[INET6_ADDRSTRLEN];
    if (getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) != 0)
        return std::nullopt;
    return text;
}

void Util::RunAction(std::function<void()> action) {
    auto guarded = [action = std::move(action)] {
        try {
            action();
        } catch (const std::exception& error) {
            logger->Error("An action of the thread pool failed", error);
        }
    };
    if (Engine::Sandbox* const sandbox = Engine::Sandbox::Current()) return sandbox->Post(std::move(guarded));
    static asio::thread_pool pool(4);
    asio::post(pool, std::move(guarded));
}

} // namespace Corvane::Tidewire::Common
