#pragma once

#include "ui/framework/lists/PooledListView.h"

namespace QRVListView {

// Cells of one size, one after the other.
class USimpleListView : public PooledListView {
public:
    void Init() override;
    std::int32_t GetMaxShowItemNum() override;
    std::int32_t GetStartIndex() override;
    Engine::Vector2 GetContentSize() override;
    Engine::Vector2 GetItemAnchorPos(std::int32_t index) override;
    Engine::Vector2 GetItemSize(std::int32_t /*index*/) override { return itemSize; }
    void HideNonuseableItems() override { HideCellsFrom(GetCurrentShowItemNum()); }

protected:
    void MeasureItems() override;

private:
    Engine::Vector2 itemSize{0};
    float initHorizontal = 0, initVertical = 0; // added to the place of every cell
};

} // namespace QRVListView
