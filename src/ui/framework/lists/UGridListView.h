#pragma once

#include "ui/framework/lists/PooledListView.h"

namespace QRVListView {

// Cells of one size in rows of "numPerRow". A list that scrolls sideways fills columns as high as the view.
class UGridListView : public PooledListView {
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
    // The number of cells side by side across the list.
    std::int32_t PerLine() const { return layout == Layout::Horizontal ? numPerColumn : numPerRow; }

    std::int32_t numPerRow = 1, numPerColumn = 1;
    Engine::Vector2 padding{0};
    Engine::Vector2 itemSize{0};
};

} // namespace QRVListView
