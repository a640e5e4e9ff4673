#pragma once

#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/season/pass/SeasonAwardPresenter.h"
#include "ui/season/pass/SeasonIconController.h"
#include "ui/season/pass/SeasonInfoController.h"

namespace Client::UI::SeasonUI {

// The rewards of the season's pass, level by level, or those that are left of the last season. Beside the
// list stands the next milestone after the levels in sight.
class SeasonAwardController : public PanelController<SeasonAwardPresenter, MenuBaseController> {
public:
    static inline bool flushScrollRect = false; // the list opens at the player's level

    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    using Icon = Engine::Ref<AwardIconController>;

    Engine::Routine AllowSelection();
    void FlushUI();
    void CreateNormalSeason();
    void CalculateIconMidelPosition();
    void OnScrolled(const Engine::Vector2& position);
    static std::int32_t GetSelectLevel(std::int32_t level); // the milestone at or after this level
    void CreateCurMaxSeasonData(std::int32_t milestone, bool isSelected);
    void Draw(const Engine::Ref<SeasonIconController>& cell, const Ptr<BattlePassLevel>& row,
              std::int32_t level, std::int32_t item);
    void ShowSelection(Engine::Object& where) const;
    void ShowSeason(bool isCurrent);

    bool CheckIsCanGetAward(std::int32_t level, bool isPremium) const;
    void OnItemClick(std::int32_t level, const Pb::PlayerItem& item, const Icon& icon, bool isPremium);
    void OnGroundClick(std::int32_t level, bool isPremium, const Ptr<BattlePassLevel>& row);
    void ShowItemDetail(std::int32_t level, const Pb::PlayerItem& item, const Icon& icon, bool isPremium);

    void OnRequestSeasonSuccess();
    void ReceiveBattlePassRewardSuccess();
    void BuyPremiumBattlePassSuccess();
    void BuyBattlePassLevelSuccess();

    void Buy();
    void LevelUp();
    void OnceKeyGet();

    Engine::Ref<QRVListView::IUListView> listView;
    Engine::Ref<SeasonInfoController> infoCtrl;
    Engine::Ref<SeasonIconController> seasonIconCtrl; // the milestone
    float scrollRectSizeX = 0;
    std::int32_t curSelectLevel = -1; // the milestone that scrolling has chosen
    std::int32_t shownMilestone = -1;
    OrderedMap<std::int32_t, float> scrollPosDic; // where the list stands when a level comes into sight
    Ptr<BattlePassPrototype> battlePass;
    std::int32_t selectLevel = 0, selectItemId = 0;
    bool selectsPremium = false;
    Icon awardItem;
    bool canScrollRect = true; // scrolling may select a reward
    std::int32_t curLevel = 0;
};

} // namespace Client::UI::SeasonUI
