#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Chat {

class ChatRidingLanternPresenter : public PanelPresenter {
public:
    void PlayPlayerLine(const WorldChatInfo& line);
    void PlaySystemLine(const std::string& text);
    bool IsPlaying() const { return isWaiting || tweenPos->IsPlaying(); }
    void Hide() { objRidingLantern->SetActive(false); }

    void OnPlayOnce() { Send("PlayOnce"); } // the line has left the band

protected:
    void OnFrame() override;

private:
    void Play(const std::string& text, bool hasHead);
    Engine::Routine Run(); // once the text has its width

    Engine::Ref<Engine::Object> objRidingLantern, objHead;
    Engine::Ref<Engine::Object> hallPlace, pagePlace; // where the band runs: in the main menu, on other pages
    Engine::Ref<Engine::Text> txtContent;
    Engine::Ref<Engine::Image> Avatar;
    Engine::Ref<Engine::MoveTween> tweenPos;
    bool isWaiting = false; // for the text's width
};

} // namespace Client::UI::Chat
