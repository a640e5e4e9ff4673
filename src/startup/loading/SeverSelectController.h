#pragma once

#include <string>

#include "startup/loading/SeverSelectPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Loading {

class SeverSelectController : public PanelController<SeverSelectPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void CreateAllServers();

private:
    void Init();
    void Login();
    void SelectServer(std::string id);
    void RefreshServers();
    void Refreh(); // after the list has come

    std::string chosenId; // from the list; empty before
};

} // namespace Client::UI::Loading
