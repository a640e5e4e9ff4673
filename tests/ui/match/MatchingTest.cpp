/*
 * Checks the screen on which a player or his team waits for a battle: its clock, cards and tank
 * models, the question before leaving, and the events that end it. The fixture signs a player in,
 * enters an empty hall and sets up the main camera and the three stands for the models. Open then
 * chooses a battle and shows the screen, and JoinTeam puts the player into a team beforehand. The
 * menus, the player's data and the notification centre are shared, so most checks ask whether the
 * menus are back at the hall or a question is open.
 */
#include "battle/cameras/GameBaseCamera.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "program/GameManager.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "session/service/callbacks/TeamCallback.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/match/MatchPictures.h"
#include "ui/match/matching/TeamTankModel.h"

using namespace Client::UI;
using Client::UI::Match::TeamTankModel;
using Engine::Camera;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The queue in a hall without stage.
class Matching : public SignedIn {
protected:
    Matching() {
        SignIn("player_data { equiped_tank { tank_id: 2000 } } tanks { tanks { id: 123456789012 "
               "prototype_id: 2000 level: 4 cups: 75 } }");
        Own(41, 3); // no beginner: the way back is open
        EnterHall();
        camera = stage.world.Create("Camera")->Add<Camera>();
        camera->GetObject()->SetTag("MainCamera");
        camera->GetObject()->Add<Client::CustomCamera::GameBaseCamera>();
        stands = Engine::Instantiate(Engine::Template::Load("UI/Match/TeamStands"));
    }
    // Some tests end while the question is still open, and it must not reach the next one.
    ~Matching() override { ConfirmPanelController::CloseConfirmPanel(); }

    void Open(std::int32_t battle) {
        Player().BattleId = battle;
        menus.ChangeToMainTabMenu(MainTabMenu::MatchUI);
        // The models arrive some steps after the screen opens, so Tanks would count too few
        // without these.
        stage.Step(3);
    }
    // Adds the manager that leads from scene to scene.
    void StartGame() {
        stage.world.Create("Managers")->Add<Client::GameManager>();
        stage.world.GetScenes().SetSource([this](Engine::World&, const std::string& name) {
            scenes.push_back(name);
            return [] {};
        });
    }
    void JoinTeam(const std::vector<int>& members) {
        std::string text = "id: 8 model_slot_id: 1 battle_id: 602";
        // The others have as many cups as their id, so Cards tells who is where. The player's own
        // card shows the 75 of the tank he signed in with, not 1001.
        for (const int id : members)
            text += Engine::Format(
                " members {{ id: {0} name: 'P{0}' is_ready: true tank {{ tank_id: {1} level: 2 "
                "cups: {0} }} }}",
                id, id == 1001 ? 2000 : 2502);
        Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>(text));
    }
    Ref<Object> Panel() const { return stage.canvas->ChildByName("MatchUI"); }
    // Lookups of the fixture's base class go to the queue's panel through this.
    Ref<Object> Find(std::string_view part) const override { return PartOf(Panel(), part); }
    std::string Clock() { return Text("minutes") + " " + Text("seconds"); }
    // The cups on each card; a dash for a free place.
    std::string Cards() {
        // Hidden places are left out altogether. A team of two gives "2 75 - ": a mate, the
        // player, a free place.
        std::string names;
        for (const Ref<Object>& place : Panel()->Descendant("members")->Children())
            if (const Ref<Object> name = place->IsActive() ? place->ActiveDescendant("tank") : nullptr)
                names += place->ActiveDescendant("cups")->Get<Engine::Text>()->GetText() + " ";
            else if (place->IsActive())
                names += "- ";
        return names;
    }
    // How many models each stand carries.
    std::string Tanks() {
        // One digit for each stand from left to right: "110" means that the right one is empty.
        std::string counts;
        for (const char* const stand : {"left", "middle", "right"})
            counts += std::to_string(stands->ChildByName(stand)->ChildCount());
        return counts;
    }
    bool IsAsking() { return stage.overlay->ActiveDescendant("ConfirmPanel") != nullptr; }
    void Answer(const char* button) {
        stage.Tap(stage.overlay->ActiveDescendant(button));
        stage.Step();
    }
    void Picture(const std::string& name) { SaveMatchPictures(stage, name); }
    bool IsInHall() { return &menus.CurrentMenu() == &MenuType::Main; }

    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    Ref<Camera> camera;
    Ref<Object> stands;
    std::vector<std::string> scenes; // since the game was started
};

} // namespace

TEST_F(Matching, CountsTheTimeThatThePlayerWaits) {
    Open(201);
    EXPECT_EQ(Clock(), "00 00");
    // A second has 30 steps. With the 3 steps of Open this is 59.1 seconds, safely between two
    // changes of the clock.
    stage.Step(59 * 30);
    EXPECT_EQ(Clock(), "00 59");
    stage.Step(30);
    EXPECT_EQ(Clock(), "01 00");
    EXPECT_EQ(Cards(), "75 ");
    EXPECT_EQ(Tanks(), "010");
    EXPECT_NEAR(stands->ChildByName("middle")->LocalEuler().y, 45, 0.01);
    // The hall's camera draws no layer of its own while the screen is open, and carries one other
    // camera in its stack.
    EXPECT_EQ(camera->layerMask, 0u);
    EXPECT_EQ(camera->stack.size(), 1u);
    EXPECT_TRUE(stage.world.Part<Engine::Sounds>().IsPlaying("UI_Matching"));
    Picture("Matching-alone");

    stage.Drag(Panel()->ActiveDescendant("MatchTeamIcon"), {200, 0});
    EXPECT_LT(stands->ChildByName("middle")->LocalEuler().y, 45);

    // Opened once more, the clock begins anew.
    menus.ChangeToMainTabMenu(MainTabMenu::MatchUI);
    stage.Step();
    EXPECT_EQ(Clock(), "00 00");
}

TEST_F(Matching, GoesOnCountingWhileHeReadsHisMail) {
    Open(201);
    // Each round adds 70 seconds on the screen and 5 behind the mail: 75 make 01 15, and 150 make
    // 02 30. Opening the queue from behind the mail goes on counting, whereas opening it while it
    // is in front begins anew.
    for (const auto& [leadsBack, shown] : {std::pair(true, "01 15"), {false, "02 30"}}) {
        clock.Advance(70'000);
        menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
        stage.Step();
        clock.Advance(5000);
        leadsBack ? menus.Back() : menus.ChangeToMainTabMenu(MainTabMenu::MatchUI); // as "home" does
        stage.Step();
        EXPECT_EQ(Clock(), shown);
    }
    // Without this the way to the hall would ask first and the queue would stay open.
    menus.OverrideBackToMainAction = nullptr;
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    Open(201);
    EXPECT_EQ(Clock(), "00 00") << "another time";
}

TEST_F(Matching, TeamStandsAroundThePlayer) {
    struct Case {
        std::vector<int> members;
        const char *cards, *tanks;
    };
    for (const Case& c : {Case{{1001, 2}, "2 75 - ", "110"}, Case{{2, 3, 1001}, "2 75 3 ", "111"},
                          // A fourth has a card, but no stand.
                          Case{{1001, 2, 3, 4}, "2 75 3 4 ", "111"}}) {
        JoinTeam(c.members);
        // Because the team is queued, its battle 602 replaces the 201 that Open sets.
        Player().TeamData->isQueued = true;
        Open(201);
        EXPECT_EQ(Player().BattleId, 602); // the team's
        EXPECT_EQ(Cards(), c.cards);
        EXPECT_EQ(Tanks(), c.tanks);
        EXPECT_FALSE(Player().TeamData->IsReady());
        // Only the team of two has a free place. Dragging there must not turn the mate's model on
        // the left stand.
        if (c.members.size() != 2) continue;
        Picture("Matching-team");
        const auto turned = [&] { return stands->ChildByName("left")->LocalEuler().y; };
        const float before = turned();
        stage.Drag(Panel()->Descendant("members")->Children().back(), {200, 0}); // the free place
        EXPECT_EQ(turned(), before);
    }
}

TEST_F(Matching, ATeamWithNewerTanksCanBeLeft) {
    JoinTeam({2, 3, 1001});
    // The first member's level is far above what the screen would expect, the second's tank is
    // unknown. The first still gets a model, the second just a card, and the way back has to work
    // all the same.
    Player().TeamData->teamMembers()[0]->mutable_tank()->set_level(99);
    Player().TeamData->teamMembers()[1]->mutable_tank()->set_tank_id(4711);
    Open(201);
    EXPECT_EQ(Cards(), "2 75 3 ");
    EXPECT_EQ(Tanks(), "110") << "nobody knows the third";
    menus.Back();
    stage.Step();
    EXPECT_TRUE(IsAsking());
}

TEST_F(Matching, LeavingAsksFirst) {
    // Collects the requests that would go to the service, so that leaving can be checked by what
    // was sent.
    Requests requests;
    for (const bool inTeam : {false, true}) {
        if (inTeam) JoinTeam({1001, 2});
        Open(201);
        menus.Back();
        stage.Step();
        ASSERT_TRUE(IsAsking());
        Answer("close");
        EXPECT_FALSE(IsAsking());
        menus.ChangeToMainTabMenu(MainTabMenu::Main); // "home" asks again
        stage.Step();
        ASSERT_TRUE(IsAsking());
        EXPECT_FALSE(IsInHall());
        Answer("action");
        EXPECT_TRUE(IsInHall());
        // A player alone and a member of a team leave by different requests. Others may be sent
        // too, hence Contains.
        EXPECT_THAT(requests.Take(), testing::Contains(inTeam ? "Team.Dequeue" : "Game.Dequeue"));

        stage.Step(2);
        // What the screen took over has to be given back: stands, camera, sound and the menus' way
        // back. An override left behind would still catch the next step back in the hall.
        EXPECT_EQ(Tanks(), "000");
        EXPECT_NE(camera->layerMask, 0u);
        EXPECT_FALSE(stands->ActiveDescendant("rig"));
        EXPECT_FALSE(stage.world.Part<Engine::Sounds>().IsPlaying("UI_Matching"));
        EXPECT_FALSE(menus.OverrideBackAction);
        const std::string stopped = Clock();
        // Two more seconds, in which a clock that still ran would show another time.
        stage.Step(60);
        EXPECT_EQ(Clock(), stopped);
    }
}

TEST_F(Matching, EndsWhenTheQueueRefusesThePlayer) {
    Open(201);
    menus.Back();
    stage.Step();
    ASSERT_TRUE(IsAsking());
    // Comes while the question is open, which then has nothing left to ask and must close with the
    // screen.
    NotificationCenter::DefaultCenter().PostNotification("QueueRefused");
    EXPECT_TRUE(IsInHall());
    EXPECT_FALSE(IsAsking()) << "whether to leave";
    JoinTeam({1001, 2}); // the team's queue isn't his own
    Player().TeamData->isQueued = true;
    Open(201);
    NotificationCenter::DefaultCenter().PostNotification("QueueRefused");
    EXPECT_FALSE(IsInHall());
}

TEST_F(Matching, EndsWithoutAConnectionToAskForIt) {
    Open(201);
    // No Requests object stands in for the service here, so the request fails at once and the open
    // screen has to close.
    ServiceUtil::Queue(1, 201);
    EXPECT_TRUE(IsInHall());
}

// The player reads his mail while he waits. If the queue's screen stayed behind it, he would wait for ever.
TEST_F(Matching, EndsBehindHisMailWhenNoBattleCanBeMade) {
    Open(201);
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    // The value is the player's own id. The mail is in front, so the queue has to end although it
    // isn't the current menu.
    Assets::Scripts::Service::Callbacks::TeamCallback().NotifyDequeue(FromText<Pb::PbInt64>("value: 1001"));
    EXPECT_TRUE(IsInHall());
}

// The service takes him out of the queue.
TEST_F(Matching, EndsWhenATeamTakesThePlayerInOrLosesHim) {
    Open(201);
    JoinTeam({2, 1001});
    EXPECT_TRUE(IsInHall());
    // From here the team itself is queued, so news of the same team must not end the wait, but its
    // end must.
    Player().TeamData->isQueued = true;
    Open(201);
    JoinTeam({2, 1001}); // the team was asked for again
    EXPECT_FALSE(IsInHall());
    Player().TeamData->TeamDismissed();
    EXPECT_TRUE(IsInHall());
}

TEST_F(Matching, ModelsThatComeTooLateGo) {
    Open(201);
    menus.ChangeToMainTabMenu(MainTabMenu::MatchUI); // the last model hasn't come yet
    // Clears the stands while a model is still on its way. When it arrives it must neither take a
    // stand nor stay behind as a root, which is why the roots are counted before and after.
    TeamTankModel::Instance->DestroyAllTankPlane();
    const std::size_t roots = stage.world.Roots().size();
    stage.Step(5);
    EXPECT_EQ(Tanks(), "000");
    EXPECT_EQ(stage.world.Roots().size(), roots);
}

// After a battle, "again" opens the queue, and with it the hall's top bar, although the hall's scene isn't
// there.
TEST_F(Matching, HomeLeadsIntoTheHallFromAfterABattleToo) {
    StartGame();
    // Forgets the hall, as if the queue had been opened straight after a battle.
    menus.Clear();
    Open(201);
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    stage.Step(2);
    EXPECT_THAT(scenes, ElementsAre("InterimScene"));
    // The hall's scene has arrived and brings its main menu. The queue must not lie behind it, or
    // a step back would open it again.
    menus.StartUp(hall.main->Get<MenuBaseController>());
    EXPECT_FALSE(menus.IsActiveOrBehind(MenuType::MatchUI));
}

TEST_F(Matching, GoesIntoTheBattleAndNowhereElse) {
    StartGame();
    Open(201);
    menus.Back();
    stage.Step();
    ASSERT_TRUE(IsAsking());
    // The battle is found while the player is being asked whether to leave. The question has to
    // go, since there is no way back any more.
    NotificationCenter::DefaultCenter().PostNotification("MatchSuccess");
    stage.Step(10);
    EXPECT_TRUE(Panel()->ActiveDescendant("success"));
    EXPECT_FALSE(Panel()->ActiveDescendant("waiting"));
    Picture("Matching-found");
    for (int i = 0; i < 3; ++i) {
        menus.Back();
        stage.Step();
        EXPECT_FALSE(IsAsking());
        EXPECT_FALSE(IsInHall());
    }
    // The found battle is shown for a while first: after 13 steps no scene has been asked for,
    // after 60 more the loading has begun.
    EXPECT_THAT(scenes, IsEmpty());
    stage.Step(60);
    EXPECT_THAT(scenes, ElementsAre("BattleLoadingScene"));
}

TEST_F(Matching, QueueSpeaksAsThePeersDo) {
    Requests requests;
    ServiceUtil::Queue(2, 301);
    const std::string request = "model_slot_id: 2 battle_id: 301 player_tank_id: 123456789012";
    EXPECT_THAT(requests.Take(), ElementsAre("Game.Queue " + request));
    // Compares the bytes as well, because a changed field number would leave the text the same but
    // no longer be understood by the peers.
    EXPECT_EQ(BytesOf<Pb::QueueRequest>(request), "\x08\x02\x10\xad\x02\x18\x94\xb4\xe4\xf4\xcb\x03");
}

TEST_F(Matching, BeginnersStayInTheQueue) {
    int closed = 0;
    NotificationCenter::DefaultCenter().AddObserver(this, "CloseTop",
                                                    NotificationHandler0([&] { ++closed; }));
    Open(201);
    EXPECT_EQ(closed, 0);
    // With 3 of item 41, as the fixture gives, the top is left alone; with 2 the player counts as
    // a beginner and it is closed.
    Own(41, 2);
    Open(201);
    EXPECT_EQ(closed, 1);
    // The handler holds a reference to the local counter and must not outlive it.
    NotificationCenter::DefaultCenter().RemoveObserver(this);
}

TEST_F(Matching, WorksWithoutStands) {
    // Takes the models' keeper away with the stands. Opening, dragging and leaving have to do
    // without it, and a backdrop fills the screen instead.
    stands->DestroyNow();
    EXPECT_FALSE(TeamTankModel::Instance);
    Open(201);
    EXPECT_TRUE(Panel()->ActiveDescendant("backdrop"));
    stage.Drag(Panel()->ActiveDescendant("MatchTeamIcon"), {200, 0});
    menus.OverrideBackToMainAction = nullptr;
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    stage.Step();
    EXPECT_TRUE(IsInHall());
}
