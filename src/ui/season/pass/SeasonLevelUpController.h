#pragma once

#include <cstdint>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/season/pass/SeasonLevelUpPresenter.h"

namespace Client::UI::SeasonUI {

// Offers one level of the pass, or up to ten, over every screen. There is one.
class SeasonLevelUpController : public PanelController<SeasonLevelUpPresenter> {
public:
    // The player's level has to be below the last one.
    static void Show(std::int32_t level, std::int32_t maxLevel);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Close() { GetObject()->SetActive(false); }

    static Engine::Ref<SeasonLevelUpController> levelUpCtrl;
};

} // namespace Client::UI::SeasonUI
