#pragma once

namespace Client::UI::Feedback {

// The form in which players write to the makers.
class GameFeedBackController {
public:
    static void CloseFeedBackUI();
};

} // namespace Client::UI::Feedback
