#pragma once

#include <string_view>

#include "engine/ui/Phrases.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/tips/TipsUIController.h"

namespace Client::UI {

// Shows a text of the interface as a toast, with the arguments filled in. Texts among them are shown as
// written.
template <class... Args>
void ShowTip(std::string_view key, const Args&... args) {
    TipsUIController::ShowTips(FormatLiteral(Engine::Phrases::Get(key), args...));
}

} // namespace Client::UI
