/*
 * Declares the list cell for one tank, which keeps the tank and a callback from SetTankIconData so
 * that a later tap can report both tank and cell.
 */
#pragma once

#include <functional>

#include "data/records/tanks/TankPrototype.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/lists/IUListItemView.h"

namespace Client::UI::Rank {

// A tank whose leaderboard can be chosen.
class TankRankIconController : public QRVListView::IUListItemView {
public:
    using Click =
        std::function<void(const Ptr<TankPrototype>& tank, const Engine::Ref<TankRankIconController>& cell)>;

    void SetTankIconData(const Ptr<TankPrototype>& tank, bool isSelected, Click click);
    void SetSelectActive(bool shown);

    void OnItemClick();

private:
    Engine::Ref<ImageScale> imgIcon;
    Engine::Ref<Engine::Text> tankNameTxt;
    Engine::Ref<Engine::Object> selectObj;
    // May be empty; a tap then only marks the cell.
    Click IconClick;
    // Replaced on each SetTankIconData, so a refilled cell reports its new tank.
    Ptr<TankPrototype> prototype;
};

} // namespace Client::UI::Rank
