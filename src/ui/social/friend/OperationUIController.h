#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Math.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/PanelController.h"
#include "ui/social/friend/OperationUIPresenter.h"

namespace Client::UI::Friend {

// The small menu beside a player in a list; there is only one. It has a button for each action that is given.
// All buttons but the extra one (kitFunc) close it, and so does a touch elsewhere, a second opening at the
// same place, or a row that has moved, gone or become another player's. Open it first, then set its texts.
class OperationUIController : public PanelController<OperationUIPresenter> {
public:
    using Action = std::function<void()>;
    using PlaceAction = std::function<void(const Engine::Vector3& button)>;

    static void ShowOperationUIPosition(const Engine::Vector3& position, const Action& playerFunc,
                                        const Action& requestFunc = nullptr,
                                        const Action& deleteFunc = nullptr, const Action& Promote = nullptr,
                                        const Action& Demotion = nullptr,
                                        const PlaceAction& kitFunc = nullptr);
    static void ShowOperationPlayerInfo(const Engine::Vector3& position, const Action& playerFunc);
    // Offers the other player's card, and a request for friendship, grey when it makes no sense.
    static void ShowOperationAddFriend(const Engine::Vector3& position, std::int64_t playerId);

    // Both do nothing while the menu is closed.
    static void SetOperationUIBtnText(const std::string& requestKey, const std::string& deleteKey,
                                      const std::string& kitKey);
    static void SetOperationUIBtnGray(bool isGray); // the request's button
    static bool CheckUIActive();

    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;

private:
    static OperationUIController* Shown(); // none while it is closed

    void Open(const Engine::Vector3& position);
    bool HasLeftItsRow() const;
    void Run(Action action);              // and closes the menu
    void RunIfRead(const Action& action); // unless the menu has just opened below a tapping finger
    void OnPlayerInfo() { Run(playerFunc); }
    void OnRequest() { Run(requestFunc); }
    void OnDelete() { RunIfRead(deleteFunc); }
    void OnPromote() { RunIfRead(promoteFunc); }
    void OnDemotion() { RunIfRead(demotionFunc); }
    void OnKit(Engine::Vector3 button);
    void Close();

    static Engine::Ref<OperationUIController> operationCtrl;
    inline static Engine::Vector3 curPos{0}; // where it was opened; 0 while it is closed
    inline static std::string btnName;       // the control that opened it

    double openedAt = 0;
    Engine::Ref<Engine::Object> clicked;  // the control that opened the menu
    std::int64_t playerId = 0;            // the player in whose row it was; 0 for none
    Engine::Ref<Engine::ScrollView> list; // the list that the control is in
    Engine::Vector2 listPlace{0};         // where the list's content was when the menu opened
    Engine::Vector2 listSize{0}; // the list's own size then; the window may have changed its shape since
    Action playerFunc, requestFunc, deleteFunc, promoteFunc, demotionFunc;
    PlaceAction kitFunc;
};

} // namespace Client::UI::Friend
