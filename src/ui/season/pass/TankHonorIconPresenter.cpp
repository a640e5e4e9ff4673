/*
 * Fills one tank cell with the cups at the season's end, the honour worked out from them, and the
 * tank's name and pictures.
 */
#include "ui/season/pass/TankHonorIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::SeasonUI {

void TankHonorIconPresenter::FlushData(const TankEntity& tank) {
    constexpr std::int32_t kManyCups = 500;
    const ConfigManager& tables = *ConfigManager::Instance();
    const std::int32_t cups = PlayerData::Instance().SeasonData->CupsAtSeasonEnd(tank.PrototypeId());
    tankCupsTxt->SetText(std::to_string(cups));
    // Exactly 500 cups still have the normal colour; gold begins at 501.
    tankCupsTxt->SetColor(cups > kManyCups ? goldColor : normalColor);
    tankHonorTxt->SetText(std::to_string(tables.SeasonConfigMgr->GetHonorPoint(cups)));
    const Ptr<TankPrototype> prototype = tank.Prototype();
    // Cups and honour don't need the prototype, so they are set before this check.
    if (!prototype) return;
    // Quality counts from 1 and the sprites from 0: quality 3 takes sprite 2. The lower bound
    // keeps the cast from turning a negative number into a huge index.
    const auto frame = static_cast<std::size_t>(std::max(prototype->Quality, 1) - 1);
    if (frame < qualityArrSp.size()) tankQualityImg->SetSprite(qualityArrSp[frame]);
    tankIcon->SetSprite(ClientExtensions::GetTankSprite(*prototype, -1));
    tankIcon->SetNativeSize();
    tankNameTxt->SetText(tables.GetLocalization(prototype->GetI18NName(tank.Level())));
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", prototype->SubFamily->Keyname));
    tankTypeImg->SetNativeSize();
}

} // namespace Client::UI::SeasonUI
