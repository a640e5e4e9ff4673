#pragma once

#include <functional>
#include <string>

namespace Client::UI::Newbie {

// Asks the server for the name that a new player has chosen. The name is his at once; when it is refused, the
// one before is his again. "show" is called for both.
class NickNameRequest {
public:
    explicit NickNameRequest(std::function<void(const std::string&)> show = nullptr);
    ~NickNameRequest();
    NickNameRequest(const NickNameRequest&) = delete;
    NickNameRequest& operator=(const NickNameRequest&) = delete;

    void Send(const std::string& name);

private:
    void Hold(const std::string& name) const;
    void OnAccepted();
    void OnRefused();

    std::function<void(const std::string&)> show;
    std::string agreed; // the last name that the server knows
    int unanswered = 0; // requests
};

} // namespace Client::UI::Newbie
