#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Pointer.h"
#include "ui/match/matching/MatchIconController.h"

namespace Client::UI::Match {

// The place of one member of the team in the queue. His tank stands behind it and turns with a finger.
class MatchTeamIconController : public Engine::Component, public Engine::DragHandler {
public:
    void ShowPlayer(const MatchedPlayer& player, std::int32_t stand);
    void ShowNobody();

    void OnDrag(const Engine::Pointer& finger) override;

private:
    Engine::Ref<Engine::Object> matchIconObj, notMatchObj;
    std::int32_t index = 0; // the stand; -1 without a tank
    Engine::Ref<MatchIconController> matchIcon;
};

} // namespace Client::UI::Match
