#pragma once

#include <string>

#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

class ConfirmPanelPresenter : public PanelPresenter {
public:
    struct ActionView {
        std::string titleKey, warningKey, text, buttonKey;
        bool canBeClosed = true;
    };
    struct SendView {
        std::string titleKey, sendKey, inputKey, text;
        int inputLimit = 0; // 0: no line to type
    };
    void ShowAction(const ActionView& view);
    void ShowSend(const SendView& view);
    bool CanBeClosed() const;

    void OnDeleteClick() { Send("delete"); }
    void OnCloseClick();
    void OnSendClick() { Send("send", iptFile->GetText()); }
    void OnInputChanged();

private:
    void SetTitle(const std::string& key);

    Engine::Ref<Engine::Text> panelName;
    Engine::Ref<Engine::Object> worningObj;
    Engine::Ref<Engine::Text> worningTxt;
    Engine::Ref<Engine::Text> deleteTipTxt;
    Engine::Ref<Engine::Object> deletdObj;
    Engine::Ref<Engine::Text> deleteTxt;
    Engine::Ref<Engine::Object> sendObj;
    Engine::Ref<Engine::Text> sendTxt;
    Engine::Ref<Engine::Object> closeBtn;
    Engine::Ref<Engine::TextInput> iptFile;
    int maxDesLenght = 0;
    std::string groupDes; // the last text that fitted
};

} // namespace Client::UI
