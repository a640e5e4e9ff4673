#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "proto/item.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/season/pass/SeasonUnLockPresenter.h"

namespace Client::UI::SeasonUI {

// Celebrates a new level of the pass, or the premium pass, with the rewards that can be claimed now. It is
// opened with a flag (true for the premium pass), the level and the level before.
class SeasonUnLockController : public PanelController<SeasonUnLockPresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static std::vector<Pb::PlayerItem> CalculateUnLockItem(std::int32_t oldLevel, std::int32_t level,
                                                           bool isUnlock);
    void Close();

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::SeasonUI
