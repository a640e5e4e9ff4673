/*
 * Lays out cells of one size in a single line, so that indices and places follow from one step,
 * the cell plus its spacing. The size is measured in Init, after the base has set up the content,
 * and again when the list's size changes.
 */
#include "ui/framework/lists/USimpleListView.h"

#include <cmath>

namespace QRVListView {

using Engine::Vector2;

void USimpleListView::Init() {
    IUListView::Init();
    MeasureItems();
}

void USimpleListView::MeasureItems() { itemSize = itemPrefab->Get<IUListItemView>()->GetItemSize(iconSize); }

std::int32_t USimpleListView::GetMaxShowItemNum() {
    const float step = Along(itemSize + spacing);
    // One more than fills the view, as the first cell may be partly out of sight: a view of 240
    // with a step of 60 takes 5.
    return step >= 1 ? Engine::ToInteger(std::ceil(Along(scrollRectSize) / step)) + 1 : 1;
}

std::int32_t USimpleListView::GetStartIndex() {
    const float step = Along(itemSize + spacing);
    const int start = step >= 1 ? Engine::ToInteger(Scrolled() / step) : 0;
    // A list pulled away from its start, or scrolled past its last item, begins with item 0.
    return start < 0 || start >= GetDataCount() ? 0 : start;
}

Vector2 USimpleListView::GetContentSize() {
    const auto count = static_cast<float>(GetDataCount());
    // Spacing lies only between cells: 5 cells of 50 with a spacing of 10 take 290.
    const Vector2 size = count > 0 ? itemSize * count + spacing * (count - 1) : Vector2(0);
    return layout == Layout::Horizontal ? Vector2(size.x, scrollRectSize.y)
                                        : Vector2(scrollRectSize.x, size.y);
}

Vector2 USimpleListView::GetItemAnchorPos(std::int32_t index) {
    // The way from the content's middle to that of the first cell. In those 290 it is 120, and
    // item 2 is 120 further on, so it lies exactly in the middle.
    const Vector2 half = (content->Size() - itemSize) * 0.5f;
    const Vector2 way = (itemSize + spacing) * static_cast<float>(index);
    const float across = Aligned(alignment, itemSize);
    return layout == Layout::Horizontal ? Vector2(initHorizontal - half.x + way.x, across)
                                        : Vector2(across, initVertical + half.y - way.y);
}

} // namespace QRVListView
