/*
 * Shows the icon of one look and keeps its mark in the object's own scale, 0.8 or 0.6, with no
 * flag beside it. ClickIcon ignores an icon that is marked already; otherwise it sends the command
 * first and marks the icon after that.
 */
#include "ui/hall/garage/GarageModelItemPresenter.h"

#include "engine/core/NumberFromText.h"
#include "engine/scene/Object.h"
#include "ui/hall/garage/GarageModelPanelPresenter.h"

namespace Client::UI::Garage {

namespace {

constexpr float kSmall = 0.6f, kLarge = 0.8f;

} // namespace

void GarageModelItemPresenter::Show(Ptr<Engine::Sprite> icon, bool marked) {
    tankIcon->SetSprite(std::move(icon));
    tankIcon->SetNativeSize();
    ShowMarked(marked);
}

// The exact comparison relies on ShowMarked writing this same constant.
bool GarageModelItemPresenter::IsMarked() const { return GetObject()->LocalScale().x == kLarge; }

void GarageModelItemPresenter::ShowMarked(bool marked) {
    GetObject()->SetLocalScale(Engine::Vector3(marked ? kLarge : kSmall));
    // The object's name is its index in the panel's list, so it must be set before the icon is
    // marked. A name that is no number counts as 0.
    if (marked) modelParent->CheckArrow(Engine::NumberFromText<int>(GetObject()->Name()).value_or(0));
}

void GarageModelItemPresenter::ClickIcon() {
    if (IsMarked()) return;
    Send("Click");
    ShowMarked(true);
}

} // namespace Client::UI::Garage
