/*
 * A button that keeps a language's key and hands it to a callback when clicked; what the choice
 * leads to is up to the callback. SetLanguageBtnData has to come before the first click, as
 * calling an empty std::function throws.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"

namespace Client::UI::Setting {

// One language in the list to choose from.
class LanguageBtnController : public Engine::Component {
public:
    using BackFunc = std::function<void(const std::string& key)>;

    void SetLanguageBtnData(const std::string& newKey, bool chosen, BackFunc action);
    void OnBtnClick() { backFunc(key); }

private:
    Engine::Ref<Engine::Object> selectObj, normalObj;
    Engine::Ref<Engine::Text> btnNameTxt;
    Engine::Color normalColor, selectColor;
    std::string key;
    BackFunc backFunc;
};

} // namespace Client::UI::Setting
