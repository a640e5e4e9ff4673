/*
 * Compares a layer that repaints only what has changed with a picture painted in full. Update
 * takes a function that paints everything, finds out what differs from the last call, and tells
 * whether the picture has changed. The first test changes one property of a panel after another
 * and asks for equal pixels each time. The second asks which parts are filled and whether an
 * opaque cover hides what lies below the layer.
 */
#include "engine/draw/PaintedLayer.h"

#include "engine/draw/Painter.h"
#include "fixtures/LookAlike.h"

using namespace Engine;

namespace {

constexpr int kWidth = 330, kHeight = 200;

// Some of everything that a painter can do, each in a corner of its own.
struct Panel {
    // Each field feeds one argument of Paint, so a test can change a single thing and leave the
    // other calls as they were.
    Color ground{0.1f, 0.2f, 0.3f, 0.5f}, ink{1, 1, 1, 1};
    Vector2 place{40, 150};
    float degrees = 0, radius = 6, clipRadius = 8, border = 3;
    Gradient colors{{0, {1, 0, 0, 1}}, {1, {0, 0, 1, 1}}};
    std::shared_ptr<TextLayout> text = std::make_shared<TextLayout>("Tank", TextStyle{});
    TextPaint brush;
    Ptr<Texture> picture = MakePtr<Texture>(2, 2);
    SpritePaint look;
    bool swapped = false, marked = true;

    Panel() { picture->Clear(0xFFFF8000); }

    void Paint(Painter& painter) const {
        painter.FillRect({0, 0, kWidth, 100}, ground);
        // Every push needs its pop, or the transform, clip or colours would also act on what is
        // painted later. The colours lie within the clip and are therefore popped first.
        painter.PushTransform(place, degrees);
        painter.DrawText(*text, {0, 0}, brush);
        painter.DrawSprite({"", picture}, {70, -20, 30, 30}, look);
        painter.Pop();
        painter.PushClip({200, 130, 50, 40}, clipRadius);
        painter.PushColors({190, 120, 70, 60}, colors);
        painter.FillRect({190, 120, 70, 60}, {});
        painter.Pop();
        painter.Pop();
        // The two squares overlap from 30 to 60. Normally the one in ink comes first and green
        // covers it; swapped paints the same two in the other order, so nothing but the order
        // differs.
        for (const bool first : {!swapped, swapped})
            painter.FillRect({first ? 20.0f : 30.0f, 20, 40, 40}, first ? ink : Color{0, 1, 0, 1}, radius);
        if (marked) painter.DrawBorder({100, 20, 40, 40}, ink, border);
        painter.DrawTexture(*picture, {170, 20, 20, 20});
    }
};

// Parts that overlap are counted twice, so the sum is never less than the area they cover.
int Area(const std::vector<PixelRect>& parts) {
    int sum = 0;
    for (const PixelRect& part : parts)
        sum += part.width * part.height;
    return sum;
}

} // namespace

TEST(PaintedLayer, PaintsWhatHasChangedAndLooksAsIfAllWerePainted) {
    Panel panel;
    // The changes add up in one panel and their order matters: amount, for instance, needs the
    // radial fill set before it. Picture refills the same texture, so the layer must notice new
    // content behind an unchanged pointer.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"ground", [&] { panel.ground.r = 0.5f; }},
        {"colour", [&] { panel.ink.g = 0; }},
        {"place", [&] { panel.place += Vector2(23.4f, 12); }},
        {"radius", [&] { panel.radius = 15; }},
        {"clip", [&] { panel.clipRadius = 18; }},
        {"border", [&] { panel.border = 7; }},
        {"colours", [&] { panel.colors.keys[0].color.g = 1; }},
        {"text", [&] { panel.text = std::make_shared<TextLayout>("Tamk", TextStyle{}); }},
        {"text's colour", [&] { panel.brush.color.b = 0; }},
        {"outline", [&] { panel.brush.outline = 14; }},
        {"gradient", [&] { panel.brush.gradient = true; }},
        {"picture", [&] { panel.picture->Clear(0xFF00FF80); }},
        {"tint", [&] { panel.look.color.g = 0.5f; }},
        {"grey", [&] { panel.look.grey = true; }},
        {"fill", [&] { panel.look.fill = {.kind = SpriteFill::Kind::Radial, .amount = 0.7f}; }},
        {"amount", [&] { panel.look.fill.amount = 0.4f; }},
        {"turn", [&] { panel.degrees = -35; }},
        {"order", [&] { panel.swapped = true; }},
        {"gone", [&] { panel.marked = false; }}};
    PaintedLayer layer;
    const auto update = [&] { return layer.Update(kWidth, kHeight, [&](Painter& p) { panel.Paint(p); }); };
    ASSERT_TRUE(update());
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        change();
        EXPECT_TRUE(update());
        // Two thirds of 66,000 pixels are 44,000. The ground alone takes 33,000, so the limit
        // leaves room for it but not for painting everything.
        EXPECT_LT(Area(layer.Repainted()), kWidth * kHeight * 2 / 3);
        // The measure is a fresh picture painted without any memory of earlier states.
        Texture whole(kWidth, kHeight);
        Painter painter(whole);
        panel.Paint(painter);
        EXPECT_EQ(DifferentPixels(*layer.Picture(), whole), 0);

        // Without a change nothing is painted, and the stamp stays, so the picture still counts as
        // the same.
        const std::uint64_t stamp = layer.Picture()->Stamp();
        EXPECT_FALSE(update());
        EXPECT_EQ(layer.Picture()->Stamp(), stamp);
    }
}

TEST(PaintedLayer, KnowsWhatIsEmptyAndWhatIsHidden) {
    PaintedLayer layer;
    // Lives outside the painting function, so the small square stands one pixel further right at
    // each call.
    float moving = 0;
    const auto paint = [&](float height, float alpha, float corners) {
        return layer.Update(kWidth, kHeight, [&](Painter& painter) {
            painter.FillRect({++moving, 10, 8, 8}, {});
            if (corners > 0) painter.PushClip({0, 0, kWidth, kHeight}, corners);
            painter.FillRect({0, 0, kWidth, height}, {0, 0, 0, alpha});
        });
    };
    // A cover of height 0 leaves only the square of 64 pixels. The filled parts may be coarser
    // than that, but must stay below 3,300.
    paint(0, 1, 0);
    EXPECT_GT(Area(layer.Filled()), 0);
    EXPECT_LT(Area(layer.Filled()), kWidth * kHeight / 20);
    // Each cover fails in one respect: it is a row too short, slightly transparent, or cut at its
    // rounded corners.
    for (const Vector3 cover :
         {Vector3(kHeight - 1, 1, 0), Vector3(kHeight, 0.9f, 0), Vector3(kHeight, 1, 20)}) {
        paint(cover.x, cover.y, cover.z);
        EXPECT_FALSE(layer.HidesAll());
    }
    paint(kHeight, 1, 0);
    EXPECT_TRUE(layer.HidesAll());
    // The square has moved again, but beneath an opaque cover, so Update reports no change.
    EXPECT_FALSE(paint(kHeight, 1, 0)) << "what moves behind it changes nothing";
}
