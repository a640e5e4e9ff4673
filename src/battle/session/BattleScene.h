#pragma once

#include "data/records/battles/BattleScenePrototype.h"
#include "engine/core/Ptr.h"

namespace Client::Battle {

Ptr<BattleScenePrototype> SceneOfBattle(); // the running battle's map; none without a battle

// Whether the running battle's map lies under snow: dust and earth are white there.
bool IsOnSnow();

} // namespace Client::Battle
