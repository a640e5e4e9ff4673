/*
 * Measures items with a live copy of the cell and leaves their placing to the measured list.
 */
#include "ui/framework/lists/IUContentSizeListView.h"

#include "engine/templates/Template.h"

namespace QRVListView {

using Engine::Vector2;

void IUContentSizeListView::Init() {
    IUListView::Init();
    // The copy hangs on the list, not in the pool, so hiding the pooled cells doesn't switch it
    // off.
    const Engine::Ref<Engine::Object> measuring = Engine::Instantiate(itemPrefab, GetObject());
    measuring->SetActive(true);
    measuring->SetPosition(Engine::Vector3(10000));
    itemView = measuring->Get<IUListItemView>();
}

std::int32_t IUContentSizeListView::GetMaxShowItemNum() {
    const std::int32_t start = GetStartIndex();
    std::int32_t cells = 0;
    // Counts as if all items were the shortest: a view of 100, shortest 20 and spacing 5 need 4
    // cells, plus one.
    for (float length = 0; start + cells < GetDataCount() && length < Along(scrollRectSize); ++cells)
        length += GetMinIconSize() + Along(spacing);
    return cells + 1;
}

Vector2 IUContentSizeListView::GetContentSize() {
    return GetDataCount() > 0 ? MeasuredListView::GetContentSize() : Vector2(0);
}

Vector2 IUContentSizeListView::GetContentIndexSize(std::int32_t index) {
    return GetDataCount() > 0 ? MeasuredListView::GetContentIndexSize(index) : Vector2(0);
}

} // namespace QRVListView
