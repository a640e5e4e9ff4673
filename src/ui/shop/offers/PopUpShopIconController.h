/*
 * Declares an icon that serves two uses: a good on offer, with cost and extra award, or a single
 * item without a price. The two overloads of FlushIconData switch the views between these uses, so
 * one icon can go from one to the other.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "data/records/shops/Good.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "proto/shop.pb.h"
#include "ui/shop/offers/TankChipIconController.h"

namespace Client::UI::PopUpBox {

// A good with its price, or a thing that isn't for sale.
class PopUpShopIconController : public Engine::Component {
public:
    static Engine::Ref<PopUpShopIconController>
    CreatePopUpShopIcon(const Engine::Ref<Engine::Object>& parent);

    void FlushIconData(const Good& good, std::int32_t index); // the good must give something
    void FlushIconData(const Pb::PlayerItem& item, std::int32_t index);

private:
    // The part common to both overloads; the caller sets the sprite of itemIconImg beforehand.
    void SetIconData(const Pb::PlayerItem& item, bool isExtra, std::int32_t index);
    // The offer may be null, when the server has sent none for the good.
    void SetItemCost(const CoinGood& good, const Ptr<Pb::PbGood>& offer);

    Engine::Ref<Engine::Image> qualityImg, itemIconImg, itemCostImg;
    std::vector<Ptr<Engine::Sprite>> bgSpArr; // by place
    Engine::Ref<Engine::Text> itemNameTxt, awardNumTxt, extraAwardTxt, itemCostTxt, freeTxt;
    // costObj is switched as a whole by FlushIconData, while priceObj is handed to the price tag.
    Engine::Ref<Engine::Object> extraAwardObj, itemNameBgObj, costObj, priceObj;
    Engine::Ref<Engine::Rectangle> extraAwardRect;
    Engine::Ref<TankChipIconController> TankChipIcon;
};

} // namespace Client::UI::PopUpBox
