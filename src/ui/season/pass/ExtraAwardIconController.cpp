/*
 * Shows the first premium reward of one level with its picture, amount and state.
 * ShowExtraAwardIcon makes the icon under a parent, and FlushExtraAwardIcon then fills it from a
 * level's row and the player's season data. The item and level are copied, so a later tap can
 * report them without the row.
 */
#include "ui/season/pass/ExtraAwardIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::SeasonUI {

Ref<ExtraAwardIconController>
ExtraAwardIconController::ShowExtraAwardIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Season/ExtraAwardIcon", parent)->Get<ExtraAwardIconController>();
}

// The picture for a claimed reward looks the same every time, so it is greyed once here and only
// shown or hidden later.
void ExtraAwardIconController::OnCreate() { ClientExtensions::ChangeImageGray(allReadyGetImg, true); }

void ExtraAwardIconController::FlushExtraAwardIcon(const BattlePassLevel& row, Callback callback) {
    GetObject()->SetActive(!row.PremiumRewards.empty());
    if (row.PremiumRewards.empty()) return;
    item = row.PremiumRewards[0];
    level = row.Level;
    iconclick = std::move(callback);

    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const bool isAvatar = prototype && prototype->IsHeadPortrait();
    const Ptr<Engine::Sprite> picture = ClientUtil::GetItemProtSprite(item.id());
    if (isAvatar)
        iconImg->SetImageScale(picture, Engine::Vector2(230));
    else
        iconImg->SetImageScale(picture);
    // Portraits have their own size and sit 3 further left than other items.
    iconImg->GetObject()->SetLocalPosition({isAvatar ? -3 : 0, 4, 0});
    // A single item shows no number.
    awardNumTxt->SetText(item.value() > 1 ? std::to_string(item.value()) : "");
    iconQuality->SetSprite(ClientUtil::GetItemQualitySprite(item.id()));

    const SeasonData& season = *PlayerData::Instance().SeasonData;
    // Also writes the lock's text when the reward is out of reach.
    const std::int32_t state =
        GetAwardActive(season.GetSeasonLevel(eSeasonType::SeasonAward), season.isBuyPremium(), level,
                       season.IsGetPremiumPassRewards(level));
    canGetObj->SetActive(state == 1);
    levelBgObj->SetActive(state == 2);
    allReadyGetObj->SetActive(state == 3);
}

// With premium, season level 30 and a reward of level 30, this gives 1, or 3 once it was claimed.
// At season level 29, or without premium, it gives 2.
std::int32_t ExtraAwardIconController::GetAwardActive(std::int32_t seasonLevel, bool hasPremium,
                                                      std::int32_t awardLevel, bool isClaimed) {
    if (seasonLevel >= awardLevel && hasPremium) return isClaimed ? 3 : 1;
    lockDesTxt->SetText(Engine::Format(Engine::Phrases::Get("L488-LvUp"), awardLevel));
    return 2;
}

void ExtraAwardIconController::OnBoxClick() {
    if (iconclick) iconclick(item, level);
}

} // namespace Client::UI::SeasonUI
