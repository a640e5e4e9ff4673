#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/shop/goods/ShopAwardIconController.h"
#include "ui/shop/goods/ShopIconPresenter.h"

namespace Client::UI::Shop {

// A block of the shop: one offer, or all goods of a shop. The block needs a good. Places are measured from
// the block's middle.
class ShopIconController : public PanelController<ShopIconPresenter, QRVListView::IUListItemView> {
public:
    enum class IconLayerout { NONE = -1, NormalLayerout = 0, SpecialLayerout = 1 }; // a Good's ShowType
    using BlockFunc = std::function<void(const Ptr<ShopStructData>& block)>;

    void SetShopIconData(const Ptr<ShopStructData>& block, GoodFunc buy, BlockFunc buyBlock);
    void Initialize() override;
    Engine::Vector2 GetItemSize(const Value& block) override; // a Ptr<ShopStructData>
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    Engine::Vector2 GetIconSize(const ShopStructData& block) const;
    static std::int32_t GetShopLineNum(const ShopStructData& block); // columns

    std::int32_t ShowSpecialItems(const Engine::Vector2& blockSize); // these return how many cells they took
    std::int32_t ShowGoods(std::int32_t columns, const Engine::Vector2& blockSize);
    Engine::Vector2 SpecialPlace(std::int32_t index, std::int32_t count, float blockWidth) const;
    Engine::Vector2 GoodPlace(std::int32_t index, std::int32_t columns, const Engine::Vector2& size,
                              float blockWidth);
    const Engine::Ref<ShopAwardIconController>& GetShopAwardIcon(std::int32_t index,
                                                                 const Engine::Vector2& place);

    GoodFunc Tapped(); // what a tap on a cell does
    void OnGoodsItemClick(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood);
    void OnDisPlayIconClick();
    void OnGetGift(const std::string& code);
    void OnDynamic();
    void OnDisplay();

    static constexpr float borderSize = 35, iconBorderSize = 4;
    static constexpr float minBorderSize = 0, minIconBorderSize = -6; // where an offer shows many things

    float iconHight = 940;
    Engine::Vector2 cellIconSize{393, 396};
    GoodFunc IconClickFunc;
    BlockFunc DynamicFunc;
    Ptr<ShopStructData> shopStructData;
    std::vector<Engine::Ref<ShopAwardIconController>> shopAwardList;
    std::vector<float> honorPosLit; // widths of the honour goods placed so far
};

} // namespace Client::UI::Shop
