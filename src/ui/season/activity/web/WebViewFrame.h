#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Text.h"

namespace Client::UI::Activity {

// The place of a web page inside the game. Phones draw the page over it; a desktop has none and shows its
// address.
class WebViewFrame : public Engine::Component {
public:
    void Show(const std::string& address);

protected:
    void OnDisable() override; // takes the page away

private:
    Engine::Ref<Engine::Text> addressTxt;
};

} // namespace Client::UI::Activity
