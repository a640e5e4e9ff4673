#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SplashScene {

class SplashScenePresenter : public PanelPresenter {};

// The first scene of all. Shows the game's logo for a second, asks for the permission to read the phone's
// state, and learns from the program's package which server it belongs to.
class SplashSceneController : public PanelController<SplashScenePresenter> {
public:
    void Initialize() override;

protected:
    void OnCreate() override;

private:
    Engine::Routine Begin();
    static void TakeServerTag();

    std::string NextSceneName;
    Engine::Ref<Engine::Image> imgBg;
    Engine::Ref<Engine::Object> objMask;
    Ptr<Engine::Sprite> bg, Spritemask;
};

} // namespace Client::UI::SplashScene
