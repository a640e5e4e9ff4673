#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/tween/TweenPlayer.h"
#include "ui/framework/MenuType.h"
#include "ui/hall/main/MainTopMenuPresenter.h"
#include "ui/hall/top/CurrencyTipsPresenter.h"
#include "ui/hall/top/TabButton.h"

namespace Client::UI {

class TopMenuControllerPresenter : public CurrencyTipsPresenter {
public:
    const Engine::Ref<Engine::Object>& Panel() const { return panel; }
    void Show() { panel->SetActive(true); }
    void Hide() { panel->SetActive(false); }
    void SetChatBtnActive(bool on) { chatBtnObj->SetActive(on); }

    // --- tabs; new ones are made only when the group changes
    void CreateTabButtons(const MainTabMenu& group, const MenuType& menu);
    Ptr<TabButton> GetButton(const MenuType& menu) const; // none when it has no tab here
    void ShowTabCounts();                                 // refreshes how many things wait behind the tabs
    void ShowRedPoint(const Ptr<TabButton>& button, std::int32_t count);

    // --- counters and currencies
    void SetMailReadCount(std::int32_t count);
    void SetUnReadNewMessage(std::int32_t count);
    void SetFriendCount(std::int32_t count);
    void ShowCurrency(bool on);
    void SetPlayerData();
    // Opens the tip of one currency and closes the others.
    void SetMoneyActive(MainScene::MainTopMenuPresenter::TipsClickType kind);

    // --- for the layout
    void OnBackClick() { Send("Back"); }
    void OnClickToMenu() { Send("BackToMenu"); }
    void OnChatClick() { Send("chat"); }
    void OnClickMail() { Send("ClickMail"); }
    void OnTabButtonClick(const Engine::Ref<Engine::Button>& button);
    void OnBtnDownClick(const Engine::Ref<Engine::Text>& label);
    void OnBtnUpClick(const Engine::Ref<Engine::Object>& button);
    void OnGoldClick();
    void OnDiamondClick();
    void OnHonorClick();
    void OnTweenTextEnd();

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    Ptr<TabButton> MakeTab(const MenuType& menu, int place);
    void SelectTab(const Ptr<TabButton>& button, bool selected);
    void SelectOnly(const Ptr<TabButton>& button);
    void JudgeRedPoint(const MainTabMenu& group);
    // Counts to the value, within a second if there is a gain to be shown. The gain is then set to 0.
    void CountTo(const Engine::Ref<Engine::NumberTween>& tween, std::int32_t value, std::int32_t& gain);

    Engine::Ref<Engine::Object> panel, currencyPanel, tabButtonProto;
    Engine::Ref<Engine::Object> objMailRedPoint, ImageMessage, onLineNumObj, chatBtnObj;
    Engine::Ref<Engine::Text> newMailLabel, newMessageLabel, friendCount;
    Engine::Ref<Engine::Object> objHonor;
    Engine::Ref<Engine::Text> goldCount, honorCount, creditsTxt;
    Engine::Ref<Engine::NumberTween> goldTween, honorTween;
    std::vector<Ptr<Engine::Sprite>> pressImage;                  // selected tab, unselected tab, single tab
    Engine::Color normalColor{1, 1, 1, 1}, downColor{1, 1, 1, 1}; // of the tabs' labels
    float TabButtonWidth = 280;                                   // the distance from tab to tab

    const MainTabMenu* currentMenu = nullptr;
    std::vector<Ptr<TabButton>> tabButtons;
    Ptr<TabButton> currentTabButton;
    std::int32_t goodNum = 0, honorNum = 0; // what gold and honour are counting to
};

} // namespace Client::UI
