/*
 * Lays out one block of the shop: works out its width in columns, places a cell for each good or
 * item, and passes the player's taps on. GetShopLineNum gives the columns, GetIconSize turns them
 * into a width, and the place functions measure from the middle of that width, so all three have
 * to agree on borders and gaps. In the Special shop the cells are the items of the first good;
 * elsewhere each cell is a good. SetShopIconData has to run first, since layout and commands read
 * the block it stores. Cells are kept and reused between blocks.
 */
#include "ui/shop/goods/ShopIconController.h"

#include <algorithm>

#include "session/player/Own.h"
#include "session/player/shop/ShopData.h"
#include "session/service/ServiceUtil.h"

using Engine::Ref;
using Engine::Vector2;

namespace Client::UI::Shop {

namespace {

// Spans both rows. It is also above the height at which ShopAwardIconPresenter enlarges the
// picture.
constexpr float kTallCell = 785;

bool IsShop(const ShopStructData& block, ShopType type) {
    return block.shopId == static_cast<std::int32_t>(type);
}

// The items that the block shows for one of its goods.
ItemList ItemsOf(const ShopStructData& block, std::size_t index) {
    // A good that the server's list doesn't reach is asked for with a null offer.
    return Own::Shops().GetDisPlayItems(index < block.pbGoods.size() ? block.pbGoods[index] : nullptr,
                                        *block.goods.at(index));
}

// Things stand in two rows.
std::int32_t Columns(std::int32_t things) { return (things + 1) / 2; }

bool IsOneAbove(const Good& good) {
    return good.ShowType == static_cast<std::int32_t>(ShopIconController::IconLayerout::SpecialLayerout);
}

} // namespace

void ShopIconController::Initialize() {
    // Empties the input: the next gift code would be typed behind the redeemed one.
    NotificationCenter::DefaultCenter().AddObserver(
        this, "FlushShopUI", NotificationHandler0([this] { Presenter().ClearCode(); }));
}

// --- size

Vector2 ShopIconController::GetItemSize(const Value& block) {
    return GetIconSize(*block.As<Ptr<ShopStructData>>());
}

Vector2 ShopIconController::GetIconSize(const ShopStructData& block) const {
    const auto columns = static_cast<float>(GetShopLineNum(block));
    // More than two items in a dynamic Special block are packed with the smaller border and gap.
    // SpecialPlace steps by the same smaller gap, so change both together.
    const bool isCrowded =
        block.IsDynamic && IsShop(block, ShopType::Special) && ItemsOf(block, 0).size() > 2;
    const float border = isCrowded ? minBorderSize : borderSize;
    const float gap = isCrowded ? minIconBorderSize : iconBorderSize;
    // Three columns take two borders, two gaps and three cells.
    return {2 * border + gap * (columns - 1) + cellIconSize.x * columns, iconHight};
}

std::int32_t ShopIconController::GetShopLineNum(const ShopStructData& block) {
    if (!block.IsDynamic) {
        // Static goods carry their places, counted from 1, and the last good is taken to reach
        // furthest. If it covers 5 and 6, the block has (6 + 1) / 2 = 3 columns. The block must
        // have a good.
        const std::vector<std::int32_t>& places = block.goods.back()->Pos;
        return places.empty() ? 1 : Columns(places.back());
    }
    if (IsShop(block, ShopType::Honor)) {
        // An honour good is as wide as its own items need, so columns are rounded up for each
        // good: two counted goods with 3 items each take 2 + 2 = 4 columns, not 3.
        std::int32_t columns = 0;
        for (std::size_t i = 0; i < block.goods.size(); ++i)
            if (Own::Shops().CheckIsOwnBuyTimes(*block.goods[i]))
                columns += Columns(ItemsOf(block, i).size());
        return columns;
    }
    if (IsShop(block, ShopType::Free)) return Columns(static_cast<std::int32_t>(block.goods.size()));
    const std::int32_t items = ItemsOf(block, 0).size();
    // With one item above, the rest share the lower row: five items need four columns. The minimum
    // of 1 keeps a lone item from getting no width.
    return IsOneAbove(*block.goods.at(0)) ? std::max(items - 1, 1) : Columns(items);
}

// --- cells

void ShopIconController::SetShopIconData(const Ptr<ShopStructData>& block, GoodFunc buy, BlockFunc buyBlock) {
    // Stored first, because the layout below reads it through the member.
    shopStructData = block;
    IconClickFunc = std::move(buy);
    DynamicFunc = std::move(buyBlock);
    const Vector2 size = GetIconSize(*block);
    Presenter().SetIconSize(size);
    const std::int32_t used =
        IsShop(*block, ShopType::Special) ? ShowSpecialItems(size) : ShowGoods(GetShopLineNum(*block), size);
    // The first cells are in use; those left from a larger block are only hidden, and
    // GetShopAwardIcon shows them again.
    for (std::size_t i = static_cast<std::size_t>(used); i < shopAwardList.size(); ++i)
        shopAwardList[i]->GetObject()->SetActive(false);
    Presenter().SetIconData(block, static_cast<ShopType>(block->shopId));
}

std::int32_t ShopIconController::ShowSpecialItems(const Vector2& blockSize) {
    const ItemList items = ItemsOf(*shopStructData, 0);
    // A lone item fills the whole height of the block.
    const Vector2 size{cellIconSize.x, items.size() < 2 ? kTallCell : cellIconSize.y};
    for (std::int32_t i = 0; i < items.size(); ++i)
        GetShopAwardIcon(i, SpecialPlace(i, items.size(), blockSize.x))
            ->SetAwardIconData(items.Get(i), shopStructData, size, Tapped(), i,
                               IsOneAbove(*shopStructData->goods[0]));
    return items.size();
}

Vector2 ShopIconController::SpecialPlace(std::int32_t index, std::int32_t count, float blockWidth) const {
    constexpr float kAbove = 140, kBelow = -190, kStep = 356;
    if (count < 2) return {0, 0};
    if (count == 2) return {0, index == 0 ? kAbove : kBelow};
    if (count > 3 && IsOneAbove(*shopStructData->goods[0])) {
        if (index == 0) return {0, kAbove};
        // Centres the lower row. With five items, indexes 1 to 4 land at -1.5, -0.5, 0.5 and 1.5
        // steps, that is -534, -178, 178 and 534.
        return {kStep * (static_cast<float>(index) - static_cast<float>(count) / 2), kBelow};
    }
    // Of three, one stands above the other two.
    if (count == 3 && index == 0) return {0, kAbove};
    // Of three, items 1 and 2 take columns 0 and 1 below. From four on, each column holds an even
    // index above and the odd one after it below.
    const std::int32_t column = count == 3 ? index - 1 : index / 2;
    const float x =
        (cellIconSize.x - blockWidth) / 2 + (cellIconSize.x + minIconBorderSize) * static_cast<float>(column);
    return {x, count > 3 && index % 2 == 0 ? kAbove : kBelow};
}

std::int32_t ShopIconController::ShowGoods(std::int32_t columns, const Vector2& blockSize) {
    const ShopStructData& block = *shopStructData;
    // GoodPlace collects the widths of honour goods here, so the list has to start empty for each
    // layout.
    honorPosLit.clear();
    // No cells are used, so SetShopIconData hides any that an earlier block left.
    if (IsShop(block, ShopType::CDK)) return 0;
    // In a dynamic block a good is shown only if the server sent an offer at the same index, hence
    // the shorter list.
    const auto count = static_cast<std::int32_t>(
        block.IsDynamic ? std::min(block.pbGoods.size(), block.goods.size()) : block.goods.size());
    for (std::int32_t i = 0; i < count; ++i) {
        const auto index = static_cast<std::size_t>(i);
        Vector2 size{cellIconSize.x, block.goods[index]->Pos.size() < 2 ? 394 : kTallCell};
        // Wide enough for the good's items in two rows, which ShopAwardIconController places
        // inside this width.
        if (IsShop(block, ShopType::Honor))
            size = {cellIconSize.x * static_cast<float>(Columns(ItemsOf(block, index).size())), kTallCell};
        GetShopAwardIcon(i, GoodPlace(i, columns, size, blockSize.x))
            ->SetAwardIconData(shopStructData, i, Tapped(), size);
    }
    return count;
}

Vector2 ShopIconController::GoodPlace(std::int32_t index, std::int32_t columns, const Vector2& size,
                                      float blockWidth) {
    constexpr float kAbove = 160, kBelow = -240, kMiddle = -40;
    const std::vector<std::int32_t>& places = shopStructData->goods[static_cast<std::size_t>(index)]->Pos;
    const float left = borderSize - blockWidth / 2;
    if (IsShop(*shopStructData, ShopType::Honor)) {
        // Honour goods differ in width, so each starts after the sum of those before it. After a
        // good 800 wide, one of 400 has its middle at left + 200 + 800 and one gap. This adds to
        // honorPosLit, so call it once for each good, in order.
        float x = left + size.x / 2;
        for (const float width : honorPosLit)
            x += width + iconBorderSize;
        honorPosLit.push_back(size.x);
        return {columns < 2 ? 0 : x, kMiddle};
    }
    const bool isFree = IsShop(*shopStructData, ShopType::Free);
    // Positions count from 1: position 3 becomes place 2, which is the upper row of the second
    // column. Free goods, and goods without a position, use their index in the list.
    const std::int32_t place = isFree || places.empty() ? index : places.front() - 1;
    const std::int32_t column = place / 2;
    const float x =
        left + cellIconSize.x / 2 + (cellIconSize.x + iconBorderSize) * static_cast<float>(column);
    // A good with several positions covers both rows, so it stands at middle height.
    if (!isFree && places.size() > 1) return {columns < 2 ? 0 : x, kMiddle};
    return {columns < 2 ? 0 : x, place % 2 == 0 ? kAbove : kBelow};
}

const Ref<ShopAwardIconController>& ShopIconController::GetShopAwardIcon(std::int32_t index,
                                                                         const Vector2& place) {
    const auto cell = static_cast<std::size_t>(index);
    // Only the next missing cell is created, so indexes have to be asked for in rising order from
    // 0. The returned reference points into the list and holds only until another cell is added.
    if (cell == shopAwardList.size())
        shopAwardList.push_back(ShopAwardIconController::CreateShopAwardIcon(Presenter().CellParent()));
    const Ref<ShopAwardIconController>& icon = shopAwardList[cell];
    icon->GetObject()->SetActive(true);
    icon->GetObject()->SetLocalPosition({place.x, place.y, 0});
    return icon;
}

// --- what the player does

void ShopIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ShopIconController> commands{
        {"getgift", &ShopIconController::OnGetGift},
        {"dynamic", &ShopIconController::OnDynamic},
        {"display", &ShopIconController::OnDisplay},
    };
    commands.Run(*this, command, args);
}

GoodFunc ShopIconController::Tapped() {
    // Holds a plain pointer to this controller, so a cell must not call it once the controller is
    // gone.
    return [this](const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) { OnGoodsItemClick(good, pbGood); };
}

void ShopIconController::OnGoodsItemClick(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) {
    // Looking at the good is enough to clear the mark, even if no callback is set.
    Presenter().HideNewMark();
    if (IconClickFunc) IconClickFunc(good, pbGood);
}

void ShopIconController::OnDisPlayIconClick() {
    // A tap in the model display takes the same path as one on a cell. at() throws if the block
    // has no offer.
    OnGoodsItemClick(shopStructData->goods.at(0), shopStructData->pbGoods.at(0));
}

void ShopIconController::OnGetGift(const std::string& code) { ServiceUtil::SendGiftCode(code); }

void ShopIconController::OnDynamic() {
    // Only dynamic blocks can be bought as a whole; for others the command does nothing.
    if (!shopStructData->IsDynamic) return;
    Presenter().HideNewMark();
    if (DynamicFunc) DynamicFunc(shopStructData);
}

void ShopIconController::OnDisplay() {
    if (!shopStructData->IsDynamic) return;
    const Ptr<Good> good = shopStructData->goods.at(0);
    // The display gets its own callback, so that a choice made there ends up in OnGoodsItemClick
    // as well.
    Own::Shops().DisPlayModel(shopStructData->pbGoods.at(0), good, [this] { OnDisPlayIconClick(); });
    Own::Shops().SetGoodWatchTime(*good);
}

} // namespace Client::UI::Shop
