#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/items/ItemList.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::Shop {

// One of the things that a good gives, in the row of a preview.
class DisPlayIconController : public PanelScript {
public:
    using Cell = Engine::Ref<DisPlayIconController>;
    using TapFunc = std::function<void(const Pb::PlayerItem& item, const Cell& cell)>;

    void SetData(const Pb::PlayerItem& item, TapFunc tapped, bool isSelected);
    void SetSelectObjActive(bool on) { selectObj->SetActive(on); }
    void OnIconClick();

    // Shows a cell for each item. Uses those in "cells" first, makes more when needed and hides the rest.
    // Returns the selected cell, if any.
    static Cell ShowItems(std::vector<Cell>& cells, const Engine::Ref<Engine::Object>& parent,
                          const ItemList& items, std::int32_t selectedId, const TapFunc& tapped);

private:
    void ShowMaterial(const Pb::PlayerItem& item);

    Pb::PlayerItem playerItem;
    TapFunc backFunc;
    Engine::Ref<ImageScale> imgScale;
    Engine::Ref<Engine::Text> itemNumTxt;
    Engine::Ref<Engine::Object> selectObj;
    Engine::Ref<Engine::Object> chipObj; // the bar of a tank's material
    Engine::Ref<Engine::Image> fillImg;
    Engine::Ref<Engine::Text> chipNumTxt;
    std::vector<Ptr<Engine::Sprite>> sldSpArr; // for too few materials, for enough
};

} // namespace Client::UI::Shop
