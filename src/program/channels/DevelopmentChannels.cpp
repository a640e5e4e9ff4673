/*
 * Shows the sign-in panel that the subclass names, restarts on logout and passes sharing on to
 * ShareSdkTool.
 */
#include "program/channels/DevelopmentChannels.h"

#include "program/bridges/ShareSdkTool.h"
#include "program/channels/SignIn.h"

using namespace Engine;

namespace Client::SDK {

// The channel has to outlive the scene it was made in, because ChannelManager holds it for the
// whole run.
void DevelopmentChannel::OnCreate() { GetObject()->KeepAcrossScenes(); }

void DevelopmentChannel::ShowLoginPanel(const Ref<Object>& root) {
    if (const Ref<Object> panel = SignIn::AddPanel(Panel(), root)) panel->SetActive(true);
}

void DevelopmentChannel::LogoutAccount() { SignIn::Restart(); }

void DevelopmentChannel::showShare(std::int32_t shareType) {
    if (const Ref<ShareSdkTool>& tool = ShareSdkTool::Instance) tool->OnBtnChangeShare(shareType);
}

} // namespace Client::SDK
