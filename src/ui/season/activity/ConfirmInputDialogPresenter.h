/*
 * Declares the view of the text dialog: input events come in, and "send" with the text or "close"
 * goes out as a command.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Activity {

class ConfirmInputDialogPresenter : public PanelPresenter {
public:
    void FlushUI(const std::string& title, const std::string& btnName, std::int32_t maxChara);

    void OnInputFileChanged();
    // Writes the input's own text back, which leaves it as it is, to bring the button's gray up to
    // date.
    void OnInputFileEnd() { FlushSendBtn(iptFile->GetText()); }
    void OnSendClick();
    void OnCloseClick() { Send("close"); }

private:
    void FlushSendBtn(const std::string& text);

    Engine::Ref<Engine::Text> titleTxt, btnTxt;
    Engine::Ref<Engine::TextInput> iptFile;
    Engine::Ref<Engine::Image> btnImg;
    std::string groupDes; // the last text that fitted
    std::int32_t maxDesLenght = 0;
};

} // namespace Client::UI::Activity
