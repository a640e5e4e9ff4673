/*
 * Arranges child rectangles in a row, a column or a grid, or sizes a rectangle to its contents.
 * The setters only store a value and call Changed(); the arithmetic is left to Apply(). There a
 * group takes its children from Members() and the room from Inner(), works out a size and an upper
 * left corner for each child with y running down, and leaves the conversion to a y-up local
 * position to Place(). The preferred sizes are measured from the same members, spacing and
 * padding.
 */
#include "engine/ui/Groups.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Group::SetSpacing(const Vector2& value) {
    spacing = value;
    Changed();
}

void Group::SetPadding(const Vector4& leftTopRightBottom) {
    padding = leftTopRightBottom;
    Changed();
}

void Group::SetAlign(HorizontalAlign horizontal, VerticalAlign vertical) {
    across = horizontal;
    up = vertical;
    Changed();
}

// Keeps the order of the children, which is also the order of placing. The pointers are not owned.
std::vector<Rectangle*> Group::Members() const {
    std::vector<Rectangle*> found;
    const Ref<Object> object = GetObject();
    for (int i = 0; i < object->ChildCount(); ++i) {
        const Ref<Object> child = object->Child(i);
        Rectangle* place = child->IsActive() ? Rectangle::Of(*child) : nullptr;
        if (place && !place->IsFree()) found.push_back(place);
    }
    return found;
}

// The room left inside the padding. It stops at 0: a width of 100 with 60 of padding on both sides
// gives 0, not -20.
Vector2 Group::Inner() const {
    const Vector2 size = Rectangle::Need(*GetObject()).Size();
    return {std::max(0.0f, size.x - padding.x - padding.z), std::max(0.0f, size.y - padding.y - padding.w)};
}

void Group::Place(Rectangle& child, const Vector2& size, const Vector2& corner) {
    child.SetSize(size);
    const Rect area = Rectangle::Need(*GetObject()).Area();
    // The local position is that of the pivot, so the pivot's share of the size is added. With a
    // left edge at -100, a corner at 10, a width of 40 and a pivot of 0.5, x is -100 + 10 + 20 =
    // -70.
    const Vector2 place(area.x + corner.x + size.x * child.Pivot().x,
                        area.Top() - corner.y - size.y * (1 - child.Pivot().y));
    const Vector3 before = child.LocalPosition();
    // An unchanged position is not written again, and z stays as it was.
    if (Vector2(before) != place) child.GetObject()->SetLocalPosition({place, before.z});
}

// --- Rows and columns ---

void Line::SetStretch(bool newWidth, bool newHeight) {
    stretchWidth = newWidth;
    stretchHeight = newHeight;
    Changed();
}

void Line::Apply() {
    const std::vector<Rectangle*> members = Members();
    if (members.empty()) return;
    const int cross = 1 - axis;
    const bool shares = axis == 0 ? stretchWidth : stretchHeight;
    const bool fills = axis == 0 ? stretchHeight : stretchWidth;
    const Vector2 inner = Inner();
    const float gap = spacing[axis];
    const float gaps = gap * static_cast<float>(members.size() - 1);
    // Three members with a spacing of 10 in a room of 320 get (320 - 20) / 3 = 100 each. Gaps
    // wider than the room give 0.
    const float share = std::max(0.0f, (inner[axis] - gaps) / static_cast<float>(members.size()));

    std::vector<Vector2> sizes;
    float length = gaps;
    for (const Rectangle* member : members) {
        Vector2 size = member->Size();
        if (shares) size[axis] = share;
        if (fills) size[cross] = inner[cross];
        length += size[axis];
        sizes.push_back(size);
    }

    const Vector2 lean(static_cast<float>(across) * 0.5f, static_cast<float>(up) * 0.5f);
    // Negative when the members are longer than the room: centred, a length of 140 in 100 starts
    // at -20 and sticks out evenly at both ends.
    float along = (inner[axis] - length) * lean[axis];
    for (std::size_t i = 0; i < members.size(); ++i) {
        Vector2 corner(padding.x, padding.y);
        corner[axis] += along;
        // Across the line each member is aligned by itself; one that fills the room has nothing
        // left to lean on.
        corner[cross] += (inner[cross] - sizes[i][cross]) * lean[cross];
        Place(*members[i], sizes[i], corner);
        along += sizes[i][axis] + gap;
    }
}

// Adds up along the axis and takes the largest across it. A row of widths 30 and 50 with a spacing
// of 10 and 5 of padding at each side wants 100. Without members only the padding remains.
float Line::Preferred(int side) const {
    float sum = 0, most = 0;
    const std::vector<Rectangle*> members = Members();
    for (const Rectangle* member : members) {
        const float size = member->Size()[side];
        sum += size;
        most = std::max(most, size);
    }
    if (!members.empty()) sum += spacing[side] * static_cast<float>(members.size() - 1);
    return (side == axis ? sum : most) + (side == 0 ? padding.x + padding.z : padding.y + padding.w);
}

// --- Grids ---

void Grid::SetCell(const Vector2& size) {
    cell = size;
    Changed();
}

void Grid::SetColumns(int number) {
    columns = number;
    Changed();
}

int Grid::Columns(int members) const {
    if (columns > 0) return columns;
    const float step = cell.x + spacing.x;
    // The last column needs no spacing after it, so one is added to the room first: (320 + 10) /
    // 110 gives 3 columns of 100. A step of 0 or less puts all members into one row.
    const int fitting = step > 0 ? ToInteger((Inner().x + spacing.x) / step) : members;
    // At least 1, because the callers divide by it.
    return std::max(1, fitting);
}

void Grid::Apply() {
    const std::vector<Rectangle*> members = Members();
    if (members.empty()) return;
    const int count = static_cast<int>(members.size());
    const int perRow = Columns(count);
    // Rows are rounded up: 7 members at 3 per row make 3. A single row that is not full counts
    // only its filled columns, so that alignment moves what is really there.
    const int used = std::min(perRow, count), rows = (count + perRow - 1) / perRow;
    const Vector2 step = cell + spacing;
    const Vector2 whole = step * Vector2(used, rows) - spacing;
    const Vector2 lean(static_cast<float>(across) * 0.5f, static_cast<float>(up) * 0.5f);
    const Vector2 start = Vector2(padding.x, padding.y) + (Inner() - whole) * lean;
    for (int i = 0; i < count; ++i)
        Place(*members[static_cast<std::size_t>(i)], cell, start + step * Vector2(i % perRow, i / perRow));
}

float Grid::PreferredWidth() const {
    const int count = static_cast<int>(Members().size());
    // Without a fixed number it asks for all members in one row. Columns() would not do here, as
    // its answer depends on the present width.
    const int used = std::min(count, columns > 0 ? columns : count);
    return padding.x + padding.z +
           std::max(0.0f, (cell.x + spacing.x) * static_cast<float>(used) - spacing.x);
}

float Grid::PreferredHeight() const {
    const int count = static_cast<int>(Members().size());
    const int perRow = Columns(count), rows = (count + perRow - 1) / perRow;
    return padding.y + padding.w +
           std::max(0.0f, (cell.y + spacing.y) * static_cast<float>(rows) - spacing.y);
}

// --- Fitters ---

void Fitter::SetFit(Fit newWidth, Fit newHeight) {
    width = newWidth;
    height = newHeight;
    Changed();
}

void Fitter::SetMargin(const Vector2& value) {
    margin = value;
    Changed();
}

// The width first: the height of a text depends on it.
void Fitter::Apply() {
    Rectangle& place = Rectangle::Need(*GetObject());
    // The margin is already in the preferred size when the two are compared: 80 + 10 against a
    // least size of 100 gives 100.
    const auto wanted = [](Fit fit, float preferred, float least) {
        return std::max(least, fit == Fit::Preferred ? preferred : 0);
    };
    if (width != Fit::Off) {
        const float whole = wanted(width, place.PreferredWidth() + margin.x, smallest.x);
        // The limit comes last, so it also wins over the smallest width.
        place.SetWidth(widest > 0 ? std::min(whole, widest) : whole);
    }
    if (height != Fit::Off) place.SetHeight(wanted(height, place.PreferredHeight() + margin.y, smallest.y));
}

} // namespace Engine
