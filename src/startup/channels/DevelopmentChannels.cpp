/*
 * Keeps the channel's object across scenes and shows the sign-in panel that SignIn adds under the
 * given root, if there is one.
 */
#include "startup/channels/DevelopmentChannels.h"

#include "startup/channels/SignIn.h"

using namespace Engine;

namespace Client::SDK {

void DevelopmentChannel::OnCreate() { GetObject()->KeepAcrossScenes(); }

void DevelopmentChannel::ShowLoginPanel(const Ref<Object>& root) {
    if (const Ref<Object> panel = SignIn::AddPanel(Panel(), root)) panel->SetActive(true);
}

} // namespace Client::SDK
