/*
 * Builds sign-in panels, parses a kit's answer and passes the resulting account to OnlineManager.
 * A channel usually shows a panel, puts the answer through Read and then calls Finish, or
 * FinishWithDevice where the device stands for the player. No state is kept here: the account goes
 * to OnlineManager first, and only then is the server selection announced.
 */
#include "program/channels/SignIn.h"

#include "engine/scene/World.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"
#include "session/service/DeviceLogin.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::SDK {

Ref<Object> SignIn::AddPanel(const std::string& path, const Ref<Object>& root) {
    const Ref<Object> panel = ClientUtil::Create(path, root);
    if (panel) Rectangle::Need(*panel).Stretch();
    return panel;
}

Ref<Object> SignIn::AddPanel(const std::string& path, const Ref<Object>& root, std::function<void()> begin) {
    const Ref<Object> panel = AddPanel(path, root);
    // Without a panel or a button nothing is hooked up and begin never runs, but the caller still
    // gets whatever panel there is.
    if (const Ref<Button> button = panel ? panel->GetInChildren<Button>(true) : nullptr)
        button->click.Add([panel, begin = std::move(begin)] {
            // Hidden before begin runs, so that a panel shown again from within begin stays
            // visible.
            panel->SetActive(false);
            begin();
        });
    return panel;
}

std::optional<Json> SignIn::Read(const std::string& answer) {
    Json value = ReadForeignJson(answer);
    // Valid JSON of another kind, such as a bare number, passes, so a caller that needs an object
    // has to check for one.
    if (value.is_discarded()) return std::nullopt;
    return value;
}

void SignIn::Finish(const std::string& domain, std::optional<Json> authentication) {
    OnlineManager::ShareManager().SetAccountChannelData(
        MakePtr<OnlineManager::Account>(OnlineManager::Account{domain, "", ""}), nullptr,
        std::move(authentication));
    ShowServers();
}

void SignIn::FinishWithDevice() {
    OnlineManager::ShareManager().SetAccountChannelData(
        nullptr, MakePtr<OnlineManager::Account>(OnlineManager::Account{"UDID", DeviceLogin::GetUUID(), ""}),
        std::nullopt);
    ShowServers();
}

void SignIn::ShowServers() { NotificationCenter::DefaultCenter().PostNotification("ShowSeverSelectionUI"); }

void SignIn::Restart() { World::Current().GetScenes().Load("Loading"); }

} // namespace Client::SDK
