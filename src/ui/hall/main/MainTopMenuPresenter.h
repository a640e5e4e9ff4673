#pragma once

#include <cstdint>
#include <string>

#include "data/records/ranks/RankRecords.h"
#include "engine/core/Ptr.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/hall/top/CurrencyTipsPresenter.h"

namespace Client::UI::MainScene {

// The top bar of the hall's main screen: who the player is, what he owns, and a menu.
class MainTopMenuPresenter : public CurrencyTipsPresenter {
public:
    enum class TipsClickType : std::int32_t { None, Gold, Diamond, Honor };

    // --- the player
    void SetPlayer(const std::string& name, std::int32_t level, const Ptr<Engine::Sprite>& avatar);
    void SetGroupName(const std::string& name) { fleetNameLabel->SetText(name); }
    // With none as the badge, the present one stays.
    void SetCups(std::int32_t cups, float seconds, const Ptr<Engine::Sprite>& badge);
    // Moves the bar to this share of the way to the next reward. If that is less than it shows, it first runs
    // to its end.
    void MoveRoad(float share, float seconds);
    void SetRoadReward(const Ptr<Engine::Sprite>& icon, bool ready);

    // --- currencies; they count up within the given seconds
    void SetGold(std::int32_t count, float seconds);
    void SetHonor(std::int32_t count, float seconds);
    void SetCredits(std::int32_t count) { creditsNumTxt->SetText(std::to_string(count)); }
    void ShowHonor(bool on) { objHonor->SetActive(on); }
    void SetMoneyActive(TipsClickType kind); // opens one tip and closes the others

    // --- counters
    void AnnounceRedPoint(std::int32_t count); // unread notices
    void SetFriendCount(std::int32_t count);   // friends who are online
    void SetUnReadNewMessage(std::int32_t count);

    // --- the menu
    void ShowInfo(); // opens or closes it
    void CloseInfo();
    // Whether something is open that the next press elsewhere closes.
    bool ClosesByPress() const { return isOpen || HasTip(); }
    void ShowButtons(bool feedback, bool hall);

    // --- for the layout
    void OnInfoClick() { Send("buttonmenue"); }
    void OnTutorialClick() { Send("tutorial"); }
    void OnFeedbackBtnClick() { Send("feedback"); }
    void OnLoginOutClick() { Send("loginout"); }
    void OnSettingClick() { Send("setting"); }
    void OnChatClick() { Send("chat"); }
    void OnBattleReportClick() { Send("battlereport"); }
    void OnClickMail() { Send("ClickMail"); }
    void OnGoldClick() { SetMoneyActive(isGoldClick ? TipsClickType::None : TipsClickType::Gold); }
    void OnDiamondClick() { SetMoneyActive(isDiamndClick ? TipsClickType::None : TipsClickType::Diamond); }
    void OnHonorClick() { SetMoneyActive(isHonorClick ? TipsClickType::None : TipsClickType::Honor); }
    void OnInfoBtnDownClick(const Engine::Ref<Engine::Image>& entry);
    void OnInfoBtnUpClick(const Engine::Ref<Engine::Image>& entry);
    void OnTweenTextEnd();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    Engine::Ref<Engine::Text> playerNameLabel, playerLevelLabel, cupsLabel, fleetNameLabel;
    Engine::Ref<Engine::Image> playerAvatarImg, militaryrankSprite, expSprite;
    Engine::Ref<ImageScale> imageScale;
    Engine::Ref<Engine::Image> grothRoadCangetBg, grothRoadNotGetBg;
    std::string effectCanRewardName;
    Engine::Ref<Engine::Object> effectCanRewardParent, effectCanReward;

    Engine::Ref<Engine::Text> goldNumLabel, creditsNumTxt, honorNumTxt;
    Engine::Ref<Engine::NumberTween> goldTween, honorTween, cupsTween;
    Engine::Ref<Engine::Object> objHonor;
    std::int32_t goodNum = 0, honorNum = 0; // what gold and honour are counting to

    Engine::Ref<Engine::Object> imgMessage, onlineObj, announceRedPoint, announceReadPoint1;
    Engine::Ref<Engine::Text> newMessageLabel, friendCount, announceRedPointCount, announceReadPointCount1;

    Engine::Ref<Engine::Object> infoTran, feedBackObj, hallObj;
    bool isOpen = false;
};

} // namespace Client::UI::MainScene
