/*
 * Declares the views of the tank gift: a block of tips that grows with its text, and a parent for
 * icons whose places the controller works out.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "ui/shop/offers/PopUpOfferPresenter.h"
#include "ui/shop/offers/ShopGiftIconController.h"

namespace Client::UI::PopUpBox {

class PopUpTankGiftPresenter : public PopUpOfferPresenter {
public:
    void CreateTankTips(const std::string& text); // a line for each piece between "@"
    Engine::Ref<ShopGiftIconController> AddIcon(const Engine::Vector3& place);

    void OnGoAheadClick() { Send("goahead"); }

private:
    Engine::Ref<Engine::Object> tipsTran;
    Engine::Ref<Engine::Object> tipsObj; // the line to copy
    Engine::Ref<Engine::Object> iconParent;
    // Every line made so far, including hidden ones; never shrinks.
    std::vector<Engine::Ref<Engine::Object>> tipsObjList;
};

} // namespace Client::UI::PopUpBox
