#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Math.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/PanelController.h"
#include "ui/social/friend/OperationUIPresenter.h"

namespace Client::UI::Friend {

// The small menu beside a player in a list. There is one. Its buttons are those whose action is given; all
// but the extra one close it, and so does a touch elsewhere, a second opening at the same place or a row that
// has moved, gone or become somebody else's. Open it first, then set its texts.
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
    // His card, and a request for friendship where one makes sense.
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
    void Run(Action action);              // and closes
    void RunIfRead(const Action& action); // the menu may have opened below the finger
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
    Engine::Ref<Engine::Object> clicked;  // that control
    std::int64_t playerId = 0;            // whose row it was in; 0 for none
    Engine::Ref<Engine::ScrollView> list; // in which it is
    Engine::Vector2 listPlace{0};         // of its content then
    Engine::Vector2 listSize{0};          // another one in a window of another shape
    Action playerFunc, requestFunc, deleteFunc, promoteFunc, demotionFunc;
    PlaceAction kitFunc;
};

} // namespace Client::UI::Friend
