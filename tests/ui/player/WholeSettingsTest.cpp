// The settings in the real client, in the hall and in battle.

#include "battle/cameras/CameraManager.h"
#include "engine/draw/RenderWorld.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeBattle.h"
#include "foundation/prefs/PreferenceKey.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace {

// The list of languages is opened second, as it would cover part of the panel in the first
// picture.
TEST(WholeSettings, HaveRoomForAllThatTheyShow) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string name = std::string("Settings-") + language + "-" + std::to_string(width);
            PlayWithRoomForTexts(game,
                                 "tap buttonmenue \n tap SettingBtn \n wait 0.5 \n picture " + name + ".png");
            PlayWithRoomForTexts(game, "tap current \n wait 0.5 \n picture " + name + "-languages.png");
        }
}

// Goes all the way from the list to the dialog's OK and then reads a label of the hall, which lies
// outside the settings.
TEST(WholeSettings, AnotherLanguageIsReadEverywhereAndOutlastsARestart) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap buttonmenue
        tap SettingBtn
        tap current
        tap "简体中文"
        tap "OK")");
    // The first round checks the hall right after the change, the second one after a restart, when
    // the language can only come from what was stored.
    for (int start = 0; start < 2; ++start) {
        game.EnterHall();
        EXPECT_EQ(game.TextOf("battle/label"), "战斗");
        game.Restart();
    }
}

TEST(WholeSettings, TakeEffectInBattle) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    // Measures from the camera manager's object to the main camera. The distance stays comparable
    // while the tank and the camera move together.
    const auto cameraDistance = [] {
        const auto& camera = *Client::CustomCamera::CameraManager::Instance;
        return glm::distance(camera.GetObject()->Position(), camera.MainCamera()->GetObject()->Position());
    };
    // The slider is dragged to the right for the far value and back by the same amount. The camera
    // must come nearer by more than 1 while the panel is still open, so the effect doesn't wait
    // for closing.
    game.Play("tap settings \n wait SettingUI \n drag distance by 0.08,0 \n wait 1");
    const float far = cameraDistance();
    game.Play("drag distance by -0.08,0 \n wait 1");
    EXPECT_LT(cameraDistance(), far - 1);
    // In battle the panel opens without the choice of language.
    EXPECT_FALSE(game.Sees("languageRow"));
    EXPECT_TRUE(game.Sees("Joystick0"));
    // The steering is compared after closing: the joystick has to be gone and the pad there, so
    // both are never on the screen together.
    game.Play("picture Settings-battle.png \n tap \"Arrows\" \n tap close \n wait gone SettingUI");
    EXPECT_TRUE(!game.Sees("Joystick0") && game.Sees("CrossPad"));
    game.Play("picture Settings-arrows.png");
}

TEST(WholeSettings, ChangeThePictureTheVoiceAndTheWayOfASwipe) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    const auto yaw = [] { return Client::CustomCamera::CameraManager::Instance->GetObject()->Euler().y; };
    // Makes the same swipe each time and returns how far the view turned. DeltaAngle takes the
    // short way round, so from 350 to 10 degrees counts as 20 and not as 340.
    const auto swipe = [&] {
        const float before = yaw();
        game.Play("drag 0.6,0.6 by 0.1,0 0.5 \n wait 1");
        return std::abs(Engine::DeltaAngle(before, yaw()));
    };
    const auto& drawing = game.World().Part<Engine::RenderWorld>();
    // Measured before any setting is touched, as the measure for the swipe at the end.
    const float usual = swipe();
    // High has to switch on both trees and smooth edges, Low has to switch off both. The panel
    // stays open from here to the tap on close further down.
    game.Play("tap settings \n tap \"High\"");
    EXPECT_TRUE(drawing.drawsTrees && drawing.settings.smoothEdges);
    game.Play("tap \"Low\"");
    EXPECT_FALSE(drawing.drawsTrees || drawing.settings.smoothEdges);
    game.Play("tap female \n drag sensitivity by 0.08,0 \n tap close \n wait gone SettingUI");
    // The gesture is the same as before, so a larger turn comes from the sensitivity. If it was 30
    // degrees, it must now be more than 36.
    EXPECT_GT(swipe(), usual * 1.2f);
    using Client::UI::Battle::BattleVoiceManager;
    BattleVoiceManager::Instance->PlayBattleVoice(Client::UI::Battle::BattleVoiceType::FirstBlood);
    // The voice was set to female above, and the sound awaited is the one ending in _1. It is
    // awaited because it need not start in the same frame.
    game.Until([&] { return game.World().Part<Engine::Sounds>().IsPlaying("FirstBlood_1"); });
}

} // namespace
