#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/tanks/TankCardItemController.h"

namespace Client::UI::Garage {

class GaragePresenter : public PanelPresenter {
public:
    void SetSortWord(std::int32_t mode);
    void SetTankList(const std::vector<Ptr<TankEntity>>& owned,
                     const std::vector<Ptr<TankPrototype>>& locked);

    void ClickSort() { Send("SortList"); }

private:
    using Card = Engine::Ref<TankCardItemController>;
    // The card with this number, moved to this column of the row. Rows and cards are made when they run out.
    Card CardAt(std::size_t number, const Engine::Ref<Engine::Object>& row, int column, std::int32_t tankId);
    Engine::Ref<Engine::Object> RowAt(std::size_t number, std::size_t sibling);
    void ScrollTo(std::size_t row);

    Engine::Ref<Engine::Object> objTitleCollect; // above the player's tanks; it stays as it is, for patches
    Engine::Ref<Engine::Text> txtCollectCout;    // the number in that title
    Engine::Ref<Engine::Object> objTitleLock;    // above the tanks that the player doesn't own
    Engine::Ref<Engine::Object> objCellLine;     // a row, to copy
    Engine::Ref<Engine::Text> txtHaveCount, txtAllCount, btnTxt;
    Engine::Ref<Engine::Rectangle> Rectgrid; // the content that scrolls
    std::vector<Engine::Ref<Engine::Object>> ListCellLine;
    std::vector<Card> ListCellTank;
    int coutPerLine = 4;
};

} // namespace Client::UI::Garage
