#pragma once

#include <cstdint>
#include <vector>

#include "battle/field/CapturePoint.h"
#include "data/records/battles/BattlePrototype.h"
#include "engine/core/OrderedMap.h"
#include "foundation/events/NotificationCenter.h"
#include "proto/battle_state.pb.h"

namespace Client::Battle {

// The circles that sides can take. The battle server keeps the score; between its reports the owners' points
// are counted on here.
class CaptureModeManager : public Engine::Component {
public:
    using Points = Engine::OrderedMap<std::int32_t, Engine::Ref<CapturePoint>>; // by the circle's number

    inline static Engine::Ref<CaptureModeManager> Instance; // none outside a battle's scene

    // These are empty in modes without circles.
    const Points& GetCapturePoint() const { return pointDic; }
    const std::vector<Pb::CaptureArea>& GetCaptureArea() const { return captureAreas; } // empty at first
    const Pb::CaptureArea* GetCaptureAreaById(std::int32_t number) const;               // or none
    float GetRadius() const { return radius; }
    static std::int32_t GetCaptureNum(const Pb::CaptureArea& area, std::int64_t alliance);
    Engine::Color GetCaptureCircleColor(const Pb::CaptureArea& area) const;

    // Adds points that the circle's owner has earned there.
    void SetCaptureProcess(std::int32_t number, std::int32_t points);
    void FlushCaptureSituation(NotificationArgs& args);
    void CreateCaptureModePoint(const BattlePrototype& battle);

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void TellWhoIsInside();
    void ShowProcess(const Pb::CaptureArea& area) const;

    Points pointDic;
    Engine::Ref<Engine::Object> poolManagerObj;
    std::int32_t totleResourceNum = 0; // points that a side needs on a circle
    float radius = 0;                  // of the first circle
    std::vector<Pb::CaptureArea> captureAreas;
};

} // namespace Client::Battle

using Client::Battle::CaptureModeManager;
