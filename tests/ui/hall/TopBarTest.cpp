/*
 * Opens the top menu's layout on a test stage and checks which tabs it builds for a group of
 * menus, which of them looks chosen, and how it shows currencies, tips and waiting counts. The
 * fixture signs a player in, opens the layout and keeps its child "all" as the panel in which tabs
 * are looked up. Tests drive the bar by notifications, by calls of the menu manager or by taps,
 * usually with a step of the stage before they look. The manager is a singleton, so what a test
 * leaves in it must be cleared afterwards.
 */
#include "data/records/items/ItemIds.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/RoomForTexts.h"
#include "foundation/prefs/PreferenceList.h"
#include "session/player/BattleReportData.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/top/TopMenuControllerPresenter.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;

namespace {

class TopBar : public SignedIn {
protected:
    TopBar() {
        SignIn("");
        bar = stage.Open("UI/TopMenu/TopMenu");
        stage.Step();
        panel = bar->ChildByName("all");
    }
    // The manager outlives the fixture. Without this, the menu and the counts of one test would
    // still be there in the next.
    ~TopBar() override { MainUIMenuManager::Instance().Clear(); }

    // Tells the bar directly, without the manager's ChangeToMainTabMenu. The notification carries
    // addresses, so both arguments must be lasting objects such as the static menus. The step
    // gives the bar its chance to rebuild before a test looks.
    void Open(const MainTabMenu& group, const MenuType& menu) {
        NotificationCenter::DefaultCenter().PostNotification("OnMainMenuChanged", &group, &menu);
        stage.Step();
    }
    Ref<Object> Tab(const char* name) { return panel->ChildByName(name); }
    // The tabs that look chosen.
    std::string Chosen() {
        // Names are joined without a separator, so "Garage" means that exactly this tab looks
        // chosen; with two it would read "GarageCrew".
        std::string names;
        // Children whose name isn't a menu's, or which have no image or sprite, are passed over.
        // What counts is the picture a tab wears, not what the manager says.
        for (const Ref<Object>& child : panel->Children())
            if (const auto image = child->Get<Engine::Image>();
                MenuType::StringToMenu(child->Name()) && image)
                if (image->GetSprite() && image->GetSprite()->name.ends_with("chosen.png"))
                    names += child->Name();
        return names;
    }

    Ref<Object> bar;
};

TEST_F(TopBar, CurrenciesAreFoundByTheirPath) {
    Open(MainTabMenu::Garage, MenuType::Garage);
    const Ref<Object> currencies = stage.world.Find("topmenue/all/currency");
    ASSERT_TRUE(currencies);
    EXPECT_EQ(Find("GoldBtn")->Parent(), currencies);
    // The search by path doesn't find inactive objects, so hiding the currencies makes the same
    // path lead nowhere.
    currencies->SetActive(false);
    EXPECT_FALSE(stage.world.Find("topmenue/all/currency"));
}

TEST_F(TopBar, ShowsTheTabsOfTheGroup) {
    Open(MainTabMenu::Garage, MenuType::Garage);
    EXPECT_TRUE(panel->IsActive());
    // Both references are kept to tell later whether the tabs are still the same objects.
    const Ref<Object> garage = Tab("Garage"), crew = Tab("Crew");
    EXPECT_EQ("Garage", Chosen());
    EXPECT_EQ("Crew", TextOf(crew->ChildByName("Text")));
    stage.Tap(crew);
    stage.Step();
    EXPECT_EQ("Crew", Chosen());
    // A change within the group keeps the tabs and only moves the mark, so the old reference still
    // equals the tab found now.
    EXPECT_EQ(garage, Tab("Garage"));
    // Menus are compared by address, since each is one lasting object.
    EXPECT_EQ(&MenuType::Crew, &MainUIMenuManager::Instance().CurrentMenu());

    Open(MainTabMenu::Shop, MenuType::Shop);
    // A reference to a destroyed object reads as false: another group replaces the old tabs.
    EXPECT_FALSE(garage);
    // The tab is built here, but it can't be used and its image is fully transparent.
    EXPECT_FALSE(Tab("Shop")->Get<Engine::Button>()->IsUsable());
    EXPECT_EQ(0, Tab("Shop")->Get<Engine::Image>()->GetColor().a);
    // The main menu hides the whole panel. The two notifications then show and hide it without any
    // change of menu.
    Open(MainTabMenu::Main, MenuType::Main);
    EXPECT_FALSE(panel->IsActive());
    Post("ShowTopMenu");
    EXPECT_TRUE(panel->IsActive());
    Post("CloseTop");
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(TopBar, ATabIsLitNoLongerThanItIsPressed) {
    Open(MainTabMenu::Garage, MenuType::Garage);
    const Ref<Object> crew = Tab("Crew");
    const auto color = [&](const char* tab) {
        return Tab(tab)->ChildByName("Text")->Get<Engine::Text>()->GetColor();
    };
    // Both colours are read before the touch, one from a tab at rest and one from the chosen tab,
    // so the test needs no fixed values.
    const Engine::Color rests = color("Crew"), chosen = color("Garage");
    const auto send = [&](Engine::TouchPhase phase, const Engine::Vector2& pixel) {
        stage.Send(0, phase, pixel);
        stage.Step();
    };
    // The finger is lifted 600 pixels from the tab, so the press never becomes a tap: Crew must
    // lose its light and Garage must stay chosen.
    const Engine::Vector2 middle = InterfaceStage::MiddleOf(crew), away = middle - Engine::Vector2(0, 600);
    send(Engine::TouchPhase::Began, middle);
    EXPECT_EQ(color("Crew"), chosen);
    send(Engine::TouchPhase::Moved, away);
    send(Engine::TouchPhase::Ended, away);
    EXPECT_EQ(color("Crew"), rests);
    EXPECT_EQ(color("Garage"), chosen);
}

TEST_F(TopBar, MarksTheMenuThatItsMailButtonOpens) {
    // Goes through the manager this time, because the test also checks the manager's current menu
    // at the end.
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Info, MenuType::Announcement);
    stage.Step();
    EXPECT_EQ("Announcement", Chosen());
    // The button is named "mail", but the tab that has to light up is "MailUI".
    stage.Tap(Find("mail"));
    stage.Step();
    EXPECT_EQ("MailUI", Chosen());
    stage.Tap(Tab("Announcement"));
    stage.Step();
    EXPECT_EQ("Announcement", Chosen());
    EXPECT_EQ(&MenuType::Announcement, &MainUIMenuManager::Instance().CurrentMenu());
}

TEST_F(TopBar, MarksWhatWaitsInAMenu) {
    SignIn("tanks { tanks { id: 1 prototype_id: 2502 level: 1 } }");
    const auto count = [&](const char* tab) { return TextOf(Tab(tab)->ChildByPath("radpoint/count")); };
    Open(MainTabMenu::Garage, MenuType::Garage);
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Garage, 3);
    // A count for a menu without a tab in this group must leave the shown tabs as they are.
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::MailUI, 9); // has no tab here
    EXPECT_EQ("3", count("Garage"));
    EXPECT_EQ("", count("Crew"));
    EXPECT_EQ(0, Tab("Garage")->ChildByName("new")->Get<Engine::Image>()->GetColor().a);

    // The player owns only tank 2502, so an entry for 2101 must not count as his new tank, and the
    // number stays.
    PreferenceList::Set("1001NewTank", {0, 2101}); // of another world, where somebody else had his number
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Garage, 3);
    EXPECT_EQ("3", count("Garage"));

    PreferenceList::Set("1001NewTank", {0, 2502});
    // The same count is set again to make the tab choose anew between number and mark. Now the
    // listed tank is his, so "new" takes the place of the 3.
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Garage, 3);
    EXPECT_EQ("", count("Garage"));
    EXPECT_EQ(1, Tab("Garage")->ChildByName("new")->Get<Engine::Image>()->GetColor().a);

    Open(MainTabMenu::GrowthRoad, MenuType::GrowthRoad); // nothing is ever counted for it
    for (const char* mark : {"new", "radpoint"})
        EXPECT_LT(Tab("GrowthRoad")->ChildByName(mark)->Get<Engine::Image>()->GetColor().a, 0.01f) << mark;
}

TEST_F(TopBar, CountsUpToWhatBattlesBrought) {
    // A float holds each whole number only up to 16,777,216 and would turn 20,000,001 into
    // 20,000,000. The exact text shows that nothing on the way rounds it.
    Own(ItemId::Golds, 20'000'001);
    Own(ItemId::Credits, 12);
    Open(MainTabMenu::Shop, MenuType::Shop);
    stage.Step(2);
    const Ref<Object> gold = Find("GoldBtn")->ChildByName("number");
    EXPECT_EQ("20000001", TextOf(gold));
    EXPECT_EQ("12", TextOf(Find("DiamondBtn")->ChildByName("number")));
    EXPECT_FALSE(Find("honorBtn")->IsActive());

    Player().ReportData->SetGoldNum(500);
    Own(ItemId::Golds, 500);
    // Owning none of an item still makes an entry for it, and that is enough for the button to
    // appear.
    Own(ItemId::HonorPoint, 0);
    Post("OnItemsChanged");
    stage.Step(10);
    // The gold falls from 20,000,001 to 500, and after ten steps the text must lie strictly
    // between. A number that jumped at once would fail here.
    const int between = std::stoi(TextOf(gold));
    EXPECT_TRUE(between > 500 && between < 20'000'000) << between;
    EXPECT_TRUE(stage.world.Part<Engine::Sounds>().IsPlaying("UI_Number"));
    EXPECT_EQ(0, Player().ReportData->AddGoldNum);
    EXPECT_TRUE(Find("honorBtn")->IsActive());
    // With these further steps the count must have ended on the exact amount.
    stage.Step(25);
    EXPECT_EQ("500", TextOf(gold));
}

TEST_F(TopBar, TipClosesAtAnyOtherTouch) {
    Open(MainTabMenu::Shop, MenuType::Shop);
    const Ref<Object> tip = Find("goldTip"), gold = Find("GoldBtn");
    stage.Tap(gold);
    EXPECT_TRUE(tip->IsActive());
    stage.Tap(gold);
    EXPECT_FALSE(tip->IsActive());
    stage.Tap(gold);
    // One tap does two things: it closes the gold's tip and opens the tip of the button it falls
    // on.
    stage.Tap(Find("DiamondBtn"));
    EXPECT_FALSE(tip->IsActive());
    EXPECT_TRUE(Find("creditsTip")->IsActive());
    stage.Tap(stage.canvas);
    stage.Step();
    EXPECT_FALSE(Find("creditsTip")->IsActive());
}

// The test's pictures are for those who design the bar.
TEST_F(TopBar, HasRoomForAllThatItShows) {
    Own(ItemId::Golds, 1'284'300);
    Own(ItemId::Credits, 12'750);
    Own(ItemId::HonorPoint, 860);
    // Gives the screen position of an object's left edge for side 0 and of its right edge for side
    // 1. With a width of 200 and a pivot of 0.5, they lie at -100 and 100 from the pivot before
    // the conversion.
    const auto edge = [](const Ref<Object>& object, float side) {
        const Engine::Rectangle& place = Engine::Rectangle::Need(*object);
        return place.LocalToScreen({(side - place.Pivot().x) * place.Width(), 0}).x;
    };
    for (const auto& [group, notch] :
         {std::pair(&MainTabMenu::Info, 0.0f), std::pair(&MainTabMenu::GrowthRoad, 0.0f),
          std::pair(&MainTabMenu::Info, 0.06f), std::pair(&MainTabMenu::GroupOperate, 0.06f)}) {
        Open(*group, *group->Tabs().front());
        // A notch moves the bar's left anchor inwards: 0.06 takes 6 percent of the width, about 77
        // of 1280 pixels.
        Engine::Rectangle::Need(*bar).SetAnchors({notch, 0}, {1, 1});
        for (const MenuType* menu : group->Tabs())
            if (group->Tabs().size() > 1) MainUIMenuManager::Instance().SetRedPointCount(*menu, 12);
        NotificationCenter::DefaultCenter().PostNotification("NewMessageCount", 7);
        NotificationCenter::DefaultCenter().PostNotification("OnRefreshMailRedPoint", 25);
        // An open tip has texts too, so for this group it is part of the picture and of the check
        // for room.
        if (group == &MainTabMenu::Info) stage.Tap(Find("GoldBtn"));
        stage.Step(3);
        const Ref<Object> last = Tab(group->Tabs().back()->ToString().c_str());
        // The last tab must end before whatever begins the right side: the gold if the group shows
        // currencies, otherwise the mail button.
        const Ref<Object> first = Find(group->ShowGoldAndDiamond ? "GoldBtn" : "mail");
        EXPECT_LE(edge(last, 1), edge(first, 0)) << group->ToString();
        // The suffix keeps the two pictures of the same group apart, "TopMenu-Info" and
        // "TopMenu-Info-notch".
        const std::string name = "TopMenu-" + group->ToString() + (notch > 0 ? "-notch" : "");
        stage.world.Part<Engine::Screen>().SavePicture(PanelPicture(name));
        ExpectRoomForTexts(stage.world, name);
    }
}

} // namespace
