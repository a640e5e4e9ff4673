/*
 * Checks 2D painting by drawing into a small texture in memory and reading its pixels back. The
 * fixture holds the 100 by 60 picture that the tests paint on, and its helpers count painted
 * pixels or read one with y going up. An unpainted pixel is 0, so a test clears the picture
 * between two drawings where leftovers would spoil the next reading.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/PackedPixels.h"
#include "fixtures/Pictures.h"

using namespace Engine;

namespace {

class Painting : public testing::Test {
protected:
    // Rows are stored from the top while painting counts from the bottom, so y is turned round: y
    // 10 of 60 reads row 49.
    std::uint32_t At(int x, int y) const { return picture.Row(picture.Height() - 1 - y)[x]; }
    // Pixels that something was painted on.
    int Painted() const {
        const std::uint32_t* const first = picture.Pixels();
        return static_cast<int>(picture.Width() * picture.Height() -
                                std::count(first, first + picture.Width() * picture.Height(), 0u));
    }

    Texture picture{100, 60};
};

Ptr<Sprite> Plain(std::uint32_t color) {
    const auto texture = MakePtr<Texture>(8, 8);
    texture->Clear(color);
    return Sprite::Of(texture);
}

} // namespace

TEST_F(Painting, CoordinatesGoUpAndPushesHoldUntilTheirPop) {
    Painter painter(picture);
    painter.PushTransform({10, 10}, 0, {2, 2});
    painter.PushClip({0, 0, 5, 5});
    painter.FillRect({0, 0, 50, 50}, {1, 0, 0, 1});
    painter.Pop();
    painter.Pop();
    // The clip of 5 by 5 units was pushed under the scale of 2, so it lets through pixels 10 to 19
    // both ways, 10 * 10 together.
    EXPECT_EQ(Painted(), 100);
    EXPECT_EQ(At(10, 10), 0xFFFF0000);
    EXPECT_EQ(At(19, 19), 0xFFFF0000);
    EXPECT_THROW(painter.Pop(), std::logic_error);
}

TEST_F(Painting, SpritesAreFilledTintedAndGrey) {
    Painter painter(picture);
    const Ptr<Sprite> white = Plain(0xFFFFFFFF);
    const Rect all{0, 0, 100, 60};
    painter.DrawSprite(
        *white, all,
        {.color = {0, 1, 0, 1}, .fill = {SpriteFill::Kind::Linear, SpriteFill::From::Left, true, 0.25f}});
    EXPECT_EQ(Painted(), 25 * 60);
    // Column 24 is the last of the 25 that a quarter of 100 gives.
    EXPECT_EQ(At(24, 30), 0xFF00FF00);

    picture.Clear();
    // A quarter turn clockwise from the top covers the upper right.
    painter.DrawSprite(*white, all, {.fill = {SpriteFill::Kind::Radial, SpriteFill::From::Top, true, 0.25f}});
    EXPECT_NE(At(75, 45), 0u);
    EXPECT_EQ(At(25, 45), 0u);
    EXPECT_EQ(At(75, 15), 0u);

    painter.DrawSprite(*Plain(0xFFFF0000), all, {.grey = true});
    EXPECT_EQ(At(5, 5) >> 16 & 255, At(5, 5) & 255);
}

TEST_F(Painting, ASlicedSpriteKeepsItsBorder) {
    const auto texture = MakePtr<Texture>(12, 12);
    texture->Clear(0xFFFF0000);
    for (int y = 4; y < 8; ++y)
        std::fill(texture->Row(y) + 4, texture->Row(y) + 8, 0xFF00FF00);
    const Ptr<Sprite> frame = Sprite::Of(texture);
    frame->border = Vector4(4);
    Painter(picture).DrawSprite(*frame, {0, 0, 100, 60}, {.sliced = true});
    EXPECT_EQ(At(2, 30), 0xFFFF0000);
    EXPECT_EQ(At(50, 30), 0xFF00FF00);
    // Were the border stretched with the sprite, it would be 100 * 4 / 12, about 33 pixels wide,
    // and column 7 would be red.
    EXPECT_EQ(At(7, 30), 0xFF00FF00);
    EXPECT_EQ(At(97, 58), 0xFFFF0000);
}

TEST_F(Painting, ASpriteWithoutPictureShowsItsName) {
    const Rect all{0, 0, 100, 60};
    Texture named = picture, nameless = picture;
    MissingPictures::Expect("icon_gold");
    Painter(named).DrawSprite(*Sprite::Plate("icon_gold"), all);
    Painter(nameless).DrawSprite(Sprite{}, all);
    const auto colors = [](const Texture& t) {
        // Letters add shades to the middle row, so counting its different colours tells a plate
        // with a name from one without.
        return std::set<std::uint32_t>(t.Row(30), t.Row(30) + t.Width()).size();
    };
    EXPECT_GT(colors(named), colors(nameless) + 5);
}

TEST_F(Painting, FilesAreReadWhenTheyAreShown) {
    const BlankAtlas files("shop", {"gold", "broken"});
    const std::filesystem::path folder = Folders::Current().assets / "Made/Sprites/shop";
    picture.Clear(0xFFFF0000);
    const std::string packed = PackedPixels::Pack(100, 60, picture.Pixels());
    Files::Write(folder / "gold.pixels", packed);
    // One byte short, so the file is there but its picture can't be shown.
    Files::Write(folder / "broken.pixels", packed.substr(0, packed.size() - 1));

    // Loads the atlas anew on each call, so the second "gold" succeeds only if the pixels outlive
    // the deleted file.
    const auto show = [&](const char* name) {
        picture.Clear();
        Painter(picture).DrawSprite(*Atlas::Load("AtlasPrefab/shop")->Find(name), {0, 0, 50, 10});
        return Painted();
    };
    EXPECT_EQ(show("gold"), 50 * 10);
    EXPECT_EQ(At(5, 5), 0xFFFF0000);
    std::filesystem::remove(folder / "gold.pixels");
    EXPECT_EQ(show("gold"), 50 * 10) << "another battle, another atlas, and the same picture";
    EXPECT_EQ(At(5, 5), 0xFFFF0000);
    MissingPictures::Check();
    MissingPictures::Expect("broken");
    EXPECT_GT(show("broken"), 400) << "a plate stands in";
}

TEST_F(Painting, PicturesSurviveTheirWayThroughPng) {
    Painter(picture).FillRect({10, 10, 30, 30}, {1, 0, 0, 0.5f});
    const Ptr<Texture> again = Texture::Decode(picture.ToPng());
    ASSERT_TRUE(again);
    EXPECT_EQ(again->Width(), 100);
    EXPECT_EQ(again->Row(30)[20], picture.Row(30)[20]);
    const TemporaryFolder folder;
    Files::Write(folder / "some.png", picture.ToPng());
    EXPECT_EQ(Sprite::OfFile(folder / "some.png", "")->size, Vector2(100, 60));
    // Sixty bytes keep the PNG signature and header, 33 bytes together, and lose the end of the
    // file.
    EXPECT_FALSE(Texture::Decode(picture.ToPng().substr(0, 60)));
    EXPECT_FALSE(Texture::Decode("no picture at all"));
}
