#pragma once

namespace Client::UI::MainScene {

// Icons that fly to where the player's goods are counted.
class CommonFlyManager {
public:
    static CommonFlyManager& Instance();
    void ClearList(); // those that still fly
};

} // namespace Client::UI::MainScene
