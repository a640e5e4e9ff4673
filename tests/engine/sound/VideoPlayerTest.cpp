/*
 * Checks a player that shows a still picture for a given time in place of a film. Choose writes a
 * small text file with a picture and a length in seconds beside the name of the film, then sets
 * the source, which reads it. The picture appears on the image of the same object.
 */
#include "engine/sound/VideoPlayer.h"

#include "engine/core/Files.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "fixtures/InterfaceStage.h"

using namespace Engine;

namespace {

class Film : public testing::Test {
protected:
    Film() {
        Folders::Install({.assets = stage.folder.Path()});
        Files::Write(stage.folder / "still.png", Texture(3, 2).ToPng());
    }
    void Choose(const std::string& picture, const std::string& seconds) {
        Files::Write(stage.folder / "Intro.film", picture + " " + seconds);
        player->SetSource("Intro.mp4");
    }

    InterfaceStage stage;
    Ref<Object> screen = stage.Show("<image><component class='VideoPlayer'/></image>");
    Ref<VideoPlayer> player = screen->Get<VideoPlayer>();
};

} // namespace

TEST_F(Film, ShowsItsPictureForItsLengthOrInALoop) {
    Choose("still.png", "2");
    EXPECT_EQ(screen->Get<Image>()->GetSprite()->texture->Width(), 3);
    player->Play();
    stage.Step(55);
    // If this began anew, the film would still be playing after the ten steps below.
    player->Play(); // goes on
    EXPECT_TRUE(player->IsPlaying());
    stage.Step(10);
    EXPECT_FALSE(player->IsPlaying());
    player->loop = true;
    player->Play();
    stage.Step(100);
    EXPECT_TRUE(player->IsPlaying());
}

TEST_F(Film, NeedsItsFileAPictureAndALength) {
    EXPECT_THROW(player->SetSource("Missing.mp4"), std::runtime_error);
    EXPECT_THROW(Choose("missing.png", "2"), std::runtime_error);
    EXPECT_THROW(Choose("still.png", "0"), std::runtime_error);
    // The sources above were all refused, so there is nothing to play.
    EXPECT_THROW(player->Play(), std::runtime_error);
}
