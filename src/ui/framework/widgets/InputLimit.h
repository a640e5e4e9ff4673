#pragma once

#include <string>

#include "engine/ui/TextInput.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

// For an input's "changed": takes back what makes the text longer than the limit, as players see it.
// "accepted" is the last text that fitted.
inline void KeepWithin(Engine::TextInput& input, std::string& accepted, int limit) {
    const std::string text = input.GetText();
    if (ClientUtil::GetCharacterLength(text) > limit)
        input.SetText(accepted);
    else
        accepted = text;
}

} // namespace Client::UI
