/*
 * Shows the welcome text and sends "writerFinish" a second later, which makes the controller load
 * the battle.
 */
#include "ui/match/tutorial/BattleTutorialLoadingPresenter.h"

#include "engine/ui/Phrases.h"

namespace Client::UI::Tutorial {

void BattleTutorialLoadingPresenter::Initialize() {
    text->SetText(Engine::Phrases::Get("L603-TutorialContent"));
    CallLater("writerFinish", 1, [this] { Send("writerFinish"); });
}

} // namespace Client::UI::Tutorial
