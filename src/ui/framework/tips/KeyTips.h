#pragma once

#include <string_view>

#include "engine/ui/Phrases.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/tips/TipsUIController.h"

namespace Client::UI {

// The toast with a text of the interface, its places filled. Texts among the arguments are shown as written.
template <class... Args>
void ShowTip(std::string_view key, const Args&... args) {
    TipsUIController::ShowTips(FormatLiteral(Engine::Phrases::Get(key), args...));
}

} // namespace Client::UI
