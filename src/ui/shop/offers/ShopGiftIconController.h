#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/items/ItemPrototype.h"
#include "data/records/shops/Good.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"

namespace Client::UI::PopUpBox {

// One of the things that a gift holds.
class ShopGiftIconController : public Engine::Component {
public:
    void FlushGiftIcon(const Pb::PlayerItem& reward, std::int32_t index);
    void OnItemClick();

    // All that the goods give, with fixed chests replaced by their content.
    static std::vector<Pb::PlayerItem> ItemsOf(const RecordList<Good>& goods);

private:
    Engine::Ref<Engine::Image> frameImg, chipImg;
    std::vector<Ptr<Engine::Sprite>> frameArr; // by quality
    Engine::Ref<ImageScale> imageScale;
    Engine::Ref<Engine::Text> numTxt;

    Ptr<ItemPrototype> item;
};

} // namespace Client::UI::PopUpBox
