#pragma once

#include <string>

#include "battle/objects/GameBaseObject.h"
#include "engine/ui/Minimap.h"

namespace Client::Tank {

// Marks a base on the minimap: larger while somebody stands in its circle.
class NPCMiNiMapController : public Engine::Component {
public:
    void Initialize();
    void SetBuilderOpen(bool open);

protected:
    void OnCreate() override { builder = Get<GameBaseObject>(); }
    void OnStart() override;

private:
    void HotfixHook() {}
    void SetPicture(const std::string& name, float scale);

    Engine::Ref<GameBaseObject> builder;
    Engine::Ref<Engine::MinimapItem> miniMap;
};

} // namespace Client::Tank

using Client::Tank::NPCMiNiMapController;
