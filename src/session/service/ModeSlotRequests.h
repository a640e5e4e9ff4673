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
    static ModeSlotRequests& Rewards();  // for what there is for looking at them

    // False while an earlier request for the slot has no answer, and in the second after it when the slot's
    // time has stayed the same.
    bool MayAsk(std::int32_t slot);
    void OnAnswer(std::int32_t slot);

private:
    struct Asked {
        std::int64_t refreshAt = 0; // of the slot at that time
        double at = 0;              // seconds by the engine's clock
        bool isOpen = false;
    };

    Engine::Ref<PlayerData> player; // whose slots these are
    std::unordered_map<std::int32_t, Asked> last;
};

} // namespace Assets::Scripts::Service
