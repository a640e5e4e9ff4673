#pragma once

#include <cstdint>

#include "proto/battle_report.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/match/mvp/WinerIconPresenter.h"

namespace Client::UI::Battle {

// The card of one of the three best players.
class WinerIconController : public PanelController<WinerIconPresenter> {
public:
    static Engine::Ref<WinerIconController> CreateWinerIcon(); // without a parent yet

    void FlushWinerIcon(const Pb::PbBattleMember& member, std::int64_t mvpId, std::size_t position) {
        Presenter().FlushUI(member, member.player_id() == mvpId, position);
    }
    void ProcessUserInput(const std::string&, Arguments&) override {}
};

} // namespace Client::UI::Battle
