/*
 * Shows the lists and column heads that belong to the mode of the battle and hides the others.
 */
#include "ui/battle/panels/BattleFieldPresenter.h"

#include "data/records/battles/Survival.h"

namespace Client::UI::Battle {

void BattleFieldPresenter::SetUIActive(std::int32_t mode) {
    const bool hunt = mode == BattleModeId::Hunt, base = mode == BattleModeId::Base;
    const bool capture = mode == BattleModeId::Capture, boss = mode == BattleModeId::Boss;
    const bool survival = IsSurvival(mode);
    // Each object is set either way, so nothing remains from a mode set earlier. Hunt, for
    // example, turns on the two side lists and their two hunt heads and turns the other seven off;
    // a mode not named here turns off all eleven.
    for (const auto& [object, shown] : {
             std::pair(&teamObj, base || hunt || capture),
             std::pair(&oppentObj, base || hunt || capture),
             std::pair(&singleObj, survival || boss),
             std::pair(&teamHuntObj, hunt),
             std::pair(&oppenHuntObj, hunt),
             std::pair(&teamBaseObj, base),
             std::pair(&oppentBaseObj, base),
             std::pair(&teamCaptureObj, capture),
             std::pair(&oppenCaptureObj, capture),
             std::pair(&singleBossObj, boss),
             std::pair(&singleSurvivalObj, survival),
         })
        (*object)->SetActive(shown);
    if (survival) singleObj->SetLocalPosition({0, 360, 0}); // its list is longer
}

} // namespace Client::UI::Battle
