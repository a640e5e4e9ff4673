/*
 * Hides its panel at the end of a frame, sets an account made from the device's UUID, and only
 * then shows the servers, which thus find it set.
 */
#include "startup/loading/UDIDLoginController.h"

#include "session/service/DeviceLogin.h"
#include "session/service/OnlineManager.h"
#include "startup/loading/SignInPanel.h"

namespace Client::UI::Loading {

Engine::Routine UDIDLoginController::Login() {
    co_await Engine::EndOfFrame();
    GetObject()->SetActive(false);
    OnlineManager::ShareManager().SetAccountChannelData(
        nullptr, MakePtr<OnlineManager::Account>(OnlineManager::Account{"UDID", DeviceLogin::GetUUID(), ""}),
        std::nullopt);
    ShowServers(*GetObject());
}

} // namespace Client::UI::Loading
