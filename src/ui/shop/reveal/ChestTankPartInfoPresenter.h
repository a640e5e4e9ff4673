#pragma once

#include <vector>

#include "data/records/tanks/TankPrototype.h"
#include "ui/shop/reveal/ChestCountPresenter.h"

namespace Client::UI::BattleBox {

// Parts for the next level of a tank.
class ChestTankPartInfoPresenter : public ChestPartPresenter {
public:
    void SetTankPartInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                         bool isTranslated);
    void FlyAnimation(const Pb::PlayerItem& received); // from the card into the bar
    void OnFinishSlider();
    void CloseEffect();

private:
    Bar ProgressBar() const override;
    void ShowTank(const TankPrototype& tank, const Pb::PlayerItem& received);
    void PlayTankMatAni();
    void HideBarEffects() const;

    Engine::Ref<Engine::Object> tankAnimation, tankAnimation1;
    Engine::Ref<Engine::Object> CommonMatEffect;
    Engine::Ref<Engine::Text> txtTitle;
    Engine::Ref<Engine::Text> infoTankName, infoTankLevel, infoTankHaveCout, infoTankAddCount;
    Engine::Ref<Engine::Image> infoTankIcon, infoTankBg, infoTankType, infoTankExp;
    Engine::Ref<Engine::Object> infoTankCanLevelUp;
    Engine::Ref<Engine::Object> objTankPartEffect, objTankPartFullEffect;
    Engine::Ref<Engine::Object> tankPartAnim, aniTarget; // where the parts fly from, and to
    std::vector<Ptr<Engine::Sprite>> bgSprite;           // white first

    Engine::Ref<Engine::Object> tankPartItem; // the small card
    Engine::Ref<Engine::Image> itemTankPartIcon, itemTankPartQuality;
    Engine::Ref<Engine::Text> itemTankAddCount;
};

} // namespace Client::UI::BattleBox
