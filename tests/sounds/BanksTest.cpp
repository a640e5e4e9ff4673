/*
 * Measures the sound files named in list.txt and checks that names the game asks for lead to a
 * clip. The first test parses the list itself and studies the samples of every listed file. The
 * second gathers names from literals, reflected constants and a tutorial template, and asks the
 * stage's Sounds for each.
 */
#include <sstream>

#include "engine/core/Files.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "fixtures/Hearing.h"
#include "fixtures/InterfaceStage.h"
#include "ui/hall/guide/NewbieStepConfig.h"

using namespace Engine;

namespace {

class Banks : public testing::Test {
protected:
    InterfaceStage stage;
    Sounds& sounds = stage.world.Part<Sounds>();
};

} // namespace

TEST_F(Banks, NoSoundClipsOrIsEmptyAndEachIsAsLongAsListed) {
    std::istringstream lines(Files::Read(Sounds::Folder() / "list.txt").value());
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
        SoundClip clip;
        // A line that lacks one of the five fields, such as a blank one, is skipped. The count at
        // the end keeps a list in which nothing parses from passing.
        if (!(std::istringstream(line) >> clip.id >> clip.name >> clip.seconds >> clip.bus >> clip.file))
            continue;
        const Heard heard = Heard::Read(Sounds::Folder() / clip.file);
        EXPECT_LT(heard.Peak(), 0.96f) << line;
        EXPECT_GT(heard.Level(), 0.01f) << line;
        EXPECT_LT(heard.Start(), 0.1) << line;
        EXPECT_NEAR(heard.Seconds(), clip.seconds, 0.001) << line;
        EXPECT_THAT(clip.bus, testing::AnyOf("Ui", "Battle", "BattleVoice", "FemaleBattleVoice",
                                             "SystemTutorialVoice", "Music"))
            << "no setting reaches " << line;
        if (clip.bus.ends_with("Voice")) { // the settings give the announcer half the volume of all else
            // FemaleBattleVoice ends the same way, so it is halved too. A battle voice peaking at
            // 0.9 counts as 0.45 and passes; a SystemTutorialVoice counts in full and has to peak
            // below 0.5.
            const float volume = clip.bus.ends_with("BattleVoice") ? 0.5f : 1;
            EXPECT_LT(volume * heard.Peak(), 0.5f) << "louder than a cannon: " << line;
        }
        ++count;
    }
    EXPECT_GT(count, 0);
}

TEST_F(Banks, HaveWhatTheGameAsksFor) {
    std::vector<std::string> names = {
        "UI_1s", "UI_1s2",         "UI_Victory", "UI_Failure", "UI_Draw",    "Main",     "Garage",
        "Match", "BattleTutorial", "Battle-101", "Battle-604", "get_energy", "Engine_02"};
    const auto constants = Reflect::FindClass("UIAudioName")->fields;
    ASSERT_FALSE(constants.empty());
    // In gets no object here, and its result is read as the address of a C string pointer.
    for (const Reflect::Field& field : constants)
        names.emplace_back(*static_cast<const char* const*>(field.In(nullptr)));
    const Ref<Object> guide = Instantiate(Template::Load("UI/Tutorial/NewbieStepConfig"));
    for (const auto& step : guide->Get<NewbieStepConfig>()->NewbieSteps)
        for (const auto& dialogue : step.StepPaths)
            names.push_back(dialogue.LocalizationKey);
    for (const std::string& name : names)
        EXPECT_TRUE(sounds.FindClip(name)) << name;
}
