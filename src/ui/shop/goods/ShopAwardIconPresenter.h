#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/shops/Good.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/shop.pb.h"
#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Shop {

class ShopAwardIconPresenter : public PanelPresenter {
public:
    // Where a cell stands in its block decides how large its picture is.
    struct Place {
        ShopType shop{};
        std::int32_t index = 1;
        bool isSpecial = false; // in the layout of one item above the others
    };

    void ShowGood(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood, ShopType shop,
                  const Engine::Vector2& size);
    // Shows one of the things that the good gives.
    void ShowItem(const Good& good, const Pb::PlayerItem& item, const Place& place,
                  const Engine::Vector2& size);
    void HidePicture(); // for cells that show several things

    void OnIconClick() { Send("iconclick"); }

protected:
    void OnCreate() override;

private:
    void SetSize(const Engine::Vector2& size);
    void ShowPicture(const Good& good, const Pb::PlayerItem& item, const Place& place);
    void ShowPrice(const Ptr<CoinGood>& good, const Ptr<Pb::PbGood>& pbGood);
    void ShowOwnedCount(std::int32_t itemId, bool isFromServer);
    void ShowMaterial(const Pb::PlayerItem& item);
    void ShowHonorTime(ShopType shop, const Ptr<Pb::PbGood>& pbGood);
    void OnHonorTime();
    void PlayFreeEffect();

    Engine::Ref<Engine::Image> gbImg, lightImg; // the background, and the light on it of a large cell
    Engine::Ref<Engine::Rectangle> bgRect, bgRectTran;
    Engine::Ref<Engine::Object> maskTran;    // covers a good that can't be bought
    Engine::Ref<Engine::Object> pictureTran; // larger in a tall cell
    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::Text> itemNameTxt, numTxt;
    Engine::Ref<Engine::Rectangle> itemNameBg;

    Engine::Ref<Engine::Object> titleObj; // how many of it the player has
    Engine::Ref<Engine::Text> titleNumTxt;
    Engine::Ref<Engine::Rectangle> titleRect;

    Engine::Ref<Engine::Object> priceObj, costObj, oldPriceObj;
    Engine::Ref<Engine::Image> newPriceImg, oldPriceImg;
    Engine::Ref<Engine::Text> newPriceTxt, oldPriceTxt;
    Engine::Ref<Engine::Text> freeTxt; // in place of a price
    Engine::Ref<Engine::Image> freeBg;
    std::vector<Ptr<Engine::Sprite>> freeSpArr; // priced, free

    Engine::Ref<Engine::Image> freeGetImg;
    Engine::Ref<Engine::Object> effectParent;
    std::string freeEff; // an effect of the interface
    Engine::Ref<ParticleFX> freeFx;

    Engine::Ref<Engine::Object> extraObj;
    Engine::Ref<Engine::Rectangle> extraBgRect;
    Engine::Ref<Engine::Text> extraTxt;
    bool isExtra = false; // there is more of it than usual

    Engine::Ref<Engine::Object> chipObj;
    Engine::Ref<Engine::Slider> fillSld;
    Engine::Ref<Engine::Image> fillChipImg, chipImg;
    Engine::Ref<Engine::Text> chipNumTxt, chipAddNumTxt;
    std::vector<Ptr<Engine::Sprite>> sldSpArr; // for too few materials, for enough

    Engine::Ref<Engine::Object> honorBgObj, honorObj;
    Engine::Ref<Engine::Text> honorTimeTxt;
    std::int64_t endTime = 0;
};

} // namespace Client::UI::Shop
