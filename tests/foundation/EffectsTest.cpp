/*
 * Checks visual effects, sound volumes and music through the managers that the game calls, and
 * reads the results from the engine's own parts. The managers are singletons, while each test has
 * its own stage, whose world supplies the picture, the sounds and the log. Effects and music move
 * on only with stage.Step(), so a test steps between an order and its check.
 */
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "fixtures/InterfaceStage.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/GameSoundManager.h"

namespace Client {
namespace {

class InterfaceEffects : public testing::Test {
protected:
    InterfaceStage stage;
};

TEST_F(InterfaceEffects, InterfaceEffectWaitsUntilItIsPlayed) {
    const auto effect = FXManager::Instance().CreateUIFX("Burst", stage.canvas);
    ASSERT_TRUE(effect);
    const auto dots = [&] {
        return effect->GetObject()->GetInChildren<Engine::ParticleSystem>(true)->DotCount();
    };
    const auto picture = [&] {
        const Engine::Texture& shown = stage.world.Part<Engine::Screen>().Picture();
        // Picture() is bound by reference, so the pixels are copied to compare an earlier picture
        // with a later one.
        return std::vector(shown.Pixels(), shown.Pixels() + shown.Width() * shown.Height());
    };
    stage.Step(3);
    EXPECT_EQ(0, dots());
    const auto before = picture();
    effect->Play();
    stage.Step(3);
    EXPECT_GT(dots(), 30);
    EXPECT_NE(before, picture());

    effect->Stop();
    EXPECT_FALSE(effect->GetObject()->IsActive());
    // Stop() has made the object inactive, so Play() must wake it again before it can emit
    // anything.
    effect->Play();
    stage.Step(3);
    EXPECT_GT(dots(), 30);
}

TEST_F(InterfaceEffects, NamesWithoutEffectGiveNone) {
    const FXManager& effects = FXManager::Instance();
    for (const char* name : {"", "None", "NoSuchThing"}) {
        EXPECT_FALSE(effects.CreateUIFX(name, stage.canvas)) << name;
        EXPECT_FALSE(effects.CreateTankFX(name, nullptr)) << name;
    }
    // Six calls leave one line. The empty name and "None" are valid ways to ask for no effect and
    // stay silent; "NoSuchThing" is asked for twice but logged once.
    EXPECT_THAT(stage.log.Lines(Engine::LogChannel::Error),
                testing::ElementsAre("FX NoSuchThing Not Found!"));
}

TEST_F(InterfaceEffects, VoicesAreHalfAsLoud) {
    GameSoundManager& manager = GameSoundManager::Instance();
    manager.SetEffectVolume(0.8f);
    const auto& sounds = stage.world.Part<Engine::Sounds>();
    for (const char* bus : {"Ui", "Battle", "SystemTutorialVoice"})
        EXPECT_FLOAT_EQ(0.8f, sounds.BusVolume(bus)) << bus;
    // Voices get half of the setting: 0.8 gives 0.4. The manager itself still has to return 0.8,
    // not the halved value.
    for (const char* bus : {"BattleVoice", "FemaleBattleVoice"})
        EXPECT_FLOAT_EQ(0.4f, sounds.BusVolume(bus)) << bus;
    EXPECT_FLOAT_EQ(0.8f, manager.GetEffectVolume());
}

TEST_F(InterfaceEffects, AShotIsAsLoudAsTheSettingsSay) {
    GameSoundManager::Instance().SetEffectVolume(0.3f);
    FXManager::Instance().CreateTankFX("Muzzle", stage.canvas)->Play();
    // Playing the muzzle effect starts exactly one sound, and its loudness has to equal the volume
    // set above.
    const auto playing = stage.world.Part<Engine::Sounds>().Playing();
    ASSERT_EQ(playing.size(), 1u);
    EXPECT_FLOAT_EQ(playing[0]->Loudness(), 0.3f);
}

TEST_F(InterfaceEffects, MusicThatIsOnAlreadyDoesntFadeAgain) {
    Engine::MusicPlayer& music = stage.world.Part<Engine::Sounds>().Music("Bgm");
    music.Play();
    // Switching with 0 gives the loudness that the later switches are measured against.
    GameSoundManager::Instance().SwitchBGM("Main", 0);
    stage.Step();
    const float loud = music.Loudness();
    // "Main" is already on, so even a switch with 4 must leave the loudness as it is. A different
    // playlist takes over at once and starts quieter.
    GameSoundManager::Instance().SwitchBGM("Main", 4);
    EXPECT_EQ(loud, music.Loudness());
    GameSoundManager::Instance().SwitchBGM("Garage", 4);
    EXPECT_EQ("Garage", music.Playlist());
    EXPECT_LT(music.Loudness(), loud);
}

} // namespace
} // namespace Client
