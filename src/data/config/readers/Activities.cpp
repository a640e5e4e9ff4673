// Activities as the tables have them. The game service makes the message of them that clients get.
#include "data/config/ActivityConfig.h"
#include "data/config/ConfigReader.h"

namespace Corvane::Ironvale::Common::Prototype {

// One object goes through all three loaders. The activities are entered first, since the rows of
// the other two refer to them by activity_id.
Ptr<ActivityConfig> ConfigReader::LoadActivityConfig() {
    const Ptr<ActivityConfig> config = MakePtr<ActivityConfig>();
    config->Activitys = LoadActivityPrototypes(*config);
    LoadActivityTaskPrototypes(*config);
    LoadActivitySignPrototypes(*config);
    return config;
}

// Every activity ends up in two places: AddActivity gets it during the read, and the returned
// list, which becomes Activitys, holds the same record in the order of the rows.
RecordList<ActivityPrototype> ConfigReader::LoadActivityPrototypes(ActivityConfig& config) {
    return DbReadList("SelectActivityPrototypes", [&](Row& row) {
        const Ptr<ActivityPrototype> activity = MakePtr<ActivityPrototype>();
        activity->Id = GetInt(row, "id");
        activity->Name = GetString(row, "name");
        activity->I18nName = GetI18nLanguage(GetString(row, "i18n_name"));
        activity->I18nTitle = GetI18nLanguage(GetString(row, "i18n_title"));
        activity->I18nSubTitle = GetI18nLanguage(GetString(row, "i18n_subtitle"));
        activity->I18nDesc = GetI18nLanguage(GetString(row, "i18n_desc"));
        activity->AType = GetEnum<ActivityType>(row, "activity_type");
        activity->ALable = GetEnum<ActivityLable>(row, "lable");
        activity->ATemplate = GetString(row, "template");
        activity->link = GetEnum<ActivityLink>(row, "link");
        // Any number but 0 turns this on, as with Status below. GetFlag would take 1 alone: a 2 is
        // true here and false there.
        activity->AutoSwitch = GetInt(row, "auto_switch") != 0;
        activity->Priority = GetInt(row, "priority");
        activity->PicUrl = GetString(row, "pic_url");
        activity->Status = GetInt(row, "status") != 0;
        activity->TimeType = GetEnum<ActivityTimeType>(row, "time_type");
        // The times and durations go through GetLong, which takes whole numbers only; an empty
        // cell becomes 0.
        activity->ShowTime = GetLong(row, "show_time");
        activity->BeginTime = GetLong(row, "begin_time");
        activity->EndTime = GetLong(row, "end_time");
        activity->SaleDuration = GetLong(row, "sale_duration");
        activity->Rewards = GetItems(row, "rewards");
        activity->LinkUrl = GetString(row, "linkurl");
        activity->ResetPeriod = GetLong(row, "period");
        config.AddActivity(activity);
        return activity;
    });
}

// Makes no list of its own: what becomes of a task is up to AddActivityTask, which gets it when
// all its fields are set.
void ConfigReader::LoadActivityTaskPrototypes(ActivityConfig& config) {
    DbWhileRead("SelectActivityTaskPrototypes", [&](Row& row) {
        const Ptr<ActivityTaskPrototype> task = MakePtr<ActivityTaskPrototype>();
        task->ActivityId = GetInt(row, "activity_id");
        // The task's own id is in activity_subid; activity_id names the activity it belongs to.
        task->Id = GetInt(row, "activity_subid");
        task->Day = GetInt(row, "day_count");
        task->TaskI18NDetail = GetI18nLanguage(GetString(row, "i18n_detail"));
        task->I18NDetailParams = GetWords(row, "i18n_detail_params");
        // The number is cast without a check that TaskType has such a member. TargetValType below
        // is stricter: it takes a member's name in any case or its number, and anything else is an
        // error.
        task->Category = GetEnum<TaskType>(row, "category");
        task->RankLimit = GetInt(row, "rank");
        task->Link = GetString(row, "link");
        task->Condition = GetCondition(row);
        task->TargetValType = GetNamed<EventTargetValType>(row, "target_type");
        task->Target = GetInt(row, "target_value");
        task->Order = GetInt(row, "order");
        // A row gives one reward with its range of ranks, so the list has a single entry. The
        // braces evaluate from left to right, so a broken rewards cell is reported under its own
        // column.
        task->Rewards.push_back(MakePtr<TaskReward>(
            TaskReward{GetInt(row, "min_rank"), GetInt(row, "max_rank"), GetItems(row, "rewards")}));
        config.AddActivityTask(task);
    });
}

// Sign-in tasks enter the config through the same AddActivityTask as the tasks above, and are
// matched to their activity by activity_id too.
void ConfigReader::LoadActivitySignPrototypes(ActivityConfig& config) {
    DbWhileRead("SelectActivitySignPrototypes", [&](Row& row) {
        const Ptr<SignTaskPrototype> sign = MakePtr<SignTaskPrototype>();
        sign->ActivityId = GetInt(row, "activity_id");
        sign->Id = GetInt(row, "activity_subid");
        // The day is in the column "level".
        sign->SignDay = GetInt(row, "level");
        sign->SetConsumes(GetItems(row, "consume"));
        sign->SetReards(GetItems(row, "rewards"));
        config.AddActivityTask(sign);
    });
}

} // namespace Corvane::Ironvale::Common::Prototype
