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

    std::string chosenId;                              // from the list; empty before
    std::vector<Ptr<OnlineManager::Server>> firstList; // as old as the tables
    std::int64_t listAt = 0;                           // when the last one came
    bool hasWaited = false;                            // for a server that was closed, or for long
    bool wantsIn = false;                              // as soon as the list is there
};

} // namespace Client::UI::Loading
