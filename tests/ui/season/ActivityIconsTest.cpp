/*
 * Fills two kinds of reward icon on a test stage and checks what they show and what a tap on them
 * does. One is handed its item and its state directly. The other is handed a goal and finds the
 * progress towards it in the player's data, so the progress has to be reported before the icon is
 * filled. Each test fills one icon several times in a row, so that whatever an earlier filling
 * showed must give way to the next.
 */
#include "data/records/activities/ActivityRecords.h"
#include "data/records/items/ItemIds.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/OnePanel.h"
#include "proto/activity.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "ui/season/activity/ActivityBaseIconController.h"
#include "ui/season/activity/ActivityIconController.h"

using namespace Client::UI::Activity;
using Engine::Object;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;
using testing::ElementsAre;

namespace {

Pb::PlayerItem Item(std::int32_t id, std::int32_t amount) {
    Pb::PlayerItem item;
    item.set_id(id);
    item.set_value(amount);
    return item;
}

class ActivityIcons : public testing::Test, protected OnePanel {
protected:
    // The player's data is a singleton and would otherwise carry the progress reported here into
    // the next test.
    ~ActivityIcons() override { PlayerData::Clear(); }

    // The first item of the tables for which the question is true.
    template <class Question>
    std::int32_t Find(Question question) const {
        for (const auto& [id, item] : tables.ItemDict())
            if (question(*item)) return id;
        // Tables without such an item stop the test here, rather than letting it go on with an id
        // that means nothing.
        throw std::runtime_error("no such item");
    }

    GameTables files;
    // Refers into files, which therefore has to be declared before it.
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
};

} // namespace

TEST_F(ActivityIcons, ShowWhatKindOfRewardItIs) {
    const Ref<ActivityBaseIconController> icon =
        ActivityBaseIconController::CreateActivityBaseIcon(stage.canvas);
    const Ref<Object> shown = icon->GetObject();
    const Ref<Object> picture = shown->Descendant("picture");
    const std::int32_t tank = 2502;
    const std::int32_t avatar = Find([](const ItemPrototype& item) { return item.IsHeadPortrait(); });
    const std::int32_t crewPart = Find([](const ItemPrototype& item) { return item.IsCrewMaterial(); });

    // A single piece shows no number, while the two pieces further down show "×2".
    icon->FlushItemData(Item(tank, 1), ActivityState::NotFinish, nullptr);
    EXPECT_EQ(TextOf(shown, "count"), "");
    EXPECT_FALSE(Shows(shown, "chip"));
    EXPECT_FALSE(Shows(shown, "glow"));
    EXPECT_EQ(picture->LocalPosition(), Vector3(0));
    stage.Tap(shown); // without a callback nothing happens

    icon->FlushItemData(Item(avatar, 1), ActivityState::None, nullptr);
    // A portrait is moved by one unit. The filling after this one has to bring the picture back to
    // 0.
    EXPECT_EQ(picture->LocalPosition(), Vector3(1, 0, 0));
    const Vector2 size = Engine::Rectangle::Of(*picture)->Size();
    EXPECT_EQ(std::max(size.x, size.y), 144);

    std::vector<std::int32_t> clicked;
    // The expectation inside runs only when the callback does. The list of clicked ids proves that
    // it ran, and just once.
    icon->FlushItemData(Item(crewPart, 2), ActivityState::CanGetAward,
                        [&](const Pb::PlayerItem& item, const Vector3& position) {
                            clicked.push_back(item.id());
                            EXPECT_EQ(position, shown->Position());
                        });
    EXPECT_EQ(TextOf(shown, "count"), "×2");
    EXPECT_TRUE(Shows(shown, "chip"));
    EXPECT_TRUE(Shows(shown, "glow"));
    EXPECT_EQ(picture->LocalPosition(), Vector3(0));
    stage.Tap(shown);
    EXPECT_EQ(clicked, std::vector{crewPart});
}

TEST_F(ActivityIcons, TellHowFarAGoalIs) {
    const auto goal = MakePtr<ActivityTaskPrototype>();
    goal->ActivityId = 8;
    goal->Id = 801;
    goal->Rewards = {MakePtr<TaskReward>(), MakePtr<TaskReward>()}; // the service may leave one empty
    *goal->Rewards[1]->Items.Add() = Item(ItemId::Golds, 500);
    // Reports a status under the ids 8 and 801, which are those of the goal. With other ids the
    // icon would find no progress.
    const auto progress = [](Pb::TasksStaus status) {
        const auto all = MakePtr<Pb::PlayerActivitys>();
        Pb::PlayerActivity& one = *all->add_activitys();
        one.set_activity_id(8);
        one.set_activity_sub_id(801);
        one.mutable_event_data()->set_status(status);
        PlayerData::Instance().ActivityData->OnPlayerActivityChanged(all);
    };
    const Ref<Object> cell = stage.Show("<use template='UI/Activity/ActivityIcon'/>");
    const Ref<ActivityIconController> icon = cell->Get<ActivityIconController>();
    int clicks = 0;
    const auto fill = [&] {
        // The comparison adds 1 only if the callback is given this very icon.
        icon->FlushActivityIcon(goal, "3 friends", [&](const auto& clicked) { clicks += clicked == icon; });
    };
    // Gathers all the marks that can be seen, so that a list of one also proves the other two
    // hidden.
    const auto marks = [&] {
        std::vector<std::string> shown;
        for (const char* name : {"waitsText", "gotText", "openText"})
            if (Shows(cell, name)) shown.push_back(TextOf(cell, name));
        return shown;
    };

    // Nothing has been reported yet, and a goal without a record counts as not reached.
    fill();
    EXPECT_THAT(marks(), ElementsAre("Not reached"));
    EXPECT_EQ(TextOf(cell, "title"), "3 friends");
    EXPECT_EQ(TextOf(cell, "count"), "×500");

    progress(Pb::finished);
    fill();
    EXPECT_THAT(marks(), ElementsAre("Collect"));
    EXPECT_TRUE(Shows(cell, "glow"));
    EXPECT_TRUE(Shows(cell, "effect"));
    // Kept to be compared at the end, after the effect has been hidden and shown again.
    const Ref<Object> effect = cell->Descendant("effect")->Children().front();
    stage.Tap(cell);
    EXPECT_EQ(clicks, 1);

    progress(Pb::rewarded);
    fill();
    EXPECT_THAT(marks(), ElementsAre("Collected"));
    EXPECT_FALSE(Shows(cell, "glow"));
    EXPECT_FALSE(Shows(cell, "effect"));
    EXPECT_EQ(icon->ActivityState(), ActivityState::Finished);

    // The cell keeps its effect when it shows another goal.
    progress(Pb::finished);
    fill();
    // One child, and the same one as before: the second showing neither adds an effect nor
    // replaces the first.
    EXPECT_THAT(cell->Descendant("effect")->Children(), ElementsAre(effect));
}
