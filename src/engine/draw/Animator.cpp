/*
 * Plays animations read from a text file: it moves, turns, scales and fades objects below its own
 * and raises marks at set times. Play loads the file if the animation's name has changed, chooses
 * a state and shows its beginning. From then on OnFrame advances the time, has Show set the values
 * and raises the marks that were passed. The pointer playing leads into states, so it must be
 * cleared whenever states is.
 */
#include "engine/draw/Animator.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/WordLine.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"

namespace Engine {

void Animator::Load() {
    if (loaded == animation) return;
    // Noted before the file is read, so one that is missing isn't looked for again at every Play.
    loaded = animation;
    states.clear();
    playing = nullptr;
    const std::filesystem::path file = Files::Asset(animation + ".anim");
    const auto text = Files::Read(file);
    if (!text) {
        EngineLog::Error("{0}: there is no animation {1}", GetObject()->Path(), file.string());
        return;
    }
    // Lives across the lines: a "state" line sets it, and the keys and marks below go into that
    // state.
    State* state = nullptr;
    WordLine::ReadEach(
        *text, [&](WordLine& line) { ReadLine(line, state); },
        [&](const std::string& fault) { EngineLog::Error("{0}:{1}", file.string(), fault); });
    for (auto& [name, one] : states) {
        // Show searches the keys by time, so they must be in order, though the file may list them
        // in any. Keys at the same time keep the order of the file.
        for (Track& track : one.tracks)
            std::ranges::stable_sort(track.keys, {}, &Key::time);
        std::ranges::stable_sort(one.marks, {}, &Mark::time);
    }
}

void Animator::ReadLine(WordLine& line, State*& state) {
    if (line.Take("state")) {
        const std::string& name = line.Word();
        // A name that comes twice replaces the earlier state with its tracks and marks.
        state = &(states[name] = {line.Positive()});
        state->loops = line.Take("loop");
        return;
    }
    // Any other line begins with a time, then a path and a kind. For a mark, the word "mark"
    // stands in the path's place and the kind is its name.
    const float time = line.Number();
    if (!state) throw std::runtime_error("no state begins above it");
    const std::string& path = line.Word();
    const std::string& kind = line.Word();
    if (path == "mark") {
        state->marks.push_back({time, kind});
        return;
    }
    constexpr std::pair<std::string_view, What> kKinds[] = {
        {"move", What::Move}, {"turn", What::Turn}, {"scale", What::Scale}, {"alpha", What::Alpha}};
    const auto known = std::ranges::find(kKinds, kind, &std::pair<std::string_view, What>::first);
    if (known == std::end(kKinds)) WordLine::Fail(kind, "is none of move, turn, scale, alpha");
    // Read before the track is looked up, so a faulty value leaves no track without keys behind.
    // Show relies on each track having one.
    const Vector3 value = known->second == What::Alpha ? Vector3(line.Number(), 0, 0) : line.Triple();
    const auto same = [&](const Track& t) { return t.path == path && t.what == known->second; };
    auto track = std::ranges::find_if(state->tracks, same);
    if (track == state->tracks.end()) track = state->tracks.insert(track, {path, known->second, {}});
    track->keys.push_back({time, value});
}

void Animator::OnStart() {
    // A state started by Play before this call is left running.
    if (!playing && !first.empty()) Play(first);
}

bool Animator::Play(std::string_view name) {
    Load();
    const auto state = states.find(name);
    if (state == states.end()) {
        EngineLog::Error("{0}: the animation {1} has no state '{2}'", GetObject()->Path(), animation, name);
        return false;
    }
    playing = &state->second;
    played = 0;
    // Tells OnFrame that no frame of this state has passed yet, so marks at 0 are still due.
    begun = false;
    Show(0);
    return true;
}

void Animator::Show(float time) {
    for (const Track& track : playing->tracks) {
        const Ref<Object> object = track.path == "." ? GetObject() : GetObject()->ChildByPath(track.path);
        if (!object) continue;
        // The first key later than the time. With keys at 0 and 2 and a time of 0.5, the value
        // lies a quarter of the way between them.
        const auto next = std::ranges::upper_bound(track.keys, time, {}, &Key::time);
        const Key& to = next == track.keys.end() ? track.keys.back() : *next;
        // Before the first key and behind the last, both ends are the same key. The span is then
        // 0, and that key's value is held.
        const Key& from = next == track.keys.begin() ? to : next[-1];
        const float span = to.time - from.time;
        const Vector3 value = Lerp(from.value, to.value, span > 0 ? (time - from.time) / span : 1);
        switch (track.what) {
        case What::Move: object->SetLocalPosition(value); break;
        case What::Turn: object->SetLocalEuler(value); break;
        case What::Scale: object->SetLocalScale(value); break;
        case What::Alpha:
            if (const Ref<Graphic> graphic = object->Get<Graphic>()) graphic->SetAlpha(value.x);
            break;
        }
    }
}

void Animator::OnFrame() {
    if (!playing) return;
    // Kept apart, as playing may be cleared below while the marks are still needed.
    const State* const state = playing;
    // Marks count when they lie after before and up to after. Starting at -1 lets a mark at 0
    // through on the first frame.
    const float before = begun ? played : -1;
    const float after = played + GetWorld().FrameSeconds();
    const bool ends = after >= state->seconds;
    begun = true;
    // A loop carries the surplus over: at 1.9 of 2 seconds, a frame of 0.2 leads to 0.1. Otherwise
    // the time stops at the end, so the last pose is shown exactly.
    played = ends && state->loops ? std::fmod(after, state->seconds) : std::min(after, state->seconds);
    Show(played);
    // Cleared before the marks are raised; done later, it would stop a state that a listener has
    // just started.
    if (ends && !state->loops) playing = nullptr;

    // The marks are all found before one is raised: whoever hears of it may start another state.
    std::vector<std::string> passed;
    for (const Mark& one : state->marks)
        if (one.time > before && one.time <= after) passed.push_back(one.name);
    // After a wrap the marks at the start of the new round are due as well, in the example those
    // up to 0.1.
    if (ends && state->loops)
        for (const Mark& one : state->marks)
            if (one.time <= played) passed.push_back(one.name);
    // Asked again before each mark, since a listener may destroy this animator. The names are
    // copies, as a listener's Play may load another file and clear the states.
    const Ref<Animator> self(this);
    for (const std::string& name : passed)
        if (self) mark.Raise(*this, name);
}

} // namespace Engine
