/*
 * Draws one player's cell: picture, name, unread marker and selection light. It holds no state of
 * its own beyond the widgets and two colours, so what is seen is whatever the last Show calls set,
 * and a click is sent on as a command.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/main/RedPoint.h"

namespace Client::UI::Chat {

class PlayerHeadPresenter : public PanelPresenter {
public:
    // Picture and name colour both follow isOnline, so the two can't disagree.
    void ShowPlayer(const std::string& name, const Ptr<Engine::Sprite>& avatar, bool isOnline) {
        playerHeadImg->SetSprite(avatar);
        playerHeadImg->SetGrey(!isOnline);
        playerNameTxt->SetText(name);
        playerNameTxt->SetColor(isOnline ? onlineColor : wayColor);
    }
    void ShowUnread(std::int32_t count) { MainScene::ShowRedPoint(chatObj, chatNumTxt, count); }
    void ShowLight(bool isSelected) { lightImg->SetEnabled(isSelected); }

    // The word has to match the key in the command table of PlayerHeadController.
    void OnHeadClick() { Send("head"); }

private:
    Engine::Ref<Engine::Image> playerHeadImg;
    Engine::Ref<Engine::Text> playerNameTxt;
    Engine::Ref<Engine::Object> chatObj; // the red dot
    Engine::Ref<Engine::Text> chatNumTxt;
    Engine::Ref<Engine::Image> lightImg;
    Engine::Color onlineColor, wayColor; // of a friend who is online, of one who isn't
};

} // namespace Client::UI::Chat
