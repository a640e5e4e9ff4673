#pragma once

#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::Shop {

// One of several things that an honour good gives, inside its cell.
class AwardDisplayController : public PanelScript {
public:
    static Engine::Ref<AwardDisplayController>
    ShowAwardDisplayIcon(const Engine::Ref<Engine::Object>& parent);
    void SetAwardDisplayData(const Pb::PlayerItem& item, ShopType shop);

    // The scale at which an item's picture fits a cell of the shop.
    static float GetItemScale(const ItemPrototype& item, ShopType shop);

private:
    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::Text> iconNameTxt, iconNumTxt;
    Engine::Ref<Engine::Object> tankChipObj, crewChipObj; // the bar of a material
    Engine::Ref<Engine::Slider> tankSld, crewSld;
    Engine::Ref<Engine::Text> tankChipTxt, crewChipNumTxt;
    Engine::Ref<Engine::Image> tankFillImg, crewFillImg;
    std::vector<Ptr<Engine::Sprite>> sldSpArr; // for too few materials, for enough
};

} // namespace Client::UI::Shop
