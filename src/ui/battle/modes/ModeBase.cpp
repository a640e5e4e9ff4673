/*
 * Counts down to a moment on the server's clock: ShowBattleTimeDownTime stores it, and DownTime
 * then calls itself again until less than a second is left.
 */
#include "ui/battle/modes/ModeBase.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

void ModeBase::ShowBattleTimeDownTime(std::int64_t end) {
    if (OnlineManager::ServerNowTimestamp() >= end) {
        Engine::EngineLog::Error("Time is Error");
        return;
    }
    endTime = end;
    // Drops the step still waiting from an earlier end, or two countdowns would run side by side.
    CancelCalls("DownTime");
    DownTime();
}

void ModeBase::DownTime() {
    const std::int32_t seconds = ClientUtil::GetEndSecond(endTime);
    if (seconds >= 1) CallLater("DownTime", ClientUtil::GetNextStep(endTime), [this] { DownTime(); });
    ShowDownTime(seconds);
}

void ModeBase::ShowDownTime(std::int32_t seconds) {
    // 125 seconds give 02:05; a negative rest counts as 0.
    const std::int32_t minutes = seconds / 60, rest = std::max(seconds % 60, 0);
    const auto twoDigits = [](std::int32_t number) {
        return Engine::Format(number < 10 ? "0{0}" : "{0}", std::max(number, 0));
    };
    leftTimeTxt->SetText(twoDigits(minutes));
    rightTimeTxt->SetText(twoDigits(rest));
    // From 10 down to 4 UI_1s plays, below that UI_1s2.
    if (minutes == 0 && rest <= 10) GetWorld().Part<Engine::Sounds>().Play(rest < 4 ? "UI_1s2" : "UI_1s");
}

} // namespace Client::UI::Battle
