/*
 * Fills one shop cell, either with a whole good or with a single item of a block's first good, and
 * reports taps on it. Both SetAwardIconData overloads store the good and the server's offer, which
 * ProcessUserInput later hands to the callback. An honour good with several items gets a small
 * AwardDisplayController for each, in place of the presenter's single picture. These small cells
 * are kept and reused, so each fill first hides them.
 */
#include "ui/shop/goods/ShopAwardIconController.h"

#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;
using Engine::Vector2;

namespace Client::UI::Shop {

namespace {

// Goods and offers are matched by index. A static block, or an index past the server's list, gives
// null, which the callers take as no offer.
Ptr<Pb::PbGood> OfferedAt(const ShopStructData& block, std::size_t index) {
    return block.IsDynamic && index < block.pbGoods.size() ? block.pbGoods[index] : nullptr;
}

} // namespace

Ref<ShopAwardIconController> ShopAwardIconController::CreateShopAwardIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Shop/ShopAwardIcon", parent)->Get<ShopAwardIconController>();
}

void ShopAwardIconController::SetAwardIconData(const Ptr<ShopStructData>& block, std::int32_t index,
                                               GoodFunc tapped, const Vector2& iconSize) {
    const auto place = static_cast<std::size_t>(index);
    OnBackFunc = std::move(tapped);
    good = block->goods.at(place);
    pbGood = OfferedAt(*block, place);
    const auto shop = static_cast<ShopType>(block->shopId);
    // Has to come before ShowHonorItems, because it switches on the picture that HidePicture then
    // takes away.
    Presenter().ShowGood(good, pbGood, shop, iconSize);
    for (const auto& cell : awardDisplays)
        cell->GetObject()->SetActive(false);
    if (shop == ShopType::Honor) ShowHonorItems(iconSize);
}

void ShopAwardIconController::SetAwardIconData(const Pb::PlayerItem& item, const Ptr<ShopStructData>& block,
                                               const Vector2& iconSize, GoodFunc tapped, std::int32_t index,
                                               bool isSpecial) {
    OnBackFunc = std::move(tapped);
    // The items belong to the block's first good, so a tap reports that good whichever item the
    // cell shows. The index only affects the look.
    good = block->goods.at(0);
    pbGood = OfferedAt(*block, 0);
    for (const auto& cell : awardDisplays)
        cell->GetObject()->SetActive(false);
    Presenter().ShowItem(
        *good, item, {.shop = static_cast<ShopType>(block->shopId), .index = index, .isSpecial = isSpecial},
        iconSize);
}

void ShopAwardIconController::ShowHonorItems(const Vector2& iconSize) {
    const ItemList items = PlayerData::Instance().ShopData->GetDisPlayItems(pbGood, *good);
    // A single item is already shown by the presenter as the good's picture.
    if (items.size() < 2) return;
    Presenter().HidePicture();
    std::int32_t index = 0;
    for (const Pb::PlayerItem& item : items) {
        const auto place = static_cast<std::size_t>(index);
        // The index rises by one each time, so at most one cell is missing here and it goes to the
        // end.
        if (place == awardDisplays.size())
            awardDisplays.push_back(AwardDisplayController::ShowAwardDisplayIcon(GetObject()));
        const Ref<AwardDisplayController>& cell = awardDisplays[place];
        cell->GetObject()->SetActive(true);
        const Vector2 at = HonorPlace(index++, items.size(), iconSize.x);
        cell->GetObject()->SetLocalPosition({at.x, at.y, 0});
        cell->SetAwardDisplayData(item, ShopType::Honor);
    }
}

// The things stand in two rows. With an odd number the upper row has one less, and stands in the middle.
Vector2 ShopAwardIconController::HonorPlace(std::int32_t index, std::int32_t count, float width) const {
    constexpr float kHeight = 155;
    const float step = cellIconSize.x + iconBorderSize;
    // The middle of the leftmost cell, measured from the middle of the good. With no borders and
    // three columns, the width is 1179 and this is (393 - 1179) / 2 = -393.
    const float first = borderSize + (cellIconSize.x - width) / 2;
    if (count % 2 == 0) {
        // Items fill column by column, upper before lower: of four, 0 and 1 share the first
        // column, 2 and 3 the second.
        const std::int32_t column = index / 2;
        return {first + step * static_cast<float>(column), index % 2 == 0 ? kHeight : -kHeight};
    }
    const std::int32_t above = count / 2;
    if (index >= above) return {first + step * static_cast<float>(index - above), -kHeight};
    // Centred on 0. Of five items two stand above, at -0.5 and 0.5 steps, while items 2 to 4 fill
    // the lower row from the left.
    return {step * (static_cast<float>(index) - static_cast<float>(above - 1) / 2), kHeight};
}

void ShopAwardIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "iconclick" && OnBackFunc) OnBackFunc(good, pbGood);
}

} // namespace Client::UI::Shop
