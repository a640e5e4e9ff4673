#include "startup/loading/SignInPanel.h"

#include "startup/loading/LoadingController.h"

namespace Client::UI::Loading {

std::string Trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r\n";
    const std::size_t from = text.find_first_not_of(blanks);
    return from == std::string::npos ? "" : text.substr(from, text.find_last_not_of(blanks) - from + 1);
}

void ShowServers(Engine::Object& panel) {
    if (const auto screen = panel.GetInParents<LoadingController>()) screen->ShowSeverSelectionUI();
}

} // namespace Client::UI::Loading
