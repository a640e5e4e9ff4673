#include "ui/season/pass/TankHonorIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::SeasonUI {

void TankHonorIconPresenter::FlushData(const TankEntity& tank) {
    constexpr std::int32_t kManyCups = 500;
    const ConfigManager& tables = *ConfigManager::Instance();
    tankCupsTxt->SetText(std::to_string(tank.Cups()));
    tankCupsTxt->SetColor(tank.Cups() > kManyCups ? goldColor : normalColor);
    tankHonorTxt->SetText(std::to_string(tables.SeasonConfigMgr->GetHonorPoint(tank.Cups())));
    const Ptr<TankPrototype> prototype = tank.Prototype();
    if (!prototype) return;
    const auto frame = static_cast<std::size_t>(std::max(prototype->Quality, 1) - 1);
    if (frame < qualityArrSp.size()) tankQualityImg->SetSprite(qualityArrSp[frame]);
    tankIcon->SetSprite(ClientExtensions::GetTankSprite(*prototype, -1));
    tankIcon->SetNativeSize();
    tankNameTxt->SetText(tables.GetLocalization(prototype->GetI18NName(tank.Level())));
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", prototype->SubFamily->Keyname));
    tankTypeImg->SetNativeSize();
}

} // namespace Client::UI::SeasonUI
