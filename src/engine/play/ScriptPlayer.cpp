/*
 * Plays the steps of a script inside the frames of a world, by a hook that runs Advance before the
 * world's own dispatch of touches. Add turns lines into waiting actions; Advance takes them one by
 * one as the current action, and moves those marked as beside to a list of their own once they
 * have begun. Run calls Land in each frame until the action lands or its limit is over, then GoOn
 * until it has ended. A failure or a quit drops all that is left through Stop.
 */
#include "engine/play/ScriptPlayer.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/draw/Screen.h"
#include "engine/play/Spot.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Control.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TextInput.h"

namespace Engine {

namespace {

using Verb = PlayStep::Verb;

constexpr float kRest = 0.2f;      // seconds at the end of a drag, so that no list rolls on
// Frame times added up may come to 0.99999 instead of 1, and a pause of a second would then last
// one frame more.
constexpr double kRounding = 1e-3; // thirty frames must add up to a second

} // namespace

ScriptPlayer::ScriptPlayer(World& world, std::filesystem::path pictures)
    : world(world),
      input(world.Part<TouchInput>()),
      dispatchTouches(world.Hooks().dispatchTouches),
      pictures(std::move(pictures)) {
    // The world's own hook was copied into the member before this line replaces it. The new one
    // holds the address of this player, so the destructor has to put the old one back.
    world.Hooks().dispatchTouches = [this] {
        Advance();
        dispatchTouches();
    };
}

ScriptPlayer::~ScriptPlayer() { world.Hooks().dispatchTouches = std::move(dispatchTouches); }

void ScriptPlayer::Add(std::string_view lines, int firstLine) {
    std::vector<Action> added;
    std::istringstream source{std::string(lines)};
    int number = firstLine;
    // Lines without a step are counted too, so the number in a message fits the script. All
    // actions are gathered apart first: a bad line leaves the queue and the last failure as they
    // were.
    for (std::string text; std::getline(source, text); ++number) {
        const std::string line = Format("line {0}, {1}", number, std::string(Trimmed(text)));
        try {
            std::optional<PlayStep> step = PlayStep::Read(text);
            if (!step) continue;
            // Typing into a target becomes two actions, a tap that selects the field and the
            // typing itself. The tap isn't beside the others, so it has ended before the text is
            // sent.
            if (step->verb == Verb::Type && step->target)
                added.push_back({{.verb = Verb::Tap, .target = step->target, .limit = step->limit}, line});
            added.push_back({std::move(*step), line});
        } catch (const std::runtime_error& error) {
            throw std::invalid_argument(line + ": " + error.what());
        }
    }
    failure.clear();
    waiting.insert(waiting.end(), added.begin(), added.end());
}

void ScriptPlayer::Advance() {
    // These have all landed, so Run can't find them out of time, which would throw outside of the
    // try below.
    for (auto action = beside.begin(); action != beside.end();)
        action = Run(*action) ? beside.erase(action) : action + 1;
    // Goes on within one frame as long as actions end at once, so several checks in a row cost no
    // time.
    while (IsBusy()) {
        if (!current) {
            current = std::move(waiting.front());
            waiting.pop_front();
            // The limit counts from the turn of the action, not from when it was added.
            current->began = world.RealTime();
        }
        try {
            if (!Run(*current)) {
                // Even a step beside the others holds up the queue until it has landed; only then
                // do the next ones start.
                if (!current->step.isBeside || !current->landed) return;
                beside.push_back(std::move(*current));
            }
        } catch (const std::exception& error) {
            failure = current->line + ": " + error.what();
        }
        current.reset();
        if (hasQuit || !failure.empty()) Stop();
    }
}

void ScriptPlayer::Stop() {
    // The list is emptied first, and what it held is let go: keys are released and fingers
    // cancelled. A finger of -1 has been lifted already.
    for (Action& action : std::exchange(beside, {}))
        if (action.step.verb == Verb::Key)
            input.HoldKey(action.step.key, false);
        else if (action.finger >= 0)
            Lift(action, TouchPhase::Cancelled);
    waiting.clear();
}

bool ScriptPlayer::Run(Action& action) {
    // The end was sent in an earlier frame, so it never shares a frame with the start of the next
    // step. A tap begins in one frame, ends in the second, and makes room in the third.
    if (action.isOver) return true;
    const PlayStep& step = action.step;
    const double now = world.RealTime();
    if (action.landed) {
        const auto seconds = static_cast<float>(now - *action.landed + kRounding);
        if (step.verb == Verb::Pause) return seconds >= step.seconds;
        GoOn(action, seconds);
        return false;
    }
    const std::string trouble = Land(action);
    if (trouble.empty()) {
        action.landed = now;
        // A step that only looks takes no frame.
        return action.finger < 0 && step.verb != Verb::Key && step.verb != Verb::Type &&
               step.verb != Verb::Pause;
    }
    // Land was tried before this, so even a limit of 0 gives one try. A join has no limit of its
    // own, as it waits for steps that end by themselves.
    if (step.verb != Verb::Join && now - action.began + kRounding >= step.limit)
        throw std::runtime_error(Format("{0} after {1} s", trouble, NumberText(step.limit)));
    return false;
}

std::string ScriptPlayer::Land(Action& action) {
    const PlayStep& step = action.step;
    switch (step.verb) {
    case Verb::Tap:
    case Verb::Hold:
    case Verb::Drag:
    case Verb::Stick: return PutFinger(action);
    case Verb::Type:
        if (!input.Selected() || !input.Selected()->Get<TextInput>()) return "no field takes the text";
        input.SendText(step.text);
        action.isOver = true;
        break;
    case Verb::Key:
        // Noted before the key is sent, so that a later wait for the log finds what the key brings
        // about, and nothing older.
        oldLines = log.Lines().size();
        input.SendKey(step.key);
        input.HoldKey(step.key, true);
        break;
    case Verb::Pause: break;
    case Verb::See: return Spot::Seen(world, *step.target).trouble;
    // A widget that exists but is out of sight counts as gone too.
    case Verb::Miss: return Spot::Seen(world, *step.target) ? "it is still shown" : "";
    case Verb::Log: return FindInLog(step.text);
    case Verb::Join: return beside.empty() ? "" : "other steps go on";
    case Verb::Picture: world.Part<Screen>().SavePicture(pictures / step.text); break;
    case Verb::Quit: hasQuit = true; break;
    }
    return {};
}

std::string ScriptPlayer::PutFinger(Action& action) {
    const PlayStep& step = action.step;
    const Spot spot = Spot::Touchable(world, *step.target);
    if (!spot) return spot.trouble;
    if (step.verb == Verb::Stick && !(spot.widget && spot.widget->Get<Joystick>())) return "it is no stick";
    // A tap or a hold keeps this as its end. All that can go wrong with the target is checked
    // before a finger is taken, so a failed try leaves none down.
    action.to = action.from = spot.pixel;
    if (step.goal) {
        const Spot goal = Spot::Seen(world, *step.goal);
        if (!goal) return "where it should go, " + goal.trouble;
        action.to = goal.pixel;
    } else if (step.verb == Verb::Drag) {
        // On a screen 1000 pixels wide, "by 0.5,0" leads 500 pixels to the right.
        action.to += step.way * world.Part<Interface>().ScreenSize();
    }
    action.widget = spot.widget;
    if (spot.widget) action.grip = Rectangle::Need(*spot.widget).ScreenToLocal(spot.pixel);
    action.finger = 0;
    // Takes the lowest free number: with 0 and 1 down it is 2.
    while (!fingers.insert(action.finger).second)
        ++action.finger;
    oldLines = log.Lines().size();
    input.Send({action.finger, TouchPhase::Began, action.from});
    return {};
}

std::string ScriptPlayer::FindInLog(const std::string& text) {
    const std::vector<LogLine> lines = log.Contains(text) ? log.Lines() : std::vector<LogLine>();
    for (std::size_t i = oldLines; i < lines.size(); ++i)
        if (lines[i].text.find(text) != std::string::npos) {
            // Lines before the match are given up as well, so waits must follow the order of the
            // log. With 4 old lines and a match at index 6, the next search starts at 7.
            oldLines = i + 1;
            return {};
        }
    return "no new line of the log says so";
}

void ScriptPlayer::GoOn(Action& action, float seconds) {
    const PlayStep& step = action.step;
    switch (step.verb) {
    case Verb::Tap: EndTap(action); break;
    case Verb::Drag:
        // A drag of 0.3 s is halfway after 0.15 s. From 0.3 s on it stays at its end, and lifts
        // after 0.5 s.
        input.Send(
            {action.finger, TouchPhase::Moved,
             seconds < step.seconds ? glm::mix(action.from, action.to, seconds / step.seconds) : action.to});
        if (seconds >= step.seconds + kRest) Lift(action);
        break;
    case Verb::Stick:
        if (action.widget) { // a stick that comes to the finger has its place only now
            const Rectangle& base = action.widget->Get<Joystick>()->Base();
            // An axis of 1 is half the width of the base away from its centre, and 0 is the
            // centre.
            action.to = base.LocalToScreen(base.Area().Center() + step.way * (base.Width() / 2));
        }
        input.Send({action.finger, TouchPhase::Moved, action.to});
        [[fallthrough]];
    case Verb::Hold:
        if (seconds >= step.seconds) Lift(action);
        break;
    case Verb::Key:
        action.isOver = seconds >= step.seconds;
        if (action.isOver) input.HoldKey(step.key, false);
        break;
    default: break;
    }
}

// The finger stays on a widget that moves. When something has come between them there would be no click, so
// the tap is tried again.
void ScriptPlayer::EndTap(Action& action) {
    const Ref<Object>& widget = action.widget;
    if (widget && widget->IsActiveInScene()) {
        action.to = Rectangle::Need(*widget).LocalToScreen(action.grip);
        // Lift marks the action as over, so that is taken back and the landing cleared: the next
        // frame puts a finger down anew. The start time stays, and the limit covers all tries.
        if (!action.step.isBeside && widget->GetInParents<Control>() && Spot::Cover(*widget, action.to)) {
            Lift(action, TouchPhase::Cancelled);
            action.isOver = false;
            action.landed.reset();
            return;
        }
    }
    Lift(action);
    if (widget) EngineLog::Normal("Pressed {0}", action.step.target->name);
}

void ScriptPlayer::Lift(Action& action, TouchPhase phase) {
    input.Send({action.finger, phase, action.to});
    // Frees the number for other actions only after the event has used it. The -1 keeps Stop from
    // lifting the finger again.
    fingers.erase(std::exchange(action.finger, -1));
    action.isOver = true;
}

} // namespace Engine
