/*
 * Shows one chat line in a bubble and fades it out after a while. PlayChat activates the bubble,
 * cuts the text to the lines that fit and starts both fades over, so a new line gets its full time
 * even during an old fade.
 */
#include "ui/social/chat/ChatMainUIPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Chat {

void ChatMainUIPresenter::PlayChat(const std::string& text, const std::string& name, std::int32_t avatarId) {
    constexpr float kShownSeconds = 4, kFadeSeconds = 0.5f;
    Avatar->SetSprite(ClientUtil::GetAvatarSprite(avatarId));
    objchat->SetActive(true);
    ShowWhatFits(text);
    txtName->SetText(name);
    for (const auto& fade : {tweenAlpha, tweenAlpha1}) {
        fade->SetDelay(kShownSeconds);
        fade->SetDuration(kFadeSeconds);
        fade->Restart();
    }
}

void ChatMainUIPresenter::Hide() {
    for (const auto& fade : {tweenAlpha, tweenAlpha1})
        fade->Stop();
    objchat->SetActive(false);
}

// The rest of a longer text can be read in the chat window.
void ChatMainUIPresenter::ShowWhatFits(const std::string& text) {
    constexpr std::size_t kMostLines = 4;
    const auto lines = [&]() -> const auto& { return txtContent->Lines().Lines(); };
    txtContent->SetText(text);
    if (lines().size() <= kMostLines) return;
    // Index 4 is the fifth line, so the text is cut where that line begins. The loop then drops at
    // least one character more to make room for the ellipsis, which could wrap by itself.
    std::string begin = text.substr(0, lines()[kMostLines].firstByte);
    do {
        // Bytes of the form 10xxxxxx continue a UTF-8 character: of "é" (C3 A9) this loop removes
        // A9 and the line after it C3.
        while ((begin.back() & 0xC0) == 0x80) // inside a character
            begin.pop_back();
        begin.pop_back();
        txtContent->SetText(begin + "…");
    } while (lines().size() > kMostLines);
}

} // namespace Client::UI::Chat
