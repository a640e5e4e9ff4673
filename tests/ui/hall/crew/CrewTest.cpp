/*
 * Checks the list of crew members and the card of a single one on a test stage, without a server.
 * Tests sign a player in with chosen levels, give him materials and gold, and open or refresh the
 * page so that it reads them. Taps then show up as recorded requests and callbacks. The server's
 * answer is played by raising the level in the player's data and posting UpgradeItemSuccess
 * afterwards, in that order, because the pages read the data when they are told.
 */
#include <algorithm>

#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "fixtures/Hand.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/hall/crew/CrewController.h"
#include "ui/hall/crew/CrewDataController.h"
#include "ui/hall/crew/CrewParentIconPresenter.h"

using namespace Client::UI::Crew;
using Engine::Object;
using Engine::Ref;

namespace {

class CrewTest : public SignedIn {
protected:
    // Writes the player's crew as message text, with each id serving as prototype id too. The pair
    // {70101, 3} becomes "crews { id: 70101 prototype_id: 70101 level: 3 }", since doubled braces
    // stand for single ones in the format.
    void SignInWith(std::initializer_list<std::pair<std::int32_t, std::int32_t>> crews) {
        std::string text;
        for (const auto& [id, level] : crews)
            text += Engine::Format("crews {{ id: {0} prototype_id: {0} level: {1} }}", id, level);
        SignIn("crews { " + text + " }");
    }
};

// --- the list

class CrewListTest : public CrewTest {
protected:
    // Opens the page once and refreshes that same page on later calls, so tests can see whether
    // anything of the former state is left over.
    void Refresh() {
        if (!panel) panel = stage.Open("UI/Crew/Crew");
        Client::UI::Arguments none;
        panel->Get<CrewController>()->Refresh(none);
        stage.Step(2);
    }
    // Cards by rows, and the title as a bar.
    std::string Shown() {
        // Rows are ordered by where they stand on the screen, not by their order as objects. The
        // height is negated so that the topmost comes first: rows at -100 and -300 sort as 100 and
        // 300.
        std::vector<std::pair<float, std::string>> rows;
        for (const auto& row : panel->GetAllInChildren<CrewParentIconPresenter>()) {
            // A row that has its icons hidden is taken for the title and becomes the bar.
            std::string text = row->IconParent()->IsActive() ? "" : "|";
            if (text.empty())
                for (const Ref<Object>& card : row->IconParent()->Children())
                    if (card->IsActive()) text += (text.empty() ? "" : ",") + card->Name();
            rows.emplace_back(-row->GetObject()->Position().y, text);
        }
        std::ranges::sort(rows);
        std::string all;
        for (const auto& [place, text] : rows)
            all += (all.empty() ? "" : " ") + text;
        return all;
    }
};

TEST_F(CrewListTest, HasAnOrderForEveryTasteAndKeepsIt) {
    SignInWith({{70101, 3}, {70301, 2}, {71201, 3}, {72201, 10}});
    // Makes 71201 the one whose material is there, which the order by what is missing should put
    // first.
    Own(tables.GetCrew(71201)->UpgradeMaterial, 500);
    Refresh();
    const std::string first = Text("label");
    EXPECT_EQ(
        Shown(),
        "70101,71201,72201,70301 | 71101,72101,73101,70201,73201,71301 72301,73301,70401,71401,72401,73401");
    EXPECT_EQ(Text("count"), "Owned 4/16");
    // Cuts the text to the four members he owns: four ids of five digits and three commas make 23
    // characters.
    const auto sort = [&] {
        stage.Tap(panel->Descendant("sort"));
        stage.Step();
        return Shown().substr(0, 23);
    };
    EXPECT_EQ(sort(), "70301,71201,72201,70101");
    EXPECT_EQ(sort(), "72201,71201,70101,70301") << "by level";
    EXPECT_EQ(sort().substr(0, 5), "71201") << "nothing is missing for him";
    EXPECT_EQ(sort(), "70101,70301,71201,72201") << "by career";
    // Four taps from the first order have stored 4, and the fifth has to lead round to the first
    // again. So the known orders are 0 to 4.
    EXPECT_EQ(Engine::Preferences::Current().GetInt(PreferenceKey::CrewSort), 4);
    sort();
    EXPECT_EQ(Text("label"), first);

    // 7 lies beyond the known orders. The refresh must cope with it, and one tap has to return to
    // the first order instead of counting on to 8.
    Engine::Preferences::Current().SetInt(PreferenceKey::CrewSort, 7); // of a later version, say
    Refresh();
    sort();
    EXPECT_EQ(Text("label"), first) << "there is a way back";
}

TEST_F(CrewListTest, EndsWithoutATitleWhenNobodyIsMissing) {
    std::string all;
    for (const auto& crew : tables.Crews())
        all += Engine::Format("crews {{ id: {0} prototype_id: {0} level: 1 }}", crew->Id);
    SignIn("crews { " + all + " }");
    Refresh();
    EXPECT_EQ(Shown().find('|'), std::string::npos);
    // Another player without any crew, on the page that is already open. Now all are missing, so
    // the title must come first.
    SignIn("");
    Refresh();
    EXPECT_EQ(Shown().substr(0, 1), "|");
}

TEST_F(CrewListTest, ANewLevelIsCelebratedOnHisCardWhereverThatIsNow) {
    SignInWith({{70101, 1}, {71101, 1}});
    Refresh();
    stage.Tap(panel->Descendant("71101"));
    EXPECT_TRUE(stage.canvas->Descendant("CrewInfo"));
    // The order changes while his card is open. With his material at hand 71101 moves to the
    // front, so a place remembered from the tap would now belong to 70101.
    Engine::Preferences::Current().SetInt(PreferenceKey::CrewSort, 3);
    Own(tables.GetCrew(71101)->UpgradeMaterial, 500);
    Refresh();
    EXPECT_TRUE(Shown().starts_with("71101,70101")) << "they have changed places";
    // Looked up only after the refresh, since the object that showed him before may show somebody
    // else now.
    const Ref<Object> card = panel->Descendant("71101");
    Player().ItemEntities->GetCrew(71101)->Upgraded();
    NotificationCenter::DefaultCenter().PostNotification("UpgradeItemSuccess", 71101);
    EXPECT_EQ(TextOf(card->Descendant("level")), "2");
    // His neighbour must keep his level: the message concerns one id and not the whole list.
    EXPECT_EQ(TextOf(panel->Descendant("70101")->Descendant("level")), "1");
    EXPECT_TRUE(stage.canvas->Descendant("UnlockSkillTip")) << "his skill comes with level 2";
    const Ref<Object> effect = panel->Descendant("Burst");
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->Position(), card->Position());
    // The clock and the timers only move when told to. The effect must still be there at 1499 and
    // be gone at 1500.
    clock.Advance(1499);
    TimerManager::Instance().Check();
    EXPECT_TRUE(effect->IsActive());
    clock.Advance(1);
    TimerManager::Instance().Check();
    EXPECT_FALSE(effect->IsActive());
}

// --- the card of one

class CrewCardTest : public CrewTest {
protected:
    // The first call creates the card and later ones fill the same card again, so whatever an
    // earlier member or preview left on it has to be cleared. The callback notes each id it is
    // given in called.
    void Show(std::int32_t id, CrewBtnType action = CrewBtnType::LevelUp) {
        if (!panel) panel = stage.Show("<object anchor=\"fill\"/>");
        const CrewCallback callback = [this](const auto& crew) { called.push_back(crew->Id); };
        if (card)
            card->FlushCrewInfo(tables.GetCrew(id), action, callback);
        else
            card = CrewInfoController::ShowCrewInfo(tables.GetCrew(id), panel, action, callback);
        stage.Step();
    }
    // The level is the one to be reached: a member of level 3 is asked for with 4. It must exist
    // in the tables, as the result is dereferenced unchecked.
    const ItemUpgradedCost& Cost(std::int32_t id, std::int32_t level) {
        return *tables.GetCrew(id)->UpgradedConfig->GetConfig(level);
    }

    Ref<CrewInfoController> card;
    std::vector<std::int32_t> called;
};

TEST_F(CrewCardTest, EveryTapAfterThePreviewAsksForTheLevel) {
    SignInWith({{70101, 3}});
    Requests requests;
    const ItemUpgradedCost& cost = Cost(70101, 4);
    const std::int32_t material = tables.GetCrew(70101)->UpgradeMaterial;
    // One file short, so the tip must name exactly 1. Files are checked before gold, which is
    // missing as well at this point.
    Own(material, cost.ItemCount - 1);
    Show(70101);
    // Empties the record, so that what is taken later comes from the taps and not from opening the
    // card.
    requests.Take();
    Tap("levelUp");
    EXPECT_EQ(Tip(), "Files still needed: 1");
    Own(material, cost.ItemCount);
    // Shown again so that the card takes the new amount into account.
    Show(70101);
    Tap("levelUp");
    EXPECT_EQ(Tip(), "Not enough gold");
    EXPECT_FALSE(Shows("nextLevel"));

    Own(cost.Cost.id(), cost.Cost.value());
    Show(70101);
    EXPECT_EQ(Text("value"), "1.8%");
    Tap("levelUp");
    EXPECT_EQ(Text("levelUpText"), "Tap again to upgrade");
    EXPECT_EQ(Text("nextLevelText"), "Level 4");
    // Only the difference is shown beside the present value: 1.8% now and 0.4% more at level 4.
    EXPECT_EQ(Text("added"), "+0.4%");
    EXPECT_TRUE(requests.Take().empty());
    EXPECT_TRUE(called.empty());
    Tap("levelUp");
    // No answer has come yet, and still the second tap sends a request of its own. Together they
    // make two equal requests and two callbacks.
    Tap("levelUp");
    EXPECT_EQ(requests.Take(), std::vector<std::string>(2, "Player.UpgradeItem item_id: 70101"));
    EXPECT_EQ(called, std::vector<std::int32_t>(2, 70101));

    Player().ItemEntities->GetCrew(70101)->Upgraded();
    NotificationCenter::DefaultCenter().PostNotification("UpgradeItemSuccess", 70101);
    EXPECT_EQ(Text("level"), "Level 4");
    // The answer ends the preview as well, because the level it promised is now the present one.
    EXPECT_FALSE(Shows("nextLevel"));
}

TEST_F(CrewCardTest, QuickTapsOnlyShowTheNextLevel) {
    SignInWith({{70101, 3}});
    const ItemUpgradedCost& cost = Cost(70101, 4);
    Own(tables.GetCrew(70101)->UpgradeMaterial, cost.ItemCount);
    Own(cost.Cost.id(), cost.Cost.value());
    Requests requests;
    Show(70101);
    const Engine::Vector2 button = stage.MiddleOf(Find("levelUp"));
    // The first tap opens the preview, and the three that follow at gaps of 0.2 seconds must not
    // buy anything. The tap at 11.1 comes half a second after the last and counts as meant.
    for (const double seconds : {10.0, 10.2, 10.4, 10.6})
        TapByHand(stage.world, button, seconds);
    EXPECT_TRUE(Shows("nextLevel"));
    EXPECT_TRUE(requests.Take().empty());
    TapByHand(stage.world, button, 11.1);
    EXPECT_EQ(requests.Take().size(), 1u);
}

TEST_F(CrewCardTest, TheSkillIsLockedThenRisesThenIsComplete) {
    // The levels stand for the four states of a skill: still locked at 1, open at 4, one step
    // before its end at 9 and complete at 10.
    SignInWith({{70101, 1}, {71101, 4}, {72101, 9}, {73101, 10}});
    for (const std::int32_t id : {70101, 71101, 72101, 73101})
        Own(tables.GetCrew(id)->UpgradeMaterial, 10'000);
    Own(Cost(70101, 2).Cost.id(), 1'000'000);
    // Joins what is visible of the skill into one text. Note and lock are added only while they
    // show, so a missing part is checked as well.
    const auto skill = [&] {
        return Text("skillLevel") + (Shows("skillNote") ? ", " + Text("skillNote") : "") +
               (Shows("skillLock") ? ", locked" : "");
    };
    Show(70101);
    EXPECT_EQ(skill(), "<color=#f15b32>Locked</color>, Unlocks at level 2, locked");
    Tap("levelUp");
    // The preview already says that level 2 unlocks the skill and drops the note, but the lock
    // stays because he is still at level 1.
    EXPECT_EQ(skill(), "<color=#34FF34>Unlocked</color>, locked");
    Show(71101);
    EXPECT_EQ(skill(), "<color=#ffffff>Level 2</color>, Next skill level at crew level 6");
    Tap("levelUp");
    // The preview is for level 5, while the skill only rises at 6.
    EXPECT_FALSE(Shows("nextSkillLevel")) << "not with every level";
    Show(72101);
    Tap("levelUp");
    EXPECT_EQ(Text("nextSkillLevelText"), "Level 5");
    EXPECT_FALSE(Shows("skillNote"));
    Show(73101);
    EXPECT_EQ(skill(), "<color=#ffffff>Level 5</color>, Top level");
    EXPECT_TRUE(Shows("top"));
    EXPECT_FALSE(Shows("levelUp"));
}

// A name mustn't run into its figure, not even when what the next level adds stands beside it.
TEST_F(CrewCardTest, FiguresHaveRoomForTheirNames) {
    // Measures the painted letters and not the object's rectangle, which can be wider than its
    // text. Returns the left and right ends on the screen.
    const auto edges = [](const Ref<Object>& text) {
        const auto& place = Engine::Rectangle::Need(*text);
        const Engine::Rect area = text->Get<Engine::Text>()->PaintedArea();
        return std::pair(place.LocalToScreen(area.Corner()).x, place.LocalToScreen({area.Right(), 0}).x);
    };
    for (const char* const language : {"en_US", "zh_CN"}) {
        tables.CurrentLanguageId = tables.I18NLanguages->At(language)->Id;
        // Texts already translated are kept, so without this they could remain in the former
        // language.
        tables.I18NTranslations.Forget();
        // Each of these levels has a next one, up to 10, so the tap below can always show a
        // preview.
        for (const int level : {1, 4, 9}) {
            std::string all;
            for (const auto& crew : tables.Crews())
                all += Engine::Format("crews {{ id: {0} prototype_id: {0} level: {1} }}", crew->Id, level);
            SignIn("crews { " + all + " }");
            for (const auto& crew : tables.Crews()) {
                Own(crew->UpgradeMaterial, 100'000);
                // Files and gold must both suffice, otherwise the tap would bring a tip and the
                // added figure would be missing from the row.
                Own(Cost(crew->Id, level + 1).Cost.id(), 1'000'000);
                Show(crew->Id);
                Tap("levelUp");
                for (const auto& row : panel->GetAllInChildren<PropertyIconController>()) {
                    const Ref<Object> name = row->GetObject()->Descendant("name");
                    const Ref<Object> value = row->GetObject()->Descendant("value");
                    // More than 4 pixels must remain between them: a name that ends at 200 needs a
                    // value that begins beyond 204.
                    EXPECT_LT(edges(name).second + 4, edges(value).first)
                        << TextOf(name) << ' ' << TextOf(value) << ", " << crew->Id << " at " << level;
                }
            }
        }
    }
}

TEST_F(CrewCardTest, OffersWhatItWasOpenedFor) {
    SignInWith({{70101, 3}});
    // Lists the visible blocks in a fixed order, each followed by a space, so "files levelUp "
    // ends with one too.
    const auto offered = [&] {
        std::string text;
        for (const char* block : {"files", "levelUp", "change", "top"})
            if (Shows(block)) text += std::string(block) + " ";
        return text;
    };
    Show(70101, CrewBtnType::None);
    EXPECT_EQ(offered(), "");
    Show(70401);
    EXPECT_EQ(offered(), "") << "the player doesn't have him";
    EXPECT_EQ(Text("level"), "Level 1");
    Show(70101, CrewBtnType::Change);
    EXPECT_EQ(offered(), "change ");
    Tap("change");
    EXPECT_EQ(called, std::vector<std::int32_t>{70101});
    // After the change the same card goes over to offering the upgrade, without being opened
    // again.
    EXPECT_EQ(offered(), "files levelUp ");
}

TEST_F(CrewCardTest, WhatTheTablesGarbleIsAbsent) {
    SignInWith({{70101, 3}});
    // Index 2 belongs to level 3, the level he has. The entry is spoiled in the tables themselves,
    // so this must happen before the card reads it.
    SubCrewPrototype& level = *tables.GetCrew(70101)->UpgradeableCrews[2];
    level.Attributes = "[[30,";
    level.UnlockableSkillStr = "{";
    level.I18NUpgrade = "no JSON";
    Show(70101);
    // Unreadable fields must cost only their own part of the card: the name still stands, while
    // the figures of the skill and all rows of properties are hidden.
    EXPECT_EQ(Text("name"), "Ada");
    EXPECT_FALSE(Shows("skillFigures"));
    for (const Ref<Object>& row : panel->Descendant("properties")->Children())
        EXPECT_FALSE(row->IsActive());
}

TEST_F(CrewTest, ChangesReadAsSharesOrNumbers) {
    panel = stage.Open("UI/Crew/CrewInfo");
    const auto row = panel->GetInChildren<PropertyIconController>(true);
    // From here on texts are looked up in this one row, so that the other rows of the card can't
    // answer for it.
    panel = row->GetObject();
    struct Case {
        ValueType type;
        float now, next;
        const char *value, *added;
    };
    // Shares are shown by their size without the sign: from -0.02 to -0.026 reads "2%" and
    // "+0.6%". Plain numbers keep a minus and get no plus, so 5.5 to 7 adds "1.5" and the way back
    // "-1.5".
    for (const Case& each :
         {Case{ValueType::Ratio, 0.123f, 0.127f, "12.3%", "+0.4%"},
          Case{ValueType::Ratio, -0.02f, -0.026f, "2%", "+0.6%"},
          Case{ValueType::Ratio, 0.03f, 0.037f, "3%", "+0.7%"},
          Case{ValueType::Numerical, 5.5f, 7, "5.5", "1.5"}, Case{ValueType::Numerical, 7, 5.5f, "7", "-1.5"},
          Case{ValueType::Ratio, 0.0125f, 0.0125f, "1.2%", "+0%"}}) { // halves to even
        row->FlushPropertyModifier({30, 3, each.type, each.now}, "Health");
        EXPECT_EQ(Text("value"), each.value);
        // Takes the whole next value and not the difference, which the row works out against the
        // value set just before. The order of the two calls therefore matters.
        row->SetPropertyAddValue({30, 3, each.type, each.next});
        EXPECT_EQ(Text("added"), each.added);
    }
}

} // namespace
