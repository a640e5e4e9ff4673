#pragma once

#include <cstdint>

#include "engine/core/Clock.h"

// The battle channel: one TCP connection between a client and the battle server. A frame is an int32 with the
// length of what follows, a byte that says what it is, and its body.
namespace Volley {

inline constexpr std::int32_t kVersion = 12;
inline constexpr std::uint32_t kLongestFrame = 1 << 24; // without its length

// One byte on the wire. Both ends know many more types than they send.
enum class Packet : std::uint8_t {
    Empty = 0,
    Error = 1,      // never sent: what went wrong on this side, a string
    Disconnect = 2, // never sent: the connection is gone
    RequestID = 3,
    RequestPing = 4,
    RequestSetUDP = 5,
    RequestJoinChannel = 6,
    RequestLeaveChannel = 7,
    RequestCloseChannel = 8,
    RequestSetPlayerLimit = 9,
    RequestLoadLevel = 10,
    RequestSetName = 11,
    RequestSetHost = 12,
    RequestRemoveRFC = 13,
    RequestCreate = 14,
    RequestDestroy = 15,
    RequestSaveFile = 16,
    RequestLoadFile = 17,
    RequestDeleteFile = 18,
    RequestNoDelay = 19,
    RequestSetChannelData = 20,
    RequestChannelList = 21,
    ResponseID = 22,
    ResponsePing = 23,
    ResponseSetUDP = 24,
    ResponsePlayerLeft = 25,
    ResponsePlayerJoined = 26,
    ResponseJoiningChannel = 27,
    ResponseJoinChannel = 28,
    ResponseLeaveChannel = 29,
    ResponseRenamePlayer = 30,
    ResponseSetHost = 31,
    ResponseLoadLevel = 32,
    ResponseCreate = 33,
    ResponseDestroy = 34,
    ResponseLoadFile = 35,
    ResponseSetChannelData = 36,
    ResponseChannelList = 37,
    ForwardToAll = 38, // remote calls, up to ForwardToPlayerSaved
    ForwardToAllSaved = 39,
    ForwardToOthers = 40,
    ForwardToOthersSaved = 41,
    ForwardToHost = 42,
    ForwardToPlayer = 43,
    ForwardToPlayerSaved = 44,
    RequestAddServer = 45,
    RequestRemoveServer = 46,
    RequestServerList = 47,
    ResponseServerList = 48,
    RequestSetTimeout = 49,
    Broadcast = 50,
    RequestActivateUDP = 51,
    SyncPlayerData = 52,
    ForwardByName = 53,
    ForwardTargetNotFound = 54,
    ServerLog = 55,
    Custom = 61, // what the game says: see VolleyPacket
};

// The channel's own clock: milliseconds since the beginning of the year 1, UTC.
inline constexpr std::int64_t kClockAt1970 = 62'135'596'800'000;
inline std::int64_t Now() { return Engine::Clock::Current().UtcMilliseconds() + kClockAt1970; }

} // namespace Volley
