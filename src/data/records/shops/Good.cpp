/*
 * Copies goods from and to their messages and works out when they are on sale. The sale methods
 * build on each other: OnSale asks GetSaleTime for the window, which takes its begin from
 * GetCurrentBeginAt, which in turn starts from GetInitBeginAt. Nothing is stored between calls, so
 * the result depends only on the fields and the two times passed in.
 */
#include "data/records/shops/Good.h"

#include "foundation/timing/Date.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Ironvale::Common::Prototype {

Good::Good(const Pb::PbGoodPrototype& pb)
    : GoodId(pb.good_id()),
      Type(static_cast<GoodType>(pb.type())),
      GoodName(pb.good_name()),
      ShopId(pb.shop_id()),
      Quality(pb.quality()),
      Order(pb.order()),
      ShowType(pb.show_type()),
      MultiBuy(pb.multi_buy()),
      Pos(pb.pos().begin(), pb.pos().end()),
      Icon(pb.icon()),
      Background(pb.background()),
      IsHot(pb.is_hot()),
      IsNew(pb.is_new()),
      SoldDisappear(pb.sold_disappear()),
      DiscountIcon(pb.discount_icon()),
      PushType(static_cast<GoodPushType>(pb.push_type())),
      PreGoodId(pb.pre_good_id()),
      SaleTimeType(static_cast<Prototype::SaleTimeType>(pb.sale_time_type())),
      SaleTime(pb.sale_time()),
      SaleDuration(pb.sale_duration()),
      RefreshInterval(pb.refresh_interval()),
      OriginalPriceShow(pb.original_price_show()),
      CanBuyTimes(pb.can_buy_times()),
      Items(pb.items()),
      Tanks(pb.tanks().begin(), pb.tanks().end()),
      AdditionalItems(pb.additional_items()),
      AdditionalTimes(pb.additional_times()),
      AdditionalResetAt(pb.additional_reset_at()),
      AdditionalShow(pb.additional_show()),
      I18NName(pb.i18n_name()),
      I18NDesc(pb.i18n_desc()),
      I18NDetail(pb.i18n_detail()),
      I18NPanelDesc(pb.i18n_panel_desc()) {}

// Mirrors the constructor field by field, so a new field belongs in both. A good rebuilt from the
// result has an empty Tanks list.
Pb::PbGoodPrototype Good::ToPbGood() const {
    Pb::PbGoodPrototype pb;
    pb.set_good_id(GoodId);
    pb.set_type(static_cast<std::int32_t>(Type));
    pb.set_good_name(GoodName);
    pb.set_shop_id(ShopId);
    pb.set_quality(Quality);
    pb.set_order(Order);
    pb.set_show_type(ShowType);
    pb.set_multi_buy(MultiBuy);
    pb.mutable_pos()->Assign(Pos.begin(), Pos.end());
    pb.set_icon(Icon);
    pb.set_background(Background);
    pb.set_is_hot(IsHot);
    pb.set_is_new(IsNew);
    pb.set_sold_disappear(SoldDisappear);
    pb.set_discount_icon(DiscountIcon);
    pb.set_push_type(static_cast<std::int32_t>(PushType));
    pb.set_pre_good_id(PreGoodId);
    pb.set_sale_time_type(static_cast<std::int32_t>(SaleTimeType));
    pb.set_sale_time(SaleTime);
    pb.set_sale_duration(SaleDuration);
    pb.set_refresh_interval(RefreshInterval);
    *pb.mutable_original_price_show() = OriginalPriceShow;
    pb.set_can_buy_times(CanBuyTimes);
    *pb.mutable_items() = Items;
    *pb.mutable_additional_items() = AdditionalItems;
    pb.set_additional_times(AdditionalTimes);
    pb.set_additional_reset_at(AdditionalResetAt);
    pb.set_additional_show(AdditionalShow);
    pb.set_i18n_name(I18NName);
    pb.set_i18n_desc(I18NDesc);
    pb.set_i18n_detail(I18NDetail);
    pb.set_i18n_panel_desc(I18NPanelDesc);
    return pb;
}

std::int64_t Good::GetInitBeginAt(std::int64_t playerRegAt) const {
    switch (SaleTimeType) {
    // SaleTime is the moment itself here, and the registration doesn't matter.
    case Prototype::SaleTimeType::NaturalDays: return SaleTime;
    case Prototype::SaleTimeType::Regist:
        // SaleTime counts from the start of the registration day, not from the hour, so all who
        // register on one day get the same begin.
        return SaturatingSum(Date::UnixTimestamp(Date::DayStart(Date::FromUnixTimestamp(playerRegAt))),
                             SaleTime);
    default: return 0;
    }
}

std::int64_t Good::GetCurrentBeginAt(std::int64_t playerRegAt, std::int64_t now) const {
    const std::int64_t first = Date::WithinCalendar(GetInitBeginAt(playerRegAt));
    // A sale still to come keeps its first begin, and an interval of 0 must not reach the division
    // below.
    if (first >= now || RefreshInterval == 0) return first;
    // The division drops the remainder, which gives the latest begin that isn't after now: with
    // first 1000, interval 500 and now 2300, 1300 / 500 is 2 and the begin is 2000.
    return first + RefreshInterval * ((now - first) / RefreshInterval);
}

std::pair<std::int64_t, std::int64_t> Good::GetSaleTime(std::int64_t playerRegAt, std::int64_t now) const {
    const std::int64_t begin = GetCurrentBeginAt(playerRegAt, now);
    // A duration of 0 gives the end 0, which OnSale takes as no end. Otherwise begin 2000 and
    // duration 300 give 2300.
    return {begin, SaleDuration == 0 ? 0 : SaturatingSum(begin, SaleDuration)};
}

bool Good::OnSale(std::int64_t playerRegAt, std::int64_t now) const {
    const auto [begin, end] = GetSaleTime(playerRegAt, now);
    // The begin belongs to the sale, the end doesn't: a window from 2000 to 2300 is open at 2299
    // and closed at 2300. With an interval of 500 it opens again at 2500.
    return (begin == 0 || now >= begin) && (end == 0 || now < end);
}

} // namespace Corvane::Ironvale::Common::Prototype
