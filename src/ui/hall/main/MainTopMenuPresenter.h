#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Client::UI::MainScene {

// The top bar of the hall's main screen.
class MainTopMenuPresenter : public Engine::Component {
public:
    enum class TipsClickType : std::int32_t { None, Gold, Diamond, Honor };

    void AnnounceRedPoint(std::int32_t count); // unread notices
};

} // namespace Client::UI::MainScene
