#pragma once

#include <cstdint>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/season/pass/AwardIconController.h"

namespace Client::UI::SeasonUI {

// The widgets of one level of the pass. Standard rewards stand in the upper part, premium ones below.
class SeasonIconPresenter : public PanelPresenter {
public:
    // Sets the width for this many rewards side by side, and shows both backgrounds as not selected.
    void SetRectTransSize(float width, std::int32_t columns);
    void SetRedIconActive(); // shows both backgrounds as selected
    void SetLevel(std::int32_t level, std::int32_t playerLevel);
    void SetCanGetActive(bool top, bool bottom);
    void SetMaskActive(bool on);

    float Width() const { return iconRect->Width(); }
    const Engine::Ref<Engine::Object>& Parent(bool isPremium) const {
        return isPremium ? bottonTran : topTran;
    }
    const Engine::Ref<AwardIconController>& Template() const { return iconCtrl; }

    void OnIconClick() { Send("item"); }
    void OnNormalAwardClick() { Send("normal"); }
    void OnPremiumRewardClick() { Send("premium"); }
    void OnNormalSeasonLevelUpClick();

private:
    Engine::Ref<Engine::Text> levelTxt;
    Engine::Ref<Engine::Image> levelBgImg, topItemBg, bottomItemBg;
    Engine::Ref<AwardIconController> iconCtrl;
    Engine::Ref<Engine::Object> topTran, bottonTran;
    Engine::Ref<Engine::Rectangle> iconRect, topRect, bottomRect, topNumBgRect, topCanGetRect,
        bottomCanGetRect, topMaskRect, bottomMaskRect;
    std::vector<Ptr<Engine::Sprite>> topBgArr, bottomBgArr; // at rest, chosen
    bool showLocalKey = false;                              // a click can buy levels up to this one
};

} // namespace Client::UI::SeasonUI
