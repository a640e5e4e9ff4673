/*
 * Keeps one menu panel and reuses it for whichever player's row was clicked. The static functions
 * create or find the panel, store the caller's actions and let Open record the control, the row's
 * player and the state of the list. OnFrame compares that record with the present on each frame
 * and closes the menu when they no longer agree or when a touch lands elsewhere. The buttons come
 * back as commands that run the stored actions. The static curPos tells a second opening at the
 * same place from a new one, so it has to be reset whenever the menu closes.
 */
#include "ui/social/friend/OperationUIController.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"
#include "proto/friend.pb.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/DoubleTap.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/friend/FriendIconController.h"

using Engine::Vector3;

namespace Client::UI::Friend {

namespace {

// The player in whose row of a list the control is; 0 for none.
std::int64_t PlayerOf(const Engine::Ref<Engine::Object>& control) {
    // A control outside such a row also gives 0, the same as no control.
    const auto row = control ? control->GetInParents<FriendIconController>() : nullptr;
    return row ? row->PlayerId() : 0;
}

} // namespace

Engine::Ref<OperationUIController> OperationUIController::operationCtrl;

void OperationUIController::ShowOperationUIPosition(const Vector3& position, const Action& playerFunc,
                                                    const Action& requestFunc, const Action& deleteFunc,
                                                    const Action& Promote, const Action& Demotion,
                                                    const PlaceAction& kitFunc) {
    if (!operationCtrl) {
        curPos = Vector3(0); // the last menu was destroyed with its scene
        const Engine::Ref<Engine::Object> panel = ClientUtil::CreateUIPanel("UI/Friend/OperationUI");
        operationCtrl = panel->Get<OperationUIController>();
    }
    OperationUIController& menu = *operationCtrl;
    menu.GetObject()->SetActive(true);
    // A second click on the same control gives the same position and so closes the menu. Zero is
    // reserved for a closed menu, so a position of exactly 0 closes it too.
    if (position == curPos) {
        menu.Close();
        return;
    }
    // All six are replaced at each opening, also by null, so no action of the previous player
    // remains. This must come before Open, which chooses the buttons by them.
    menu.playerFunc = playerFunc;
    menu.requestFunc = requestFunc;
    menu.deleteFunc = deleteFunc;
    menu.promoteFunc = Promote;
    menu.demotionFunc = Demotion;
    menu.kitFunc = kitFunc;
    menu.Open(position);
}

void OperationUIController::Open(const Vector3& position) {
    // The selected control is taken as the one that opened the menu, so the menu has to be opened
    // while that control is still selected.
    clicked = GetWorld().Part<Engine::TouchInput>().Selected();
    btnName = clicked ? clicked->Name() : "";
    curPos = position;
    openedAt = GetWorld().Time();
    playerId = PlayerOf(clicked);
    list = clicked ? clicked->GetInParents<Engine::ScrollView>() : nullptr;
    // Outside a scroll view the old values stay, but HasLeftItsRow doesn't read them without a
    // list.
    if (list) {
        listPlace = list->Content()->AnchoredPosition();
        listSize = Engine::Rectangle::Need(*list->GetObject()).Size();
    }
    Presenter().ShowButtons({.player = static_cast<bool>(playerFunc),
                             .request = static_cast<bool>(requestFunc),
                             .remove = static_cast<bool>(deleteFunc),
                             .promote = static_cast<bool>(promoteFunc),
                             .demotion = static_cast<bool>(demotionFunc),
                             .kit = static_cast<bool>(kitFunc)});
    Presenter().Place(position);
}

void OperationUIController::ShowOperationPlayerInfo(const Vector3& position, const Action& playerFunc) {
    ShowOperationUIPosition(position, playerFunc);
}

void OperationUIController::ShowOperationAddFriend(const Vector3& position, std::int64_t playerId) {
    std::string label;
    // GetSendFriendType also fills in the label, which becomes the text of the request's button
    // below.
    const bool canAsk = ClientUtil::GetSendFriendType(playerId, label) == SendFriendType::NotFriend;
    ShowOperationUIPosition(
        position, [playerId] { ServiceUtil::RequestFriendInfo(playerId); },
        [playerId, canAsk] {
            // The action is given even when no request can be sent, so that the button appears. A
            // press then sends nothing and just closes the menu.
            if (canAsk) ServiceUtil::SendInvitation(playerId, Pb::Invalid);
        });
    SetOperationUIBtnText(label, "L149-Delete", "L255-Leave");
    // Set in both cases, because the panel is reused and may still be grey from another player.
    SetOperationUIBtnGray(!canAsk);
}

OperationUIController* OperationUIController::Shown() {
    // A menu that is active itself but lies under an inactive parent counts as closed.
    return operationCtrl && operationCtrl->GetObject()->IsActiveInScene() ? &*operationCtrl : nullptr;
}

void OperationUIController::SetOperationUIBtnText(const std::string& requestKey, const std::string& deleteKey,
                                                  const std::string& kitKey) {
    if (OperationUIController* const menu = Shown())
        menu->Presenter().SetTexts({requestKey, deleteKey, kitKey});
}

void OperationUIController::SetOperationUIBtnGray(bool isGray) {
    if (OperationUIController* const menu = Shown()) menu->Presenter().SetRequestGray(isGray);
}

bool OperationUIController::CheckUIActive() { return Shown() != nullptr; }

bool OperationUIController::HasLeftItsRow() const {
    constexpr float kTrembling = 40; // of a finger that taps
    // A row can be filled with another player while its control stays the same object, so the ids
    // are compared as well. For a control outside a row both ids are 0, and only its being active
    // counts.
    if (clicked && (!clicked->IsActiveInScene() || PlayerOf(clicked) != playerId)) return true;
    // A change in the list's size closes the menu at once, a scroll only beyond the limit: content
    // moved by (0, 30) leaves it open, by (0, 50) closes it.
    return list && (Engine::Rectangle::Need(*list->GetObject()).Size() != listSize ||
                    glm::distance(list->Content()->AnchoredPosition(), listPlace) > kTrembling);
}

void OperationUIController::OnFrame() {
    if (HasLeftItsRow()) return Close(); // it would stand beside somebody else
    const auto& input = GetWorld().Part<Engine::TouchInput>();
    const bool isTouched =
        input.PointerWentDown() ||
        (!input.Touches().empty() && input.Touches().front().phase == Engine::TouchPhase::Began);
    if (!isTouched) return;
    // A touch on the control that opened the menu leaves it open: the click itself closes it, or moves it to
    // another row.
    const Engine::Ref<Engine::Object> touched = input.Selected();
    // The control is compared by name, so the same button in another row counts as well. Touches
    // inside the menu are left to its own buttons; closing here would hide them before their
    // click.
    if (touched && (touched->Name() == btnName || touched->GetInParents<OperationUIController>())) return;
    Close();
}

void OperationUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    // "Close" leads straight to the method, so the menu can be dismissed without running an
    // action.
    static const Commands<OperationUIController> commands{
        {"PlayerInfo", &OperationUIController::OnPlayerInfo},
        {"Request", &OperationUIController::OnRequest},
        {"Delete", &OperationUIController::OnDelete},
        {"Promote", &OperationUIController::OnPromote},
        {"Demotion", &OperationUIController::OnDemotion},
        {"Kit", &OperationUIController::OnKit},
        {"Close", &OperationUIController::Close},
    };
    commands.Run(*this, command, args);
}

void OperationUIController::Run(Action action) {
    // The action is a copy, since it may open the menu again and so overwrite the member it came
    // from while it runs. Close comes last and would close that new menu too.
    if (action) action();
    Close();
}

void OperationUIController::RunIfRead(const Action& action) {
    // A tap that comes too soon is dropped altogether: the action doesn't run and the menu stays
    // open for another try.
    if (!DoubleTap::IsUnread(openedAt)) Run(action);
}

void OperationUIController::OnKit(Vector3 button) {
    // Passes on the button's place and leaves the menu open, unlike the other actions.
    if (kitFunc) kitFunc(button);
}

void OperationUIController::Close() {
    // Without this the next opening at the same place would be taken for a second click and close
    // the menu again. The panel is only deactivated, and its actions stay until the next opening
    // replaces them.
    curPos = Vector3(0);
    GetObject()->SetActive(false);
    btnName.clear();
}

} // namespace Client::UI::Friend
