/*
 * Asks the server to unlock the skills of the chosen tank; on the answer, CheatCallBack takes the
 * list from NewSkills.
 */
#include "ui/cheats/UTSCheatPanel.h"

#include "engine/scene/Object.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"

Engine::Ref<UTSCheatPanel> UTSCheatPanel::chestPanel;

Engine::Ref<UTSCheatPanel> UTSCheatPanel::Show() {
    if (!chestPanel)
        chestPanel = Client::ClientUtil::CreateUIPanel("UI/Cheat/UTSCheatPanel")->Get<UTSCheatPanel>();
    chestPanel->GetObject()->SetActive(true);
    chestPanel->ShowDropDown();
    return chestPanel;
}

void UTSCheatPanel::OnChangeTankSkillClick() {
    // The id has to be kept, since the answer is applied to tankId and not to the list's current
    // choice.
    tankId = ChosenTank();
    ServiceUtil::Cheat("uts", std::to_string(tankId));
}

// The list comes from the tank's prototype, in its order.
std::vector<std::int32_t> UTSCheatPanel::NewSkills(const TankPrototype& tank) const {
    std::vector<std::int32_t> skills;
    skills.reserve(tank.UnlockableSkills.size());
    for (const UnlockableSkillInfo& skill : tank.UnlockableSkills)
        skills.push_back(skill.SkillId);
    return skills;
}
