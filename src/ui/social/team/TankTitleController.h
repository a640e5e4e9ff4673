#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "proto/team.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/social/team/TankTitlePresenter.h"

namespace Client::UI::Team {

// Names a tank: its kind, level, cups and honour, and whose it is in a team.
class TankTitleController : public PanelController<TankTitlePresenter> {
public:
    using Click = std::function<void(std::int64_t playerId, const Engine::Vector3& position)>;

    static Engine::Ref<TankTitleController> CreateTankTitle(const Engine::Ref<Engine::Object>& parent);

    void SetDataWithPlayerName(const Pb::PbEquipedTank& tank, const Pb::PbTeamMember& member,
                               std::int32_t avatarId, const Click& callback);
    void SetDataWithoutPlayerName(std::int32_t tankId, std::int32_t cups, std::int32_t level,
                                  const Ptr<Pb::PbTeamMember>& member = nullptr);
    void SetState(const std::string& text); // hidden without a text
    void SetTankCupsNumber(const std::string& text);
    void SetTankAnim(std::int32_t cups); // counts up or down to them
    void RegestTankTitleClickEvent(const std::function<void()>& honor, const std::function<void()>& level);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    std::function<void()> HonorEvent, LevelEvent; // presses on the honour rank and on the frame
    Click OnTitleClick;
    std::int64_t playerId = 0;
};

} // namespace Client::UI::Team
