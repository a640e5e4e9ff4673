#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "engine/tween/TweenPlayer.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Loading {

class TransferPresenter : public PanelPresenter {};

// Covers the way from a new player's first battle to the hall, and disappears when the hall is there.
class TransferController : public PanelController<TransferPresenter> {
public:
    void Initialize() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Routine Transfer();
    Engine::Routine AwaitEnd();

    std::vector<Engine::Ref<Engine::TweenPlayer>> tweeners;
};

} // namespace Client::UI::Loading
