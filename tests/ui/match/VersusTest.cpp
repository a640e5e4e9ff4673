/*
 * Checks the board that sets the players of a battle against each other: who stands at which
 * place, what a card tells, and how bars and marks move. Open builds a new board and fills it with
 * entries; Cards and CardOf then read back who stands where. That works because Entry gives each
 * player a tank level equal to the id, so the level on a card names its player. The signed-in
 * player has the id 5, and his alliance is the own side.
 */
#include <map>

#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "engine/draw/TextLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "fixtures/PlayersTanks.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "ui/match/versus/VSUIController.h"

using namespace Client::UI::VS;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using Side = VSUIPresenter::Side;

namespace {

class Versus : public SignedIn {
protected:
    Versus() { SignIn("", 5); }
    ~Versus() override {
        // Runs before the fixture's members and its base are torn down, so the board is gone while
        // the stage still stands.
        if (board) board->GetObject()->DestroyNow();
    }

    // Puts the player into this battle and opens its board.
    void Open(std::int32_t battle, const std::vector<BattleData>& players, std::int64_t mvp = 0,
              bool isLoading = true, std::int32_t mode = 0) {
        // An earlier board goes first and at once, which lets a test open several in a row.
        if (board) board->GetObject()->DestroyNow();
        Player().BattleId = battle;
        board = VSUIController::CreateVSUI(stage.canvas);
        // Mode 0 stands for the battle's own mode. Another number overrides it, as the storm cases
        // do with 3 and 4 on the same battle.
        board->SetData(mode != 0 ? mode : tables.GetBattle(battle)->ModeId(), players, mvp, isLoading);
        stage.Step();
    }
    static BattleData Entry(std::int64_t id, std::int64_t alliance) {
        // The numbers follow from the id, so that player 6 has level 6 and 600 cups. The remainder
        // below keeps the index within the list of tanks when an id is larger than the list.
        const std::vector<std::int32_t> tanks = PlayersTankIds();
        return {.playerId = id,
                .allience = alliance,
                .playerName = Engine::Format("Player {0}", id),
                .tankId = tanks[static_cast<std::size_t>(id) % tanks.size()],
                .tankLv = static_cast<std::int32_t>(id),
                .tankCups = static_cast<std::int32_t>(id * 100),
                .starNum = 12};
    }
    static std::vector<BattleData> Entries(const std::vector<std::pair<int, int>>& idsAndAlliances) {
        std::vector<BattleData> players;
        for (const auto& [id, alliance] : idsAndAlliances)
            players.push_back(Entry(id, alliance));
        return players;
    }
    // Who stands where, by place.
    std::map<int, int> Cards(Side side) {
        // Maps the place to the player's id, read from the level on the card. Places that the side
        // does not have or that are empty are left out, so comparing the maps also checks where
        // nobody stands.
        std::map<int, int> cards;
        for (int i = 0; i < 10; ++i)
            if (const Ref<Object> place = board->Presenter().Place(side, i); place && place->ChildCount() > 0)
                cards[i] = std::stoi(TextOf(place, "level"));
        return cards;
    }
    // Hides the base's function of the same name, hence the qualified call.
    static std::string TextOf(const Ref<Object>& card, const char* name) {
        return SignedIn::TextOf(card->ActiveDescendant(name));
    }
    // Gives the place that holds the card, not the card itself, or null if the player stands
    // nowhere.
    Ref<Object> CardOf(int id) {
        for (const Side side : {Side::Left, Side::Right, Side::Survival})
            for (const auto& [place, player] : Cards(side))
                if (player == id) return board->Presenter().Place(side, place);
        return nullptr;
    }
    // Leaves the screen at 1560 by 720, the second of the two sizes.
    void Picture(const std::string& name) {
        for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1560, 720)}) {
            stage.world.Part<Engine::Screen>().SetSize(width, height);
            stage.Step();
            stage.world.Part<Engine::Screen>().SavePicture(
                PanelPicture(Engine::Format("Match-{0}-{1}", name, width)));
        }
    }

    Ref<VSUIController> board;
};

using Places = std::map<int, int>;

} // namespace

TEST_F(Versus, SidesStandOppositeEachOther) {
    struct Case {
        std::vector<std::pair<int, int>> players;
        Places left, right;
    };
    // The side of player 5 stands on the left with him in front, even if he comes later in the
    // list, and the others keep their order. One player alone takes place 5, two take 3 and 4, and
    // three begin at 0. Of the seven opponents in the last case six find a place and 17 does not.
    const Case cases[]{{{{1, 2}, {2, 1}, {3, 2}, {5, 1}, {4, 2}, {6, 1}},
                        {{0, 5}, {1, 2}, {2, 6}},
                        {{0, 1}, {1, 3}, {2, 4}}},
                       {{{5, 1}, {1, 2}}, {{5, 5}}, {{5, 1}}},
                       {{{1, 1}, {5, 1}, {2, 2}, {3, 2}}, {{3, 5}, {4, 1}}, {{3, 2}, {4, 3}}},
                       // A side that the board has no room for is cut.
                       {{{5, 1}, {11, 2}, {12, 2}, {13, 2}, {14, 2}, {15, 2}, {16, 2}, {17, 2}},
                        {{5, 5}},
                        {{0, 11}, {1, 12}, {2, 13}, {3, 14}, {4, 15}, {5, 16}}}};
    for (const Case& c : cases) {
        Open(201, Entries(c.players));
        EXPECT_EQ(Cards(Side::Left), c.left);
        EXPECT_EQ(Cards(Side::Right), c.right);
    }
}

TEST_F(Versus, PairsOfTheStormStandTogether) {
    struct Case {
        std::int32_t mode;
        std::vector<std::pair<int, int>> players;
        Places places;
    };
    // Partners stand five places apart, and the pair of player 5 gets the middle, 2 and 7. The
    // other pairs follow the list: in the first case 1 and 8 take 0 and 5, then 2 and 4 take 1 and
    // 6. Those left over fill free places: ten singles fill 0 to 4 and then 5 to 9, and the third
    // of one side, player 3, goes to 6.
    const Case cases[]{{4,
                        {{1, 5}, {2, 1}, {3, 2}, {4, 1}, {5, 3}, {6, 2}, {7, 4}, {8, 5}, {9, 3}, {10, 4}},
                        {{0, 1}, {1, 2}, {2, 5}, {3, 3}, {4, 7}, {5, 8}, {6, 4}, {7, 9}, {8, 6}, {9, 10}}},
                       // Four pairs, everybody alone, two alone, three of one side.
                       {4,
                        {{1, 1}, {2, 1}, {3, 2}, {4, 2}, {5, 3}, {6, 3}, {7, 4}, {8, 4}},
                        {{0, 1}, {1, 3}, {2, 5}, {3, 7}, {5, 2}, {6, 4}, {7, 6}, {8, 8}}},
                       {4,
                        {{1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}, {7, 7}, {8, 8}, {9, 9}, {10, 10}},
                        {{0, 1}, {1, 2}, {2, 5}, {3, 3}, {4, 4}, {5, 6}, {6, 7}, {7, 8}, {8, 9}, {9, 10}}},
                       {4, {{1, 1}, {5, 5}}, {{0, 1}, {2, 5}}},
                       {4, {{1, 1}, {2, 1}, {3, 1}, {5, 5}}, {{0, 1}, {2, 5}, {5, 2}, {6, 3}}},
                       {3, {{5, 5}, {1, 1}, {2, 2}, {3, 3}}, {{0, 1}, {1, 2}, {2, 5}, {3, 3}}}};
    for (const Case& c : cases) {
        Open(401, Entries(c.players), 0, true, c.mode);
        EXPECT_EQ(Cards(Side::Survival), c.places);
    }
    Open(401, Entries(cases[0].players));
    Picture("Versus-storm");
}

TEST_F(Versus, CardsTellWhoSomebodyIs) {
    Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>("id: 8 members { id: 2 } members { id: 5 }"));
    std::vector<BattleData> players =
        Entries({{5, 1}, {2, 1}, {1, 1}, {3, 1}, {4, 1}, {6, 2}, {7, 2}, {8, 2}, {9, 2}, {10, 2}});
    // Index and id differ here: 0 is player 5, 1 is player 2, 5 is player 6 and 6 is player 7. In
    // the own team role 1 makes a leader and 2 a member; a team of the other side is told by its
    // index.
    players[0].teamRole = 2;
    players[1].teamRole = 1;
    players[5].teamRole = 1;
    players[5].teamIndex = 3;
    players[6].playerName = "<color=#ff0000>Boo</color>"; // shown as written
    players[3].playerName = "A player with a long name";
    players[4].tankCups = 4321;
    Open(201, players, 8, false);
    // Joins the name of the sprite and the number, as in other3. A card without a mark gives an
    // empty string, which player 1 is checked for.
    const auto sign = [&](int id) {
        const Ref<Object> mark = CardOf(id)->ActiveDescendant("team");
        return mark ? mark->Get<Engine::Image>()->GetSprite()->name + TextOf(mark, "teamNumber") : "";
    };
    EXPECT_EQ(sign(2), "leader");
    EXPECT_EQ(sign(5), "member");
    EXPECT_EQ(sign(6), "other3");
    EXPECT_EQ(sign(1), "");
    // The own name, a team mate's and an opponent's each get a colour, as a tag around the name.
    EXPECT_EQ(TextOf(CardOf(5), "player"), "<color=#fee850>Player 5</color>");
    EXPECT_EQ(TextOf(CardOf(2), "player"), "<color=#45f8ff>Player 2</color>");
    // The written tag has to be escaped before the colour goes around it, or it would act as a tag
    // itself and not be shown.
    EXPECT_EQ(TextOf(CardOf(7), "player"),
              "<color=#ff7a64>" + Engine::TextLayout::Escaped("<color=#ff0000>Boo</color>") + "</color>");
    EXPECT_EQ(TextOf(CardOf(6), "cups"), "600");
    Picture("Versus-hunt-after");
}

TEST_F(Versus, StarsCountWhatTheModeIsAbout) {
    struct Case {
        std::int32_t battle;
        std::string stars; // empty: not shown
    };
    // The entries carry 12 stars in each case; the battle decides whether and how they show.
    // Player 1 is named as the best, so the mark belongs on his card and not on that of 5.
    for (const Case& c : {Case{101, ""}, Case{201, "12"}, Case{601, "12"}, Case{701, "12''"}}) {
        Open(c.battle, Entries({{5, 1}, {1, 2}}), 1, false);
        const Ref<Object> stars = CardOf(1)->ActiveDescendant("stars");
        EXPECT_EQ(stars ? TextOf(CardOf(1), "stars") : "", c.stars) << c.battle;
        EXPECT_TRUE(CardOf(1)->ActiveDescendant("mvp")) << c.battle;
        EXPECT_FALSE(CardOf(5)->ActiveDescendant("mvp")) << c.battle;
        EXPECT_FALSE(CardOf(5)->ActiveDescendant("progress")) << c.battle;
    }
}

TEST_F(Versus, BarsGoAsFarAsTheyMayUntilAPlayerIsReady) {
    Open(201, Entries({{5, 1}, {1, 2}}));
    const auto bar = [&](int id) {
        return CardOf(id)->ActiveDescendant("fill")->Get<Engine::Image>()->Fill();
    };
    // The bars grow with the frames. Being ready sets a bar to 1 at once, and the 60 frames after
    // that must not pull it back, while that of player 5, who is not ready, has stopped at 0.8.
    EXPECT_EQ(bar(1), 0);
    stage.Step(30);
    EXPECT_GT(bar(1), 0);
    CardOf(1)->GetInChildren<VSIconController>()->SetTankReady(true);
    EXPECT_EQ(bar(1), 1);
    stage.Step(60);
    EXPECT_EQ(bar(1), 1);
    EXPECT_FLOAT_EQ(bar(5), 0.8f);
}

TEST_F(Versus, MvpMarkFliesToTheCardThatIsShown) {
    for (const int mvp : {5, 1}) {
        Open(201, Entries({{5, 1}, {1, 2}}), 0, false);
        board->SetIconMvpAnim(mvp);
        // An id that is not on the board must not disturb the mark that is already on its way.
        board->SetIconMvpAnim(77); // nobody
        EXPECT_FALSE(CardOf(mvp)->ActiveDescendant("mvp"));
        stage.Step(10);
        EXPECT_TRUE(CardOf(mvp)->ActiveDescendant("mvp")) << mvp;
    }
    // "Continue" may take the board away while the mark is on its way.
    board->SetIconMvpAnim(5);
    // Nothing is compared after this: the frames only have to pass while the mark's target is
    // gone.
    board->GetObject()->Destroy();
    stage.Step(10);
}

TEST_F(Versus, BossStandsAgainstTheTeam) {
    // The board learns the boss from the player's slot with this team battle, so the record has to
    // be there before Open.
    SignIn("extra_data { mode_slots { slots { mode_slot_id: 4 team_battle_id: 602 } } }", 5);
    Open(602, Entries({{5, 1}, {1, 1}, {2, 1}, {3, 1}}));
    const Ref<Object> boss = board->GetObject()->ActiveDescendant("boss");
    EXPECT_EQ(TextOf(boss, "name"), tables.GetLocalization(tables.GetTank(2801)->GetI18NName(1)));
    EXPECT_FALSE(TextOf(boss, "difficulty").empty());
    Picture("Versus-boss");
    // Without a slot for such battles nobody knows the boss.
    SignIn("", 5);
    // The second sign-in has replaced the records, so battle 602 has no slot now and no tank may
    // be shown for it.
    Open(602, Entries({{5, 1}}));
    EXPECT_FALSE(board->GetObject()->ActiveDescendant("TankIcon"));
}
