/*
 * Drives the list of tanks and the page of a single tank through their loaded templates, and reads
 * the outcome from named objects, requests, sounds and the model stage. A test signs a player in
 * with a record in text form, opens the panel, changes tables, stock or entities in memory, and
 * then calls Refresh so that the page takes the change over. Taps, direct calls of the presenter
 * and posted notifications move the page on, while stage.Step runs the frames in which delayed
 * work gets done. The last test works differently: it compares the figures of the page with those
 * of a tank built for battle.
 */
#include <algorithm>

#include "engine/core/NumberFromText.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceList.h"
#include "program/GameManager.h"
#include "rules/tank/TankBuilder.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/season/SeasonData.h"
#include "tank/GameTank.h"
#include "ui/hall/garage/GarageController.h"
#include "ui/hall/garage/GarageInfoController.h"
#include "ui/tanks/TankModelStage.h"

using namespace Client::UI::Garage;
using Client::UI::Arguments;
using Engine::Object;
using Engine::Ref;

namespace {

class GarageTest : public SignedIn {
protected:
    // Needs a panel that has been opened before. It goes through the base class of the
    // controllers, so the same helper serves the list and the page of one tank, and the frame that
    // follows lets the panel settle before anything is read.
    void Refresh(Arguments args = {}) {
        panel->Get<Client::UI::MenuBaseController>()->Refresh(args);
        stage.Step();
    }
};

class GarageListTest : public GarageTest {
protected:
    // The cards by rows, the titles as bars.
    std::string Shown() {
        std::string text;
        for (const Ref<Object>& row : Find("content")->Children()) {
            if (!row->IsActive()) continue;
            if (row->Name() == "locked") text += "| ";
            // Rows other than "line" give an empty vector and so add no cards. The comma depends
            // on the sibling index and not on what is visible: a hidden card left behind at the
            // end of a row would turn the closing space into a comma and fail the comparison.
            for (const Ref<Object>& card :
                 row->Name() == "line" ? row->Children() : std::vector<Ref<Object>>())
                if (card->IsActive())
                    text += card->Name() + (card->SiblingIndex() + 1 < row->ChildCount() ? "," : " ");
        }
        return text;
    }
};

TEST_F(GarageListTest, EveryTankHasItsPlaceInFiveOrders) {
    // Owned: qualities 1, 2, 2, 3, 4; the way to the next level is complete for 2101 and, at its top, for
    // 2502.
    SignIn(R"(tanks { tanks { id: 1 prototype_id: 2000 level: 5 } tanks { id: 2 prototype_id: 2101 level: 3 }
                      tanks { id: 3 prototype_id: 2201 level: 9 } tanks { id: 4 prototype_id: 2001 level: 2 }
                      tanks { id: 5 prototype_id: 2502 level: 30 } })");
    // Set to the level that the player's 2502 has, so that this tank is at its top whatever the
    // table says.
    tables.GetTank(2502)->MaxLevel = 30;
    // Only these tanks: one that is new in the tables would move them.
    constexpr std::int32_t kKnown[] = {2000, 2001, 2003, 2101, 2201, 2303, 2502, 2601};
    // Eight tanks remain: the five owned ones and 2003, 2303 and 2601, which show up behind the
    // bar as locked.
    std::erase_if(*tables.TankTree, [&](const auto& tank) { return !std::ranges::count(kKnown, tank->Id); });
    Own(tables.GetTank(2101)->UpgradeMaterial, 1000);
    // Has to be set before the list is refreshed, because the list scrolls to the row of this
    // tank.
    Player().CurrentTankId(2502);
    panel = stage.Open("UI/Garage/Garage");
    const auto sort = [&] {
        stage.Tap(Find("sort"));
        stage.Step();
    };
    Refresh();
    // Quality rising, 1, 2, 2, 3, 4, at four cards to a row, so the fifth owned tank gets a row of
    // its own ahead of the locked ones.
    EXPECT_EQ(Shown(), "2000,2101,2201,2001 2502 | 2601,2303,2003 ");
    // Two texts put together: "5" owned and "8" in the tables.
    EXPECT_EQ(TextOf(Find("have")) + TextOf(Find("all")), "58");
    // Two rows of owned tanks and one more child of the content come before the title.
    EXPECT_EQ(Find("locked")->SiblingIndex(), 3);
    EXPECT_EQ(Engine::Rectangle::Need(*Find("content")).AnchoredPosition().y, 310)
        << "the equipped tank's row";
    const std::string first = TextOf(Find("sort")->ChildByName("label"));
    sort();
    // Quality falling. 2101 and 2201 share a quality and keep their order, so this isn't simply
    // the first list read backwards.
    EXPECT_EQ(Shown(), "2502,2001,2101,2201 2000 | 2003,2303,2601 ");
    sort();
    // By level, highest first: 30, 9, 5, 3, 2 in the record above.
    EXPECT_EQ(Shown(), "2502,2201,2000,2101 2001 | 2601,2303,2003 ");
    sort();
    // By the progress to the next level. Nine characters are just the two complete tanks; the
    // order of the others is left open.
    EXPECT_EQ(Shown().substr(0, 9), "2101,2502");
    sort();
    // By id, rising, on both sides of the bar.
    EXPECT_EQ(Shown(), "2000,2001,2101,2201 2502 | 2003,2303,2601 ");
    // The fifth tap leads round to the first order again, which the label shows.
    sort();
    EXPECT_EQ(TextOf(Find("sort")->ChildByName("label")), first);

    SignIn("tanks { tanks { id: 1 prototype_id: 2000 level: 5 } }"); // fewer rows
    Refresh();
    // One owned card, then seven locked ones as four and three. Nothing of the five cards from
    // before may remain in the first row.
    EXPECT_EQ(Shown(), "2000 | 2101,2201,2601,2001 2303,2502,2003 ");
}

class TankScreenTest : public GarageTest {
protected:
    // Tank 2000 is at level 7 with 70101 in seat 70; the other three crew members are owned but
    // have no seat. The page is opened without a Refresh, so a test can still change tables and
    // stock before it shows a tank.
    TankScreenTest() {
        SignIn(
            R"(extra_data { hall_scene: 130001 } tanks { tanks { id: 1 prototype_id: 2000 level: 7 crews { index: 70 crew_id: 70101 level: 1 } } }
                  crews { crews { id: 6 prototype_id: 70101 level: 1 } crews { id: 7 prototype_id: 71101 level: 1 }
                          crews { id: 8 prototype_id: 72101 level: 1 } crews { id: 9 prototype_id: 73101 level: 1 } })");
        panel = stage.Open("UI/Garage/GarageInfo");
    }
    // Looks the tank up among the player's items, so a change made through it, such as a new
    // level, is still there when the next call hands the tank to Refresh.
    const Ptr<TankEntity> Mallet() { return Player().ItemEntities->GetTank(2000); }
    // The first call shows the next level, the second one tries to pay for it. The frame in
    // between keeps them two separate taps.
    void TapTwice() {
        for (int i = 0; i < 2; ++i) {
            panel->Get<GarageInfoPresenter>()->OnClickUpgrade();
            stage.Step();
        }
    }
};

TEST_F(TankScreenTest, TheSecondTapPaysForTheNextLevel) {
    // Costs are filed under the level to be reached: the tank has level 7, so the price of its
    // upgrade is in row 8.
    const Ptr<ItemUpgradedCost> cost = tables.GetTank(2000)->UpgradedConfig->GetConfig(8);
    const std::int32_t material = tables.GetTank(2000)->UpgradeMaterial;
    Requests requests;
    Refresh({Mallet()});
    // Throws away what opening and refreshing have sent, so that the checks below see what the
    // taps cause.
    requests.Take();
    // Empties the recorder with each call and gives back the first upgrade request, or an empty
    // text if there was none.
    const auto sent = [&] {
        for (const std::string& request : requests.Take())
            if (request.starts_with("Player.UpgradeItem")) return request;
        return std::string();
    };

    TapTwice(); // parts and money are missing
    EXPECT_TRUE(Find("levelUp")->IsActive());
    // Nothing of the material is owned yet, so the tip names the full count.
    EXPECT_EQ(Tip(), Engine::Format("Parts still needed: {0}", cost->ItemCount));
    Own(material, cost->ItemCount);
    Refresh({Mallet()});
    TapTwice();
    // The parts are there now but the money isn't, which has to lead to a tip as well.
    EXPECT_NE(Tip(), "");
    // First look at the requests since they were emptied, so it covers both pairs of taps that
    // couldn't be paid.
    EXPECT_EQ(sent(), "");
    Own(cost->Cost.id(), cost->Cost.value());
    Refresh({Mallet()});
    TapTwice();
    EXPECT_EQ(Tip(), "");
    EXPECT_EQ(sent(), "Player.UpgradeItem item_id: 2000");
    // Sending the request doesn't raise the level by itself; no answer has come here, so it is
    // still 7.
    EXPECT_EQ(Mallet()->Level(), 7);

    Mallet()->Level(tables.GetTank(2000)->MaxLevel);
    Refresh({Mallet()});
    EXPECT_FALSE(Find("upgrade")->IsActive());
    EXPECT_TRUE(Find("battle")->IsActive());
    EXPECT_EQ(TextOf(Find("slash")), "max");
}

TEST_F(TankScreenTest, TapsOnTheUpgradeSoundAsTheyAreMeant) {
    const Ptr<ItemUpgradedCost> cost = tables.GetTank(2000)->UpgradedConfig->GetConfig(8);
    // Makes one tap and lists which of three sounds are playing, in the order of this list.
    // Stopping everything afterwards keeps the sound of one tap out of the result of the next.
    const auto heard = [&] {
        panel->Get<GarageInfoPresenter>()->OnClickUpgrade();
        std::string names;
        for (const char* name : {"UI_Click", "UI_Error", "Strengthen_Tank"})
            if (stage.world.Part<Engine::Sounds>().IsPlaying(name)) names += std::string(name) + " ";
        stage.world.Part<Engine::Sounds>().StopAll();
        return names;
    };
    Refresh({Mallet()});
    EXPECT_EQ(heard(), "UI_Click ");
    EXPECT_EQ(heard(), "UI_Error ");
    Own(tables.GetTank(2000)->UpgradeMaterial, cost->ItemCount);
    Own(cost->Cost.id(), cost->Cost.value());
    Refresh({Mallet()});
    // The tap that only opens the next level; its sound was checked above, and the one after it
    // pays.
    heard();
    EXPECT_EQ(heard(), "Strengthen_Tank ");
}

TEST_F(TankScreenTest, AnotherTankBeginsWithoutTheNextLevelOfTheLast) {
    Refresh({Mallet()});
    panel->Get<GarageInfoPresenter>()->OnClickUpgrade();
    EXPECT_TRUE(panel->Get<GarageInfoController>()->isShowNext);
    panel->SetActive(false); // the phone's own way back
    panel->SetActive(true);
    // The panel was switched off without closing the view of the next level. Both the view and the
    // controller's flag have to be reset, so they are checked separately.
    Refresh({Mallet()});
    EXPECT_FALSE(Find("levelUp")->IsActive());
    EXPECT_FALSE(panel->Get<GarageInfoController>()->isShowNext);
}

TEST_F(TankScreenTest, TheNextLevelFitsIntoAWindowThatHasBecomeNarrower) {
    Refresh({Mallet()});
    panel->Get<GarageInfoPresenter>()->OnClickUpgrade();
    for (const int width : {1280, 960, 1280}) {
        stage.world.Part<Engine::Screen>().SetSize(width, 720);
        stage.Step(2);
        Object& close = *Find("levelUp")->Descendant("close");
        // The right edge of the button as a share of the window. At 1280 the range is 1088 to 1216
        // pixels, at 960 it is 816 to 912, so a position kept from the wide window would lie
        // outside the narrow one. The third width checks the way back.
        const float end = Engine::Rectangle::Need(close).ScreenArea().Right() / static_cast<float>(width);
        EXPECT_TRUE(end > 0.85f && end < 0.95f) << width << ": " << end;
    }
}

TEST_F(TankScreenTest, ThePowerCountsUpWhenAPaintIsPutOn) {
    Refresh({Mallet()});
    const auto power = [&] { return TextOf(Find("power")); };
    const std::string before = power();
    stage.Tap(Find("strip")->Descendant("1"));
    stage.Step(12);
    // The message carries no value, so the tank must have its paint before it is posted.
    Mallet()->SetDecoration(tables.GetTank(2000)->Decorations.front());
    NotificationCenter::DefaultCenter().PostNotification("OnDecorationEquiped");
    // Read without a frame in between: the figure starts from the old value and rises during the
    // frames that follow.
    EXPECT_EQ(power(), before);
    stage.Step(20);
    EXPECT_GT(std::stoi(power()), std::stoi(before));
}

TEST_F(TankScreenTest, ACrewMemberWithGarbledChangesHasNone) {
    // Cut off in the middle, so it can't be parsed. The member sits in the tank, yet the figures
    // must come out as GetAllGarageInfo gives them for level 7, without an exception.
    tables.GetCrew(70101)->UpgradeableCrews[0]->Attributes = "[[30,";
    Refresh({Mallet()});
    const auto controller = panel->Get<GarageInfoController>();
    EXPECT_EQ(controller->GetShowGarageInfo()[1].KeyValue, controller->GetAllGarageInfo(7)[1].KeyValue);
}

TEST_F(TankScreenTest, TheTankThatWasAskedForIsEquipped) {
    stage.world.Create("Managers")->Add<Client::GameManager>(); // leads into the hall afterwards
    // With no request behind it this answer must simply pass without harm.
    NotificationCenter::DefaultCenter().PostNotification("EquipTankSuccess"); // before any tank was shown
    Refresh({Mallet()});
    panel->Get<GarageInfoPresenter>()->OnClickEquipTank();
    const auto record = FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1");
    // An entity built from a record without being added to the player's items, which is how a tank
    // that he doesn't own is shown. The answer names no tank, so the page has to remember that
    // 2000 was asked for, although it shows 2101 by now.
    Refresh({MakePtr<TankEntity>(Player().ItemEntities.Get(), record)});
    NotificationCenter::DefaultCenter().PostNotification("EquipTankSuccess");
    EXPECT_EQ(Player().CurrentTankId(), 2000);
}

TEST_F(TankScreenTest, APlaceIsThatOfTheTankThatWasAskedFor) {
    Player().SeasonData->SetSeasonInfo(FromText<Pb::SeasonInfo>("season { season_id: 2 }"));
    const auto answer = [] { NotificationCenter::DefaultCenter().PostNotification("SetTankRank", 3); };
    // At the top level the page is laid out differently, without the upgrade button, and the place
    // must appear in both layouts.
    for (const std::int32_t level : {tables.GetTank(2000)->MaxLevel, 7}) {
        Mallet()->Level(level);
        Refresh({Mallet()});
        answer();
        EXPECT_TRUE(Find("rank")->IsActive()) << level;
    }
    const auto record = FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1");
    Refresh({MakePtr<TankEntity>(Player().ItemEntities.Get(), record)});
    // The message holds the place, 3, but not the tank. The page now shows one for which the place
    // wasn't meant, so it must stay hidden.
    answer(); // late
    EXPECT_FALSE(Find("rank")->IsActive());
}

TEST_F(TankScreenTest, ATankOfOthersCanOnlyBeLookedAt) {
    // Showing 2101 turns both of its entries into 0, while the 7 and the length of the list stay:
    // {2101, 7, 2101} becomes {0, 7, 0}.
    PreferenceList::Set("1001NewTank", {2101, 7, 2101});
    const auto record = FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1");
    Refresh({MakePtr<TankEntity>(Player().ItemEntities.Get(), record)});
    EXPECT_FALSE(Find("upgradeBlock")->IsActive());
    EXPECT_FALSE(Find("battle")->IsActive());
    EXPECT_TRUE(Find("source")->IsActive());
    EXPECT_EQ(PreferenceList::Get("1001NewTank"), (std::vector<std::int32_t>{0, 7, 0}));
}

// The way back opens the page with the tank that it had before, which wasn't his then.
TEST_F(TankScreenTest, ATankThatWasBoughtMeanwhileIsHis) {
    const auto standIn = MakePtr<TankEntity>(
        Player().ItemEntities.Get(), FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1"));
    Refresh({standIn});
    EXPECT_TRUE(Find("source")->IsActive());
    Player().ItemEntities->InitTanks(
        *FromText<Pb::PlayerTanks>("tanks { id: 31 prototype_id: 2101 level: 1 }"));
    // The very same entity as before, with id 2101, while the bought tank has id 31. Whether he
    // owns it must therefore be found in the player's items by prototype and not taken from the
    // entity that is passed in.
    Refresh({standIn});
    EXPECT_FALSE(Find("source")->IsActive());
    EXPECT_TRUE(Find("battle")->IsActive());
    EXPECT_TRUE(Find("upgradeBlock")->IsActive());
}

TEST_F(TankScreenTest, ATipOpensSwitchesAndCloses) {
    Refresh({Mallet()});
    const Ref<Object> tip = Find("propertyTip"), groups = Find("groups");
    stage.Tap(groups->Child(0));
    EXPECT_TRUE(tip->IsActive());
    const std::string gun = TextOf(Find("tipTitle"));
    // With the tip open, a tap on another group changes its text and leaves it open; a second tap
    // on the same group closes it.
    stage.Tap(groups->Child(1));
    EXPECT_TRUE(tip->IsActive());
    EXPECT_NE(TextOf(Find("tipTitle")), gun);
    stage.Tap(groups->Child(1));
    EXPECT_FALSE(tip->IsActive());

    const Ref<Object> frame = groups->Child(1)->Descendant("select");
    stage.Tap(groups->Child(1));
    EXPECT_TRUE(frame->IsActive());
    stage.Tap(Find("skill1"));
    EXPECT_FALSE(tip->IsActive());
    EXPECT_FALSE(frame->IsActive()) << "whose tip has made room";
}

TEST_F(TankScreenTest, ATipTellsFiguresAsABattleCountsThem) {
    const Ptr<TankComponentPrototype> gun = Mallet()->GetComponent(ComponentType::Gun);
    const std::vector<UIPropertyItem> plain{
        {.Value = "1000.5", .Type = 30, .PropertyId = TankPropertyId::Health},
        {.Value = "0.5", .Type = 35, .Unit = "s", .PropertyId = TankPropertyId::AccelerationTime},
        {.Value = "0.25", .Type = 34, .Unit = "s", .PropertyId = TankPropertyId::FireRate}};
    // The two lists differ in health alone: 1200 as shown against 1000.5 plain.
    std::vector<UIPropertyItem> shown = plain;
    shown[0].Value = "1200";
    const auto tip = [&](float shells) {
        gun->PropertyDict({{TankPropertyId::AmmoCapacity, shells}});
        panel->Get<GarageInfoPresenter>()->ShowDetailList(1, shown, plain, 0);
        std::string values;
        for (const Ref<Object>& row : Find("detail")->Parent()->Children())
            if (row->IsActive()) values += TextOf(row->Descendant("value")) + " ";
        // The cut is made at the first space and keeps it, hence the leading space in the expected
        // texts. Without a visible row there would be no space to find, and substr would throw.
        return values.substr(values.find(' ')); // without the first value, the damage in a minute
    };
    Refresh({Mallet()});
    // The gain in health is 1200 - 1000.5 = 199.5, and 1199.50 is that gain on a whole 1000. The
    // time of acceleration comes out three seconds above the 0.5 of its row.
    EXPECT_EQ(tip(4), " 1199.50 3.50s 0.25s ");
    // With a capacity of one there is no interval between shells, so that row disappears.
    EXPECT_EQ(tip(1), " 1199.50 3.50s ");
}

TEST_F(TankScreenTest, HalfAGradeIsHalfAStar) {
    // Set ahead of Refresh, which brings the grades onto the page.
    Mallet()->CurrentSubTankPrototype()->Grades = {2.5f, 3, 0};
    Refresh({Mallet()});
    const auto stars = [&](int group) {
        std::string text;
        std::vector<Ptr<Engine::Sprite>> kinds; // in the order in which they come
        for (const char* name : {"star1", "star2", "star3", "star4", "star5"}) {
            const auto sprite =
                Find("groups")->Child(group)->Descendant(name)->Get<Engine::Image>()->GetSprite();
            const auto kind = std::ranges::find(kinds, sprite);
            // A picture not seen before gets the index that it is about to have in the list. The
            // letter is taken before push_back, which may invalidate the iterator.
            text += static_cast<char>('a' + (kind - kinds.begin()));
            if (kind == kinds.end()) kinds.push_back(sprite);
        }
        return text;
    };
    // 2.5 gives two full stars, a half one and two empty ones. Letters count from the first
    // picture of each group, so "b" is the half star here and the empty one in the next line.
    EXPECT_EQ(stars(0), "aabcc");
    EXPECT_EQ(stars(1), "aaabb");
    EXPECT_EQ(stars(2), "aaaaa");
}

TEST_F(TankScreenTest, AnotherLookIsAPreviewThatBackLeaves) {
    Refresh({Mallet()});
    const auto level = [&] { return TextOf(Find("level")); };
    const auto power = [&] { return std::stoi(TextOf(Find("power"))); };
    const int own = power();
    stage.Tap(Find("looks")->Child(0)->Child(3)); // the template comes first, then looks 0, 1 and 2
    stage.Step();
    EXPECT_NE(level(), "7");
    EXPECT_GT(power(), own);
    EXPECT_TRUE(Find("lockTip")->IsActive());
    EXPECT_FALSE(Find("everything")->IsActive());
    // Back must end the preview and stay on the page, with the tank's own level 7 and power.
    Client::UI::MainUIMenuManager::Instance().Back();
    stage.Step();
    EXPECT_EQ(level(), "7");
    EXPECT_EQ(power(), own);
    EXPECT_TRUE(Find("everything")->IsActive());
    EXPECT_GT(Find("crew")->SiblingIndex(), Find("looks")->SiblingIndex()) << "which it covers";
}

// A skill tells what it does at that level, and the stage keeps the tank that was chosen last.
TEST_F(TankScreenTest, AnotherLookIsCompleteHoweverQuicklyItWasTapped) {
    const Ref<Object> hall = Engine::Instantiate(Engine::Template::Load("MainStage/TankModelStage"));
    Refresh({Mallet()});
    const auto tip = [&] {
        stage.Tap(Find("skill1"));
        stage.Step();
        return TextOf(Find("skillTip")->Descendant("1")->Descendant("value"));
    };
    const std::string own = tip();
    // Starts afresh after the tip was read, so that the later call of tip() taps on a closed tip
    // again.
    Refresh({Mallet()});
    stage.Tap(Find("looks")->Child(0)->Child(3));
    // Fetched before another frame has run. The handle turns false once its object is destroyed,
    // so its being valid after 12 frames shows that the delayed showing of the present level
    // hasn't replaced the look.
    const auto tank = hall->GetInChildren<GameTank>(true);
    ASSERT_TRUE(tank);
    stage.Step(12);
    EXPECT_TRUE(tank) << "in its place stands the present level";
    EXPECT_NE(tip(), own);
}

TEST_F(TankScreenTest, TheButtonOfTheExpressionsShowsTheFirstOne) {
    Refresh({Mallet()});
    const auto face = [&] { return Find("face")->Get<Engine::Image>()->GetSprite(); };
    const Ptr<Engine::Sprite> before = face();
    Mallet()->SetBattleExpressions({tables.GetTank(2000)->BattleExpressions.back()});
    NotificationCenter::DefaultCenter().PostNotification("SetBattleExpressionSuccess");
    EXPECT_NE(face(), before);

    const auto record = FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1");
    Refresh({MakePtr<TankEntity>(Player().ItemEntities.Get(), record)});
    // The tank on the page is no longer the one whose expressions were changed, and the answer
    // must not bring the button back.
    NotificationCenter::DefaultCenter().PostNotification("SetBattleExpressionSuccess"); // late
    EXPECT_FALSE(Find("expression")->IsActive()) << "he doesn't own this one";
}

TEST_F(TankScreenTest, WhatWaitsEndsWithTheScreen) {
    Engine::Instantiate(Engine::Template::Load("MainStage/TankModelStage"));
    const auto shown = [] { return Client::UI::TankModelStage::Instance->CurrentTankId(); };
    Refresh({Mallet()});
    // Refresh has run a single frame, so showing the tank is still pending when the panel goes
    // off.
    panel->SetActive(false);
    stage.Step(10);
    EXPECT_NE(shown(), 2000);
    panel->SetActive(true);
    Refresh({Mallet()});
    // The same ten frames are enough when the panel stays on, which proves that the wait above was
    // long enough.
    stage.Step(10);
    EXPECT_EQ(shown(), 2000);
}

// A player who is back in the hall by then sees the tank that he drives.
TEST_F(TankScreenTest, ANewLevelThatComesLateLeavesTheStageAlone) {
    Engine::Instantiate(Engine::Template::Load("MainStage/TankModelStage"));
    const auto& hall = Client::UI::TankModelStage::Instance;
    Refresh({Mallet()});
    stage.Step(10);
    panel->SetActive(false);
    hall->CreateTank(2101, -1, false);
    NotificationCenter::DefaultCenter().PostNotification("UpgradeItemSuccess", 2000);
    stage.Step(10);
    EXPECT_EQ(hall->CurrentTankId(), 2101);
    // The id alone could be right with an empty stage, so the model is looked for too.
    EXPECT_TRUE(hall->GetObject()->GetInChildren<GameTank>());
}

TEST_F(TankScreenTest, TheNextLevelTellsWhatSkillsGain) {
    const auto& skills = tables.GetTank(2000)->UnlockableSkills;
    // Puts the text into the tank's prototype, opens the next level and joins the "value" texts of
    // the visible skill entries.
    const auto shown = [&](const std::string& text) {
        Mallet()->CurrentSubTankPrototype()->I18NUpgrade = text;
        Refresh({Mallet()});
        panel->Get<GarageInfoPresenter>()->OnClickUpgrade();
        std::string names;
        for (const Ref<Object>& entry : Find("skill")->Parent()->Children())
            if (entry->IsActive())
                for (const auto& line : entry->GetAllInChildren<Engine::Text>())
                    if (line->GetObject()->Name() == "value") names += line->GetText() + " ";
        return names;
    };
    const int own = skills.front().SkillId;
    // The doubled braces are Format's way of writing single ones. Six values of the tank's skill
    // are shown, the unquoted 2 among them; the seventh, the entry "1" and the entry that is a
    // plain number are passed over.
    EXPECT_EQ(shown(Engine::Format(
                  R"({{"{0}": {{"a": "1", "b": 2, "c": "3", "d": "4", "e": "5", "f": "6", "g": "7"}},
                                       "1": {{"a": "8"}}, "{1}": 9}})",
                  own, own + 1)),
              "1 2 3 4 5 6 ");
    EXPECT_EQ(shown(R"({"broken": )"), "");
    EXPECT_EQ(shown("[]"), "");
}

// The garage promises what the battle keeps.
TEST_F(TankScreenTest, TheSheetIsThatOfTheTankInBattle) {
    // Finds the part of the battle tank that a row of the sheet speaks of. Types without a case of
    // their own are read as the ModuleType of the same number, and for the suspension the left one
    // is asked.
    const auto partOf = [](TankObject& tank, std::int32_t type) -> Corvane::Ironvale::Common::BaseObject* {
        switch (static_cast<ComponentType>(type)) {
        case ComponentType::General: return &tank;
        case ComponentType::Hull: return tank.Hull.Get();
        case ComponentType::Turret: return tank.Turret.Get();
        case ComponentType::Suspension: return tank.LeftSuspension().Get();
        default: return tank.GetModule(static_cast<ModuleType>(type));
        }
    };
    std::string crew;
    for (const std::int32_t id : {70101, 71101, 72101, 73101}) {
        // The page takes the crew from the player's items and the battle takes it from the record.
        // Both must have level 2, so the members are raised here while the text says the same. The
        // seat is the id without its last three digits: 70101 / 1000 = 70.
        Player().ItemEntities->GetCrew(id)->Upgraded();
        crew += Engine::Format(" crews {{ index: {0} crew_id: {1} level: 2 }}", id / 1000, id);
    }
    const auto controller = panel->Get<GarageInfoController>();
    // Runs through the lowest, middle and top level, unpainted and with the last paint. A tank
    // without paints gets 0 twice, which is harmless repetition.
    for (const Ptr<TankPrototype>& tank : *tables.TankTree)
        for (const std::int32_t level : {1, tank->MaxLevel / 2, tank->MaxLevel})
            for (const std::int32_t paint : {0, tank->Decorations.empty() ? 0 : tank->Decorations.back()}) {
                SCOPED_TRACE(Engine::Format("{0}, level {1}, {2}", tank->Name, level, paint));
                const auto record = FromText<Pb::PlayerTank>(
                    Engine::Format("id: 1 prototype_id: {0} level: {1} decoration: {2}", tank->Id, level,
                                   paint) +
                    crew);
                const auto entity = MakePtr<TankEntity>(Player().ItemEntities.Get(), record);
                Refresh({entity});
                Pb::PbBattleTank fights;
                *fights.mutable_player_tank() = *record;
                const Ptr<TankObject> object = TankBuilder(fights).GetTank();
                for (const UIGarageInfo& group : controller->GetShowGarageInfo())
                    for (const UIPropertyItem& row : group.ListPropertyItem) {
                        if (row.PropertyId == 0) continue;
                        const float fought = partOf(*object, row.Type)->GetProperty(row.PropertyId);
                        // Where crew and paint change the same value, the garage adds a share of a share.
                        const float share = paint ? 0.001f : 0.00001f;
                        // For a value of 1000 the tolerance is 0.01 without paint and 1 with it;
                        // for small values the floor of 0.006 leaves room for rounding to two
                        // decimals. Text that isn't a number counts as -1, so it fails against any
                        // value that isn't near that.
                        EXPECT_NEAR(Engine::NumberFromText<float>(row.Value).value_or(-1), fought,
                                    std::max(0.006f, fought * share))
                            << row.KeyName;
                    }
            }
}

} // namespace
