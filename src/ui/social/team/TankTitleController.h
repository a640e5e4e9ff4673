#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "proto/team.pb.h"

namespace Client::UI::Team {

enum class TeamPost : std::int32_t { None, Leader, Member };

// Names a tank: its kind, level, cups and honour, and whose it is in a team.
class TankTitleController : public Engine::Component {
public:
    using Click = std::function<void(std::int64_t playerId, const Engine::Vector3& position)>;

    static Engine::Ref<TankTitleController> CreateTankTitle(const Engine::Ref<Engine::Object>& parent);

    void SetDataWithPlayerName(const Pb::PbEquipedTank& tank, const Pb::PbTeamMember& member,
                               std::int32_t avatarId, const Click& callback);
    void SetDataWithoutPlayerName(std::int32_t tankId, std::int32_t cups, std::int32_t level,
                                  const Ptr<Pb::PbTeamMember>& member = nullptr);
    void SetState(const std::string& text); // hidden without a text
    void SetTankCupsNumber(const std::string& text);
    void SetTankAnim(std::int32_t cups); // counts on to them
    void RegestTankTitleClickEvent(const std::function<void()>& honor, const std::function<void()>& level);
};

} // namespace Client::UI::Team
