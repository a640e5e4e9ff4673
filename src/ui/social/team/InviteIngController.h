#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/team.pb.h"

namespace Client::UI::Team {

// A player on a seat of the team panel from whom an answer is awaited.
class InviteIngController : public Engine::Component {
public:
    // Takes the request back. The cell stays until the server has answered.
    using Close = std::function<void(std::int64_t playerId)>;

    void SetPlayerName(const Pb::PbPlayerProfile& player, const std::string& titleKey, const Close& close);
    void OnCloseClick() { closeFunc(playerId); }

private:
    Engine::Ref<Engine::Text> nameTxt, titleTxt, tankCupsTxt;
    Engine::Ref<Engine::Image> headIcon;
    std::int64_t playerId = 0;
    Close closeFunc;
};

} // namespace Client::UI::Team
