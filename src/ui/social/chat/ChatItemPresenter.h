/*
 * Declares the view of a chat cell, with its own set of texts and pictures for each kind of line.
 * The controller fills it, asks for its height and gets taps back as a command.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Chat {

class ChatItemPresenter : public PanelPresenter {
public:
    void ShowSystemLine(const ChatInfo& line);
    void ShowPlayerLine(const ChatInfo& line, bool isOwn);
    // The line's height. Both also size the bubble around its text.
    float OwnHeight();
    float OtherHeight();

    // Sends the place of the other player's name, where the menu about the sender then opens.
    void OnButtonClick() { Send("OnButtonClick", txtOtherName->GetObject()->Position()); }

private:
    Engine::Ref<Engine::Object> objSys, objOtherPlayer, objMe;

    Engine::Ref<Engine::Text> txtSysContent;
    Engine::Ref<Engine::Image> imgSys;
    // The atlas for the pictures of system lines; the line itself names the sprite.
    std::string sysAtlas;

    Engine::Ref<Engine::Text> txtOtherContent, txtOtherName, txtOtherTime;
    Engine::Ref<Engine::Image> imgOtherAvatar;
    Engine::Ref<Engine::Rectangle> rectOther;

    Engine::Ref<Engine::Text> txtMeContent, txtMeTime;
    Engine::Ref<Engine::Image> imgMeAvatar;
    Engine::Ref<Engine::Rectangle> rectMe;
};

} // namespace Client::UI::Chat
