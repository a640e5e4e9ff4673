#pragma once

#include <string>

namespace Client::UI::BattleLoading {

// The scenes of the battle that the player is assigned to, for the screen that covers the way there. The
// screen outlives its own scene.
class BattleScenes {
public:
    BattleScenes(); // the present scene is the screen's own

    // The map, and the battle's scene beside it. Without that map in the tables the player goes to the hall,
    // and without the battle he is told, and goes to the start, which fetches newer ones.
    void Load();
    // He was sent elsewhere on the way, such as to the sign-in after a lost connection.
    bool AreLeft() const;

private:
    std::string ownScene, mapScene;
};

} // namespace Client::UI::BattleLoading
