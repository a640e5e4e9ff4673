// What each kind of card tells.

#include "Reveal.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

using Engine::Rectangle;

namespace {

// In the ids used here a tank's part is 500000 plus the tank, so 502101 belongs to 2101, and a
// crew member's file is 5200000 plus the crew member, so 5270101 belongs to 70101.
constexpr std::int32_t kSickle = 2101, kSicklePart = 502101, kAda = 70101, kAdasFile = 5270101;

class RevealCards : public Reveal {
protected:
    // Closes the card of the call before, if one is still open, since a new reward would otherwise
    // wait behind it. It then stops 0.31 seconds in: the card has turned, but its counters still
    // show the amounts from before the gain.
    void Card(std::int32_t item, std::int32_t count = 1) {
        if (Shown() != "back") Tap();
        Open({One(item, count)});
        stage.world.Step(0.31f);
    }
    std::string Bar(const char* bar, const char* part) {
        return Find(bar)->Descendant(part)->Get<Engine::Text>()->GetText();
    }
    // The bar's length, or "ready" for the next level.
    std::string Progress(const char* bar) {
        // The marker is asked for first, so a full bar gives "ready" whatever the width of its
        // fill. Other widths are rounded to whole units, which lets tests compare them as text.
        if (Find(bar)->Descendant("ready")->IsActive()) return "ready";
        return std::to_string(std::lround(Rectangle::Of(*Find(bar)->Descendant("fill"))->Width()));
    }
    // Takes the level to be reached, not the one the tank has: for a tank at level 3 the tests ask
    // for 4.
    std::int32_t PartsFor(std::int32_t level) {
        return tables.GetTank(kSickle)->UpgradedConfig->GetConfig(level)->ItemCount;
    }
};

} // namespace

TEST_F(RevealCards, EveryKindOfItemHasItsCard) {
    SignIn("tanks { tanks { id: 5 prototype_id: 2003 level: 3 } }");
    const std::tuple<std::int32_t, const char*, const char*, const char*> kinds[] = {
        {2101, "tank", "tankName", "Sickle"},
        {60012101, "tank", "tankName", "Dune"},
        {70301, "crew", "crewName", "Cleo"},
        {51200301, "skill", "name", ""},
        {130002, "hall", "hallName", "Rust harbour"},
        {110003, "portrait", "portraitName", "Goggles"},
        {14040000, "expression", "expressionName", "Ha ha!"},
        {502003, "tankPart", "partTitle", "Tank part"},
        {5270301, "crewPart", "fileTitle", "Crew file"},
        {2, "currency", "moneyName", "Diamonds"},
        {120003, "currency", "moneyName", "Oak leaf"},
    };
    // Each round closes the card of the round before, so the order of the rows also checks that no
    // area stays active from an earlier kind.
    for (const auto& [item, area, title, text] : kinds) {
        SCOPED_TRACE(item);
        Card(item);
        EXPECT_EQ(Shown(), area);
        if (*text) EXPECT_EQ(Text(title), text);
    }
}

// Own sets what the player holds after the grant, and the card works back from there. If 5 parts
// were needed, the card would bring 5 / 2 = 2 and the bar would start at 5 - 2 = 3, with a fill of
// 681.2 * 3 / 5, rounded to 409.
TEST_F(RevealCards, PartsFillTheBarUntilTheNextLevelIsThere) {
    SignIn("tanks { tanks { id: 5 prototype_id: 2101 level: 3 } }");
    const std::int32_t need = PartsFor(4);
    Own(kSicklePart, need);
    Card(kSicklePart, need / 2);
    const std::int32_t before = need - need / 2;
    EXPECT_EQ(Bar("partBar", "count"), Engine::Format("{0}/{1}", before, need));
    EXPECT_EQ(Progress("partBar"),
              std::to_string(std::lround(681.2f * static_cast<float>(before) / static_cast<float>(need))));
    stage.Step(150); // the parts fly, then the bar grows
    EXPECT_EQ(Bar("partBar", "count"), Engine::Format("{0}/{0}", need));
    EXPECT_EQ(Progress("partBar"), "ready");

    // Without the 2 new parts there are still need + 3, enough for the level, so the bar must be
    // ready before anything flies.
    Own(kSicklePart, need + 5);
    Card(kSicklePart, 2);
    EXPECT_EQ(Progress("partBar"), "ready") << "at once";

    // At the highest level there is no next one to count towards, so the text is the same before
    // and after the parts arrive.
    SignIn(Engine::Format("tanks {{ tanks {{ id: 5 prototype_id: 2101 level: {0} }} }}",
                          tables.GetTank(kSickle)->MaxLevel));
    Own(kSicklePart, 10);
    Card(kSicklePart, 10);
    EXPECT_EQ(Bar("partBar", "count"), "max");
    stage.Step(150);
    EXPECT_EQ(Bar("partBar", "count"), "max");
}

TEST_F(RevealCards, PartsOfATankToComeAreNotShownAsThoseOfAnother) {
    SignIn("tanks { tanks { id: 5 prototype_id: 2000 level: 3 } }");
    Own(502000, 4);
    Card(502000, 4);
    EXPECT_EQ(Text("partName"), "Mallet");
    // Tank 2101 isn't owned, so its bar counts towards level 2. The Mallet card goes first so that
    // its name and numbers would show up here if they were kept.
    Own(kSicklePart, 4);
    Card(kSicklePart, 4);
    EXPECT_EQ(Text("partName"), "Sickle");
    EXPECT_EQ(Bar("partBar", "count"), Engine::Format("0/{0}", PartsFor(2)));
    stage.Step(150);
    EXPECT_EQ(Bar("partBar", "count"), Engine::Format("4/{0}", PartsFor(2)));
}

TEST_F(RevealCards, FilesFillTheBarOfACrewMember) {
    SignIn("crews { crews { id: 70101 prototype_id: 70101 level: 3 } }");
    const std::int32_t need = tables.GetCrew(kAda)->UpgradedConfig->GetConfig(4)->ItemCount;
    // One file short of the level, so the bar goes from 0 to need - 1 and must not become ready.
    Own(kAdasFile, need - 1);
    Card(kAdasFile, need - 1);
    EXPECT_EQ(Bar("fileBar", "count"), Engine::Format("0/{0}", need));
    EXPECT_EQ(Progress("fileBar"), "0");
    stage.Step(150);
    EXPECT_EQ(Bar("fileBar", "count"), Engine::Format("{0}/{1}", need - 1, need));

    // A crew member that the player doesn't own is shown at level 1.
    Own(5270301, 6);
    // 6 files are held and 4 of them are new, which leaves 2 before the gain. Level 2 takes 2, so
    // the joined text is "Cleo", "1" and "2/2", and the bar is ready from the start.
    Card(5270301, 4);
    EXPECT_EQ(Text("fileName") + Text("fileLevel") + Bar("fileBar", "count"), "Cleo12/2");
    EXPECT_EQ(Progress("fileBar"), "ready");
}

TEST_F(RevealCards, ANewCrewMembersEffectsStayAwayFromTheNextCard) {
    Open({One(kAda), One(3)});
    stage.world.Step(0.31f);
    Tap();
    // Gives an effect that starts late the time to turn up on the currency card.
    stage.Step(30);
    EXPECT_EQ(Shown(), "currency");
    EXPECT_FALSE(Find("Burst"));
    Tap();
    // Shows the same crew member again and lets her effect appear. Without this, the check above
    // would also pass if there were no effect at all.
    Card(kAda);
    stage.Step(20);
    EXPECT_TRUE(Shows("Burst"));
}

TEST_F(RevealCards, SomebodySpeaksOnlyAboutWhatIsShown) {
    Card(2101);
    EXPECT_TRUE(Shows("prompt"));
    EXPECT_NE(Text("promptText"), "");
    // The tank without a prompt comes second, so that a prompt left over from the first would be
    // noticed.
    Card(2000);
    EXPECT_FALSE(Shows("prompt"));
}
