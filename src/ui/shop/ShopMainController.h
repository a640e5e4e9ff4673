#pragma once

#include <cstdint>
#include <vector>

#include "session/player/shop/ShopStructData.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/ShopMainPresenter.h"
#include "ui/shop/goods/ShopIconController.h"

namespace Client::UI::Shop {

// All shops in one strip. It may be opened with the id of a good, to which it scrolls.
class ShopMainController : public PanelController<ShopMainPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Show() override;
    void Refresh(Arguments& args) override;
    void GetShopInfoSuccess(); // shows the offers that the model holds now

    static std::vector<std::int32_t> GetSendServiceIds(); // shops whose goods the server chooses

private:
    void AskForOffers();
    static RecordList<ShopStructData> GetShopAllStructData();
    static RecordList<ShopStructData> RemoveNoBuyTimesShop(const RecordList<ShopStructData>& blocks);
    static RecordList<ShopNavigationPrototype>
    GetOpenShopNavigation(const RecordList<ShopStructData>& blocks);
    void CreateShopIcon(const RecordList<ShopStructData>& blocks);
    std::int32_t IndexOfGood(const RecordList<ShopStructData>& blocks) const;

    void OnShopIconClick(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood);
    void OnDynamicIconClick(const Ptr<ShopStructData>& block);
    void OnGoodBuyClick(const Ptr<Good>& good, std::int32_t count, const Ptr<Pb::PbGood>& pbGood);

    std::int32_t shopGoodId = 0; // the good to scroll to
    std::vector<Engine::Ref<ShopIconController>> shopIconList;
    std::vector<float> PosList; // where each block ends, with the space after it
};

} // namespace Client::UI::Shop
