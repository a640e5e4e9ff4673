#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

namespace {

BuffPresenter* presenter = nullptr;

} // namespace

void BuffHandler::SetPresenter(BuffPresenter* installed) { presenter = installed; }

void BuffHandler::OnPlayFX(Buff& buff) {
    if (presenter) presenter->OnPlayFX(buff);
}

void BuffHandler::OnEndFX(Buff& buff) {
    if (presenter) presenter->OnEndFX(buff);
}

void BuffHandler::OnPlayVoice(Buff& buff) {
    if (presenter) presenter->OnPlayVoice(buff);
}

void BuffHandler::OnStart(Buff&, std::int64_t) {}

void BuffHandler::OnEnd(Buff&, std::int64_t) {}

void BuffHandler::OnUpdate(Buff&, std::int64_t) {}

bool BuffHandler::OnEffect(Buff&, std::int64_t) { return false; }

} // namespace Corvane::Ironvale::Common
