#pragma once

#include "engine/core/Ptr.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Assets::Scripts::Service {

// Sends a command with a message that "fill" has filled:
//     SendRequest<Pb::PbInt64>("Group.QuitGroup", [&](auto& request) { request.set_value(groupId); });
template <class T, class Fill>
bool SendRequest(const char* command, Fill fill) {
    const Ptr<T> request = MakePtr<T>();
    fill(*request);
    return OnlineManager::RequestAsync(command, request);
}

// Whether the feature behind this menu is open to the player. Shows no message when it isn't.
inline bool IsOpen(const MenuType& menu) {
    return Client::UI::MainUIMenuManager::Instance().CheckUIIsOpen(&menu, false);
}

} // namespace Assets::Scripts::Service
