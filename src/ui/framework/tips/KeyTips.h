#pragma once

#include <string_view>

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/framework/tips/TipsUIController.h"

namespace Client::UI {

// The toast with a text of the interface, its places filled.
template <class... Args>
void ShowTip(std::string_view key, const Args&... args) {
    TipsUIController::ShowTips(Engine::Format(Engine::Phrases::Get(key), args...));
}

} // namespace Client::UI
