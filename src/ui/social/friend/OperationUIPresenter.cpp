/*
 * Drives the small menu of actions for a player: which buttons it has, where it stands, what three
 * of them say and whether the request button is gray. The setters don't depend on each other and
 * store nothing but the state of the scene objects.
 */
#include "ui/social/friend/OperationUIPresenter.h"

#include <glm/common.hpp>

#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Rectangle;
using Engine::Vector2;

namespace Client::UI::Friend {

void OperationUIPresenter::ShowButtons(const Buttons& buttons) {
    playerObj->SetActive(buttons.player);
    requestObj->SetActive(buttons.request);
    deleteObj->SetActive(buttons.remove);
    promoteObj->SetActive(buttons.promote);
    demotionObj->SetActive(buttons.demotion);
    kitObj->SetActive(buttons.kit);
}

void OperationUIPresenter::Place(const Engine::Vector3& position) {
    const Engine::Ref<Engine::Object> room = btnTran->Parent();
    const Engine::Rect area = Rectangle::Need(*room).Area();
    Rectangle& rect = Rectangle::Need(*btnTran);
    // The limits are for the pivot, not the edges. In an area 1000 wide with its corner at -500, a
    // menu 200 wide with pivot 0.5 may stand from -400 to 400, so a wanted 450 becomes 400.
    const Vector2 lowest = area.Corner() + rect.Pivot() * rect.Size();
    const Vector2 highest = lowest + area.Size() - rect.Size();
    const Vector2 wanted(room->ToLocalPoint(position));
    rect.SetAnchoredPosition(glm::clamp(wanted, lowest, highest) - area.Center());
}

void OperationUIPresenter::SetTexts(const std::array<std::string, 3>& keys) {
    sendTxt->SetText(Engine::Phrases::Get(keys[0]));
    deleteTxt->SetText(Engine::Phrases::Get(keys[1]));
    kitTxt->SetText(Engine::Phrases::Get(keys[2]));
}

void OperationUIPresenter::SetRequestGray(bool isGray) {
    ClientExtensions::ChangeImageGray(requestObj->Get<Engine::Image>(), isGray);
    sendTxt->SetAlpha(isGray ? 0.45f : 1);
}

} // namespace Client::UI::Friend
