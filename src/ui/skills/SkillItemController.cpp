/*
 * Handles taps on a skill icon so that the newly tapped one takes the mark from the others. A tap
 * arrives as the command "ClickSkill" and leaves as a notification of the same name, which this
 * cell observes too.
 */
#include "ui/skills/SkillItemController.h"

namespace Client::UI::SkillItem {

void SkillItemController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ClickSkill",
                                                    [this](NotificationArgs&) { HideSelect(); });
}

void SkillItemController::SetData(const UnlockableSkillInfo& skill, std::int32_t level, bool unlocked) {
    mySkillInfo = skill;
    myLevel = level;
    Presenter().SetSkillIcon(skill, unlocked);
}

void SkillItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SkillItemController> commands{{"ClickSkill", &SkillItemController::OnClick}};
    commands.Run(*this, command, args);
}

void SkillItemController::OnClick() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    if (Presenter().SelectIsActive()) {
        events.PostNotification("CloseAllGarageInfoTip");
        return;
    }
    events.PostNotification("ClickSkill", mySkillInfo, myLevel); // takes the mark off all cells
    // Must follow the post, since the cell's own observer would otherwise clear the mark.
    ShowSelect();
}

} // namespace Client::UI::SkillItem
