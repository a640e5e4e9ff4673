#pragma once

#include <vector>

#include "ui/shop/reveal/ChestCountPresenter.h"

namespace Client::UI::BattleBox {

// Files for the next level of a crew member.
class ChestCrewPresenter : public ChestPartPresenter {
public:
    void SetCrewExpInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                        bool isTranslated);
    void FlyAnimation(const Pb::PlayerItem& received, std::int32_t later); // from the card into the bar
    void OnFinishCrewSlider();
    void CloseEffect();

private:
    Bar ProgressBar() const override;
    void PlayCrewMatAni();
    void HideBarEffects() const;

    Engine::Ref<Engine::Object> crewAnimation, crewAnimation1;
    Engine::Ref<Engine::Object> crewMatEffect;
    Engine::Ref<Engine::Object> objShare;
    Engine::Ref<Engine::Text> txtTitle;
    Engine::Ref<Engine::Text> infoCrewMatName, infoCrewLevel, infoCrewMatHaveCout, infoCrewMatAddCount;
    Engine::Ref<Engine::Image> infoCrewMatIcon, infoCrewMatQuality, infocrewType, infoCrewMaExp;
    Engine::Ref<Engine::Object> infoCrewCanLevelUp;
    Engine::Ref<Engine::Object> objCrewEffect, objCrewFullEffect;
    Engine::Ref<Engine::Object> crewPartAnim, aniTarget; // where the files fly from, and to
    std::vector<Ptr<Engine::Sprite>> bgSprite;           // white first

    // The small card, shared with new crew members.
    Engine::Ref<Engine::Object> crewItem;
    Engine::Ref<Engine::Image> itemCrewMaIcon, itemCrewQuality;
    Engine::Ref<Engine::Object> objItemAdd, unlockCrewItem;
    Engine::Ref<Engine::Text> itemCrewAddCount;
};

} // namespace Client::UI::BattleBox
