#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/seasons/SeasonRecords.h"
#include "ui/framework/IController.h"
#include "ui/season/pass/SeasonIconPresenter.h"

namespace Client::UI::SeasonUI {

// One level of the pass with its rewards, a cell of the list and the milestone beside it.
class SeasonIconController : public QRVListView::IUListItemView, public IController {
public:
    using Icon = Engine::Ref<AwardIconController>;
    using ItemCallback =
        std::function<void(std::int32_t level, const Pb::PlayerItem& item, const Icon& icon, bool isPremium)>;
    using GroundCallback =
        std::function<void(std::int32_t level, bool isPremium, const Ptr<BattlePassLevel>& row)>;
    using IconCallback = std::function<void(const Icon& icon)>;

    // The icon of the selected reward is given to "selected" when it is drawn.
    void FlushSeasonIcon(const Ptr<BattlePassLevel>& row, std::int32_t playerLevel, ItemCallback onItem,
                         GroundCallback onGround, std::int32_t selectedLevel, std::int32_t selectedItem,
                         IconCallback selected);
    Engine::Vector2 GetItemSize(const Value& data) override;
    void SetIconSize(float width) { Presenter().SetRectTransSize(width, 1); }
    void SetRedIconActive() { Presenter().SetRedIconActive(); }
    Icon GetAwardIconController(std::int32_t itemId) const; // none without this item

    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override { Presenter().RegisterIController(this); }

private:
    SeasonIconPresenter& Presenter();
    static std::int32_t GetItemCount(const BattlePassLevel& row); // rewards side by side
    static AwardType GetAwardType(std::int32_t playerLevel, std::int32_t rowLevel, bool isPremium);
    // Fills and places the icons of the standard or the premium part, from place "start" of the pool on.
    void FlushIconData(const ItemList& items, std::size_t start, bool isPremium);
    Engine::Vector3 CalculateItemPos(int place, bool isPremium);
    Icon GetAwardIconController(std::size_t place, const Engine::Ref<Engine::Object>& parent,
                                const Engine::Vector3& position);
    void ShowNormalLevelUp() const;

    static constexpr Engine::Vector2 InitSize{220, 880}; // a column of rewards
    static constexpr float itemSize = 220;

    Engine::Ref<SeasonIconPresenter> presenter;
    std::int32_t level = 0, curLevel = 0;
    Ptr<BattlePassLevel> battlePass;
    std::int32_t selectLv = 0, selectid = 0;
    ItemCallback OnItemClick;
    GroundCallback OnBgClick;
    IconCallback awardFunc;
    std::vector<Icon> iconList; // standard ones first
    float firstPos = 0;         // of the icon placed last
};

} // namespace Client::UI::SeasonUI
