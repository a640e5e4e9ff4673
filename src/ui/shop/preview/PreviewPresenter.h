#pragma once

#include "data/records/shops/Good.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/shop.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Shop {

// Base of the previews: shows the good's price.
class PreviewPresenter : public PanelPresenter {
public:
    void ShowCost(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood);

private:
    Engine::Ref<Engine::Object> costObj;
    Engine::Ref<Engine::Image> costImg;
    Engine::Ref<Engine::Text> costNumTxt;
    Engine::Ref<Engine::Text> moneyCostTxt; // in place of a price
};

} // namespace Client::UI::Shop
