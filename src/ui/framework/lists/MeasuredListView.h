#pragma once

#include <vector>

#include "ui/framework/lists/PooledListView.h"

namespace QRVListView {

// Cells that are as long as their items need, one after the other. Every item comes after one spacing, the
// first one too. Items are measured once for each SetData.
class MeasuredListView : public PooledListView {
public:
    std::int32_t GetStartIndex() override;
    Engine::Vector2 GetContentSize() override;
    Engine::Vector2 GetContentIndexSize(std::int32_t index) override;
    Engine::Vector2 GetItemAnchorPos(std::int32_t index) override;
    Engine::Vector2 GetItemSize(std::int32_t index) override;
    float GetItemProcess(std::int32_t index) override;
    void HideAllItem() override { HideCellsFrom(0); }
    void HideNonuseableItems() override { HideCellsFrom(GetDataCount()); }

protected:
    struct Measures {
        std::vector<Engine::Vector2> sizes;
        std::vector<float> ends; // of the items, from the start of the list
        float shortest = 0;      // length of the shortest item; begins anew after one of length 0
        std::uint32_t dataNumber = 0;
    };
    const Measures& Measured();
    void MeasureItems() override { measures = {}; } // some items get longer when the list gets narrower

    Engine::Ref<IUListItemView> itemView; // measures the items

private:
    Measures measures;
};

} // namespace QRVListView
