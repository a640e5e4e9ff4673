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

} // namespace QRVListView
