#pragma once

#include <vector>

#include "ui/framework/lists/IUListView.h"

namespace QRVListView {

// What all lists do with their cells: copies of one object are made when they are needed, and kept.
class PooledListView : public IUListView {
public:
    Engine::Ref<Engine::Object> GetItemGameObject(std::int32_t cell) override;

protected:
    void OnLateFrame() override;
    virtual void MeasureItems() {} // finds the cells' size, also when the list's own size changes
    void HideCellsFrom(std::int32_t cell);

    Engine::Ref<Engine::Object> itemPrefab;
    Alignment alignment = Alignment::Mid;
    std::vector<Engine::Ref<Engine::Object>> lstItems;
};

} // namespace QRVListView
