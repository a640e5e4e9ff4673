#pragma once

#include <cstdint>
#include <string>
#include <vector>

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
    void ShowServer();

    std::string chosenId;                              // the player's choice from the list; empty before
    std::vector<Ptr<OnlineManager::Server>> firstList; // the list as it was when the tables were updated
    std::int64_t listAt = 0;                           // when the last list came
    bool hasWaited = false;                            // the player has waited for a closed server, or long
    bool wantsIn = false;                              // enters as soon as the list is there
};

} // namespace Client::UI::Loading
