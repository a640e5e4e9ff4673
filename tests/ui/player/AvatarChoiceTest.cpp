/*
 * Checks the screen where a player chooses his avatar: how it orders, counts and locks the
 * avatars, and when a choice reaches the service. Open signs a player in and shows the screen, and
 * the helpers read it afresh from the canvas at each call. Requests collects what was sent, while
 * the test itself posts the answer as a notification.
 */
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int kRecruit = 110001, kCap = 110002;

class AvatarChoice : public SignedIn {
protected:
    // Opens the choice for a player who once had so many cups, and has lost them since.
    void Open(int cups, int avatar = kRecruit) {
        SignIn(Engine::Format("player_data {{ info {{ avatar: {1} }} most_cups: {0} }}", cups, avatar));
        menus.ChangeToMainTabMenu(MainTabMenu::AvatarUI);
        stage.Step(2);
    }
    Ref<Object> Screen() { return stage.canvas->ChildByName("AvatarUI"); }
    bool Shows(const char* part) { return bool(Screen()->ActiveDescendant(part)); }
    // The cells in their order.
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        // The first active picture leads up to its cell and from there to the list, so at least
        // one avatar has to be shown. Inactive cells in the list don't count.
        for (const Ref<Object>& cell : Screen()->ActiveDescendant("picture")->Parent()->Parent()->Children())
            if (cell->IsActive()) cells.push_back(cell);
        return cells;
    }
    int Locked() {
        return static_cast<int>(std::ranges::count_if(Cells(), [](const Ref<Object>& cell) {
            return static_cast<bool>(cell->ActiveDescendant("locked"));
        }));
    }
    std::string Counts() { // of each type
        std::string counts;
        for (const Ref<Object>& button : Screen()->Descendant("types")->Children())
            if (button->IsActive())
                counts += TextOf(button, "TypeName") + " " + TextOf(button, "TypeNum") + ", ";
        return counts;
    }

    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
};

} // namespace

TEST_F(AvatarChoice, ListsWhatMayBeUsedFirst) {
    // The third basic avatar opens at 180 cups. At 179 two are open, so 8 - 2 = 6 cells are
    // locked, and they come after the open ones.
    Open(179);
    EXPECT_EQ(Counts(), "All 2/8, Basic 2/3, Special 0/3, Achievements 0/2, ");
    EXPECT_EQ(Cells().size(), 8u);
    EXPECT_EQ(Locked(), 6);
    EXPECT_FALSE(Cells()[1]->ActiveDescendant("locked"));
    EXPECT_TRUE(Cells()[2]->ActiveDescendant("locked"));

    Open(180);
    EXPECT_EQ(Counts(), "All 3/8, Basic 3/3, Special 0/3, Achievements 0/2, ");
    Own(110008, 1); // a gift
    // Leaves and opens again, so that the screen counts with the gift: 3 + 1 are open, one of them
    // an achievement.
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    menus.ChangeToMainTabMenu(MainTabMenu::AvatarUI);
    EXPECT_EQ(Counts(), "All 4/8, Basic 3/3, Special 0/3, Achievements 1/2, ");

    stage.Tap(Screen()->Descendant("types")->Child(2));
    EXPECT_EQ(Cells().size(), 3u);
}

TEST_F(AvatarChoice, UsesOnlyWhatIsUnlockedAndNew) {
    Open(0);
    Requests requests;
    EXPECT_EQ(TextOf(Screen(), "name"), "Recruit");
    EXPECT_EQ(TextOf(Screen()->Descendant("use"), "label"), "In use");
    stage.Tap(Screen()->Descendant("use"));
    EXPECT_THAT(requests.Take(), IsEmpty());

    stage.Tap(Cells()[2]);
    EXPECT_TRUE(Shows("get"));
    EXPECT_FALSE(Shows("use"));
    EXPECT_FALSE(Cells()[0]->ActiveDescendant("chosen"));

    stage.Tap(Cells()[1]);
    EXPECT_EQ(TextOf(Screen()->Descendant("use"), "label"), "Use");
    stage.Tap(Screen()->Descendant("use"));
    EXPECT_THAT(requests.Take(), ElementsAre("Player.ChangeAvatar avatar_id: 110002"));
    // The notification names no avatar. The one that was asked for has to be taken over, not the
    // one chosen since.
    stage.Tap(Cells()[0]); // before the answer
    NotificationCenter::DefaultCenter().PostNotification("ChangeAvatarSuccess");
    EXPECT_EQ(Player().Info()->avatar(), kCap);
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Main);
}

TEST_F(AvatarChoice, BearsAnAvatarThatTheTablesLack) {
    Open(0, 119999);
    EXPECT_EQ(Cells().size(), 8u);
    // The avatar in use has no cell of its own here, and the button has to bear a tap even so.
    stage.Tap(Screen()->Descendant("use"));
    stage.Tap(Cells()[1]);
    EXPECT_EQ(TextOf(Screen()->Descendant("use"), "label"), "Use");
}
