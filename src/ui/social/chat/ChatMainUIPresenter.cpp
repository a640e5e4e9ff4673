#include "ui/social/chat/ChatMainUIPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Chat {

void ChatMainUIPresenter::PlayChat(const std::string& text, const std::string& name, std::int32_t avatarId) {
    constexpr float kShownSeconds = 4, kFadeSeconds = 0.5f;
    Avatar->SetSprite(ClientUtil::GetAvatarSprite(avatarId));
    objchat->SetActive(true);
    txtContent->SetText(text);
    txtName->SetText(name);
    for (const auto& fade : {tweenAlpha, tweenAlpha1}) {
        fade->SetDelay(kShownSeconds);
        fade->SetDuration(kFadeSeconds);
        fade->Restart();
    }
}

} // namespace Client::UI::Chat
