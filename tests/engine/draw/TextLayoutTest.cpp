/*
 * Lays out short texts with Pango and checks what comes back: glyphs, font families, line breaks,
 * character boxes and the handling of tags. A test builds a TextLayout from a string and a style
 * and reads its size, lines or boxes, while the tag rules are put to TextMarkup::Parse directly.
 * Positions in lines and boxes count in the text as written, tags included, not in the text as
 * shown.
 */
#include "engine/draw/TextLayout.h"

#include <ctime>

#include <pango/pango.h>

#include "engine/draw/TextMarkup.h"

using namespace Engine;

TEST(TextLayout, HasAGlyphForWhateverTheGameSays) {
    const TextLayout text("坦克大战 確認 取消 0123 English, 한국어 ？！《》¥", {});
    EXPECT_EQ(pango_layout_get_unknown_glyphs_count(text.Native()), 0);
}

TEST(TextLayout, FacesFallBackOnTheBodyForWhatTheyLack) {
    // Walks the glyph runs of the first line and names the family of each. Pango may split one
    // font into several runs, so neighbours of the same family count once.
    const auto families = [](Typeface face) {
        const TextLayout text("12 坦克한", {.face = face});
        std::vector<std::string> found;
        for (GSList* run = pango_layout_get_line_readonly(text.Native(), 0)->runs; run; run = run->next) {
            PangoFont* const font = static_cast<PangoGlyphItem*>(run->data)->item->analysis.font;
            PangoFontDescription* const description = pango_font_describe(font);
            // The name belongs to the description, so it is copied before that is freed.
            const std::string family = pango_font_description_get_family(description);
            pango_font_description_free(description);
            if (found.empty() || found.back() != family) found.push_back(family);
        }
        return found;
    };
    EXPECT_THAT(families(Typeface::Body), testing::ElementsAre("WenQuanYi Micro Hei"));
    EXPECT_THAT(families(Typeface::Title), testing::ElementsAre("Smiley Sans", "WenQuanYi Micro Hei"));
    EXPECT_THAT(families(Typeface::Number), testing::ElementsAre("Play", "WenQuanYi Micro Hei"));
}

TEST(TextLayout, AWidthBreaksLinesAndKeepsTheirStart) {
    const std::string words = "<color=#ff0000>one two</color> three four five";
    const TextStyle style{.size = 20};
    const Vector2 free = TextLayout(words, style).Size();
    EXPECT_EQ(TextLayout(words, style, free.x).Lines().size(), 1u) << "fits into its own preferred width";

    const TextLayout narrow(words, style, free.x / 2);
    ASSERT_GE(narrow.Lines().size(), 2u);
    EXPECT_GT(narrow.Size().y, 1.9f * free.y);
    const TextLayout::Line& second = narrow.Lines()[1];
    // The index points into the marked-up source, so the byte before the second line is the space
    // at which the first one broke.
    EXPECT_EQ(words[second.firstByte - 1], ' ');
    // All of the text is ASCII, so bytes and characters count alike here.
    EXPECT_EQ(second.firstCharacter, static_cast<int>(second.firstByte));
    EXPECT_LT(second.box.y, narrow.Lines()[0].box.y);
}

TEST(TextLayout, EveryCharacterHasABoxAndThoseOfTagsAreEmpty) {
    const std::string text = "a<color=#ff0000>坦b</color><quad size=24 width=2/>c";
    const TextLayout layout(text, {.size = 24});
    const std::vector<Rect>& boxes = layout.Boxes();
    ASSERT_EQ(boxes.size(), text.size() - 2); // one of them takes three bytes
    // "a" is 0, the opening tag takes 1 to 15, the closing one 18 to 25, so the quad begins at 26.
    const int tank = 16, b = 17, quad = 26, c = static_cast<int>(boxes.size()) - 1;
    EXPECT_TRUE(boxes[1].IsEmpty());
    EXPECT_TRUE(boxes[tank - 1].IsEmpty());
    EXPECT_NEAR(boxes[tank].x, boxes[0].Right(), 0.1f);
    EXPECT_NEAR(boxes[b].x, boxes[tank].Right(), 0.1f);
    // Size 24 times width 2.
    EXPECT_NEAR(boxes[quad].width, 48, 0.1f);
    EXPECT_NEAR(boxes[c].x, boxes[quad].Right(), 0.1f);
}

TEST(TextLayout, ShowsWhatOnlyLooksLikeATag) {
    const std::pair<const char*, const char*> cases[] = {
        {"<b>x</b>", "x"},          {"<color=#12>x</color>", "<color=#12>x</color>"},
        {"a < b > c", "a < b > c"}, {"</b>x", "</b>x"},
        {"<color=red>x", "x"},      {"<size=-4>x", "<size=-4>x"},
        {"<b><i>x</b></i>", "x"},   {"<script>", "<script>"},
        {"\xff", "\xEF\xBF\xBD"},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(TextMarkup::Parse(text, true).shown, shown) << text;
}

// Some bytes of a message mustn't stop the game for seconds.
TEST(TextLayout, AWordWithoutEndIsLaidOutAsFastAsAnyText) {
    const auto repeated = [](std::string_view part, int count) {
        std::string text;
        for (int i = 0; i < count; ++i)
            text += part;
        return text;
    };
    // The second text has 15,000 openings and then as many closings of another tag. Searching all
    // open tags for each closing would take 225 million steps.
    for (const std::string& text :
         {repeated("<", 100'000), repeated("<b>", 15'000) + repeated("</i>", 15'000)}) {
        const std::clock_t begin = std::clock();
        const TextLayout layout(text, {}, 400);
        EXPECT_GT(layout.Size().y, 1000);
        // One byte is one character here, so each byte needs its box.
        EXPECT_EQ(layout.Boxes().size(), text.size());
        EXPECT_LT(std::clock() - begin, 3 * CLOCKS_PER_SEC) << text.substr(0, 3);
    }
}

TEST(TextLayout, APlayersTagsAreShownAndTakeNoOtherRoom) {
    const std::string name = "<color=#ff0000>Boss</color>";
    TextStyle plain;
    plain.markup = false;
    // Escaped text with markup on must be as wide as the raw name with markup off.
    const TextLayout escaped(TextLayout::Escaped(name), {}), wanted(name, plain);
    EXPECT_NEAR(escaped.Size().x, wanted.Size().x, 0.5f);
    EXPECT_TRUE(TextMarkup::Parse(TextLayout::Escaped(name), true).spans.empty());
}
