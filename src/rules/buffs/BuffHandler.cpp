/*
 * Passes the showing of buffs on to one presenter shared by all handlers, and gives the rules of a
 * buff defaults that do nothing.
 */
#include "rules/buffs/BuffHandler.h"

#include "engine/core/Sandbox.h"

namespace Corvane::Ironvale::Common {

namespace {

// Returned by reference, so that SetPresenter can assign through it.
BuffPresenter*& Presenter() {
    static BuffPresenter* presenter = nullptr;
    return Engine::Sandbox::Own(presenter);
}

} // namespace

void BuffHandler::SetPresenter(BuffPresenter* installed) { Presenter() = installed; }

void BuffHandler::OnPlayFX(Buff& buff) {
    if (Presenter()) Presenter()->OnPlayFX(buff);
}

void BuffHandler::OnEndFX(Buff& buff) {
    if (Presenter()) Presenter()->OnEndFX(buff);
}

void BuffHandler::OnPlayVoice(Buff& buff) {
    if (Presenter()) Presenter()->OnPlayVoice(buff);
}

void BuffHandler::OnStart(Buff&, std::int64_t) {}

void BuffHandler::OnEnd(Buff&, std::int64_t) {}

void BuffHandler::OnUpdate(Buff&, std::int64_t) {}

// False lets the player's remaining buffs act on the hit.
bool BuffHandler::OnEffect(Buff&, std::int64_t) { return false; }

} // namespace Corvane::Ironvale::Common
