/*
 * Checks how the one MainUIMenuManager opens menus, remembers the way back and posts its changes.
 * The fixture listens at the NotificationCenter and writes each post down as text, such as
 * "Shop/Shop" for group and menu; a test changes menus, empties the list with Posts() and compares
 * what the next steps post. Manager and notification centre are shared between tests, so the
 * fixture starts from the main screen and takes its observers away at the end. The last test does
 * without the fixture, because it has to change the game tables before they are loaded.
 */
#include <set>

#include "data/records/Enumerations.h"
#include "engine/core/Files.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

// A hall with an empty main screen, and everything that the registry posts.
class Menus : public SignedIn {
protected:
    Menus() {
        // Done before the observers are added, so that the record of a test doesn't begin with
        // this change.
        menus.ChangeToMainTabMenu(MainTabMenu::Main);
        NotificationCenter& events = NotificationCenter::DefaultCenter();
        events.AddObserver(this, "OnMainMenuChanged", NotificatonHandlerN([this](NotificationArgs& args) {
                               // The post carries the addresses of group and menu as pointers to
                               // const, and they are read back as just that.
                               posts.push_back(args[0].As<const MainTabMenu*>()->ToString() + "/" +
                                               args[1].As<const MenuType*>()->ToString());
                           }));
        // Capturing the bare pointer is enough, as the keys are literals and outlive the
        // observers.
        for (const char* key : {"CloseTop", "HideUiClosed"})
            events.AddObserver(this, key, NotificationHandler0([this, key] { posts.push_back(key); }));
    }
    ~Menus() override {
        // The centre and the manager outlive this object, while the callbacks point into it or at
        // local variables of a test.
        NotificationCenter::DefaultCenter().RemoveObserver(this);
        menus.OverrideBackAction = nullptr;
    }

    // Reading empties the record, so a comparison covers what was posted since the last call. A
    // bare call throws away the posts of the preparation.
    std::vector<std::string> Posts() { return std::exchange(posts, {}); }
    Ref<Object> Panel(const char* name) { return stage.canvas->ChildByName(name); }
    bool IsShown(const char* name) {
        // A panel that was never made counts the same as one that is hidden.
        const Ref<Object> panel = Panel(name);
        return panel && panel->IsActive();
    }
    float CanvasWeight() {
        // Reads the field by its name through reflection. The instance is first turned into the
        // type that owns the field, because In() is asked for a place within that type. Nothing is
        // checked on the way: the field has to exist and to be a float.
        const Engine::Reflect::Instance canvas =
            Engine::Reflect::Instance::Of(stage.canvas->Get<Engine::Canvas>());
        const Engine::Reflect::Field& weight = *canvas.Type()->FindField("weight");
        return *static_cast<const float*>(weight.In(canvas.As(*weight.owner)));
    }

    // The hall is built before main, which is taken from it, so these members have to keep their
    // order.
    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    Ref<Object> main = hall.main;
    std::vector<std::string> posts;
};

} // namespace

TEST_F(Menus, GoFromTheGarageAlwaysBackToTheMainScreen) {
    menus.ChangeToMainTabMenu(MainTabMenu::Garage);
    EXPECT_EQ(CanvasWeight(), 1);
    EXPECT_TRUE(IsShown("Garage"));
    EXPECT_FALSE(main->IsActive());
    menus.ChangeToTab(MainTabMenu::Garage, MenuType::Crew);
    EXPECT_EQ(CanvasWeight(), 0);
    EXPECT_FALSE(IsShown("Garage"));
    // Crew is a tab in the garage's own group, yet one step leads to the main screen and not to
    // the garage. CloseTop follows the post of the arrival there.
    menus.Back();
    EXPECT_EQ(CanvasWeight(), 1);
    EXPECT_TRUE(main->IsActive());
    EXPECT_THAT(Posts(), ElementsAre("Garage/Garage", "Garage/Crew", "Main/Main", "CloseTop"));
    // On the main screen there is nothing left to go back to, so nothing is posted.
    menus.Back();
    EXPECT_THAT(Posts(), ElementsAre());
}

TEST_F(Menus, KeepTheWayBackThroughGroupsAndTabs) {
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    // A tab of the same group takes the place of the one before it: the mail isn't met again on
    // the way back. A change to another group leaves a step to return to.
    menus.ChangeToTab(MainTabMenu::Info, MenuType::BattleReport);
    menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    menus.ChangeToMainTabMenu(MainTabMenu::Rank);
    Posts();
    menus.Back();
    menus.Back();
    menus.Back();
    EXPECT_THAT(Posts(), ElementsAre("Shop/Shop", "Info/BattleReport", "Main/Main", "CloseTop"));
}

TEST_F(Menus, LeadOnFromATabThatHeHasComeBackToHimself) {
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::Announcement);
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI); // the bar's button
    // All three menus are in one group, so a single Back has to leave it, without a round through
    // the mail and the first announcement.
    menus.ChangeToTab(MainTabMenu::Info, MenuType::Announcement);
    Posts();
    menus.Back();
    EXPECT_THAT(Posts(), ElementsAre("Main/Main", "CloseTop"));
}

TEST_F(Menus, AreRefreshedOnTheWayBackWithWhatTheyHad) {
    // Keeps the first argument of each Refresh. An empty place tells the manager nothing, so what
    // the menu was opened with has to serve.
    struct Probe : MenuBaseController {
        void Refresh(Arguments& args) override { refreshed.push_back(args.at(0).As<int>()); }
        std::optional<Arguments> WayBack() const override { return place; }
        std::vector<int> refreshed;
        std::optional<Arguments> place;
    };
    const Ref<Probe> probe = stage.Show("<object/>")->Add<Probe>();
    menus.StartUp(probe);
    const struct {
        const MainTabMenu& group;
        bool refresh;
        std::vector<int> refreshed;
    } ways[] = {
        {MainTabMenu::Info, true, {7}}, {MainTabMenu::Info, false, {}}, {MainTabMenu::Shop, true, {}}};
    // The probe's menu is opened with 7 and the next one with 8, so the number shows whose
    // arguments come back. The case without refresh also proves that opening alone doesn't call
    // Refresh. The shop's case expects none either, although its panel is shown again.
    for (const auto& way : ways) {
        menus.ChangeMenu(way.group, MenuType::Main, true, false, {Value(7)});
        menus.ChangeToMainTabMenu(MainTabMenu::Rank, {Value(8)});
        menus.Back(way.refresh);
        EXPECT_TRUE(probe->GetObject()->IsActive());
        EXPECT_EQ(std::exchange(probe->refreshed, {}), way.refreshed) << way.group.ToString() << way.refresh;
    }
    // What WayBack returns goes before the arguments of the opening: 9 arrives, not 7.
    probe->place = Arguments{9}; // he has gone on to another page of it
    menus.ChangeMenu(MainTabMenu::Info, MenuType::Main, true, false, {Value(7)});
    menus.ChangeToMainTabMenu(MainTabMenu::Rank);
    menus.Back();
    EXPECT_EQ(probe->refreshed, std::vector{9});
}

TEST_F(Menus, StayWhereTheyAreWithoutThePanel) {
    menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    Posts();
    const Engine::Folders folders = Engine::Folders::Current();
    // A template that was read earlier could still be used, so all are forgotten before the folder
    // is exchanged for one without panels.
    Engine::Template::ForgetAll();
    Engine::Folders::Install({stage.folder / "none", folders.data, folders.scratch});
    menus.ChangeToMainTabMenu(MainTabMenu::Season);
    // Put back before the checks, because the folders are global and the way back may have to read
    // templates again.
    Engine::Folders::Install(folders);
    EXPECT_TRUE(stage.log.Contains("Path: UI/Season/SeasonAward is not vaild"));
    EXPECT_TRUE(IsShown("Shop"));
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Shop);
    // The change that failed has left no step behind: one Back leads from the shop to the main
    // screen.
    menus.Back();
    EXPECT_THAT(Posts(), ElementsAre("Main/Main", "CloseTop"));
}

TEST_F(Menus, LetPanelsTakeTheWayBackOnce) {
    menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    Posts();
    int taken = 0;
    const std::function<void()> again = [&] {
        ++taken;
        menus.OverrideBackAction = [&] { taken += 10; }; // lost: it runs at this way back only
    };
    menus.OverrideBackAction = again;
    menus.RegisExtraBackFunc([&] { taken += 100; });
    // Both run, 1 + 100, and both are used up by it. As they took this way back, the menu stays
    // and nothing is posted.
    menus.Back();
    EXPECT_EQ(taken, 101);
    EXPECT_THAT(Posts(), ElementsAre());
    menus.OverrideBackToMainAction = [&] { ++taken; };
    // The action runs in place of the change, hence no post.
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    EXPECT_THAT(Posts(), ElementsAre());
    menus.Back();
    // 101 and the one from the action. A larger number would mean that the inner action or the
    // extra function had run again.
    EXPECT_EQ(taken, 102);
    EXPECT_THAT(Posts(), ElementsAre("Main/Main", "CloseTop"));

    menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    menus.OverrideBackAction = [&] { taken = 7; };
    // The action set in the shop rests while the mail is open, and runs at the first Back after
    // the shop has returned.
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    menus.Back();
    EXPECT_EQ(taken, 102) << "the mail knows nothing of the shop's way";
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Shop);
    menus.Back();
    EXPECT_EQ(taken, 7);
}

TEST_F(Menus, HaveAPanelEach) {
    // Their controllers open them, over whatever menu there is.
    const std::set<const MenuType*> dialogs{&MenuType::SettingUI, &MenuType::ChatUI,
                                            &MenuType::BattleExpression, &MenuType::ShareUI};
    for (const MenuType* menu : MenuType::AllMenus()) {
        if (menu == &MenuType::Main || menu == &MenuType::WebActivity) continue; // nothing opens the latter
        const Ref<Object> panel = Client::ClientUtil::CreateUIPanel(menu->Path);
        // Has to end the test on failure, as the next check reads through the panel.
        ASSERT_TRUE(panel) << menu->ToString();
        EXPECT_TRUE(panel->Get<MenuBaseController>() || dialogs.contains(menu)) << menu->ToString();
        // Compared by address: the name has to lead back to the very same object, not to an equal
        // one.
        EXPECT_EQ(MenuType::StringToMenu(menu->ToString()), menu);
    }
    EXPECT_EQ(MenuType::AllMenus().size(), 38u);
    // Upper and lower case matter, since the name in the posts is "Main".
    EXPECT_FALSE(MenuType::StringToMenu("main"));
}

TEST_F(Menus, LeaveTheHiddenInterfaceAtAShortTap) {
    menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    menus.ChangeToMainTabMenu(MainTabMenu::Hide);
    Posts();
    stage.Step();
    // Both touches are at the same spot, so that only the time between them differs. At 12 frames
    // for 0.4 s, the second press of 3 frames lasts 0.1 s.
    const auto press = [&](int frames) {
        stage.Send(0, Engine::TouchPhase::Began, {900, 500});
        stage.Step(frames);
        stage.Send(0, Engine::TouchPhase::Ended, {900, 500});
        stage.Step();
    };
    press(12); // 0.4 s
    EXPECT_THAT(Posts(), ElementsAre());
    press(3);
    EXPECT_THAT(Posts(), ElementsAre("Shop/Shop", "HideUiClosed"));
}

TEST(ClosedMenus, AreGuardedByTheServersSwitches) {
    GameTables files;
    // The switch has to be in the table before Load reads it, and the tables before the stage and
    // the manager are used.
    files.Change(
        "UPDATE common_string_options SET value = '[[\"Shop\",\"Off\"]]' WHERE keyname = 'model_switch'");
    files.Load();
    InterfaceStage stage;
    const MainUIMenuManager& menus = MainUIMenuManager::Instance();
    EXPECT_FALSE(menus.CheckUIIsOpen(&MenuType::Shop, true));
    EXPECT_EQ(stage.overlay->ChildByPath("TipsUI/bubble/text")->Get<Engine::Text>()->GetText(),
              "Not open yet");
    // A menu that the switch doesn't name counts as open. No menu at all counts as closed and is
    // logged.
    EXPECT_TRUE(menus.CheckUIIsOpen(&MenuType::SettingUI, true));
    EXPECT_FALSE(menus.CheckUIIsOpen(nullptr, true));
    EXPECT_TRUE(stage.log.Contains("UI类型错误"));
}
