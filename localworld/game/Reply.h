#pragma once

#include <chrono>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "session/net/PacketBody.h"

namespace LocalWorld {

// Thrown by a handler that won't do what it is asked for. The client shows the text of the code.
struct Refusal : std::runtime_error {
    explicit Refusal(std::uint16_t code)
        : std::runtime_error("refused with error " + std::to_string(code)),
          code(code) {}

    std::uint16_t code;
};

// A message with its fields set:
//     Make<Pb::PbInt64>([&](auto& message) { message.set_value(5); })
template <class T, class Fill>
Ptr<T> Make(Fill fill) {
    const Ptr<T> message = MakePtr<T>();
    fill(*message);
    return message;
}

// What the game service does about one request.
struct Reply {
    enum class Kind { Body, Error, Drop, Cut };
    struct Push {
        std::string command;
        PacketBody body;
        std::int64_t playerId = 0; // 0 for the player who has asked
        bool isFirst = false;      // before the answer, not behind it
    };

    // The answer that the command's table entry promises; none for a command that is only confirmed.
    Reply(PacketBody body = nullptr) : body(std::move(body)) {}
    template <class T>
    Reply(const Ptr<T>& message) : body(message) {}

    // The text is a key of the client's texts, or empty.
    static Reply Error(std::uint16_t code, std::string text = "") {
        Reply reply{PacketBody(std::move(text))};
        reply.kind = Kind::Error;
        reply.error = code;
        return reply;
    }
    // No answer at all.
    static Reply Drop() { return Reply(Kind::Drop); }
    // Ends the connection instead.
    static Reply Cut() { return Reply(Kind::Cut); }

    Reply&& After(std::chrono::milliseconds time) && {
        delay = time;
        return std::move(*this);
    }
    // Sent right behind the answer.
    Reply&& With(std::string command, PacketBody pushed) && {
        pushes.push_back({std::move(command), std::move(pushed)});
        return std::move(*this);
    }

    Kind kind = Kind::Body;
    PacketBody body;
    std::uint16_t error = 0;
    std::chrono::milliseconds delay{0};
    std::vector<Push> pushes;

private:
    explicit Reply(Kind kind) : kind(kind) {}
};

} // namespace LocalWorld
