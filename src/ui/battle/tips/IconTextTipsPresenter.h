/*
 * Shows an icon beside a text for a buff, a skill or a tank lock, fades it out and calls the
 * handler that came with it. Each new notice starts the countdown afresh, and the handler of the
 * one before is then not called. Cancel drops the handler in the same way.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class IconTextTipsPresenter : public PanelPresenter {
public:
    void ShowBuffTips(const std::string& text, const std::string& iconName, bool isDebuff,
                      std::function<void()> atEnd);
    void ShowSkillTips(const std::string& text, const std::string& iconName, std::function<void()> atEnd);
    void SetTankLockTipsData(const std::string& text, const std::string& iconName,
                             const std::string& tankName, const std::string& tankType,
                             std::function<void()> atEnd);
    void Cancel(); // keeps the notice from ending by itself

private:
    void SetIconData(const Engine::Color& tint, float scale, const Ptr<Engine::Sprite>& sprite);
    void SetSkillTipsAlpha(float alpha, float seconds);
    void ShowTank(bool show);
    void HideLater(std::function<void()> atEnd);

    Engine::Ref<Engine::Image> tipsBgImg, skillIconImg, tankTypeImg;
    Engine::Ref<Engine::Text> tipsTxt, tankNameTxt;
    // Key of the countdown: HideLater passes it to Restart, Cancel to Remove.
    std::int64_t timer = 0;
};

} // namespace Client::UI::Battle
