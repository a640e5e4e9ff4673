#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/social/friend/FriendBtnType.h"

namespace Client::UI::Friend {

class FriendUIPresenter : public PanelPresenter {
public:
    void ShowContent();
    void ShowPage(FriendBtnType page);
    void ShowList(FriendBtnType page, bool hasEntries); // or the note that replaces an empty one
    void ShowFriendCount(std::int32_t count, std::int32_t most);
    void ShowRequestCount(std::size_t count);

    void OnFriendClick() { Send("Friend"); }
    void OnRecommondClick() { Send("RecommondFriend"); }
    void OnRequestClick() { Send("FriendRequest"); }
    void OnSearchClick() { Send("SearchFriend"); }
    // A page's button lights up its name while it is pressed.
    void OnBtnDownClick(const Engine::Ref<Engine::Text>& label) { label->SetColor(downColor); }
    void OnBtnUpClick(const Engine::Ref<Engine::Text>& label) { label->SetColor(normalColor); }

private:
    Engine::Ref<Engine::Text> friendNumTxt;
    Engine::Ref<Engine::Object> FriendObj, RecommondFriendObj, FriendRequestObj; // the pages
    Engine::Ref<Engine::Object> friendScroll, nofriendObj;
    Engine::Ref<Engine::Object> RecommondFriendScrollObj, NoRecommondObj;
    Engine::Ref<Engine::Object> friendRequestScrollObj, noFriendRequestObj;
    Engine::Ref<Engine::Object> requestRedDotObj;
    Engine::Ref<Engine::Text> requestNumTxt;
    Engine::Ref<Engine::Image> friendImg, recommondImg, requestImg; // behind the chosen page's button
    Engine::Color normalColor, downColor;                           // of their names
    Engine::Ref<Engine::Object> friendObj, searchInfoObj;           // the whole content of the screen
};

} // namespace Client::UI::Friend
