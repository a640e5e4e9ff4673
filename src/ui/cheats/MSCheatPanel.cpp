/*
 * Sends the chosen tank and the typed skill to the server, and keeps both ids for CheatCallBack,
 * which asks NewSkills for the list.
 */
#include "ui/cheats/MSCheatPanel.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"

Engine::Ref<MSCheatPanel> MSCheatPanel::chestPanel;

Engine::Ref<MSCheatPanel> MSCheatPanel::Show() {
    // CloseUI only hides the panel, so the same one is shown again.
    if (!chestPanel)
        chestPanel = Client::ClientUtil::CreateUIPanel("UI/Cheat/MSCheatPanel")->Get<MSCheatPanel>();
    chestPanel->GetObject()->SetActive(true);
    chestPanel->ShowDropDown();
    return chestPanel;
}

void MSCheatPanel::OnChangeTankSkillClick() {
    const std::string& skill = iptFiled->GetText();
    if (skill.empty()) return;
    tankId = ChosenTank();
    // Text that doesn't begin with a number throws here, before anything is sent.
    skillId = std::stoi(skill);
    ServiceUtil::Cheat("ms", Engine::Format("{0} {1} {2}", tankId, skill, 1));
}

std::vector<std::int32_t> MSCheatPanel::NewSkills(const TankPrototype&) const { return {skillId}; }
