#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>

#include "foundation/net/HttpTransfer.h"

namespace Client {

// A file from the web, fetched while routines look after it once a frame:
//   Download file(address);
//   while (!file.IsDone())
//       co_await NextFrame();
//   if (file.Error().empty()) Use(file.Bytes());
// It gives up when nothing comes for a while. Destroying the object ends it, too.
class Download {
public:
    explicit Download(const std::string& address);
    ~Download();
    Download(const Download&) = delete;
    Download& operator=(const Download&) = delete;

    bool IsDone() const;
    float Progress() const;   // 0 to 1; 0 as long as nobody knows how long the file is
    double Megabytes() const; // of the whole file, as far as that is known
    // Known once the download is done. Empty when the whole file is there.
    const std::string& Error() const;
    const std::string& Bytes() const { return state->reply.Body; }

private:
    // Written on the thread of the transfer until it is done.
    struct State {
        std::atomic<bool> isDone = false;
        Corvane::Tidewire::Common::HttpReply reply;
        std::string error;

        // Used only by the routine that looks after the download.
        std::int64_t received = 0;
        double receivedAt = 0; // by the world's real time
        bool hasStalled = false;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
    std::shared_ptr<Corvane::Tidewire::Common::HttpTransfer> transfer;
};

// "NotFound" for 404; the number for a status without a name.
std::string StatusName(std::int32_t status);

} // namespace Client
