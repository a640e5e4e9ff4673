/*
 * Builds a shop from its message and sorts its goods by push type. The constructor adds no goods,
 * so Refresh has to run once Goods is filled, and again after Goods or a PushType changes.
 */
#include "data/records/shops/ShopPrototype.h"

namespace Corvane::Ironvale::Common::Prototype {

ShopPrototype::ShopPrototype(const Pb::PbShopPrototype& pb)
    : Id(pb.id()),
      Name(pb.name()),
      KeyName(pb.key_name()),
      Order(pb.order()),
      Icon(pb.icon()),
      ShowTemplate(static_cast<ShopTemplate>(pb.show_template())),
      Closed(pb.closed()),
      Limit(pb.limit()),
      IsDynamic(pb.is_dynamic()),
      DynamicGoodCount(pb.dynamic_good_count()),
      RefreshType(static_cast<DynamicRefreshType>(pb.refresh_type())),
      I18NName(pb.i18n_name()),
      I18NDesc(pb.i18n_desc()) {}

void ShopPrototype::Refresh() {
    // Emptied first, or a second call would list goods twice. Goods with the type None end up in
    // neither list.
    DynamicGoods.clear();
    ForceGoods.clear();
    for (const Ptr<Good>& good : Goods) {
        if (good->PushType == GoodPushType::Dynamic) DynamicGoods.push_back(good);
        if (good->PushType == GoodPushType::Force) ForceGoods.push_back(good);
    }
}

} // namespace Corvane::Ironvale::Common::Prototype
