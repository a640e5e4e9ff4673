/*
 * Fills the player's list of battle reports and checks what the menu asks the server for and how
 * it draws the cells. Add() puts a report with four fixed players into the player's data, Open()
 * opens the menu or refreshes it, and Cells() gathers the drawn cells. Reports added after the
 * menu was opened are seen only after another Open().
 */
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "session/player/BattleReportData.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/match/report/ReportIconController.h"

using Client::UI::MenuBaseController;
using Client::UI::BattleReport::ReportIconController;
using Engine::Object;
using Engine::Ref;

namespace {

class BattleReports : public SignedIn {
protected:
    // The order of the members is deliberately not the order of display: an opponent comes first
    // and the player himself last, and the third has a tank that isn't in the tables. The age in
    // seconds is also used as the id of the battle, so reports in one test need different ages.
    Ptr<Pb::PbBattleReport> Add(std::int32_t battle, std::int64_t secondsAgo, const std::string& more = "") {
        const auto report = FromText<Pb::PbBattleReport>(
            "channel { members { player_id: 5 player_name: 'Bo' alliance: 2 tank_id: 2000 tank_level: 1 "
            "devote_point: 3 }"
            "members { player_id: 6 player_name: 'Cy' alliance: 1 tank_id: 2000 tank_level: 1 }"
            "members { player_id: 7 player_name: 'Di' alliance: 1 tank_id: 99 tank_level: 1 }"
            "members { player_id: 1001 player_name: 'Ann' alliance: 1 tank_id: 2000 tank_level: 2 }"
            "mvp_player_id: 5 } personal { result: 3 rank: 4 rewards { cups: 12 } }" +
            more);
        report->mutable_channel()->set_battle_id(battle);
        report->mutable_channel()->set_battle_instance_id(secondsAgo);
        report->mutable_channel()->set_end_at(Now() - secondsAgo * 1000);
        Player().ReportData->AddPlayerBattleReport(report);
        return report;
    }
    // The menu is opened once and kept; later calls only refresh it, as when the player comes back
    // to it.
    void Open() {
        if (!menu) menu = stage.Open("UI/BattleReport/BattleReport");
        Client::UI::Arguments none;
        menu->Get<MenuBaseController>()->Refresh(none);
        stage.Step();
    }
    // The cells in sight, from above.
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : menu->GetAllInChildren<ReportIconController>())
            cells.push_back(cell->GetObject());
        return cells;
    }

    Ref<Object> menu;
};

TEST_F(BattleReports, AreAskedForUntilThereAreSome) {
    Requests requests;
    const std::vector<std::string> none{"Game.GetBattleReports"};
    Open();
    EXPECT_EQ(requests.Take(), none);
    EXPECT_FALSE(menu->Descendant("empty")->IsActive()) << "nobody knows yet";
    // Posted by hand as the server's answer. Only now is it certain that there are no reports, so
    // only now may the menu say so.
    NotificationCenter::DefaultCenter().PostNotification("GetBattleReportsSuccess");
    EXPECT_TRUE(menu->Descendant("empty")->IsActive());
    Open();
    // As long as the list is empty, each opening asks again.
    EXPECT_EQ(requests.Take(), none);
    Add(201, 60);
    // With the flag cleared the menu asks once more and names the reports that it already has,
    // here the battle with id 60. The next opening finds both the report and the flag, and sends
    // nothing.
    Player().ReportData->IsSendMsg = false;
    Open();
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Game.GetBattleReports battle_instance_ids: 60"});
    Open();
    EXPECT_TRUE(requests.Take().empty());
    EXPECT_FALSE(menu->Descendant("empty")->IsActive());
}

TEST_F(BattleReports, TellTheirAge) {
    // The two largest parts are written: 3900 s are 1 h 5 min, and 93,600 s are 26 hours or 1 d 2
    // h. A report from the future, as when clocks differ, keeps its minus sign.
    for (const auto& [seconds, text] :
         std::vector<std::pair<std::int64_t, std::string>>{{-3, "-3 s ago"},
                                                           {59, "59 s ago"},
                                                           {61, "1 min 1 s ago"},
                                                           {3900, "1 h 5 min ago"},
                                                           {93'600, "1 d 2 h ago"}}) {
        // Signing in again empties the list, so the first cell belongs to the report that is added
        // next.
        SignIn("");
        Add(201, seconds);
        Open();
        EXPECT_EQ(TextOf(Cells().front(), "time"), text);
    }
}

TEST_F(BattleReports, ListThePlayerThenHisSideThenTheOthers) {
    Add(201, 60);
    Add(999, 30); // a battle that the tables don't know
    Open();
    // ASSERT, since the lines below take the first cell. The report of the unknown battle gets
    // none.
    ASSERT_EQ(Cells().size(), 1u);
    const Ref<Object> cell = Cells().front(), rows = cell->Descendant("rows");
    ASSERT_EQ(rows->ChildCount(), 3); // one has an unknown tank
    // The colour tells the side: one for the player, one for his own side and one for the
    // opponents.
    EXPECT_EQ(TextOf(rows->Child(0), "player"), "<color=#fee850>Ann</color>");
    EXPECT_EQ(TextOf(rows->Child(1), "player"), "<color=#45f8ff>Cy</color>");
    EXPECT_EQ(TextOf(rows->Child(2), "player"), "<color=#ff7a64>Bo</color>");
    // The best player of the report is number 5, who is on the other side and so stands in the
    // last row. The 3 beside his stars is his devote_point.
    EXPECT_TRUE(rows->Child(2)->Descendant("mvp")->IsActive());
    EXPECT_EQ(TextOf(rows->Child(2)->Descendant("stars"), "number"), "3");
    EXPECT_EQ(TextOf(cell->Descendant("cups"), "number"), "+12");
    EXPECT_TRUE(cell->Descendant("win")->IsActive());
}

// How high a cell is, where its rows begin, and what it shows of a storm.
TEST_F(BattleReports, DifferByMode) {
    Add(601, 10);
    Add(401, 20);
    Open();
    const std::vector<Ref<Object>> cells = Cells();
    ASSERT_EQ(cells.size(), 2u);
    const auto height = [](const Ref<Object>& cell) { return Engine::Rectangle::Need(*cell).Height(); };
    const auto rowsAt = [](const Ref<Object>& cell) { return cell->Descendant("rows")->LocalPosition().y; };
    EXPECT_EQ(height(cells[0]), 620);
    EXPECT_EQ(rowsAt(cells[0]), 0);
    EXPECT_TRUE(cells[0]->Descendant("emblem")->IsActive());
    EXPECT_EQ(height(cells[1]), 815);
    // The storm's cell is 195 higher than the boss's, and its rows begin at 142 and not at 0.
    EXPECT_EQ(rowsAt(cells[1]), 142);
    EXPECT_FALSE(cells[1]->Descendant("emblem")->IsActive());
    EXPECT_TRUE(cells[1]->Descendant("first")->IsActive());
    EXPECT_FALSE(cells[1]->Descendant("other")->IsActive());
    EXPECT_EQ(TextOf(cells[1], "first"), "Place 4");
    // This is the row of player 5, whom the report names as the best; in a storm the mark stays
    // hidden all the same.
    EXPECT_FALSE(cells[1]->Descendant("rows")->Child(2)->Descendant("mvp")->IsActive());
}

} // namespace
