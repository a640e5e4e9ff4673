/*
 * Taps different controls, each on a stage of its own, and compares the names of the sounds then
 * playing with the one that is wanted.
 */
#include "engine/ui/ClickSound.h"

#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "fixtures/InterfaceStage.h"

using namespace Engine;

TEST(ClickSound, ATappedControlClicksUnlessItIsUselessOrHasItsOwnSound) {
    // An empty name stands for silence, which a ClickSound without a sound also gives.
    const std::pair<const char*, const char*> cases[] = {
        {"<button/>", "UI_Button"},
        {"<toggle/>", "UI_Button"},
        {"<dropDown options='a, b'/>", "UI_Button"},
        {"<button usable='false'/>", ""},
        {"<button><component class='ClickSound' sound='UI_Error'/></button>", "UI_Error"},
        {"<button><component class='ClickSound'/></button>", ""}};
    for (const auto& [layout, wanted] : cases) {
        InterfaceStage stage;
        const Ref<Object> control = stage.Show(layout);
        stage.Step();
        stage.Send(0, TouchPhase::Began, stage.MiddleOf(control));
        stage.Step();
        stage.Send(0, TouchPhase::Ended, stage.MiddleOf(control));
        stage.Step();
        // Names are joined, so a second sound in the same tap would spoil the match.
        std::string heard;
        for (const Ptr<Sound>& sound : stage.world.Part<Sounds>().Playing())
            heard += sound->Clip().name;
        EXPECT_EQ(heard, wanted) << layout;
    }
}
