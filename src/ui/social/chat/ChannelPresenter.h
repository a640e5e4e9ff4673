#pragma once

#include <cstdint>
#include <string>

#include "ui/social/chat/ConversationPresenter.h"

namespace Client::UI::Chat {

// What the tabs of army group and team have in common: members see the chat, others a way to join.
class ChannelPresenter : public ConversationPresenter {
public:
    void SetClose(bool isShown); // shows the tab or hides it
    virtual void SetChannel(bool isMember);
    void ShowNotReadNumber(std::int32_t count);
    bool IsChatShown() { return Channel().inside->IsActiveInScene(); }

protected:
    struct Roots {
        Engine::Ref<Engine::Object> outside, inside;
        Engine::Ref<Engine::Object> dot; // the red point on the window's tab
        Engine::Ref<Engine::Text> dotNumber;
    };
    virtual Roots Channel() = 0;

    void SendTyped(const std::string& command); // unless nothing is typed or the pause isn't over
};

} // namespace Client::UI::Chat
