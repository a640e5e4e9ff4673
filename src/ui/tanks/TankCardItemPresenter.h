#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Garage {

class TankCardItemPresenter : public PanelPresenter {
public:
    // An owned tank with its way to the next level.
    void ShowOwned(const TankEntity& tank, bool isCurrent, bool isNew);
    // A tank that the player can still get, and how.
    void ShowLocked(const TankPrototype& tank, const std::string& origin);
    // A tank of somebody in a battle or a profile.
    struct Played {
        std::int32_t level = 1;
        std::int32_t cups = 0;
        bool showLevel = true;
        bool showIcon = true;
        bool isUnlocked = false; // with the unlocked mark
        bool specialBackground = false;
    };
    void ShowPlayed(const TankPrototype& tank, const Played& played);

    void OnClick() { Send("Click"); }

private:
    void ShowTank(const TankPrototype& tank, std::int32_t level);
    void ShowLevel(std::int32_t level);
    void ShowCups(std::int32_t cups);
    void ShowMaterial(const TankEntity& tank);
    void SetFrame(std::size_t index); // the last one when there is no such frame

    Engine::Ref<Engine::Object> objLock, objNotLock, objFullExp, objDown, objLevelMax, objNew, objSelect;
    Engine::Ref<Engine::Image> tankIcon;
    Engine::Ref<Engine::Image> expSlider;   // material for the next level, shown by its width
    Engine::Ref<Engine::Image> honorSlider; // the way to the next honour, shown by its fill
    Engine::Ref<Engine::Image> bgQuality;
    Engine::Ref<Engine::Image> tankTypeImg;
    Engine::Ref<Engine::Text> nameTxt, levelTxt, honorTxt, cupTxt, countTxt, sounrceComeTxt;
    Engine::Ref<Engine::Text> haveTxt, needTxt, xieGangTxt;
    Engine::Ref<Engine::Text> tankCupsTxt, tankLvTxt;
    Engine::Ref<Engine::Object> tankLvTran;
    std::vector<Ptr<Engine::Sprite>>
        qualitySprite; // by quality, the first for 1; the last is the special one
};

} // namespace Client::UI::Garage
