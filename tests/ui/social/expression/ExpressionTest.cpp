/*
 * Checks how a player chooses the battle expressions of a tank, and how the button in battle sends
 * one. The window works on a choice of its own and sends it once when it closes or another page
 * comes, provided that it differs from what the tank had. The tank itself keeps the old list until
 * the server answers. The second fixture presses a single button and looks at the packets, their
 * bytes and the pause between them.
 */
#include "data/inventory/TankEntity.h"
#include "engine/ui/Text.h"
#include "fixtures/PanelPictures.h"
#include "fixtures/SentPackets.h"
#include "proto/battle_event.pb.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/framework/MenuType.h"
#include "ui/social/expression/ExpressionUiController.h"

using namespace Client::UI::Expression;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int32_t kLaugh = 14040000; // what nobody has from the start

// The window, for a tank that has the four expressions of everybody.
class Expressions : public SignedIn {
protected:
    // The tank's entry has id 5, but the tests ask for it by its prototype id 2000. The four
    // expressions must be owned as well as set on the tank; a fifth that isn't owned appears
    // locked.
    Expressions() {
        SignIn("tanks { tanks { id: 5 prototype_id: 2000 level: 1 battle_expressions: [140000, 14010000, "
               "14020000, 14030000] } }");
        for (const std::int32_t id : {140000, 14010000, 14020000, 14030000})
            Own(id, 1);
        stage.Show("<object name='topmenue' anchor='fill'/>");
    }
    // A derived destructor runs before its base's, so a window still open goes while the signed-in
    // player exists.
    ~Expressions() override {
        if (window) window->GetObject()->DestroyNow();
    }

    Ptr<TankEntity> Tank(std::int32_t id) { return Player().ItemEntities->GetTank(id); }
    void Open(std::int32_t tank) {
        window = ExpressionUiController::ShowExpressionUI(Tank(tank));
        stage.Step(2);
    }
    void Close() { Tap(window->GetObject()->Descendant("close")); }
    // The icons are collected anew at every call, and hidden ones are left out, so an index counts
    // the icons in sight.
    std::vector<Ref<Object>> Icons() {
        std::vector<Ref<Object>> icons;
        for (const auto& icon : window->GetObject()->GetAllInChildren<ExpressionIconController>())
            if (icon->GetObject()->IsActiveInScene()) icons.push_back(icon->GetObject());
        return icons;
    }
    // C for a chosen one, L for a locked one.
    std::string States() {
        // Chosen is looked at before locked. "C-CCL" means that the second can be chosen but
        // isn't, and the fifth is locked.
        std::string states;
        for (const Ref<Object>& icon : Icons())
            states += icon->Descendant("chosen")->IsActive() ? 'C'
                      : icon->Descendant("lock")->IsActive() ? 'L'
                                                             : '-';
        return states;
    }

    Ref<ExpressionUiController> window;
};

} // namespace

// When the player's team enters its queue, the queue's page closes the window.
TEST_F(Expressions, AreKeptWhenAnotherPageComes) {
    Requests requests;
    Open(2000);
    Tap(Icons()[1]);
    EXPECT_EQ(States(), "C-CCL");
    // Leaving for another page has to close the window and send the changed choice, exactly once.
    Post("OnMainMenuChanged", &Client::UI::MainTabMenu::MatchUI, &MenuType::MatchUI);
    EXPECT_EQ(requests.Take().size(), 1u);
    EXPECT_FALSE(ExpressionUiController::isOpen);
    Post("OnMainMenuChanged", &Client::UI::MainTabMenu::Main, &MenuType::Main);
    // Take() above emptied the list, so a second sending on the next change of page would be seen
    // here.
    EXPECT_THAT(requests.Take(), IsEmpty());
}

TEST_F(Expressions, AreChosenForATank) {
    Requests requests;
    Open(2000);
    EXPECT_TRUE(ExpressionUiController::isOpen);
    EXPECT_EQ(States(), "CCCCL");
    SavePanelPictures(stage, "Expression-Choice");
    Tap(Icons()[4]);
    EXPECT_EQ(Tip(), "You don't have this expression yet.");

    // He takes an expression away and chooses it again, so nothing has changed.
    Tap(Icons()[1]);
    EXPECT_EQ(States(), "C-CCL");
    Tap(Icons()[1]);
    Close();
    EXPECT_FALSE(ExpressionUiController::isOpen);
    // What counts is the result against the beginning: two taps that cancel each other send
    // nothing.
    EXPECT_THAT(requests.Take(), IsEmpty());

    // Owning the fifth takes its lock away, but with four already chosen it can't be added.
    Own(kLaugh, 1);
    Open(2000);
    Tap(Icons()[4]);
    EXPECT_EQ(Tip(), "You can choose four at most.");
    EXPECT_EQ(States(), "CCCC-");
    // The first has to go before the fifth fits. The request lists the remaining three and then
    // the new one.
    Tap(Icons()[0]);
    Tap(Icons()[4]);
    Close();
    EXPECT_THAT(
        requests.Take(),
        ElementsAre("Player.SetBattleExpression tank_id: 2000 expressions: 14010000 expressions: 14020000 "
                    "expressions: 14030000 expressions: 14040000"));
    EXPECT_EQ(Tank(2000)->BattleExpressions().Get(0), 140000) << "until the server has agreed";
}

namespace {

// A button of the battle's screen.
class ExpressionButton : public BattlePanels {};

} // namespace

TEST_F(ExpressionButton, SendsUntilTheServerHasPassedItOn) {
    Begin(201, {{1001, 1}, {2, 2}});
    Open("UI/Expression/ExpressionIcon");
    ExpressionIconController& button = *panel->Get<ExpressionIconController>();
    ExpressionIconPresenter& shown = *panel->Get<ExpressionIconPresenter>();
    button.SetBattleData(140000);
    SentPackets sent;
    // Take() hands over what was sent since the last press, so each result belongs to one press.
    const auto press = [&] {
        shown.OnIconClick();
        return sent.Take<Pb::SendBattleExpressionRequest>(VolleyPacket::Packet::SendBattleExpression);
    };
    // The second press goes out as well, since a press alone starts no pause; SetCd() does.
    press();
    const auto second = press();
    // This must stop the test on failure, because second[0] is read below.
    ASSERT_EQ(second.size(), 1u);
    std::string bytes;
    BinaryWriter writer(bytes);
    VolleyPacket::Send(writer, VolleyPacket::Packet::SendBattleExpression, second[0]);
    // The length is given because the bytes contain a zero, at which a plain C string would end.
    EXPECT_EQ(bytes, std::string("\x27\x07\x00\x08\xE9\x07\x10\xE0\xC5\x08", 10));

    button.SetCd();
    // At 1.9 seconds a press is still ignored and at 1.9 + 0.2 = 2.1 it is sent, so the pause ends
    // in between.
    field->Run(1.9);
    EXPECT_THAT(press(), IsEmpty());
    field->Run(0.2);
    EXPECT_EQ(press().size(), 1u);
}
