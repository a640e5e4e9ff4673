#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/Event.h"

namespace Engine {

class WordLine;

// Moves the objects below its own as an animation file says: assets/NAME.anim, one thing a line, with '#'
// before remarks:
//   state Burst 1.2           a state and its seconds; "loop" after them repeats it for ever
//   0.6 Icons/Star move 0 90 0   where the object is at that time; between two times it moves evenly
//   0.6 Icons/Star turn 0 0 180  degrees
//   0.6 Icons/Star scale 2 2 2
//   0.6 Icons/Star alpha 0
//   1.2 mark End              raises the event with this name
// The path leads from the animator's object; "." is the object itself.
class Animator : public Component {
public:
    std::string animation; // the file, without its ending
    std::string first;     // the state that plays from the start; empty: none

    Event mark; // with the name of the mark

    // Plays the state from its beginning. False, and a line in the log, when there is no such state.
    bool Play(std::string_view state);
    void Stop() { playing = nullptr; }
    bool IsPlaying() const { return playing != nullptr; }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    enum class What { Move, Turn, Scale, Alpha };
    struct Key {
        float time;
        Vector3 value;
    };
    struct Track {
        std::string path;
        What what;
        std::vector<Key> keys; // by time
    };
    struct Mark {
        float time;
        std::string name;
    };
    struct State {
        float seconds = 0;
        bool loops = false;
        std::vector<Track> tracks;
        std::vector<Mark> marks; // by time
    };

    void Load();
    void ReadLine(WordLine& line, State*& state);
    void Show(float time);

    std::map<std::string, State, std::less<>> states;
    std::string loaded;
    const State* playing = nullptr;
    float played = 0;
    bool begun = false; // the marks at 0 have been raised
};

} // namespace Engine
