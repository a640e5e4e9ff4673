#include "foundation/net/PingTool.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <vector>

#include <arpa/inet.h>
#include <netinet/ip_icmp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "foundation/util/Util.h"

namespace Corvane::Tidewire::Common {

namespace {

using Clock = std::chrono::steady_clock;

struct Target {
    std::string host;
    Clock::time_point sent;
    std::int64_t time = -1;
    bool isWaiting = false;
};

// A socket for echo requests. Where the system lets only root have a plain one, root gets a raw one: it hears
// everybody's answers, with their IP headers.
class EchoSocket {
public:
    EchoSocket() : file(::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, IPPROTO_ICMP)) {
        if (file >= 0) return;
        isRaw = true;
        file = ::socket(AF_INET, SOCK_RAW | SOCK_CLOEXEC, IPPROTO_ICMP);
    }
    ~EchoSocket() {
        if (file >= 0) ::close(file);
    }
    EchoSocket(const EchoSocket&) = delete;
    EchoSocket& operator=(const EchoSocket&) = delete;

    bool Send(const std::string& address, std::uint16_t number) {
        sockaddr_in to{};
        to.sin_family = AF_INET;
        if (file < 0 || ::inet_pton(AF_INET, address.c_str(), &to.sin_addr) != 1) return false;
        icmphdr request{};
        request.type = ICMP_ECHO;
        request.un.echo.id = id;
        request.un.echo.sequence = htons(number);
        request.checksum = Checksum(request);
        return ::sendto(file, &request, sizeof request, 0, reinterpret_cast<sockaddr*>(&to), sizeof to) ==
               sizeof request;
    }

    // The number of an answered request; -1 for anything else that came, or when nothing came in time.
    int Receive(int milliseconds) {
        pollfd waiting{file, POLLIN, 0};
        if (::poll(&waiting, 1, milliseconds) <= 0) return -1;
        unsigned char packet[1024];
        const ssize_t size = ::recv(file, packet, sizeof packet, MSG_DONTWAIT);
        const ssize_t start = isRaw && size > 0 ? (packet[0] & 0xF) * 4 : 0;
        icmphdr answer;
        if (size < start + static_cast<ssize_t>(sizeof answer)) return -1;
        std::memcpy(&answer, packet + start, sizeof answer);
        if (answer.type != ICMP_ECHOREPLY || (isRaw && answer.un.echo.id != id)) return -1;
        return ntohs(answer.un.echo.sequence);
    }

private:
    static std::uint16_t Checksum(const icmphdr& header) {
        std::uint16_t words[sizeof header / 2];
        std::memcpy(words, &header, sizeof header);
        std::uint32_t sum = 0;
        for (const std::uint16_t word : words)
            sum += word;
        sum = (sum >> 16) + (sum & 0xFFFF);
        return static_cast<std::uint16_t>(~(sum + (sum >> 16)));
    }

    int file;
    bool isRaw = false;
    // Differs for each socket, since several may ping at the same time in one process.
    std::uint16_t id = static_cast<std::uint16_t>(::getpid() * 31 + file);
};

std::map<std::string, std::int64_t> Ping(const std::set<std::string>& hosts,
                                         std::chrono::milliseconds timeout) {
    EchoSocket socket;
    std::vector<Target> targets;
    for (const std::string& host : hosts) {
        const auto address = Util::DNS(host, AddressFamily::IPv4);
        Target& target = targets.emplace_back(Target{host, Clock::now()});
        target.isWaiting = address && socket.Send(*address, static_cast<std::uint16_t>(targets.size() - 1));
    }
    for (;;) {
        const auto waiting = std::find_if(targets.begin(), targets.end(),
                                          [](const Target& target) { return target.isWaiting; });
        if (waiting == targets.end()) break;
        // The requests were sent in this order, so the first that still waits is the first to time out.
        const auto left =
            std::chrono::ceil<std::chrono::milliseconds>(waiting->sent + timeout - Clock::now());
        if (left.count() <= 0) {
            waiting->isWaiting = false;
            continue;
        }
        const int number = socket.Receive(static_cast<int>(left.count()));
        if (number < 0 || number >= static_cast<int>(targets.size()) || !targets[number].isWaiting) continue;
        targets[number].isWaiting = false;
        targets[number].time =
            std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - targets[number].sent)
                .count();
    }
    std::map<std::string, std::int64_t> times;
    for (const Target& target : targets)
        times[target.host] = target.time;
    return times;
}

} // namespace

PingTool::PingTool(const std::set<std::string>& addressList, std::int32_t timeoutMilliseconds,
                   PingCompletedCallBack onPingCompleted) {
    if (addressList.empty()) {
        onPingCompleted({});
        return;
    }
    Util::RunAction([hosts = addressList, timeout = std::chrono::milliseconds(timeoutMilliseconds),
                     done = std::move(onPingCompleted)] { done(Ping(hosts, timeout)); });
}

} // namespace Corvane::Tidewire::Common
