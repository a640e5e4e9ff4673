#include "ui/framework/lists/USimpleDiffSizeListView.h"

namespace QRVListView {

void USimpleDiffSizeListView::Init() {
    IUListView::Init();
    itemView = itemPrefab->Get<IUListItemView>();
}

std::int32_t USimpleDiffSizeListView::GetMaxShowItemNum() {
    const std::int32_t start = GetStartIndex();
    // Of the first item only the end may be in sight.
    const float needed = Along(scrollRectSize + GetItemSize(start) + spacing);
    std::int32_t cells = 0;
    for (float length = 0; start + cells < GetDataCount() && length < needed; ++cells)
        length += Along(GetItemSize(start + cells) + spacing);
    return cells + 1;
}

} // namespace QRVListView
