#pragma once

namespace Client::UI {

class IController;

// The half of a panel that shows: it holds the widgets of the layout.
class IPresenter {
public:
    virtual ~IPresenter() = default;
    virtual void RegisterIController(IController* controller) = 0;
};

} // namespace Client::UI
