/*
 * Shows a knob that follows a drag. OnDragBegin makes the circle and the knob visible, OnDrag
 * moves the knob, and OnDragEnd or disabling puts both back to rest. At rest the circle keeps a
 * trace of alpha, so that the next touch still reaches it.
 */
#include "ui/battle/fire/ScrollCircle.h"

namespace Client::UI::Battle {

using Engine::Vector2;

namespace {

constexpr float kUnseen = 1 / 255.0f; // invisible, but it still takes touches

} // namespace

void ScrollCircle::OnStart() {
    _mRadius = content->Width() / 2;
    Rest();
}

void ScrollCircle::OnDisable() {
    if (m_sprite && content) Rest();
}

void ScrollCircle::Rest() {
    isdrag = false;
    dragDistance = 0;
    content->SetAnchoredPosition(Vector2(0));
    content->GetObject()->SetActive(false);
    m_sprite->SetAlpha(kUnseen);
}

void ScrollCircle::OnPointerDown(const Engine::Pointer&) { dragDistance = 0; }

void ScrollCircle::OnDragBegin(const Engine::Pointer& pointer) {
    m_sprite->SetAlpha(1);
    content->GetObject()->SetActive(true);
    isdrag = true;
    beginDragPos = pointer.position;
}

void ScrollCircle::OnDrag(const Engine::Pointer& pointer) {
    const Engine::Rectangle& circle = *Get<Engine::Rectangle>();
    Vector2 knob = circle.ScreenToLocal(pointer.position) - circle.ScreenToLocal(beginDragPos);
    // A longer drag is cut to the radius but keeps its direction: with a radius of 50, (60, 80)
    // becomes (30, 40). dragDistance isn't cut.
    if (const float far = glm::length(knob); far > _mRadius) knob *= _mRadius / far;
    content->SetAnchoredPosition(knob);
    dragDistance = glm::distance(pointer.position, beginDragPos);
}

void ScrollCircle::OnDragEnd(const Engine::Pointer&) { Rest(); }

} // namespace Client::UI::Battle
