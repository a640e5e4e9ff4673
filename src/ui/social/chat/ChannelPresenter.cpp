/*
 * Switches the views of a channel tab and sends what is typed there. The objects come from
 * Channel() and Tab(), asked anew in each call.
 */
#include "ui/social/chat/ChannelPresenter.h"

#include "engine/core/Text.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/hall/main/RedPoint.h"

namespace Client::UI::Chat {

// Showing turns on both views, so SetChannel has to pick one of them afterwards.
void ChannelPresenter::SetClose(bool isShown) {
    const Roots roots = Channel();
    roots.outside->SetActive(isShown);
    roots.inside->SetActive(isShown);
}

void ChannelPresenter::SetChannel(bool isMember) {
    const Roots roots = Channel();
    roots.outside->SetActive(!isMember);
    roots.inside->SetActive(isMember);
    Tab().scroll->SetVerticalPosition(0); // begins with the newest lines
}

void ChannelPresenter::ShowNotReadNumber(std::int32_t count) {
    const Roots roots = Channel();
    MainScene::ShowRedPoint(roots.dot, roots.dotNumber, count);
}

void ChannelPresenter::SendTyped(const std::string& command) {
    const Parts tab = Tab();
    const std::string text(Engine::Trimmed(tab.input->GetText()));
    // Blanks alone count as nothing typed. During the pause the text is neither sent nor answered
    // by a tip.
    if (text.empty())
        ShowTip("L378-PleaseInput");
    else if (*tab.canSend)
        Send(command, text);
}

} // namespace Client::UI::Chat
