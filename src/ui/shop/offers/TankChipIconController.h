#pragma once

#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"

namespace Client::UI::PopUpBox {

// The chip on a reward that upgrades a tank or a crew member: how much of that material the player has, and
// how much the next level takes.
class TankChipIconController : public Engine::Component {
public:
    void FlushChipData(const Pb::PlayerItem& item); // any other item changes nothing
    void ShowFor(const Pb::PlayerItem& item);       // the same; hidden for any other item

private:
    // Show how far the player is with the tank, or the crew member, of this material.
    void ShowTankChip(const ItemPrototype& material);
    void ShowCrewChip(const ItemPrototype& material);

    Engine::Ref<Engine::Image> chipImg;
    Engine::Ref<Engine::Slider> fillSld;
    Engine::Ref<Engine::Image> fillImg; // its filled part
    Engine::Ref<Engine::Text> chipNumTxt, addNumTxt;
    std::vector<Ptr<Engine::Sprite>> sldSpArr; // for too few materials, for enough
};

} // namespace Client::UI::PopUpBox
