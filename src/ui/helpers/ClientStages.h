#pragma once

#include "data/records/items/ItemPrototype.h"
#include "proto/item.pb.h"
#include "rules/records/Skill.h"

namespace Client {

// Shows items on the hall's stages, a part of ClientUtil. Where there is no stage, nothing is shown.
class ClientStages {
public:
    // Tanks, decorations and hall scenes have a model.
    static bool ChckIs3DMode(const Pb::PlayerItem& item);
    // Puts the item on the stage behind the menus, or hides the stage for an item without a model. Returns
    // whether it is shown.
    static bool CheckIsShowTankModelStage(const Pb::PlayerItem& item);
    // Opens the preview: a chest's description, the model of anything else.
    static void ModelDisplay(const Pb::PlayerItem& item);
    // A tank or a decoration on the small stage.
    static void ShowNiMiStage(const ItemPrototype& item);

    // Loads the tank that a skill summons, so that the battle finds it ready.
    static void PreLoadSummonTemplate(const Skill& skill);
};

} // namespace Client
