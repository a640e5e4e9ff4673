#pragma once

#include <string>

namespace Client::UI::BattleLoading {

// The scenes of the battle that the player is assigned to, for the screen that covers the way there. The
// screen outlives its own scene.
class BattleScenes {
public:
    BattleScenes(); // to be made in the screen's own scene

    // Loads the map, and the battle's scene beside it. If the tables lack the map, the player goes to the
    // hall. If they lack the battle, he is told and goes to the start, which fetches newer tables.
    void Load();
    // Whether the player was sent elsewhere on the way, such as to the sign-in after a lost connection.
    bool AreLeft() const;

private:
    std::string ownScene, mapScene;
};

} // namespace Client::UI::BattleLoading
