#pragma once

#include <cstdint>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/hall/GameFeedBackPresenter.h"

namespace Client::UI::Feedback {

// The form in which players write to the makers. There is one, made at its first use.
class GameFeedBackController : public PanelController<GameFeedBackPresenter> {
public:
    static Engine::Ref<GameFeedBackController> ShowFeedBackUI();
    static void CloseFeedBackUI(); // after the message was received

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Close() { GetObject()->SetActive(false); }
    void Submit(std::string content, std::int32_t question);

    static Engine::Ref<GameFeedBackController> feedBackCtrl;
};

} // namespace Client::UI::Feedback
