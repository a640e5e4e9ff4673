#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace Engine {

struct TextPaint;

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

// A text in its rectangle. <color=#rrggbb> and the other marks of TextLayout are obeyed unless markup is off.
class Text : public Graphic, public Preferring {
public:
    Text() { SetTouchable(false); }

    // Exactly what was written, marks included.
    const std::string& GetText() const { return text; }
    virtual void SetText(std::string_view value);

    float FontSize() const { return font; }
    void SetFontSize(float size);
    void SetAlign(HorizontalAlign horizontal, VerticalAlign vertical);
    HorizontalAlign AlignAcross() const { return across; }
    VerticalAlign AlignUp() const { return up; }
    void SetMarkup(bool on); // off: marks are shown as they are written
    // Highlights the characters between these two places; none when both are the same.
    void Light(std::size_t from, std::size_t to);

    // Colours each line from its top to its bottom, instead of in one colour.
    void SetGradient(const Color& top, const Color& bottom);
    void ClearGradient();

    // The width that the text needs if no line is broken; the height that it needs at the present width.
    float PreferredWidth() const override;
    float PreferredHeight() const override;

    // The text as it stands in the rectangle: its lines, and a box for each character of the text, tags
    // included (theirs are empty). Add the corner to come to coordinates of the rectangle.
    const TextLayout& Lines() const;
    Vector2 LinesCorner() const; // upper left

    void Paint(Painter& painter) override;
    Rect PaintedArea() const override;
    void Changed() override;

protected:
    void OnCopied() override;
    // What is laid out: the text, unless a derived class shows something else.
    virtual std::string ShownText() const { return text; }

private:
    TextStyle Style(float size) const;
    TextPaint Brush() const;

    std::string text;
    float font = 40;
    Typeface face = Typeface::Body;
    HorizontalAlign across = HorizontalAlign::Center;
    VerticalAlign up = VerticalAlign::Middle;
    bool wrap = true;    // break lines at the width
    bool shrink = false; // take a smaller size where the text doesn't fit, down to half
    bool cut = false;    // the same down to four fifths, then a line ends in "…"
    bool bold = false;
    bool markup = true;
    float spacing = 1; // of lines
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    bool gradient = false;
    Color colorTop, colorBottom;
    std::size_t litFrom = 0, litTo = 0;

    struct Cache;
    mutable std::shared_ptr<Cache> cache;
};

} // namespace Engine
