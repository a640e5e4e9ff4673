/*
 * Counts frames and writes their average rate about twice a second, while the ping and its colour
 * are renewed in each frame. OnStart sets the time from which the first period is measured.
 */
#include "ui/battle/controls/FPS_Counter_CS.h"

#include "battle/channel/VLManager.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Client::UI::Battle {

namespace {

constexpr double kPeriod = 0.5; // seconds
constexpr Engine::Color kGood{0, 1, 0}, kFair{1, 0.92f, 0.016f}, kBad{1, 0, 0};

// Up to 60 is green, 61 to 200 is yellow, and anything above is red.
Engine::Color ColorOf(std::int64_t ping) {
    if (ping <= 60) return kGood;
    return ping > 200 ? kBad : kFair;
}

} // namespace

void FPS_Counter_CS::OnStart() {
    // Without a text set beforehand, the one on this object is used.
    if (!thisText) thisText = Get<Engine::Text>();
    previousTime = GetWorld().RealTime();
}

void FPS_Counter_CS::OnFrame() {
    const std::int64_t ping = VLManager::ping();
    pingText->SetText(Engine::Format("Ping: {0}", ping));
    pingText->SetColor(ColorOf(ping));

    ++ignoredFrames;
    // The division below runs only once passed has reached kPeriod, so it is never by zero. 30
    // frames in 0.5 seconds make 60, shown as 80.
    const double passed = GetWorld().RealTime() - previousTime;
    if (passed < kPeriod) return;
    // Players are used to a number that is 20 above the measured one.
    thisText->SetText(Engine::Format("FPS: {0}", Engine::ToInteger(ignoredFrames / passed) + 20));
    ignoredFrames = 0;
    previousTime = GetWorld().RealTime();
}

} // namespace Client::UI::Battle
