/*
 * Checks the season pop-up: which rewards it shows, what it says of their state, and which dates
 * it gives. Open adds a new pop-up and shows it, so a test changes the season, the player or the
 * clock first and then calls Open again. Rewards turns the icons of the current panel into short
 * lines that can be compared in order.
 */
#include "engine/ui/Image.h"
#include "foundation/timing/Date.h"
#include "ui/season/SeasonStage.h"
#include "ui/shop/offers/PopUpSeasonIconController.h"
#include "ui/shop/offers/PopUpStage.h"

using namespace Client::UI::PopUpBox;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SeasonPopUp : public PopUpStage<SeasonStage> {
protected:
    // Adds another pop-up on each call instead of refreshing the last one, so the panel is filled
    // from the data as it is now.
    void Open() {
        Show(Add(PopupType::Season, "PopUpSeason",
                 [](PopupPropertyPrototype& property) { property.I18NTitle = "Season_Winter"; }));
    }
    // For each reward: the text of its state, whether it stands above or below, and how its name faces.
    std::vector<std::string> Rewards() {
        std::vector<std::string> found;
        for (const auto& icon : panel->GetAllInChildren<PopUpSeasonIconController>()) {
            const Ref<Object> shown = icon->GetObject();
            // An icon has a label for either side, and the active side decides which one is read.
            // A line such as "Reward of level 1 above 1 ×20" is the label, the side, the
            // horizontal scale of the name and the count, which is left out when its text is
            // empty.
            const bool isAbove = shown->Descendant("above")->IsActive();
            found.push_back(
                Engine::Format("{0} {1} {2}{3}", TextOf(shown, isAbove ? "level" : "level2"),
                               isAbove ? "above" : "below", shown->Descendant("name")->LocalScale().x,
                               TextOf(shown, "count").empty() ? "" : " ×" + TextOf(shown, "count")));
        }
        return found;
    }
};

} // namespace

TEST_F(SeasonPopUp, ShowsTheRewardsWorthWorkingFor) {
    // A reference into the tables, so each change to BigRewards counts from the next Open.
    SeasonPrototype& season = *tables.SeasonConfigMgr->GetSeasonPrototype(2);
    // Four of the five get an icon, two facing each way. The last, 30, stands apart in the panel's
    // own level text.
    season.BigRewards = {1, 2, 10, 20, 30};
    Open();
    EXPECT_EQ(Text("season"), "Season 2");
    EXPECT_EQ(Text("title"), "Northern lights");
    EXPECT_THAT(Rewards(), ElementsAre("Reward of level 1 above 1 ×20", "Reward of level 2 below 1 ×20",
                                       "Reward of level 10 above -1", "Reward of level 20 below -1"));
    EXPECT_EQ(Text("level"), "Reward of level 30");
    SavePanelPictures(stage, "PopUp-Season");

    // Level 10 of the pass, which is bought.
    SignInWith("premium_batle_pass: true premium_pass_rewards: 1");
    Own(ItemId::BattlePassExp, 900);
    Open();
    stage.Step();
    EXPECT_THAT(Rewards(), ElementsAre("Collected above 1 ×20", "Unlocked below 1 ×20", "Unlocked above -1",
                                       "Reward of level 20 below -1"));

    // A single reward is the last one too, so it goes to the level text and no icons are left.
    season.BigRewards = {30};
    Open();
    stage.Step();
    EXPECT_THAT(Rewards(), IsEmpty());
    EXPECT_EQ(Text("level"), "Reward of level 30");
}

TEST_F(SeasonPopUp, TellsItsDatesExceptBetweenTwoSeasons) {
    const std::string over = "The season has ended.";
    // Both borders belong to what follows them: at end the season is already over, and at refresh
    // it no longer says so. One millisecond before each, the earlier state still holds.
    for (const auto& [time, isOver] :
         {std::pair(end - 1, false), {end, true}, {refresh - 1, true}, {refresh, false}}) {
        clock.SetUtc(time);
        Open();
        EXPECT_EQ(Text("dates") == over, isOver) << time - end;
    }
    const std::int64_t midnight =
        Date::LocalUnixTimestamp(DateTime(2027, 2, 15, 0, 0, 0, 0, DateTime::Kind::Local));
    // End and refresh fall together, so there is no gap between the seasons. An end at 0:00 on the
    // 15th makes the 14th the last day, and that is the date to be shown.
    Season().seasonData()->set_end_at(midnight);
    Season().seasonData()->set_refresh_at(midnight);
    clock.SetUtc(midnight - day);
    Open();
    EXPECT_THAT(Text("dates"), testing::EndsWith("2027-02-14")) << "its last day";
}
