/*
 * Converts activities and their tasks to protobuf messages and back, and works out when an
 * activity runs for a player. Base and End choose between fixed dates and the player's
 * registration; GetBeginTimeAt and GetEndTimeAt narrow that span to the current reset period, and
 * IsProgressing and CheckTaskDay build on them. A sign-in day is a task with a login condition,
 * which ToPbSign flattens into the message that ActivitySignPrototype reads.
 */
#include "data/records/activities/ActivityRecords.h"

#include <algorithm>

#include "foundation/timing/Date.h"
#include "foundation/util/Numbers.h"

// The members set in the body are inherited, so the initializer list can't name them.
ActivityTaskPrototype::ActivityTaskPrototype(const Pb::PbActivityTask& pb)
    : ActivityId(pb.activity_id()),
      Category(static_cast<TaskType>(pb.category())),
      Day(pb.day()),
      RankLimit(pb.rank_limit()),
      TaskI18NDetail(pb.task_i18n_detail()) {
    Id = pb.id();
    Name = pb.name();
    I18NName = pb.i18n_name();
    I18NDetail = pb.i18n_detail();
    I18NDetailParams.assign(pb.i18n_detail_params().begin(), pb.i18n_detail_params().end());
    Link = pb.link();
    Order = pb.order();
    Target = pb.target();
    for (const Pb::PbTaskReward& reward : pb.rewards())
        Rewards.push_back(
            MakePtr<TaskReward>(TaskReward{reward.min_rank(), reward.max_rank(), reward.items()}));
}

Pb::PbActivityTask ActivityTaskPrototype::ToPb() const {
    Pb::PbActivityTask pb;
    pb.set_id(Id);
    pb.set_name(Name);
    pb.set_i18n_name(I18NName);
    pb.set_i18n_detail(I18NDetail);
    pb.mutable_i18n_detail_params()->Assign(I18NDetailParams.begin(), I18NDetailParams.end());
    pb.set_link(Link);
    pb.set_order(Order);
    pb.set_target(Target);
    pb.set_activity_id(ActivityId);
    pb.set_category(static_cast<std::int32_t>(Category));
    pb.set_day(Day);
    pb.set_rank_limit(RankLimit);
    *pb.mutable_task_i18n_detail() = TaskI18NDetail;
    for (const Ptr<TaskReward>& reward : Rewards) {
        Pb::PbTaskReward& band = *pb.add_rewards();
        band.set_min_rank(reward->MinRank);
        band.set_max_rank(reward->MaxRank);
        *band.mutable_items() = reward->Items;
    }
    return pb;
}

Pb::PbActivitySign SignTaskPrototype::ToPbSign() const {
    Pb::PbActivitySign pb;
    pb.set_activity_id(ActivityId);
    pb.set_activity_sub_id(Id);
    pb.set_sign_num(SignDay);
    *pb.mutable_consumes() = Consumes;
    *pb.mutable_rewards() = GetRewardItems();
    return pb;
}

SignTaskPrototype::SignTaskPrototype() {
    Condition = MakePtr<EventCondition>();
    Condition->TriggerType = EventTriggerType::LoginEvent;
    TargetValType = EventTargetValType::Once;
    Target = 1;
}

// Replaces earlier rewards with one band for ranks 0 to 1000, the one that GetRewardItems reads.
void SignTaskPrototype::SetReards(const ItemList& items) {
    Rewards = {MakePtr<TaskReward>(TaskReward{0, 1000, items})};
}

// Day is copied from SignDay here: a SignDay still at 0 would leave a paid day open on every day.
// A free day gets key 1 and keeps its Day.
void SignTaskPrototype::SetConsumes(const ItemList& items) {
    Consumes = items;
    Condition->Key1 = {items.empty() ? 1 : 0};
    if (!items.empty()) Day = SignDay;
}

// The reference points into the first reward or at a static empty list, so it outlives the call
// but not a change of Rewards.
const ItemList& SignTaskPrototype::GetRewardItems() const {
    static const ItemList none;
    return Rewards.empty() ? none : Rewards[0]->Items;
}

ActivitySignPrototype::ActivitySignPrototype(const Pb::PbActivitySign& pb)
    : ActivityId(pb.activity_id()),
      ActivitySubId(pb.activity_sub_id()),
      SignNum(pb.sign_num()),
      Consumes(pb.consumes()),
      Rewards(pb.rewards()) {}

// ResetPeriod and Tasks aren't in the message, so both keep their defaults: no resets and no
// tasks.
ActivityPrototype::ActivityPrototype(const Pb::PbActivity& pb)
    : Id(pb.id()),
      Name(pb.name()),
      I18nName(pb.i18n_name()),
      I18nTitle(pb.i18n_title()),
      I18nSubTitle(pb.i18n_sub_title()),
      I18nDesc(pb.i18n_desc()),
      AType(static_cast<ActivityType>(pb.a_type())),
      ALable(static_cast<ActivityLable>(pb.a_lable())),
      ATemplate(pb.a_template()),
      link(static_cast<ActivityLink>(pb.link())),
      AutoSwitch(pb.auto_switch()),
      Priority(pb.priority()),
      PicUrl(pb.pic_url()),
      Status(pb.status()),
      TimeType(static_cast<ActivityTimeType>(pb.time_type())),
      ShowTime(pb.show_time()),
      BeginTime(pb.begin_time()),
      EndTime(pb.end_time()),
      SaleDuration(pb.sale_duration()),
      Rewards(pb.rewards()),
      LinkUrl(pb.link_url()) {}

Pb::PbActivity ActivityPrototype::ToPb() const {
    Pb::PbActivity pb;
    pb.set_id(Id);
    pb.set_name(Name);
    *pb.mutable_i18n_name() = I18nName;
    *pb.mutable_i18n_title() = I18nTitle;
    *pb.mutable_i18n_sub_title() = I18nSubTitle;
    *pb.mutable_i18n_desc() = I18nDesc;
    pb.set_a_type(static_cast<std::int32_t>(AType));
    pb.set_a_lable(static_cast<std::int32_t>(ALable));
    pb.set_a_template(ATemplate);
    pb.set_link(static_cast<std::int32_t>(link));
    pb.set_auto_switch(AutoSwitch);
    pb.set_priority(Priority);
    pb.set_pic_url(PicUrl);
    pb.set_status(Status);
    pb.set_time_type(static_cast<std::int32_t>(TimeType));
    pb.set_show_time(ShowTime);
    pb.set_begin_time(BeginTime);
    pb.set_end_time(EndTime);
    pb.set_sale_duration(SaleDuration);
    *pb.mutable_rewards() = Rewards;
    pb.set_link_url(LinkUrl);
    return pb;
}

std::int64_t ActivityPrototype::Base(std::int64_t registAt) const {
    return Date::WithinCalendar(TimeType == ActivityTimeType::RegistrationTime ? registAt : BeginTime);
}

std::int64_t ActivityPrototype::End(std::int64_t registAt) const {
    return TimeType == ActivityTimeType::RegistrationTime ? SaturatingSum(registAt, SaleDuration) : EndTime;
}

// Showing may start before the activity begins and lasts to the end of the whole activity, not of
// one period. The end itself is excluded.
bool ActivityPrototype::IsShowing(std::int64_t now, std::int64_t registAt) const {
    return ShowTime <= now && now < End(registAt);
}

bool ActivityPrototype::IsProgressing(std::int64_t now, std::int64_t registAt) const {
    return GetBeginTimeAt(now, registAt) <= now && now < GetEndTimeAt(registAt);
}

std::int64_t ActivityPrototype::GetBeginTimeAt(std::int64_t now, std::int64_t registAt) const {
    const std::int64_t base = Base(registAt);
    // Whole division drops the unfinished period: with base 1000, period 300 and now 1750, 750 /
    // 300 gives 2, so the period began at 1600. A ResetPeriod of 0 must not reach the division.
    return ResetPeriod == 0 ? base : base + ResetPeriod * ((now - base) / ResetPeriod);
}

std::int64_t ActivityPrototype::GetEndTimeAt(std::int64_t registAt) const {
    const std::int64_t end = End(registAt);
    if (ResetPeriod == 0) return end;
    // The end of the activity cuts the last period short: one from 1600 with period 300 would run
    // to 1900, but stops at 1800 if End gives that.
    return std::min(end, SaturatingSum(GetBeginTimeAt(Date::NowTimestamp(), registAt), ResetPeriod));
}

// The day on which the period begins is day 1, so a span of two days matches day 3.
bool ActivityPrototype::CheckTaskDay(std::int64_t now, std::int64_t registAt, std::int32_t day) const {
    return day == 0 || day == 1 + Date::DaySpan(GetBeginTimeAt(now, registAt), now);
}

// Follows the order of Tasks, not of the ids: with tasks 4, 7 and 9, task 7 gives 4. An id that
// isn't there gives the last one, 9.
std::int32_t ActivityPrototype::GetPreviousTaskId(std::int32_t taskId) const {
    std::int32_t previous = 0;
    for (const Ptr<ActivityTaskPrototype>& task : Tasks) {
        if (task->Id == taskId) break;
        previous = task->Id;
    }
    return previous;
}
