#pragma once

#include <optional>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/match/loading/BattleScenes.h"
#include "ui/match/tutorial/BattleTutorialLoadingPresenter.h"

namespace Client::UI::Tutorial {

// Covers the way into the training, with a word of welcome.
class BattleTutorialLoadingController : public PanelController<BattleTutorialLoadingPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void LoadBattle();
    void RemoveSelf() { GetObject()->Root()->Destroy(); }

    std::optional<BattleLoading::BattleScenes> scenes; // from the first frame on
};

} // namespace Client::UI::Tutorial
