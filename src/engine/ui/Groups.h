#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace Engine {

class Rectangle;

// Base of layouts that place their children. Inactive children, and those whose rectangle is free, are left
// out.
class Group : public Layout, public Preferring {
public:
    void SetSpacing(const Vector2& value);
    const Vector2& Spacing() const { return spacing; }
    void SetPadding(const Vector4& leftTopRightBottom);
    void SetAlign(HorizontalAlign horizontal, VerticalAlign vertical);

protected:
    std::vector<Rectangle*> Members() const;
    // Puts a child's upper left corner at a place measured from the group's own, y down.
    void Place(Rectangle& child, const Vector2& size, const Vector2& corner);
    Vector2 Inner() const;

    Vector2 spacing{0};
    Vector4 padding{0}; // left, top, right, bottom
    HorizontalAlign across = HorizontalAlign::Left;
    VerticalAlign up = VerticalAlign::Top;
};

// Children side by side or one below the other, in their own sizes.
class Line : public Group {
public:
    // In a row, "height" gives the children its whole height, and "width" lets them share its width evenly;
    // in a column it is the other way round.
    void SetStretch(bool width, bool height);

    void Apply() override;
    float PreferredWidth() const override { return Preferred(0); }
    float PreferredHeight() const override { return Preferred(1); }

protected:
    explicit Line(int axis) : axis(axis) {}

private:
    float Preferred(int side) const;

    int axis; // 0: a row
    bool stretchWidth = false, stretchHeight = false;
};

class Row : public Line {
public:
    Row() : Line(0) {}
};

class Column : public Line {
public:
    Column() : Line(1) {}
};

// Children in cells of one size, row by row.
class Grid : public Group {
public:
    void SetCell(const Vector2& size);
    void SetColumns(int number); // 0: as many as fit into the width

    void Apply() override;
    float PreferredWidth() const override;
    float PreferredHeight() const override;

private:
    int Columns(int members) const;

    Vector2 cell{100, 100};
    int columns = 0;
};

// Gives its own rectangle the size that its contents need.
class Fitter : public Layout {
public:
    enum class Fit { Off, Smallest, Preferred };
    void SetFit(Fit width, Fit height);
    // Added to the wanted size.
    void SetMargin(const Vector2& value);

    void Apply() override;

private:
    Fit width = Fit::Off, height = Fit::Off;
    Vector2 margin{0};
    Vector2 smallest{0};
    float widest = 0; // beyond it a text breaks its lines; 0: no limit
};

} // namespace Engine
