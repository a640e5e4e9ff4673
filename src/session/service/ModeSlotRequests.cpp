/*
 * Decides whether a request for a mode slot may go out now. MayAsk records each request it permits
 * as open and OnAnswer closes it, so after a true result the caller is expected to send. The two
 * instances keep separate records.
 */
#include "session/service/ModeSlotRequests.h"

#include "engine/core/Clock.h"
#include "engine/core/Sandbox.h"
#include "session/player/PlayerRecords.h"

namespace Assets::Scripts::Service {

namespace {

constexpr double kTimeOut = 12; // seconds after which a request without an answer is given up
constexpr double kPause = 1;

std::int64_t RefreshAt(std::int32_t slot) {
    const Ptr<Pb::PlayerExtraData>& extra = PlayerData::Instance().ExtraData;
    const Pb::PlayerModeSlot* const found = extra ? FindSlot(*extra, slot) : nullptr;
    return found ? found->battle_next_refresh_at() : 0;
}

} // namespace

ModeSlotRequests& ModeSlotRequests::Instance() {
    static ModeSlotRequests requests;
    return Engine::Sandbox::Own(requests);
}

ModeSlotRequests& ModeSlotRequests::Rewards() {
    static ModeSlotRequests rewards;
    return Engine::Sandbox::Own(rewards);
}

bool ModeSlotRequests::MayAsk(std::int32_t slot) {
    // Records are keyed by slot number alone, so those of another player object must go.
    if (player != &PlayerData::Instance()) {
        player = &PlayerData::Instance();
        last.clear();
    }
    const double now = Engine::Clock::Current().Seconds();
    const std::int64_t refreshAt = RefreshAt(slot);
    if (const auto found = last.find(slot); found != last.end()) {
        const Asked& before = found->second;
        // Asked at 100 s without an answer, the slot is refused until 112 s. Once answered, it is
        // refused until 101 s if its refresh time is unchanged, otherwise not at all.
        if (before.isOpen && now - before.at < kTimeOut) return false;
        if (before.refreshAt == refreshAt && now - before.at < kPause) return false;
    }
    last[slot] = {refreshAt, now, true};
    return true;
}

void ModeSlotRequests::OnAnswer(std::int32_t slot) {
    if (const auto found = last.find(slot); found != last.end()) found->second.isOpen = false;
}

} // namespace Assets::Scripts::Service
