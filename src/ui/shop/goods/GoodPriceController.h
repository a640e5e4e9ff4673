#pragma once

#include <vector>

#include "data/records/shops/Good.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/shop.pb.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::Shop {

// A price tag for any layout.
class GoodPriceController : public PanelScript {
public:
    void ShowCostData(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood); // the second may be none

private:
    Engine::Ref<Engine::Object> itemCostObj;
    Engine::Ref<Engine::Image> costItemImg;
    Engine::Ref<Engine::Text> itemCostNumTxt;
    Engine::Ref<Engine::Object> moneyCostObj; // in place of a price
    Engine::Ref<Engine::Text> moneyCostNumTxt;
    Engine::Ref<Engine::Object> oldItemCostObj; // the price before a discount
    Engine::Ref<Engine::Image> oldItemCostImg;
    Engine::Ref<Engine::Text> oldItemCostTxt;
    Engine::Ref<Engine::Image> freeBg;
    std::vector<Ptr<Engine::Sprite>> freeSpArr; // priced, free
};

} // namespace Client::UI::Shop
