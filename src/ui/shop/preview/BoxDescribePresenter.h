/*
 * Holds the widgets of the chest panel, with the price inherited from PreviewPresenter, and turns
 * a tap on the buy button into the "buy" command for ProcessUserInput of its controller.
 */
#pragma once

#include "data/records/items/ItemPrototype.h"
#include "ui/shop/preview/PreviewPresenter.h"

namespace Client::UI::Shop {

class BoxDescribePresenter : public PreviewPresenter {
public:
    const Engine::Ref<Engine::Object>& iconParent() const { return iconParentTran; }
    void FlushUI(const ItemPrototype& chest);
    void SetBuyObjActive(bool on); // also shows or hides the row of cells

    void OnBuyClick() { Send("buy"); }

private:
    Engine::Ref<Engine::Text> titleTxt, desTxt;
    Engine::Ref<Engine::Image> boxIcon;
    Engine::Ref<Engine::Object> buyObj;
    Engine::Ref<Engine::Object> iconParentTran;
};

} // namespace Client::UI::Shop
