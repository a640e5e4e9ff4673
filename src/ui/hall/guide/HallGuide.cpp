// The part of GameTutorialManager that runs the guide of the hall.

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/TimerManager.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/widgets/MoveUnder.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/hall/guide/NewbieStepTriggerCondition.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/helpers/PlakTools.h"

namespace Client {

using Engine::EngineLog;
using Engine::Object;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;

// Copies the steps out before the loaded object is destroyed, since the list belongs to its
// component. If the object can't be created, the list stays empty and the next
// StarCheckSystemTutorial tries again. currentStep points into this list, so it must not be
// reloaded or resized while a step runs.
void GameTutorialManager::LoadSteps() {
    const Ref<Object> script = ClientUtil::Create("UI/Tutorial/NewbieStepConfig");
    if (!script) return;
    newbieStepsConfig = script->Get<NewbieStepConfig>()->NewbieSteps;
    script->Destroy();
}

// Begins a step before the hall's pop-ups, which stay away while one runs.
void GameTutorialManager::StarCheckSystemTutorial() {
    if (newbieStepsConfig.empty()) LoadSteps();
    starCheckSystemTutorial = true;
    if (isEnable) CheckNewbieStep();
}

// LetGo has to come first: it drops a control that was destroyed since the last frame, which
// FollowWindow would otherwise lift again through a dead reference. A step that LetGo ends can
// begin anew in the same frame, if its condition holds.
void GameTutorialManager::OnFrame() {
    LetGo();
    FollowWindow();
    BeginNextStep();
}

void GameTutorialManager::BeginNextStep() {
    if (isEnable && starCheckSystemTutorial && !GameManager::IsInGameScene()) CheckNewbieStep();
}

// A step can run with both masks off, for example while it waits for a hidden control to appear.
// The answer is false then, although CurrentStepProcessing() is true.
bool GameTutorialManager::InSystemTutorial() const {
    return currentStep && (blackMask->GetObject()->IsActive() || transparentMask->IsActive());
}

// --- Steps ---

void GameTutorialManager::CheckNewbieStep() {
    // One step runs at a time, and the order of the list decides: the first unfinished step whose
    // condition holds wins, and later ones wait for another frame.
    if (currentStep) return;
    for (const auto& step : newbieStepsConfig) {
        if (PlayerData::Instance().HasFinishNewbieStep(static_cast<std::int32_t>(step.Step)) ||
            !NewbieStepTriggerCondition::IsTrrigered(step.Step))
            continue;
        currentStep = &step;
        currentStepProgressIndex = 0;
        return ProcessCurrentNewbieStep();
    }
}

void GameTutorialManager::ProcessCurrentNewbieStep() {
    const auto count = static_cast<std::int32_t>(currentStep->StepPaths.size());
    if (count == 0) return;
    // The index runs from 0 to count. With three introductions, 0 to 2 each show one and 3
    // finishes the step. Stopping the routines first keeps an earlier introduction from still
    // looking for its control beside the new one.
    if (currentStepProgressIndex < count) {
        StopAllRoutines();
        StartRoutine(
            ShowIntroducePanel(currentStep->StepPaths[static_cast<std::size_t>(currentStepProgressIndex)]));
    } else {
        HideIntroducePanel();
        FinishCurrentStep();
    }
}

void GameTutorialManager::FinishCurrentStep() {
    if (!currentStep) return;
    PlayerData& player = PlayerData::Instance();
    const auto step = static_cast<std::int32_t>(currentStep->Step);
    // The player's data may already have the step as done, and then the next one can begin at
    // once. Otherwise currentStep stays set until the delay has passed, which holds back
    // CheckNewbieStep meanwhile.
    if (player.HasFinishNewbieStep(step)) {
        currentStep = nullptr;
        return;
    }
    player.SetNewbieStep(step);
    TimerManager::Instance().AddDelay(this, 500, [this] { currentStep = nullptr; });
}

// --- Introductions ---

Engine::Routine GameTutorialManager::ShowIntroducePanel(const Introduction& introduction) {
    // The introduction is held by reference across the waits, which works because the list of
    // steps doesn't change while a step runs. The mask goes up with the dialogue still hidden, so
    // the hall can't be pressed before the button is found.
    blackMask->GetObject()->SetActive(true);
    dialogueRect->GetObject()->SetActive(false);
    headImage->SetImageScale(
        ClientUtil::GetSprite("crew", introduction.Head.empty() ? "C_70101" : introduction.Head));
    if (introduction.IsOnlyDialogue) {
        ResizeDialogue(introduction);
        // The dialogue's pivot is on its left edge, so half its width to the left centres it. With
        // a DialogueWidth of 800 it is 1118 wide and goes to x = -559.
        if (!introduction.InheritPosition)
            dialogueRect->GetObject()->SetLocalPosition({-0.5f * dialogueRect->Width(), 0, 0});
        hand = Engine::Instantiate(handAnimGo, dialogueTextBgRect->GetObject()); // shows that a tap leads on
        hand->SetActive(true);
        hand->SetLocalPosition({-40, 10, 0});
        // The routine ends right after this; the tap carries on the step by calling Advance, which
        // also takes this handler off again.
        blackMask->click.Add(Ref<Component>(this), [this] { Advance(); });
        ShowDialogue(introduction);
        co_return;
    }

    co_await Engine::Seconds{0.5f};
    blackMask->GetObject()->SetActive(false);
    const std::string& path = introduction.UIControlPath;
    Ref<Object> control = FindAtPath(path);
    transparentMask->SetActive(true);
    if (!control) EngineLog::Error("新手引导路径不存在 {0}", path);
    constexpr int kBlockedTries = 40, kMostTries = 80;
    // The control may not have been created yet, so it is looked for again every 0.2 seconds. From
    // try 41, after about 8 seconds, touches go through to the hall again; at try 81, after about
    // 16, the search is given up.
    for (int tries = 1; !control; ++tries) {
        co_await Engine::Seconds{0.2f};
        control = FindAtPath(path);
        if (tries > kBlockedTries) transparentMask->SetActive(false);
        if (tries > kMostTries) {
            HideIntroducePanel();
            EngineLog::Error("新手引导路径不存在 {0}", path);
            co_return;
        }
    }
    transparentMask->SetActive(false);
    // Time has passed since CheckNewbieStep, so the condition is asked again. This is for the
    // first introduction alone: later ones may point into other menus, where IsTrrigered is false.
    if (currentStepProgressIndex == 0 && !NewbieStepTriggerCondition::IsTrrigered(currentStep->Step))
        co_return;
    while (control && !control->IsActiveInScene())
        co_await Engine::Seconds{0.2f};
    // Waits until the control stands still: its strip may be scrolling to it.
    for (Vector3 place(0); control && control->Position() != place; co_await Engine::NextFrame{})
        place = control->Position();
    // A control destroyed during the waits above ends up here as null and is handled like one
    // without a button.
    const Ref<Engine::Button> button = control ? control->Get<Engine::Button>() : nullptr;
    if (!button) {
        EngineLog::Error("新手引导路径不是按钮 这步你重配吧 {0}", path);
        co_return;
    }

    // The width has to be set before PointAt, which uses the dialogue's size to find room beside
    // the control. When IsForce is set, the mask gets no handler, and a press on the lifted button
    // is what calls Advance.
    ResizeDialogue(introduction);
    PointAt(control);
    if (!introduction.IsForce) blackMask->click.Add(Ref<Component>(this), [this] { Advance(); });
    ShowDialogue(introduction);
}

void GameTutorialManager::ShowDialogue(const Introduction& introduction) {
    // The search for a button switched the mask off, so it is switched on again here. Stopping the
    // sounds first cuts off the voice of the introduction before.
    blackMask->GetObject()->SetActive(true);
    dialogueRect->GetObject()->SetActive(true);
    auto& sounds = GetWorld().Part<Engine::Sounds>();
    sounds.StopAll();
    sounds.Play(introduction.LocalizationKey);
}

void GameTutorialManager::Advance() {
    if (!currentStep) return;
    // Taken before the index moves on, because IsSavePoint belongs to the introduction that was
    // just left. After the last one the index equals the count, where at() would throw, so the
    // handlers are removed here before another tap can arrive.
    const Introduction& introduction =
        currentStep->StepPaths.at(static_cast<std::size_t>(currentStepProgressIndex));
    PutBack();
    blackMask->click.RemoveOwner(*this);
    ++currentStepProgressIndex;
    if (introduction.IsSavePoint) {
        const auto step = static_cast<std::int32_t>(currentStep->Step);
        ServiceUtil::DoNewbieStep(step);
        if (!introduction.IsOnlyDialogue) EngineLog::Error("Send save point to server {0}", step);
    }
    ProcessCurrentNewbieStep();
}

void GameTutorialManager::HideIntroducePanel() {
    // Hides things and no more: the lifted control and the click handlers are left to PutBack and
    // RemoveOwner.
    blackMask->GetObject()->SetActive(false);
    transparentMask->SetActive(false);
    dialogueRect->GetObject()->SetActive(false);
}

// --- The control above the mask ---

void GameTutorialManager::PointAt(const Ref<Object>& control) {
    // Lifting comes first, because SetIntroducePanelPosition reads the control's scale as a child
    // of this object. The handler's number is kept so that PutBack can remove this one handler and
    // leave the button's own in place.
    Lift(control);
    liftedFor = Rectangle::Need(*GetObject()).Size();
    SetIntroducePanelPosition(control);
    controlHandler = control->Get<Engine::Button>()->click.Add(Ref<Component>(this), [this] { Advance(); });
}

// Only the lifted control can be pressed, so it has to follow when the window gets another shape: it is put
// back for a frame, in which its page lays it out, and then lifted again.
void GameTutorialManager::FollowWindow() {
    // The first frame after a change of size puts the control back, the second lifts it again and
    // notes the new size. "following" is set after PutBack because PutBack clears it.
    if (lifted && Rectangle::Need(*GetObject()).Size() != liftedFor) {
        const Ref<Object> control = lifted->control;
        PutBack();
        following = control;
    } else if (following) {
        PointAt(*std::exchange(following, std::nullopt));
    }
}

void GameTutorialManager::Lift(const Ref<Object>& control) {
    const Rectangle& place = Rectangle::Need(*control);
    const Ref<Object> parent = control->Parent();
    const int sibling = control->SiblingIndex();
    lifted = Lifted{.control = control,
                    .anchorMin = place.AnchorMin(),
                    .anchorMax = place.AnchorMax(),
                    .position = place.AnchoredPosition(),
                    .sizeDelta = place.SizeDelta(),
                    .scale = control->LocalScale()};
    UI::MoveUnder(control, GetObject());
    lifted->standIn = UI::PlakTools::AddChild(parent);
    lifted->standIn->SetSiblingIndex(sibling);
    Rectangle& empty = Rectangle::Need(*lifted->standIn);
    empty.SetSize(place.Size());
    empty.SetFree(place.IsFree());
}

void GameTutorialManager::PutBack() {
    following = std::nullopt;
    if (hand) hand->Destroy();
    if (!lifted) return;
    const Lifted old = *std::exchange(lifted, std::nullopt);
    if (!old.control) {
        if (old.standIn) old.standIn->Destroy();
        return;
    }
    if (!old.standIn) return old.control->Destroy();
    old.control->Get<Engine::Button>()->click.Remove(controlHandler);
    old.control->SetParent(old.standIn->Parent(), false);
    old.control->SetSiblingIndex(old.standIn->SiblingIndex());
    old.standIn->DestroyNow();
    old.control->SetLocalScale(old.scale);
    Rectangle& place = Rectangle::Need(*old.control);
    // Anchors go first, because the size delta and the anchored position are measured from them.
    place.SetAnchors(old.anchorMin, old.anchorMax);
    place.SetSizeDelta(old.sizeDelta);
    place.SetAnchoredPosition(old.position);
}

bool GameTutorialManager::IsAtHome() const {
    // Needs a current step. The first introduction requires the main menu; later ones may go on in
    // other menus of the main scene except MatchUI. Once all are done, MatchUI is allowed too, so
    // a last button that leads there doesn't undo the step.
    if (currentStepProgressIndex == 0) return NewbieStepTriggerCondition::InMainMenu();
    const bool isDone = currentStepProgressIndex == std::ssize(currentStep->StepPaths);
    return NewbieStepTriggerCondition::InMainScene() &&
           (isDone || &UI::MainUIMenuManager::Instance().CurrentMenu() != &MenuType::MatchUI);
}

// Ends a step that can't go on. When the hall or the panel of the control is gone, there is nothing left to
// press. What opens over the main menu by itself, such as a late reward or a team's queue, has to be dealt
// with first: the step begins again after it.
void GameTutorialManager::LetGo() {
    // "following" has two layers: the optional says that a control waits to be lifted again, the
    // reference inside whether it still exists.
    const bool isOrphan = following ? !*following : lifted && !(lifted->control && lifted->standIn);
    if (!isOrphan && (!currentStep || IsAtHome())) return;
    PutBack();
    blackMask->click.RemoveOwner(*this);
    // A routine still looking for its control would go on to read currentStep, which is about to
    // become null. The step isn't marked as finished, so CheckNewbieStep can choose it again from
    // its first introduction.
    StopAllRoutines();
    HideIntroducePanel();
    currentStep = nullptr;
}

// --- The dialogue ---

void GameTutorialManager::ResizeDialogue(const Introduction& introduction) {
    dialogueTextBgRect->SetWidth(introduction.DialogueWidth);
    dialogueRect->SetWidth(introduction.DialogueWidth + Constants::PersonWidth);
    dialogueText->SetText(Engine::Phrases::Get(introduction.LocalizationKey));
    npcText->SetText(Engine::Phrases::Get(introduction.NPCName));

    // Asked for after width and text are set, since both decide how many lines there are. The rest
    // is stacked on it: a height of 100 gives a background of 260, the text at 146, the line at
    // 160 and the name at 210.
    const float height = dialogueText->PreferredHeight();
    dialogueTextBgRect->SetHeight(height + 160);
    const auto setHeight = [](const Ref<Object>& object, float y) {
        const Vector3 place = object->LocalPosition();
        object->SetLocalPosition({place.x, y, place.z});
    };
    setHeight(dialogueText->GetObject(), height + 46);
    setHeight(lineTrans, height + 60);
    setHeight(npcText->GetObject(), height + 110);
}

void GameTutorialManager::SetIntroducePanelPosition(const Ref<Object>& target) {
    const Rectangle& place = Rectangle::Need(*target);
    // "middle" leads from the pivot to the centre: with the pivot at (0, 0) and a size of 200 by
    // 80 it is (100, 40), and the hand goes to (170, 20), right of the centre and below it.
    const Vector2 scale(target->LocalScale()), middle = (Vector2(0.5f) - place.Pivot()) * place.Size();
    hand = Engine::Instantiate(handAnimGo, target); // may be destroyed with the target
    hand->SetActive(true);
    // A tap on the hand is meant for the target, not for a smaller button below the hand.
    hand->Get<Engine::Graphic>()->SetTouchable(true);
    hand->SetLocalPosition(Vector3(middle + Vector2(0.35f, -0.25f) * place.Size(), 0));
    const Vector2 size = place.Size() * scale; // menus scale their canvas each in its own way
    const Vector3 center = GetObject()->ToLocalPoint(target->Position()) + Vector3(middle * scale, 0);

    // The pivot of the dialogue is the middle of its left edge.
    const Vector2 box = dialogueRect->Size() + Vector2(20, 40);
    const float edge = Rectangle::Need(*GetObject()).Width() / 2;
    // Keeps the whole box within the canvas; if the box is wider than the canvas, the left edge
    // wins. On a canvas 1920 wide with a box of 1138, x stays between -960 and -178. A target 200
    // wide at -600 wants -500 and gets it, so the dialogue stands beside it; one at -100 wants 0,
    // which doesn't fit.
    const auto inSight = [&](float x) { return std::max(std::min(x, edge - box.x), -edge); };
    const float side = center.x < 0 ? center.x + size.x / 2 : center.x - size.x / 2 - box.x;
    const bool isBeside = std::abs(inSight(side) - side) < 1; // on a narrow screen it stands above or below
    const float x = inSight(isBeside ? side : center.x - box.x / 2);
    // Beside the target, the outer edges line up: a box 340 high and a target 100 high at y = 200
    // give 80, so both end at 250. Otherwise the box moves by 220 to -20 and ends at 150, where
    // the target begins.
    const float away = (isBeside ? box.y - size.y : box.y + size.y) / 2;
    dialogueRect->GetObject()->SetLocalPosition(
        {x, center.y > 0 ? center.y - away : center.y + away, center.z});
}

Ref<Object> GameTutorialManager::FindAtPath(const std::string& path) const {
    // When the world doesn't find the full path, "/Root/child/button" is split into "Root" and
    // "child/button" and looked up from the scene's roots. A path without a second slash gives
    // null. The first root of that name decides, even if it lacks the child.
    if (path.empty()) return nullptr;
    if (const Ref<Object> found = GetWorld().Find(path)) return found;
    const std::size_t begin = path.find('/');
    if (begin == std::string::npos) return nullptr;
    const std::size_t end = path.find('/', begin + 1);
    if (end == std::string::npos) return nullptr;
    const std::string root = path.substr(begin + 1, end - begin - 1), rest = path.substr(end + 1);
    for (const Ref<Object>& object : GetWorld().Roots()) {
        if (object->Name() != root) continue;
        EngineLog::Error("path {0} new paht {1}", path, rest);
        return object->ChildByPath(rest);
    }
    return nullptr;
}

} // namespace Client
