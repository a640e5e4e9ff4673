#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Client::UI::Activity {

// The place of a web page inside the game. Phones draw the page over it; a desktop leads to the browser.
class WebViewFrame : public Engine::Component {
public:
    void Show(const std::string& page);
    void OnOpenClick();

protected:
    void OnDisable() override; // takes the page away

private:
    std::string address;
};

} // namespace Client::UI::Activity
