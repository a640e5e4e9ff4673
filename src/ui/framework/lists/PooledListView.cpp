#include "ui/framework/lists/PooledListView.h"

#include <algorithm>
#include <cstddef>

#include "engine/templates/Template.h"

namespace QRVListView {

Engine::Ref<Engine::Object> PooledListView::GetItemGameObject(std::int32_t cell) {
    const auto place = static_cast<std::size_t>(cell);
    while (lstItems.size() <= place)
        lstItems.push_back(Engine::Instantiate(itemPrefab, content->GetObject()));
    const Engine::Ref<Engine::Object>& object = lstItems[place];
    object->SetActive(true);
    return object;
}

void PooledListView::HideCellsFrom(std::int32_t cell) {
    for (std::size_t k = static_cast<std::size_t>(std::max(cell, 0)); k < lstItems.size(); ++k)
        lstItems[k]->SetActive(false);
}

// The window may change its shape while the list is there.
void PooledListView::OnLateFrame() {
    const Engine::Vector2 size = Engine::Rectangle::Need(*GetObject()).Size();
    if (!initialized || size == scrollRectSize) return;
    scrollRectSize = size;
    MeasureItems();
    const Engine::Rectangle& model = Engine::Rectangle::Need(*itemPrefab);
    // The cells are stretched again, as some are as wide as the list.
    for (const Engine::Ref<Engine::Object>& cell : lstItems) {
        Engine::Rectangle& place = Engine::Rectangle::Need(*cell);
        place.SetAnchors(model.AnchorMin(), model.AnchorMax());
        place.SetSizeDelta(model.SizeDelta());
    }
    RefreshListView();
}

} // namespace QRVListView
