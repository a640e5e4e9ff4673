#pragma once

#include <string>

#include "engine/ui/TextInput.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

// Call it when an input has changed: a text whose display length is over the limit is replaced by "accepted",
// the last text that fitted.
inline void KeepWithin(Engine::TextInput& input, std::string& accepted, int limit) {
    const std::string text = input.GetText();
    if (ClientUtil::GetCharacterLength(text) > limit)
        input.SetText(accepted);
    else
        accepted = text;
}

} // namespace Client::UI
