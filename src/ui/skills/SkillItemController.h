#pragma once

#include <cstdint>

#include "ui/framework/PanelController.h"
#include "ui/skills/SkillItemPresenter.h"

namespace Client::UI::SkillItem {

// The icon of a skill that a tank has or can get. Of all that are alive, one at most is selected: the one
// that was tapped last.
class SkillItemController : public PanelController<SkillItemPresenter> {
public:
    // A tap passes the level on to the screen.
    void SetData(const UnlockableSkillInfo& skill, std::int32_t level, bool unlocked);
    void ShowSelect() { Presenter().SetSelect(true); }
    void HideSelect() { Presenter().SetSelect(false); }

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnClick();

    UnlockableSkillInfo mySkillInfo;
    std::int32_t myLevel = 0;
};

} // namespace Client::UI::SkillItem
