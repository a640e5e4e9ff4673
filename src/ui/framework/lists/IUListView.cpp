/*
 * Binds the items in sight to a few cells and does so again as the list scrolls. SetData keeps the
 * callback, sets the list up the first time, stores the items and runs RefreshListView; afterwards
 * the scroll view's event runs it when the first index changes. Subclasses supply the sizes,
 * places, indices and cells that it asks for.
 */
#include "ui/framework/lists/IUListView.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "ui/helpers/PlakTools.h"

namespace QRVListView {

using Engine::Object;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;

void IUListView::SetData(const ListData& items, RefreshItemIcon refreshIcon) {
    SetData(items, false, 0, std::move(refreshIcon));
}

void IUListView::SetData(const ListData& items, RefreshIndexItemIcon refreshIcon) {
    SetData(items, false, 0, std::move(refreshIcon));
}

void IUListView::SetData(const ListData& items, bool moveTocenter, std::int32_t moveIndex,
                         RefreshItemIcon refreshIcon) {
    // Only one kind of callback is kept; without clearing the other, a list that is given both
    // kinds in turn would call both for each cell.
    refreshItemIcon = std::move(refreshIcon);
    refreshIndexIcon = nullptr;
    Refresh(items, moveTocenter, moveIndex);
}

void IUListView::SetData(const ListData& items, bool moveTocenter, std::int32_t moveIndex,
                         RefreshIndexItemIcon refreshIcon) {
    refreshItemIcon = nullptr;
    refreshIndexIcon = std::move(refreshIcon);
    Refresh(items, moveTocenter, moveIndex);
}

void IUListView::Init() {
    scrollRect = Get<Engine::ScrollView>();
    scrollRect->SetDirections(layout == Layout::Horizontal, layout == Layout::Vertical);
    scrollRect->moved.Add(Ref<Component>(this), [this] { OnValueChanged(); });

    const Ref<Object> inner = Client::UI::PlakTools::AddChild(GetObject());
    inner->SetName("content");
    content = &Rectangle::Need(*inner);
    // With pivot and anchors in the top left corner, the anchored position is the scroll offset
    // itself, which Scrolled relies on: x falls below 0 in a horizontal list, y grows in a
    // vertical one.
    content->SetPivot({0, 1});
    content->SetAnchors({0, 1}, {0, 1});
    content->SetAnchoredPosition({0, 0});
    scrollRect->SetContent(content);
    // Subclasses that measure against this size must call this Init before they do so.
    scrollRectSize = Rectangle::Need(*GetObject()).Size();

    if (!needMask) return;
    // Practically invisible; it takes the touches between the cells.
    if (!Get<Engine::Image>()) GetObject()->Add<Engine::Image>()->SetColor({0, 0, 0, 1 / 255.0f});
    if (!Get<Engine::Mask>()) GetObject()->Add<Engine::Mask>();
}

void IUListView::Refresh(const ListData& items, bool moveToCenter, std::int32_t moveIndex) {
    if (!initialized) {
        Init();
        initialized = true;
    }
    // A null list becomes an empty one, so lstData can be used without a check from here on.
    lstData = items ? items : MakePtr<std::vector<Value>>();
    // Makes cached measures stale even when the same list comes back with as many items as before.
    ++dataNumber;
    RefreshListView(moveToCenter, moveIndex);
}

void IUListView::RefreshListView(bool moveToCenter, std::int32_t moveIndex) {
    // The order matters: the content gets its size before cells are placed, as places count from
    // its middle, and it is moved before the start index is read.
    HideAllItem();
    const Vector2 size = GetContentSize();
    content->SetSize(size);
    if (moveToCenter) MoveToCenter(moveIndex, size, 0);
    const std::int32_t start = std::max(GetStartIndex(), 0);
    // An empty list gives 0 here, so no cell is bound.
    const std::int32_t count = GetCurrentShowItemNum();
    lastStartInex = start;

    for (std::int32_t k = 0; k < count; ++k) {
        const Ref<Object> cell = GetItemGameObject(k);
        Rectangle& place = Rectangle::Need(*cell);
        if (cell->Parent() != content->GetObject()) cell->SetParent(content->GetObject(), false);
        // Read before the anchors are joined in one point and set again after it, since the size
        // of a stretched cell depends on its anchors.
        const Vector2 itsSize = place.Size(); // a cell that is stretched is as large as the list
        place.SetAnchors(Vector2(0.5f), Vector2(0.5f));
        place.SetPivot(Vector2(0.5f));
        place.SetSize(itsSize);
        place.SetAnchoredPosition(GetItemAnchorPos(start + k));
        cell->SetLocalScale({1, 1, 1});

        const Ref<IUListItemView> view = cell->Get<IUListItemView>();
        // Cells are bound by their order in sight: with start 5, cell 0 shows item 5 and cell 1
        // item 6.
        const Value item = lstData->at(static_cast<std::size_t>(start + k));
        view->SetData(item);
        if (refreshItemIcon) refreshItemIcon(view, item);
        if (refreshIndexIcon) refreshIndexIcon(view, item, start + k);
    }
    HideNonuseableItems();
    // With 20 items and 6 cells there are 16 places, so start 0 reports 1/16 and start 15 reports
    // 1.
    const std::int32_t places = std::max(1, GetDataCount() - GetMaxShowItemNum() + 2);
    OnProgress(std::clamp(static_cast<float>(start + 1) / static_cast<float>(places), 0.0f, 1.0f));
}

void IUListView::OnValueChanged() {
    const std::int32_t start = GetStartIndex();
    // Until the first index changes, the bound cells simply move along with the content.
    if (start != lastStartInex && start >= 0) RefreshListView();
}

void IUListView::MoveToCenter(std::int32_t index, float moveTime) {
    if (initialized) MoveToCenter(index, GetContentSize(), moveTime);
}

void IUListView::MoveToCenter(std::int32_t index, const Vector2& contentSize, float moveTime) {
    if (moveType == MoveType::None) return;
    // Relies on the order of MoveType: the horizontal values come before VerticalTop. Axis 0 is x,
    // 1 is y.
    const int axis = moveType < MoveType::VerticalTop ? 0 : 1;
    const float end = GetContentIndexSize(index)[axis], length = GetItemSize(index)[axis];
    const float view = Rectangle::Need(*GetObject()).Size()[axis];
    const float hidden = contentSize[axis] - view;
    float offset = 0;
    // For a view of 300 and an item of length 100 that ends at 500, the offsets are 400 for left
    // or top, 300 for centre and 200 for right or bottom.
    switch (moveType) {
    case MoveType::HorizontalLeft:
    case MoveType::VerticalTop: offset = end - length; break;
    case MoveType::HorizontalCenter:
    case MoveType::VerticalCenter: offset = end - view / 2 - length / 2; break;
    default: offset = end - view;
    }
    // Content that fits into the view has nothing to scroll; testing for it also avoids a division
    // by 0.
    const float share = hidden > 0 ? std::clamp(offset / hidden, 0.0f, 1.0f) : 0;

    // A tween still under way would pull the list off its new place.
    moving.Stop();
    const bool across = layout == Layout::Horizontal;
    // A vertical scroll position runs the other way, with 1 at the start of the list: a share of
    // 0.25 becomes 0.75.
    const float place = across ? share : 1 - share;
    const auto moveTo = [this, across](float value) {
        across ? scrollRect->SetHorizontalPosition(value) : scrollRect->SetVerticalPosition(value);
    };
    if (moveTime <= 0) return moveTo(place); // a tween would set it once more in the next frame
    moving = Engine::Tweens::Value(Ref<Component>(this),
                                   across ? scrollRect->HorizontalPosition() : scrollRect->VerticalPosition(),
                                   place, moveTo, {.seconds = moveTime});
}

// Counts 1 before the first SetData, while there is no list at all.
std::int32_t IUListView::GetDataCount() { return lstData ? static_cast<std::int32_t>(lstData->size()) : 1; }

std::int32_t IUListView::GetCurrentShowItemNum() {
    // Fewer cells are needed near the end: of 10 items from start 8, only 2 remain.
    return std::min(GetMaxShowItemNum(), GetDataCount() - GetStartIndex());
}

float IUListView::Scrolled() const {
    const Vector2 place = content->AnchoredPosition();
    return layout == Layout::Horizontal ? -place.x : place.y;
}

float IUListView::Aligned(Alignment side, const Vector2& size) const {
    // Half of the free space: a cell 100 wide in content 300 wide moves by 100 to either side. A
    // side that lies along the list counts as the middle.
    const Vector2 room = (content->Size() - size) * 0.5f;
    if (layout == Layout::Horizontal)
        return side == Alignment::Bottom ? room.y : side == Alignment::Top ? -room.y : 0;
    return side == Alignment::Right ? room.x : side == Alignment::Left ? -room.x : 0;
}

} // namespace QRVListView
