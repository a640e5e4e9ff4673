#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/ui/Graphic.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::Battle {

enum class eSeatType : std::int32_t { None = 0, Seat1 = 1, Seat2 = 2 }; // None takes both seats

// One notice on the screen: it stays, fades and then tells that it has ended.
class BaseBattleTips : public PanelScript {
public:
    using EndAction = std::function<void(const Engine::Ref<BaseBattleTips>&)>;

    virtual void ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                          std::int32_t times);
    virtual void HideTips(); // without fading

    const Ptr<BattleTipsManager::TipData>& Tip() const { return tipData; }
    eSeatType Seat() const { return seat; }
    double ShownAt() const { return shownAt; } // engine time; further hits leave it as it is

protected:
    // The notice ends when the first graphic has faded.
    void StayAndFade(std::vector<Engine::Ref<Engine::Graphic>> graphics);
    void CancelHiding();

    std::int64_t hideTimer = 2000; // ms at full opacity
    eSeatType seat = eSeatType::None;
    Ptr<BattleTipsManager::TipData> tipData;
    EndAction hideFunc;

private:
    double shownAt = 0;
    std::int64_t timer = 0;
    std::vector<Engine::Ref<Engine::Graphic>> shown;
};

} // namespace Client::UI::Battle
