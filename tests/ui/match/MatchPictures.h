#pragma once

#include <string>

#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/Paths.h"

// What the stage shows, on the two phones that people look at. It goes on in the size before.
inline void SaveMatchPictures(InterfaceStage& stage, const std::string& name) {
    Engine::Screen& screen = stage.world.Part<Engine::Screen>();
    for (const int width : {1280, 1560}) {
        screen.SetSize(width, 720);
        stage.Step();
        screen.SavePicture(PanelPicture(Engine::Format("Match-{0}-{1}", name, width)));
    }
    screen.SetSize(2435, 1370);
    stage.Step();
}
