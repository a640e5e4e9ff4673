/*
 * Declares the views of the bundle pop-up. The controller asks for one icon at a time and fills it
 * itself; the badge takes a localization key.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "ui/shop/offers/PopUpOfferPresenter.h"
#include "ui/shop/offers/ShopGiftIconController.h"

namespace Client::UI::PopUpBox {

class PopUpShopGiftPresenter : public PopUpOfferPresenter {
public:
    Engine::Ref<ShopGiftIconController> AddIcon();
    void ShowBadge(const std::string& key); // an empty key hides it

    void OnJumpClick() { Send("jump"); }

private:
    Engine::Ref<Engine::Object> iconObj; // the icon to copy
    // The copies go below iconParent; extraAwardObj is the badge as a whole.
    Engine::Ref<Engine::Object> iconParent, extraAwardObj;
    Engine::Ref<Engine::Text> awardNumTxt;
};

} // namespace Client::UI::PopUpBox
