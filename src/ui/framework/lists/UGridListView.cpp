/*
 * Lays out cells of one size in a grid and finds the lines in sight by division. MeasureItems sets
 * the cell size and the number of cells per column, in Init and again when the list's size
 * changes; the other methods then count in whole lines of PerLine cells.
 */
#include "ui/framework/lists/UGridListView.h"

#include <algorithm>

#include "engine/core/EngineLog.h"

namespace QRVListView {

using Engine::Vector2;

void UGridListView::Init() {
    IUListView::Init();
    MeasureItems();
}

void UGridListView::MeasureItems() {
    itemSize = itemPrefab->Get<IUListItemView>()->GetItemSize(iconSize);
    const float step = itemSize.y + spacing.y;
    // A view 320 high with cells of 90 and a spacing of 10 holds 3. A step below 1 isn't divided
    // by.
    numPerColumn = step >= 1 ? Engine::ToInteger(scrollRectSize.y / step) : 0;
    if (numPerRow < 1 || numPerColumn < 1)
        Engine::EngineLog::Error("ScrollRect size is too small to contain even one item");
    // PerLine is a divisor below, so neither number may be 0.
    numPerRow = std::max(numPerRow, 1);
    numPerColumn = std::max(numPerColumn, 1);
    padding = {0, 0};
}

std::int32_t UGridListView::GetMaxShowItemNum() {
    const float length = Along(itemSize);
    const int lines = length >= 1 ? Engine::ToInteger(Along(scrollRectSize) / length) : 0;
    // Two lines more than fit, for those cut off at the edges: a view of 240 with cells of 100,
    // three to a line, needs 4 lines or 12 cells.
    return PerLine() * (lines + 2);
}

std::int32_t UGridListView::GetStartIndex() {
    const float step = Along(itemSize + spacing);
    // A multiple of PerLine, so that the first cell begins a line.
    const int start = step >= 1 ? PerLine() * Engine::ToInteger(Scrolled() / step) : 0;
    return start < 0 || start >= GetDataCount() ? 0 : start;
}

Vector2 UGridListView::GetContentSize() {
    // Rounds up: 7 items, three to a line, need 3 lines.
    const std::int32_t count = (GetDataCount() + PerLine() - 1) / PerLine();
    const auto lines = static_cast<float>(count);
    const Vector2 size = lines > 0 ? itemSize * lines + spacing * (lines - 1) : Vector2(0);
    return layout == Layout::Horizontal ? Vector2(size.x, scrollRectSize.y)
                                        : Vector2(scrollRectSize.x, size.y);
}

Vector2 UGridListView::GetItemAnchorPos(std::int32_t index) {
    const std::int32_t line = index / PerLine(), place = index % PerLine();
    const Vector2 cell = layout == Layout::Horizontal ? Vector2(line, place) : Vector2(place, line);
    const Vector2 corner = (content->Size() - itemSize) * 0.5f;
    // Starts from the middle of the top left cell; y is turned round because lines go down while y
    // points up.
    return Vector2(-corner.x, corner.y) + (itemSize + spacing) * cell * Vector2(1, -1) + padding;
}

} // namespace QRVListView
