#pragma once

#include <cstdint>
#include <string>

#include "ui/social/chat/ConversationPresenter.h"

namespace Client::UI::Chat {

// What the tabs of army group and team do alike: they show the chat to members, and a way in to others.
class ChannelPresenter : public ConversationPresenter {
public:
    void SetClose(bool isShown); // shows the tab or hides it
    virtual void SetChannel(bool isMember);
    void ShowNotReadNumber(std::int32_t count);
    bool IsChatShown() { return Channel().inside->IsActiveInScene(); }

protected:
    struct Roots {
        Engine::Ref<Engine::Object> outside, inside;
        Engine::Ref<Engine::Object> dot; // on the window's tab
        Engine::Ref<Engine::Text> dotNumber;
    };
    virtual Roots Channel() = 0;

    void SendTyped(const std::string& command); // when there is something, and after the pause
};

} // namespace Client::UI::Chat
