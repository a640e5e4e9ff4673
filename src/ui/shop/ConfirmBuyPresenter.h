#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/crews/CrewPrototype.h"
#include "data/records/shops/Good.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "proto/shop.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Shop {

// Three cards for what the good gives: a tank or its paint on the small stage, a crew member, anything else.
class ConfirmBuyPresenter : public PanelPresenter {
public:
    void FlushUI(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood);

    void OnCloseClick() { Send("close"); }
    void OnBuyClick() { Send("buy", iptNum); }
    void OnDisPlayClick() { Send("display"); }
    void OnIconTipsClick() {} // for patches
    void OnAddClick() { SetCount(iptNum + 1); }
    void OnReduceClick() { SetCount(iptNum - 1); }
    void OnCountChanged(const std::string& text); // the price follows while he types
    void OnEndEdit() { SetCount(iptNum); }

private:
    void ShowTankMode(const ItemPrototype& item);
    bool ShowTankMaterial(const ItemList& items); // whether the good is nothing but tank material
    void ShowCrewMode(const CrewPrototype& crew, const Pb::PlayerItem& material);
    void ShowCrewMaterial(const CrewPrototype& crew);
    void ShowCrewSkill(const CrewPrototype& crew, std::int32_t crewLevel);
    void ShowCommon(const ItemPrototype& item);
    void ShowBundle(const ItemList& items);
    void SetCount(std::int32_t count); // kept between 1 and 999
    void ShowCount(std::int32_t count);
    void ShowPrice();

    Ptr<Good> goods;
    Ptr<Pb::PbGood> pbGoods;
    std::int32_t iptNum = 1;
    std::vector<Ptr<Engine::Sprite>> sldSpArr; // for too few materials, for enough

    Engine::Ref<Engine::Object> tankModeObj, itemDesObj, commonObj, crewModeObj;
    Engine::Ref<Engine::Object> repeatBuyObj; // chooses how many
    Engine::Ref<Engine::Object> disPlayObj;   // shows what is inside
    Engine::Ref<Engine::Object> bundleObj;    // the items of a good that gives several

    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::Text> iconNameTxt, shopDesTxt, numTxt, metrialTxt;

    Engine::Ref<Engine::Image> disPlayImgIcon;
    Engine::Ref<Engine::Text> disPlayItemNameTxt, disPlayItemDesTxt;
    Engine::Ref<Engine::Object> paintObj; // for a paint, which is bought without its tank
    Engine::Ref<Engine::Text> paintNameTxt;

    Engine::Ref<Engine::Object> chipObj;
    Engine::Ref<Engine::Slider> fillImg;
    Engine::Ref<Engine::Image> fillSldImg;
    Engine::Ref<Engine::Text> chipNumTxt, chipAddNumTxt, chipNameTxt;

    Engine::Ref<Engine::Image> crewIconImg, careerimg;
    Engine::Ref<Engine::Text> crewNameTxt, crewDesTxt, crewAttributeTxt;
    Engine::Ref<Engine::Slider> crewChipSld;
    Engine::Ref<Engine::Image> crewProcessImg;
    Engine::Ref<Engine::Text> crewprocessTxt, buyaddNumTxt;
    Engine::Ref<Engine::Image> skillIconImg;
    Engine::Ref<Engine::Text> skillNameTxt, skilldesTxt;

    Engine::Ref<Engine::TextInput> iptFile;
    Engine::Ref<Engine::Image> reduceImg, addImg;

    Engine::Ref<Engine::Object> costObj;
    Engine::Ref<Engine::Image> costIconImg;
    Engine::Ref<Engine::Text> priceTxt;
    Engine::Ref<Engine::Text> freeTxt; // in place of a price
};

} // namespace Client::UI::Shop
