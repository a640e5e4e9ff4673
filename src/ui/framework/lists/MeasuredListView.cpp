/*
 * Places items of different lengths with the help of a table of their sizes and running ends.
 * Measured fills the table when it is first asked after a SetData or a change of the list's size,
 * and the other methods look things up in it. A subclass must set itemView before that.
 */
#include "ui/framework/lists/MeasuredListView.h"

#include <algorithm>

namespace QRVListView {

using Engine::Vector2;

const MeasuredListView::Measures& MeasuredListView::Measured() {
    const std::size_t count = lstData ? lstData->size() : 0;
    // The count is compared too, so a list that grew without a SetData is measured anew.
    // MeasureItems empties the table to force the same.
    if (measures.dataNumber == dataNumber && measures.sizes.size() == count) return measures;
    measures = {.dataNumber = dataNumber};
    measures.sizes.reserve(count);
    measures.ends.reserve(count);
    float end = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const Vector2 size = itemView->GetItemSize((*lstData)[i]);
        const float length = Along(size);
        measures.sizes.push_back(size);
        // Lengths 30 and 50 with a spacing of 10 end at 40 and 100.
        measures.ends.push_back(end += length + Along(spacing));
        if (measures.shortest > length || measures.shortest <= 0) measures.shortest = length;
    }
    return measures;
}

std::int32_t MeasuredListView::GetStartIndex() {
    // An item counts as the first one until the list is scrolled a spacing past its end; in a horizontal
    // list, until a spacing before it.
    const float gap = layout == Layout::Horizontal ? -spacing.x : spacing.y;
    const std::vector<float>& ends = Measured().ends;
    // With ends 40 and 100 and a vertical spacing of 10, item 0 stays first until the list is
    // scrolled by 50; from there on it is item 1.
    const auto first = std::ranges::upper_bound(ends, Scrolled() - gap);
    return first == ends.end() ? 0 : static_cast<std::int32_t>(first - ends.begin());
}

// The last end is the whole length. An empty list asks for index -1, which is handled below.
Vector2 MeasuredListView::GetContentSize() { return GetContentIndexSize(GetDataCount() - 1); }

Vector2 MeasuredListView::GetContentIndexSize(std::int32_t index) {
    const std::vector<float>& ends = Measured().ends;
    // An index out of range takes the nearest item's end, and an empty list has length 0.
    const float length = ends.empty() ? 0
                                      : ends[static_cast<std::size_t>(std::clamp(
                                            index, 0, static_cast<std::int32_t>(ends.size()) - 1))];
    return layout == Layout::Horizontal ? Vector2(length, scrollRectSize.y)
                                        : Vector2(scrollRectSize.x, length);
}

Vector2 MeasuredListView::GetItemAnchorPos(std::int32_t index) {
    const Vector2 size = GetItemSize(index), whole = content->Size();
    // The cell's middle is half its length before its end. In content 200 high, an item 50 high
    // that ends at 100 lies at 125 - 100 = 25 above the middle.
    const float end = Along(GetContentIndexSize(index));
    const float across = Aligned(alignment, size);
    return layout == Layout::Horizontal ? Vector2(end - (whole.x + size.x) / 2, across)
                                        : Vector2(across, (whole.y + size.y) / 2 - end);
}

Vector2 MeasuredListView::GetItemSize(std::int32_t index) {
    const std::vector<Vector2>& sizes = Measured().sizes;
    if (sizes.empty()) return Vector2(0);
    return sizes[static_cast<std::size_t>(std::clamp(index, 0, static_cast<std::int32_t>(sizes.size()) - 1))];
}

float MeasuredListView::GetItemProcess(std::int32_t index) {
    const float whole = Along(GetContentSize());
    // The last item gives 1, as does an index beyond it; a negative index gives 0.
    return index < 0 || whole <= 0 ? 0 : Along(GetContentIndexSize(index)) / whole;
}

} // namespace QRVListView
