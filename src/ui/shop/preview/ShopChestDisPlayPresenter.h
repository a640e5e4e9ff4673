#pragma once

#include "ui/shop/preview/PreviewPresenter.h"

namespace Client::UI::Shop {

class ShopChestDisPlayPresenter : public PreviewPresenter {
public:
    const Engine::Ref<Engine::Object>& iconParent() const { return parentTran; }
    void SetMaskObjActive(bool on) { maskObj->SetActive(on); }

    void OnBuyClick() { Send("buygift"); }
    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Object> parentTran; // of the cells
    Engine::Ref<Engine::Object> maskObj;    // the background when nothing is on the stage
};

} // namespace Client::UI::Shop
