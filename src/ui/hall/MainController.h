#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/MainPresenter.h"

namespace Client::UI::MainScene {

// The panel of MenuType::Main. It comes and goes with the hall's scene.
class MainController : public PanelController<MainPresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    void OnFirstActive();
    void ShowPlayer();
    void OpenMenu(std::string menu);

    bool wasActive = false;
};

} // namespace Client::UI::MainScene
