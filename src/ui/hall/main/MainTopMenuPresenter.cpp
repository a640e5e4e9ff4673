#include "ui/hall/main/MainTopMenuPresenter.h"

#include "engine/core/EngineLog.h"

namespace Client::UI::MainScene {

void MainTopMenuPresenter::AnnounceRedPoint(std::int32_t count) {
    Engine::EngineLog::Normal("{0} unread notices; the main screen doesn't show them yet", count);
}

} // namespace Client::UI::MainScene
