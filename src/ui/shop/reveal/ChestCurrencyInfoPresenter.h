#pragma once

#include "ui/shop/reveal/ChestCountPresenter.h"

namespace Client::UI::BattleBox {

// Money and everything else that is only counted.
class ChestCurrencyInfoPresenter : public ChestCountPresenter {
public:
    void SetCurrencyInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                         bool isTranslated);
    void FillMountMove(const ItemPrototype& item, std::int32_t later, const Pb::PlayerItem& received) const;
    void CloseEffect();

private:
    Engine::Ref<Engine::Object> currencyAnimation, currencyAnimation1;
    Engine::Ref<Engine::Text> infoCurrencyName, infoCurrencyDescripe, infoCurrencyAddCount, infoCurrencyHave;
    Engine::Ref<Engine::Image> infoCurrencyIcon, infoCurrencyIconQuality, infoCurrencyHaveIcon;
    Engine::Ref<Engine::Object> currencyItem; // the small card, to which an icon is added
    Engine::Ref<Engine::Text> itemCurrencyName;
};

} // namespace Client::UI::BattleBox
