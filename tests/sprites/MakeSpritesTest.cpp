/*
 * Runs the make_sprites program on a small asset folder and looks at the result through the
 * engine's own Atlas and PictureCache. Make writes the atlas and the drawings, runs the tool and
 * returns its complaints, where empty text means success. The tests then compare painted pixels,
 * or look for the file and line of each slip. The last test turns to MissingPictures, which has to
 * report pictures that were asked for in vain.
 */
#include <cstdlib>

#include <gtest/gtest-spi.h>

#include "engine/draw/PictureCache.h"
#include "engine/templates/Library.h"
#include "fixtures/Pictures.h"
#include "ui/helpers/ClientPictures.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

// The real tool on assets of the test's own.
class MakeSprites : public testing::Test {
protected:
    // The two style files give the colour names that the recipes use: accent is red and sea is
    // blue. Installing the same folder for the engine lets Atlas::Load find what the tool has made
    // there.
    MakeSprites() {
        for (const char* name : {"AtlasPrefab", "Drawings", "Styles"})
            std::filesystem::create_directories(folder / name);
        Files::Write(folder / "Styles/Colours.xml",
                     "<styles><color name='accent' value='#ff0000'/></styles>");
        Files::Write(folder / "Styles/Paints.xml", "<styles><color name='sea' value='#0000ff'/></styles>");
        Folders::Install({folder.Path(), folder / "data", folder / "scratch"});
    }

    // Runs the tool and gives its complaints. The drawings begin in line 2 of their file.
    std::string Make(std::string_view atlas, const std::string& drawings = "") {
        // Both inputs are written anew on each call, so a second Make replaces the whole atlas
        // instead of adding to it, while the tool's earlier output stays in the folder.
        Files::Write(folder / "AtlasPrefab/shop.atlas", atlas);
        // The shape "left" is the full square moved 5 of 10 units to the left, so only its left
        // half is covered. The data-room of "badge" is the top right quarter of its view box,
        // which begins at 5 5.
        Files::Write(folder / "Drawings/own.svg",
                     "<svg xmlns='http://www.w3.org/2000/svg'>\n" + drawings + R"(
            <symbol id='full' viewBox='0 0 10 10'><rect width='10' height='10'/></symbol>
            <symbol id='left' viewBox='0 0 10 10' color='accent'><use href='#full' x='-5' opacity='.999'/></symbol>
            <symbol id='badge' viewBox='5 5 10 10' data-room='10 5 5 5'><rect width='20' height='20'/></symbol>
            </svg>)");
        const int status = std::system(Format("'{0}' '{1}' 2>'{2}'", (BuildDir() / "make_sprites").string(),
                                              folder.Path().string(), (folder / "said").string())
                                           .c_str());
        const std::string said = *Files::Read(folder / "said");
        // Status and complaints have to agree: a failure without a word is as wrong as a complaint
        // with status 0.
        EXPECT_EQ(status == 0, said.empty()) << said;
        return said;
    }

    static Ptr<Texture> Read(const Sprite& sprite) { return PictureCache::Current().Read(sprite); }

    // The middles of the quarters, row by row: red, green, blue, white, nothing or something else.
    static std::string Quarters(const Texture& picture) {
        // For a picture of 40 by 40 the points lie in rows and columns 10 and 30, far from the
        // edges of a quarter.
        std::string seen;
        for (const int y : {1, 3})
            for (const int x : {1, 3}) {
                // The mask keeps the upper four bits of alpha, red, green and blue, so slight
                // rounding in the painting does not matter. 0xFFFE0000 still becomes 0xF0F00000,
                // which is red.
                const std::uint32_t pixel = picture.Row(picture.Height() * y / 4)[picture.Width() * x / 4];
                static const std::map<std::uint32_t, char> names{
                    {0xF0F00000, 'r'}, {0xF000F000, 'g'}, {0xF00000F0, 'b'}, {0xF0F0F0F0, 'w'}, {0, '.'}};
                const auto name = names.find(pixel & 0xF0F0F0F0);
                seen += name == names.end() ? '?' : name->second;
            }
        return seen;
    }

    TemporaryFolder folder;
};

TEST_F(MakeSprites, LayersGoWhereTheirLineSays) {
    Texture green(4, 4);
    green.Clear(0xFF00FF00);
    Files::Write(folder / "green.png", green.ToPng());
    // The results show the rules of a line. Offsets are percentages with y pointing up: at 25 25
    // moves a layer by 10 of 40 pixels to the right and up, so the half-sized square fills the top
    // right quarter. Turning by 90 brings the left half to the bottom. Later layers cover earlier
    // ones, "inside" keeps a layer within what is already painted, and a layer after "badge" goes
    // into its room.
    const std::vector<std::pair<std::string, std::string>> cases{
        {"own/left", "r.r."},
        {"own/left sea flip", ".b.b"},
        {"own/left 00ff00 turn 90", "..gg"},
        {"own/full scale .5 at 25 25", ".w.."},
        {"own/full alpha .5", "????"},
        {"own/full sea + own/left", "rbrb"},
        {"own/left + own/full sea at 0 50 inside", "b.r."},
        {"own/badge sea + own/full accent", "brbb"},
        {"own/full + @shop/s0 turn 180", "wrwr"},
        {"own/full sea + green.png at -50 0", "gbgb"},
        {"square accent", "rrrr"},
        {"arrow_drop_up scale 2.4 at 0 -15", "..ww"},
    };
    std::string atlas = "size 40 40\n";
    // The names count from s0, and a later case refers to @shop/s0, so the left half has to stay
    // the first case.
    for (std::size_t i = 0; i < cases.size(); ++i)
        atlas += Format("s{0} = {1}\n", i, cases[i].first);
    ASSERT_EQ(Make(atlas), "");
    const Ptr<Atlas> made = Atlas::Load("AtlasPrefab/shop");
    for (std::size_t i = 0; i < cases.size(); ++i)
        EXPECT_EQ(Quarters(*Read(*made->Find(Format("s{0}", i)))), cases[i].second) << cases[i].first;
}

TEST_F(MakeSprites, TheGameFindsWhatWasMadeAndNothingElse) {
    // This run exists only to leave "old" behind, which the next run no longer names.
    ASSERT_EQ(Make("size 10 10\nold = star"), "");
    // A new size line starts afresh: the border and the doubled pixels of the first do not carry
    // over to the sprites below it.
    ASSERT_EQ(Make("size 40 30 border 1 2 3 4 pixels 2\ngold = star # a remark\n\n"
                   "size 20 20 outline 3\n\"two words\" = own/full scale .5\nlost = star"),
              "");
    const Ptr<Atlas> atlas = Atlas::Load("AtlasPrefab/shop");
    const Ptr<Sprite> gold = atlas->Find("gold");
    EXPECT_EQ(gold->size, Vector2(40, 30));
    EXPECT_EQ(gold->border, Vector4(1, 2, 3, 4));
    // The size stays 40 in the game's units, while "pixels 2" stores 80 real pixels across.
    EXPECT_EQ(Read(*gold)->Width(), 80);

    const Ptr<Sprite> other = atlas->Find("two words");
    EXPECT_EQ(other->border, Vector4(0));
    // At scale .5 the square covers columns 5 to 14 of 20, and the outline of 3 reaches out to
    // column 2. Column 3 is therefore opaque and nearly black, and column 1 is empty. The mask
    // asks for full alpha but allows each colour up to 31.
    EXPECT_EQ(Read(*other)->Row(10)[3] & 0xFFE0E0E0, 0xFF000000) << "the outline";
    EXPECT_EQ(Read(*other)->Row(10)[1], 0u);
    EXPECT_FALSE(atlas->Find("old"));
    EXPECT_FALSE(Atlas::Load("AtlasPrefab/missing"));

    // The atlas still lists the sprite when its pixels are gone, so Find succeeds and only Read
    // gives nothing.
    std::filesystem::remove(folder / "Made/Sprites/shop/lost.pixels");
    MissingPictures::Expect("lost");
    EXPECT_FALSE(Read(*atlas->Find("lost")));
}

TEST_F(MakeSprites, AGameKeepsItsPicturesUntilAllNewOnesAreThere) {
    ASSERT_EQ(Make("size 10 10\ngold = star"), "");
    const Ptr<Atlas> atlas = Atlas::Load("AtlasPrefab/shop");
    // The new gold is good by itself and would be 20 wide, but the unknown glyph fails the run and
    // the old picture has to remain.
    EXPECT_NE(Make("size 20 20\ngold = star\nnew = no_such_glyph"), "");
    EXPECT_EQ(Read(*atlas->Find("gold"))->Width(), 10);
}

TEST_F(MakeSprites, ASlipInALineFailsWithFileAndLine) {
    // The slips of the first group are found while reading, those of the second while painting.
    const std::vector<std::pair<std::string, std::string>> groups[] = {
        {{"a = star purple", "purple"},
         {"b = star scale big", "big"},
         {"c = star at 5", "more"},
         {"good = star", "two sprites"},
         {"../d = star", "name"},
         {"e 10 10", "NAME = PICTURE"},
         {"size 0 10", "0"},
         {"size 4000 10 pixels 2", "at most"}},
        {{"a = no_such_glyph", "no_such_glyph"},
         {"b = own/nothing", "own/nothing"},
         {"c = @shop/nothing", "shop/nothing"},
         {"d = @shop/d", "itself"},
         {"e = star + star at 300 0", "nothing is seen"},
         {"f = lost.png", "lost.png"}}};
    // Each group needs a run of its own, since the painting slips could not show beside slips in
    // reading. Within a group one run has to report them all.
    for (const auto& slips : groups) {
        std::string atlas = "size 10 10\ngood = star\n";
        for (const auto& slip : slips)
            atlas += slip.first + "\n";
        const std::string said = Make(atlas);
        for (std::size_t i = 0; i < slips.size(); ++i)
            EXPECT_THAT(said,
                        testing::ContainsRegex(Format("shop.atlas:{0}: [^\n]*{1}", i + 3, slips[i].second)));
    }
}

TEST_F(MakeSprites, ASlipInADrawingFailsWithFileAndLine) {
    const std::vector<std::pair<std::string, std::string>> slips{{"<path d='M0 0L5'/>", "M0 0L5"},
                                                                 {"<path d='M0 0X5 5'/>", "M0 0X5 5"},
                                                                 {"<circle r='big'/>", "big"},
                                                                 {"<circle radius='3'/>", "radius"},
                                                                 {"<cirle/>", "cirle"},
                                                                 {"<g transform='rotate(1 2)'/>", "rotate"},
                                                                 {"<g fill='sea.darker'/>", "sea.darker"},
                                                                 {"<g fill='url(#lost)'/>", "lost"},
                                                                 {"<use href='#gone'/>", "gone"},
                                                                 {"<g id='twice'/><g id='twice'/>", "twice"},
                                                                 {"<symbol id='boundless'/>", "viewBox"}};
    std::string drawings;
    for (const auto& slip : slips)
        drawings += slip.first + "\n";
    const std::string said = Make("", drawings);
    for (std::size_t i = 0; i < slips.size(); ++i)
        EXPECT_THAT(said, testing::ContainsRegex(Format("own.svg:{0}: [^\n]*{1}", i + 2, slips[i].second)));
    EXPECT_THAT(Make("", "\n<g></path>"), HasSubstr("own.svg:3: "));
}

TEST_F(MakeSprites, ATestThatMissesAPictureFails) {
    ASSERT_EQ(Make("size 10 10\ngold = star"), "");
    // The asking happens outside the macro, which wants exactly one failure with the name in its
    // message, and that failure has to come from Check.
    const auto fails = [](const char* name, auto ask) {
        ask();
        EXPECT_NONFATAL_FAILURE(MissingPictures::Check(), name);
    };
    // The three misses differ: a name that the library lacks, a sprite that an existing atlas
    // lacks, and an atlas that does not exist.
    fails("word", [] { Library::Current().FindSprite("word"); });
    fails("silver", [] { Client::ClientPictures::GetSprite("shop", "silver"); });
    fails("nowhere", [] { Client::ClientPictures::GetSprite("nowhere", "gold"); });
}

} // namespace
