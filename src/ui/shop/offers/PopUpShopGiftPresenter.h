#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "ui/shop/offers/PopUpOfferPresenter.h"
#include "ui/shop/offers/ShopGiftIconController.h"

namespace Client::UI::PopUpBox {

class PopUpShopGiftPresenter : public PopUpOfferPresenter {
public:
    Engine::Ref<ShopGiftIconController> AddIcon();
    void ShowBadge(const std::string& key); // none for an empty one

    void OnJumpClick() { Send("jump"); }

private:
    Engine::Ref<Engine::Object> iconObj; // what icons are copied from
    Engine::Ref<Engine::Object> iconParent, extraAwardObj;
    Engine::Ref<Engine::Text> awardNumTxt;
};

} // namespace Client::UI::PopUpBox
