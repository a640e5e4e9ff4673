#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "session/player/season/SeasonData.h"
#include "ui/framework/PanelController.h"
#include "ui/season/pass/ExtraAwardIconController.h"
#include "ui/season/pass/SeasonInfoPresenter.h"

namespace Client::UI::SeasonUI {

// The block that both tabs of the season's menu carry: the season, the pass level, and the awards to work
// for.
class SeasonInfoController : public PanelController<SeasonInfoPresenter> {
public:
    // Without a record the last season is shown. A type of None keeps the present type. Asks the server for
    // the next season when this one is over.
    void Refresh(eSeasonType type, const Ptr<Pb::Season>& newSeason);
    void RegistSeasonBtnEvent(std::function<void()> back, std::function<void()> review);
    void FlushSeasonLevel(); // after purchases and claims
    // Shows the item's details in place of the awards.
    void ShowItemDetailedInfo(const Pb::PlayerItem& item, std::int32_t level, bool premium);
    // Icons fly from "start" to the level, whose bar then moves.
    void OnSeasonExpProcess(const Engine::Ref<Engine::Object>& start, std::int32_t count,
                            std::int32_t newLevel, std::int32_t oldLevel);
    // Moves the bar. With showLevelUp a risen level then opens the screen with its rewards.
    void ShowSeasonUnLock(std::int32_t newLevel, std::int32_t oldLevel, bool showLevelUp);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

    // Asks whether the player wants the premium pass.
    static void ShowBuyPremium(const Ptr<Engine::Sprite>& picture);
    // Asks whether he wants to buy levels above this one, if there are any.
    static void ShowBuyLevels(std::int32_t level);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRequestSeasonSuccess();
    void BuyBattlePassLevelSuccess();
    void FlushUI(float time, bool levelUp);
    void ShowLevel();
    void CalcualteSeasonExp(float time, bool levelUp);
    void CalculateExtraAward(std::int32_t seasonId);
    void CreateSeasonAward(const std::vector<Ptr<BattlePassLevel>>& rows);
    void CheckIsCanShowSeasonBack();
    void OpenUnlocked(std::int32_t newLevel, std::int32_t oldLevel);

    void Buy() { ShowBuyPremium(Presenter().ExpPicture()); }
    void LevelUp();
    void Display(Pb::PlayerItem item);
    void ShowBigAward(Pb::PlayerItem item, std::int32_t level) { ShowItemDetailedInfo(item, level, true); }
    void SeasonBack();
    void SeasonReview();

    eSeasonType seasonType = eSeasonType::None;
    Ptr<Pb::Season> season; // none while the last one is shown
    std::function<void()> seasonBackFunc, seasonReviewFunc;
    std::vector<Engine::Ref<ExtraAwardIconController>> extraIconList;
};

} // namespace Client::UI::SeasonUI
