/*
 * Draws the training's dialogues, hints and panels over the battle's screen and sends the player's
 * answers to the controller as commands. OnFrame watches for taps while a dialogue is open and
 * reports its end. Buttons of the battle are moved between three parents: the highlight circle, a
 * reachable one and one that can't be pressed. They are looked up by name from the root, so a
 * renamed button is silently passed over.
 */
#include "ui/match/tutorial/BattleTutorialPresenter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/core/Text.h"
#include "engine/draw/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/TouchInput.h"
#include "foundation/util/Util.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/framework/widgets/MoveUnder.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/setting/SettingController.h"

using Engine::Object;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;

namespace Client::UI::Tutorial {

namespace {

constexpr std::int32_t kDriver = 72101; // the crew member who speaks before the first step
constexpr float kHighlightMargin = 64;
// Taken off half the panel's size in PointTo, so each value has to stay below that half, or the
// division there breaks down.
constexpr Vector2 kEdgeMargin{110, 400}; // above and below are panels

void SetHeight(const Ref<Object>& object, float y) {
    const Vector3 place = object->LocalPosition();
    object->SetLocalPosition({place.x, y, place.z});
}

} // namespace

// Any tap ends the dialogue, even on a button: the player has read enough then. But the settings are there to
// be tried, and a text that has only just appeared stays for a moment, as the tap may have been meant for
// something else.
void BattleTutorialPresenter::OnFrame() {
    constexpr double kShortest = 1; // seconds
    if (!dialogueGo->IsActive()) return;
    const auto& input = GetWorld().Part<Engine::TouchInput>();
    const auto& touches = input.Touches();
    // The tap is only noted here. PointerWentDown and a touch that has just begun both count.
    if ((input.PointerWentDown() || (!touches.empty() && touches[0].phase == Engine::TouchPhase::Began)) &&
        !IsOnSettings(input.PointerPosition()))
        isDialogueTapped = true;
    // The time is tested first, so an early tap stays noted: a tap after 0.3 s closes the dialogue
    // when the full second is over.
    if (GetWorld().Time() - dialogueShownAt >= kShortest && std::exchange(isDialogueTapped, false))
        Send("DialogueEnd");
}

bool BattleTutorialPresenter::IsOnSettings(const Vector2& pixel) const {
    const Ref<Engine::Graphic> touched = GetWorld().Part<Engine::Interface>().Hit(pixel);
    // Stays false until the settings have been opened once, as there is nothing to compare with
    // before.
    return settingController && touched && touched->GetObject()->IsChildOf(*settingController->GetObject());
}

void BattleTutorialPresenter::ShowDialogue(const std::string& text, const CrewPrototype& crew) {
    dialogueGo->SetActive(true);
    dialogueShownAt = GetWorld().Time();
    // A tap noted for the previous text must not close this one.
    isDialogueTapped = false;
    ShowTapSign(false);
    dialogueContentText->SetText(text);
    // Measured after SetText, as everything below depends on the new text. A height of 200 gives a
    // background of 360, with the text at 236, the line at 250 and the name at 300.
    const float height = dialogueContentText->PreferredHeight();
    dialogueTextBgRect->SetHeight(height + 160);
    SetHeight(dialogueContentText->GetObject(), height + 36);
    SetHeight(lineTrans, height + 50);
    SetHeight(npcText->GetObject(), height + 100);
    npcText->SetText(ConfigManager::Instance()->GetLocalization(crew.GetI18NName(1)));
    crewImage->SetImageScale(ClientUtil::GetSprite("crew", crew.Icon));
}

void BattleTutorialPresenter::ShowOwnDialogue(const char* key) {
    ShowDialogue(Engine::Phrases::Get(key), *ConfigManager::Instance()->GetCrew(kDriver));
}

// --- hints

void BattleTutorialPresenter::ShowHandAnimation(int index) {
    // Both hands go first, so that only one is ever shown.
    HideHandAnimation();
    const Ref<Object>& hand = index == 0 ? hand0AnimationGo : hand1AnimationGo;
    // The hand follows the stick's actual place; if there is no stick, it appears where it was
    // last.
    if (const Ref<Object> stick = FindButton("Joystick0")) hand->SetPosition(stick->Position());
    hand->SetActive(true);
}

void BattleTutorialPresenter::HideHandAnimation() {
    hand0AnimationGo->SetActive(false);
    hand1AnimationGo->SetActive(false);
}

void BattleTutorialPresenter::SetSwipeAnimationDirection(bool right) {
    TurnSwipeAnimation(0, levelPlace);
    // The swipe to the left is the one to the right, mirrored. The turn above takes back what an
    // upright swipe left behind.
    swipeAnimationGo->SetLocalScale({right ? 1 : -1, 1, 1});
}

void BattleTutorialPresenter::SetSwipeAnimationUpright(bool up) {
    TurnSwipeAnimation(up ? 90.0f : -90.0f, uprightPlace);
    // Takes back the mirroring of an earlier swipe to the left.
    swipeAnimationGo->SetLocalScale(Vector3(1));
}

void BattleTutorialPresenter::TurnSwipeAnimation(float degrees, const Ref<Object>& place) {
    swipeAnimationGo->SetPosition(place->Position());
    swipeAnimationGo->SetLocalEuler({0, 0, degrees});
    swipingHand->SetLocalEuler({0, 0, -degrees}); // the hand itself stays as it is
}

void BattleTutorialPresenter::PointTo(const Vector3& mark) {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return HideMarkArrow();
    const Vector2 seen = camera->WayTo(mark);
    // Within 1 on both axes the mark is in sight and needs no arrow. Past this test one axis is
    // above 1, so the division below never meets a zero.
    markArrow->SetActive(std::max(std::abs(seen.x), std::abs(seen.y)) > 1);
    if (!markArrow->IsActive()) return;
    const Vector2 half = Rectangle::Need(*GetObject()).Size() / 2.0f, way = seen * half;
    const Vector2 room = glm::abs(way) / (half - kEdgeMargin);
    // Shortens the way until it touches the border of the inner area. On a panel of 2000 x 1000,
    // seen = (2, 0.5) gives way = (2000, 250) and room = (2.25, 2.5); divided by 2.5, the arrow
    // stands at (800, 100).
    markArrow->SetLocalPosition(Vector3(way / std::max(room.x, room.y), 0));
    // A way straight up gives no turn, so the arrow's picture has to point up.
    markArrow->SetLocalEuler({0, 0, -Engine::SignedAngle(way, Vector2(0, 1))});
}

// --- the battle's buttons

// Also finds buttons that are switched off, or below something that is.
Ref<Object> BattleTutorialPresenter::FindButton(const std::string& name) const {
    return GetObject()->Root()->Descendant(name);
}

void BattleTutorialPresenter::HideObject(const std::string& name) {
    if (const Ref<Object> object = FindButton(name)) object->SetActive(false);
}

void BattleTutorialPresenter::HideMiniMapAndButtons() {
    HideObject("MiniMapGo");
    HideObject("VerticalButtons");
    HideObject("board"); // the scoreboard has nothing to count
}

void BattleTutorialPresenter::HighlightButton(const std::string& name, bool on) {
    // A button already in the circle is neither measured nor moved again.
    const Ref<Object> held = highlightCircleGo->ChildByName(name); // some steps ask for it in every frame
    const Ref<Object> button = held ? held : FindButton(name);
    if (button && !on) MoveUnder(button, notReachableTransform);
    if (button && on && !held) {
        const Rectangle& place = Rectangle::Need(*button);
        // The circle is placed and sized before the button becomes its child; moved afterwards, it
        // would carry the button along. There is one circle for every button, so switch the
        // previous one off before lifting the next.
        highlightCircleGo->SetPosition(button->ToWorldPoint(Vector3(place.Area().Center(), 0)));
        Rectangle::Need(*highlightCircleGo).SetSize(place.Size() + Vector2(kHighlightMargin));
        MoveUnder(button, highlightCircleGo);
        // A step may have hidden the ring alone; only a newly lifted button brings it back.
        SetHighlightVisible(true);
    }
    highlightCircleGo->SetActive(on);
}

void BattleTutorialPresenter::MakeButtonReachable(const std::string& name, bool on) {
    // The button goes under one of this panel's parents in either case, never back to its place on
    // the battle's screen.
    if (const Ref<Object> button = FindButton(name))
        MoveUnder(button, on ? reachableTransform : notReachableTransform);
}

// --- panels

void BattleTutorialPresenter::ShowSettingUI(bool show) {
    dialogueGo->SetPosition((show ? belowPlace : abovePlace)->Position());
    if (!show) {
        // FinishTutorial hides the settings without knowing whether they were ever opened.
        if (settingController) settingController->Hide();
        return;
    }
    settingController = Setting::SettingController::ShowSettingUI({.showLanguage = false});
    settingController->GetObject()->SetLocalScale(Vector3(0.7f));
    Rectangle::Need(*settingController->GetObject()).SetAnchoredPosition({0, 200});
    settingController->HideBg();
}

void BattleTutorialPresenter::SetPickUpNameVisible(bool visible) {
    pickupNameGo->SetActive(visible);
    // Hiding the panel leaves its text on show until the next dialogue replaces it.
    if (visible) ShowOwnDialogue("L607-Tutorial");
}

void BattleTutorialPresenter::SetStartGoVisible(bool visible) {
    startGo->SetActive(visible);
    if (visible) ShowOwnDialogue("L608-Tutorial");
}

void BattleTutorialPresenter::OnPickUpNameClick() {
    const std::string name(Engine::Trimmed(inputName->GetText()));
    // A name of nothing but blanks is empty after trimming; the player gets a tip and no command
    // is sent.
    if (name.empty()) return ShowTip("L651-NullName");
    Send("pickUpName", name);
}

void BattleTutorialPresenter::OnRandomNameClick() {
    const ConfigManager& tables = *ConfigManager::Instance();
    const RandomNamePrototype& names = *tables.RandomNameConfigMgr->RandomNames;
    // Only fills the input field. The player can still change the name or draw another, and it is
    // sent by OnPickUpNameClick.
    inputName->SetText(tables.GetLocalization(Util::RandomItem(names.SurName)) + "·" +
                       tables.GetLocalization(Util::RandomItem(names.LastName)));
}

} // namespace Client::UI::Tutorial
