#pragma once

#include <string>

#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/helpers/PlakAtlas.h"

namespace Client::UI::Chat {

// Three looks of a line, one of which is shown: an event, a line of somebody else on the left, an own one on
// the right.
class FriendChatIconPresenter : public PanelPresenter {
public:
    float GetContentSize(const std::string& text); // how high the text gets in its bubble

    void SetSysChatData(const std::string& text, const std::string& background, const Engine::Vector2& size);
    void SetFriendChatData(const ChatInfo& line, bool isOwn, const Ptr<Engine::Sprite>& avatar,
                           const Engine::Vector2& size);

    void OnFriendChatClick();

private:
    Engine::Ref<Engine::Rectangle> rectTran;
    Engine::Ref<Engine::Object> sysObj, friendObj, selfObj;
    // An invisible text as wide as a bubble gets. Measuring with it breaks the lines once and moves nothing.
    Engine::Ref<Engine::Text> widestContent;

    Engine::Ref<Engine::Text> txtSysContent;
    Engine::Ref<Engine::Image> imgSys;
    std::string sysAtlas; // the backgrounds of events

    Engine::Ref<Engine::Image> friendIcon;
    Engine::Ref<Engine::Text> friendNameTxt, friendContent, friendTimeTxt;
    Engine::Ref<Engine::Fitter> friendConter, friendBgConter; // of the text, of its bubble
    Engine::Ref<Engine::Object> friendPos;                    // where a menu may stand

    Engine::Ref<Engine::Image> selfIcon;
    Engine::Ref<Engine::Text> selfContent, selfTimeTxt;
    Engine::Ref<Engine::Fitter> selfConter, selfBgConter;
    Engine::Ref<Engine::Object> selfPos;

    bool isSelf = false;
};

} // namespace Client::UI::Chat
