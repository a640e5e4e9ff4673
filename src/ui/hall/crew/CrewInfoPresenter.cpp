/*
 * Fills the card of one crew member: portrait, career, level, skill and the cost of the next
 * level. SetBasicInfo and SetSkillInfo put the card in its plain state for a level; SetLevelInfo
 * and SetSkillLevelInfo can then be called again with a preview to show the next level beside it.
 * The methods share the skill's lower line, which a preview may hide and SetSkillInfo brings back.
 * Clicks go out as commands, and no game state is changed here.
 */
#include "ui/hall/crew/CrewInfoPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "rules/SkillManager.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Crew {

namespace {

std::string LevelText(std::int32_t level) { return Format(Phrases::Get("L476-Level"), level); }

} // namespace

void CrewInfoPresenter::SetBasicInfo(const CrewPrototype& crew, std::int32_t level) {
    const ConfigManager& tables = *ConfigManager::Instance();
    headIcon->SetImageScale(ClientUtil::GetSprite("crew", crew.Icon));
    nameTxt->SetText(tables.GetLocalization(crew.GetI18NName(level)));
    nameTxt->SetColor(ClientExtensions::QualityColor(crew));
    desTxt->SetText(tables.GetLocalization(crew.GetI18NDesc(level)));
    // The same key names the career's sprite and its localized text, so both must exist under it.
    const std::string career = CareerKey(crew);
    careerImg->SetSprite(ClientUtil::GetSprite("crewcareer", career));
    careerImg->SetNativeSize();
    careerTxt->SetText(tables.GetLocalization(career));
    SetLevelInfo(level, false);
}

void CrewInfoPresenter::SetLevelInfo(std::int32_t level, bool preview) {
    levelTxt->SetText(LevelText(level));
    nextLevelObj->SetActive(preview);
    nextLevelTxt->SetText(LevelText(level + 1));
    levelBgRect->SetWidth(preview ? 300 : 150);
}

void CrewInfoPresenter::SetSkillInfo(const CrewPrototype& crew, std::int32_t level) {
    const CrewSkill own(crew);
    const bool isLocked = own.IsLockedAt(level);
    // A locked skill is read at its unlock level, since the current level doesn't grant it yet.
    // With an unlock at 5, a crew member of level 3 shows the skill as it will be at 5.
    const IntTuple shown = CrewLevel(crew, isLocked ? own.unlockLevel : level).skill;
    skillLockObj->SetActive(isLocked);
    skillInfoObj->SetActive(!isLocked);
    // An earlier preview may have hidden this line, and SetSkillLevelInfo without a preview
    // doesn't show it again for an unlocked skill.
    skillNotOpenObj->SetActive(true);
    if (const Ptr<SkillPrototype> skill = SkillManager::GetSkillPrototype(shown.Item1)) {
        const ConfigManager& tables = *ConfigManager::Instance();
        skillIcon->SetSprite(ClientUtil::GetSprite("skill", skill->Icon));
        skillNameTxt->SetText(tables.GetLocalization(skill->I18NName));
        skillDesTxt->SetText(tables.GetSkillLevelDesc(*skill, shown.Item2));
    }
    SetSkillLevelInfo(crew, level, false);
    if (isLocked) {
        skillNotOpenTxt->SetText(Format(Phrases::Get("L479-CrewLevel"), own.unlockLevel));
        return;
    }
    // The skill can be at its top before the crew member is.
    const std::int32_t rises = level < crew.MaxLevel ? CrewSkill::RisesAt(crew, shown.Item2) : 0;
    // Zero means that no later level improves the skill, or that the crew member is at his own
    // top; both read as the maximum.
    skillNotOpenTxt->SetText(rises != 0 ? Format(Phrases::Get("L729-CrewSkillLevel"), rises)
                                        : Phrases::Get("L252-MaxLevel"));
}

void CrewInfoPresenter::SetSkillLevelInfo(const CrewPrototype& crew, std::int32_t level, bool preview) {
    const CrewSkill own(crew);
    const float height = levelBgRect->Height();
    if (own.IsLockedAt(level)) {
        // The lock is judged at the current level, so a preview of the unlocking level still gets
        // here. At level 4 with an unlock at 5, 4 + 1 == 5 gives the green text and hides the line
        // about the unlock; without a preview 4 != 5 leaves it red.
        const bool unlocks = level + (preview ? 1 : 0) == own.unlockLevel;
        nextSkillLevelObj->SetActive(false);
        skillNotOpenObj->SetActive(!unlocks);
        curSkillLevelTxt->SetText(ClientUtil::SetTextColor(
            unlocks ? "34FF34" : "f15b32", Phrases::Get(unlocks ? "L201-DeLock" : "L728-Locked")));
        skillLevelBgRect->SetSize({180, height});
        return;
    }
    const std::int32_t now = CrewLevel(crew, level).skill.Item2;
    // At the top level nothing is looked up beyond it: next equals now, so rises stays false.
    const std::int32_t next = level < crew.MaxLevel ? CrewLevel(crew, level + 1).skill.Item2 : now;
    const bool rises = preview && now < next;
    curSkillLevelTxt->SetText(ClientUtil::SetTextColor("ffffff", LevelText(now)));
    nextSkillLevelObj->SetActive(rises);
    if (rises) {
        nextSkillLevelTxt->SetText(LevelText(next));
        skillNotOpenObj->SetActive(false);
    }
    skillLevelBgRect->SetSize({rises ? 320.0f : 180.0f, height});
}

void CrewInfoPresenter::SetBlocks(bool canRise, bool canChange, bool isAtTop) {
    chipObj->SetActive(canRise);
    levelUpObj->SetActive(canRise);
    changeObj->SetActive(canChange);
    maxLevelObj->SetActive(isAtTop);
}

void CrewInfoPresenter::SetChipInfo(const ItemUpgradedCost& next, std::int32_t held) {
    const bool isEnough = held >= next.ItemCount;
    chipNumTxt->SetText(Format("{0}/{1}", held, next.ItemCount));
    // Having enough is tested first, which caps the bar at 1 and also keeps a need of 0 out of the
    // division. Held 3 of 4 gives 0.75; held 5 of 4 gives 1, while the text still says 5/4.
    chipSld->SetValue(isEnough ? 1 : static_cast<float>(held) / static_cast<float>(next.ItemCount));
    tipsTxt->SetText(Format(Phrases::Get("L477-LevelUp"), next.Level));
    moveMentObj->SetActive(isEnough);
    // The two sprite arrays are in opposite order: enough materials picks index 1 here but index 0
    // for the button.
    chipSlider->SetSprite(slideBgArr.at(isEnough ? 1 : 0));
    levelUpImg->SetSprite(btnSpArr.at(isEnough ? 0 : 1));

    costIcon->SetSprite(ClientUtil::GetCurrencySprite(next.Cost.id()));
    costIcon->SetNativeSize();
    // Judged apart from the materials: too little currency turns the price red but leaves the
    // button's sprite alone.
    const bool canPay = ClientUtil::CheckItemIsEnought(&next.Cost, false);
    costNumTxt->SetText(
        ClientUtil::SetTextColor(canPay ? "ffffff" : "FF0000", std::to_string(next.Cost.value())));
}

// Replaces the tip that SetChipInfo wrote; the next call of SetChipInfo puts the level text back.
void CrewInfoPresenter::AskAgain() { tipsTxt->SetText(Phrases::Get("L40-ClickEnsureUpgrade")); }

Ref<PropertyIconController> CrewInfoPresenter::AddRow(const Ref<Object>& parent) const {
    return Instantiate(propertyObj, parent)->Get<PropertyIconController>();
}

} // namespace Client::UI::Crew
