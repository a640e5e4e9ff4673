/*
 * Fills the card for a boss from the tank's prototype and the given difficulty, and switches off
 * the parts that only a player's tank needs.
 */
#include "ui/match/versus/TankIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::VS {

void TankIconPresenter::ShowBoss(const TankPrototype& tank, const std::string& difficulty) {
    // Quality 1 takes index 0. Quality 0 wraps round to a huge index and fails the test, so the
    // frame stays as it is.
    if (const auto frame = static_cast<std::size_t>(tank.Quality - 1); frame < tankQuality.size())
        tankQualityImg->SetSprite(tankQuality[frame]);
    tankIconImg->SetSprite(ClientExtensions::GetTankSprite(tank, -1));
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", tank.SubFamily->Keyname));
    tankTypeImg->SetNativeSize();
    tankNameTxt->SetText(ConfigManager::Instance()->GetLocalization(tank.GetI18NName(1)));
    cupsObj->SetActive(false);
    lvObj->SetActive(false);
    tankIconImg->GetObject()->SetActive(false);
    bossModeTypeImg->GetObject()->SetActive(true);
    bossModeTxt->SetText(difficulty);
}

} // namespace Client::UI::VS
