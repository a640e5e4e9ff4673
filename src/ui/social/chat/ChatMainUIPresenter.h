/*
 * Holds the parts of the chat bubble and sends "PlayOnce" when a line has faded.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Chat {

class ChatMainUIPresenter : public PanelPresenter {
public:
    void PlayChat(const std::string& text, const std::string& name, std::int32_t avatarId);
    // One fade stands for both, since PlayChat gives them the same delay and duration and restarts
    // them together.
    bool IsPlaying() const { return tweenAlpha->IsPlaying(); }
    void Hide();

    void OnPlayOnce() { Send("PlayOnce"); } // the line has faded

private:
    void ShowWhatFits(const std::string& text);

    Engine::Ref<Engine::Object> objchat;
    Engine::Ref<Engine::Text> txtContent, txtName;
    Engine::Ref<Engine::Image> Avatar;
    Engine::Ref<Engine::AlphaTween> tweenAlpha, tweenAlpha1;
};

} // namespace Client::UI::Chat
