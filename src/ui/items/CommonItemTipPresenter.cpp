#include "ui/items/CommonItemTipPresenter.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"

using Engine::Object;
using Engine::Vector3;

namespace Client::UI::Common {

namespace {

constexpr Vector3 kNowhere{9999, 9999, 9999};

bool IsSamePlace(const Vector3& a, const Vector3& b) { return glm::distance(a, b) < 0.00001f; }

} // namespace

void CommonItemTipPresenter::Show(const Words& words, const Engine::Color* nameColor, const Vector3& position,
                                  float offsetY) {
    if (IsSamePlace(position, oldPos)) {
        GetObject()->SetActive(false);
        oldPos = Vector3(0);
        return;
    }
    oldPos = position;
    haveSetTip = true;
    GetObject()->SetActive(true);
    tipName->SetText(words.name);
    if (nameColor) tipName->SetColor(*nameColor);
    tipDes->SetText(words.description);
    tipDes->GetObject()->SetActive(!words.description.empty());

    Object& box = *tipLayout->GetObject();
    Object& ground = *tipBg->GetObject();
    box.SetPosition({position.x, position.y + offsetY, box.Position().z});
    ground.SetLocalPosition({box.LocalPosition().x, box.LocalPosition().y - 28, ground.Position().z});
    tipLayout->RebuildLayout();
}

void CommonItemTipPresenter::CloseTip() {
    GetObject()->SetActive(false);
    RevertRecordPos();
}

void CommonItemTipPresenter::RevertRecordPos() { oldPos = kNowhere; }

void CommonItemTipPresenter::OnFrame() {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    if (input.PointerWentDown()) haveSetTip = false;
    if (input.PointerWentUp() && !haveSetTip) CloseTip();
}

} // namespace Client::UI::Common
