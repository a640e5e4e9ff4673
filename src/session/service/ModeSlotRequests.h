#pragma once

#include <cstdint>
#include <unordered_map>

#include "session/player/PlayerData.h"

namespace Assets::Scripts::Service {

// Holds back requests for a mode slot. The client asks for new battles whenever a slot is due by its own
// clock, which may be ahead of the server's: then every answer would bring the next request.
class ModeSlotRequests {
public:
    static ModeSlotRequests& Instance(); // for new battles
    static ModeSlotRequests& Rewards();  // for the rewards for looking at new battles

    // False while an earlier request for the slot has no answer, and for a second after that request if the
    // slot's refresh time hasn't changed.
    bool MayAsk(std::int32_t slot);
    void OnAnswer(std::int32_t slot);

private:
    struct Asked {
        std::int64_t refreshAt = 0; // the slot's refresh time when it was requested
        double at = 0;              // seconds by the engine's clock
        bool isOpen = false;
    };

    Engine::Ref<PlayerData> player; // whose slots these are
    std::unordered_map<std::int32_t, Asked> last;
};

} // namespace Assets::Scripts::Service
