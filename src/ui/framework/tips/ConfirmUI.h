#pragma once

#include <functional>
#include <string>

namespace Client::UI {

// The simple dialog: each call makes one, which goes when it is answered.
class ConfirmUI {
public:
    using Action = std::function<void()>;

    static void Alert(const std::string& content, Action confirm);
    static void Confirm(const std::string& content, Action confirm);
    static void Confirm(const std::string& content, Action confirm, Action cancel);
    static void Confirm(const std::string& content, const std::string& title, Action confirm, Action cancel);
    // Empty labels and titles keep their usual texts.
    static void Confirm(const std::string& content, const std::string& title, const std::string& confirmLabel,
                        const std::string& cancelLabel, Action confirm, Action cancel);
};

} // namespace Client::UI
