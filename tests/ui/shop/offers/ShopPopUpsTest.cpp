/*
 * Checks the pop-ups that sell goods: their rows and prices, the contents of packs, the tips of a
 * tank gift, when a pop-up is due again, and what happens with an unknown layout. Sell puts goods
 * on the market, Offer makes a pop-up that names them, and Show opens it and sets panel, from
 * which the helpers read. The goods have to be sold before the pop-up that names them is shown.
 */
#include "session/player/fixture/Market.h"
#include "ui/shop/offers/PopUpShopIconController.h"
#include "ui/shop/offers/PopUpStage.h"
#include "ui/shop/offers/ShopGiftIconController.h"

using namespace Client::UI::PopUpBox;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ShopPopUps : public PopUpStage<Market> {
protected:
    // The goods are JSON text, a list of pairs that begin with the id of the good. Text that isn't
    // valid JSON makes parse throw, which fails the test.
    Ptr<PopupPrototype> Offer(const std::string& layout, const std::string& goods,
                              const std::string& description = "Popup_Tank_Text") {
        return Add(PopupType::Shop, layout, [&](PopupPropertyPrototype& property) {
            property.I18NTitle = "Popup_Tank";
            property.I18NDesc = description;
            property.Condition2 = MakePtr<Json>(Json::parse(goods));
        });
    }
    std::size_t CountIn(const char* parent) {
        return Find(parent)->GetAllInChildren<PopUpShopIconController>().size();
    }
    // A thing without an amount gives an empty text and still counts as an entry.
    std::vector<std::string> Gifts() { // their amounts
        std::vector<std::string> amounts;
        for (const auto& icon : panel->GetAllInChildren<ShopGiftIconController>())
            amounts.push_back(TextOf(icon->GetObject(), "count"));
        return amounts;
    }
};

} // namespace

TEST_F(ShopPopUps, OffersStandInTwoRowsWithTheirPrices) {
    // The first text is what the good holds, as item x amount, and the second its price. Without a
    // price the good is free.
    Sell(9001, "3x100");
    Sell(9002, "502000x10", "2x5");
    const Ptr<CoinGood> extra = Sell(9003, "5x20", "1x60");
    // Ten more of the same item for the first purchase, so the icon has to show 20 + 10 = 30 until
    // one has been made.
    extra->AdditionalItems = Items("5x10");
    extra->AdditionalTimes = 1;
    extra->AdditionalShow = "Good_Half";
    Sell(9004, "3x1", "1x7");
    Show(Offer("PopUpShop", "[[9001, 1], [9002, 1], [9003, 1], [9004, 1]]"));
    // Four offers are split into three above and one below. The icons come in the order of the
    // offers, which the indexes further down rely on.
    EXPECT_EQ(CountIn("top"), 3u);
    EXPECT_EQ(CountIn("bottom"), 1u);

    const auto icons = panel->GetAllInChildren<PopUpShopIconController>();
    // Asks whether the object is active in the scene, so a text under a hidden parent also counts
    // as hidden.
    const auto text = [&](std::size_t icon, const char* name) {
        const Ref<Object> found = icons.at(icon)->GetObject()->Descendant(name);
        return found->IsActiveInScene() ? found->Get<Engine::Text>()->GetText() : "hidden";
    };
    EXPECT_EQ(text(0, "free"), "Free");
    EXPECT_EQ(text(0, "number"), "hidden");
    EXPECT_EQ(text(1, "free"), "hidden");
    EXPECT_EQ(text(1, "number"), "5");
    EXPECT_TRUE(icons[1]->GetObject()->Descendant("material")->IsActive());
    EXPECT_FALSE(icons[2]->GetObject()->Descendant("material")->IsActive());
    EXPECT_EQ(text(2, "count"), "<color=#FFDA10>×30</color>");
    EXPECT_NE(text(2, "extraText"), "hidden");
    EXPECT_EQ(text(3, "extraText"), "hidden");
    SavePanelPictures(stage, "PopUp-FourOffers");

    Shops().SetGoodBuyInfo(9003); // the extra was for the first one only
    // The purchase was only entered in the data, so the icon is filled again by hand. It then goes
    // back from 30 to the plain 20, in white and without the extra text.
    icons[2]->FlushIconData(*extra, 2);
    EXPECT_EQ(text(2, "count"), "<color=#ffffff>×20</color>");
    EXPECT_EQ(text(2, "extraText"), "hidden");

    // A bare item in place of a good: the icon used before has to drop its price and the colour of
    // its count.
    icons[2]->FlushIconData(Items("5x20")[0], 2);
    EXPECT_EQ(text(2, "count"), "×20");
    EXPECT_EQ(text(2, "number"), "hidden") << "not for sale";
}

TEST_F(ShopPopUps, APackShowsWhatItsChestsHold) {
    Sell(9001, "8001x1")->DiscountIcon = ""; // 500 gold, 10 parts, 20 medals and 20 diamonds
    Sell(9002, "7x1")->DiscountIcon = "Good_Half";
    Show(Offer("PopUpShopGift", "[[9001, 1], [9002, 1]]"));
    // The chest of the first good is opened up into its four contents. The last entry belongs to
    // the second good and shows no amount for its single thing.
    EXPECT_THAT(Gifts(), ElementsAre("×500", "×10", "×20", "×20", ""));
    EXPECT_TRUE(Shows("badge"));
    EXPECT_EQ(Text("badgeText"), tables.GetLocalization("Good_Half"));
    // Without the second good the badge has to go, as the first one has no DiscountIcon.
    Show(Offer("PopUpShopGift", "[[9001, 1]]"));
    stage.Step();
    EXPECT_THAT(Gifts(), ElementsAre("×500", "×10", "×20", "×20"));
    EXPECT_FALSE(Shows("badge"));
}

TEST_F(ShopPopUps, ATankGiftShowsThreeThingsAndItsTips) {
    Sell(9001, "2303x1 502303x20");
    Sell(9002, "3x100 5x20");
    Show(Offer("PopUpTankGift", "[[9001, 1], [9002, 1]]"));
    // The two goods hold four things together, but only the first three are shown; the 5x20 is
    // left out. The tank itself shows no amount.
    EXPECT_THAT(Gifts(), ElementsAre("", "×20", "×100"));
    const auto icons = panel->GetAllInChildren<ShopGiftIconController>();
    EXPECT_EQ(icons[2]->GetObject()->LocalPosition().y, -606);
    EXPECT_NEAR(icons[2]->GetObject()->LocalPosition().x, -25.83, 0.01);
    const auto tips = [&] {
        std::vector<std::string> lines;
        // Lines that aren't in use are hidden and not removed, so only the active ones are read.
        for (const Ref<Object>& line : Find("tips")->Children())
            if (line->IsActiveInScene()) lines.push_back(TextOf(line, "Text"));
        return lines;
    };
    EXPECT_THAT(tips(), ElementsAre("A tank", "Parts for it", "Gold for upgrades"));
    Show(Offer("PopUpTankGift", "[[9002, 1]]", ""));
    EXPECT_THAT(tips(), IsEmpty());
    EXPECT_FALSE(Shows("tips"));
}

TEST_F(ShopPopUps, OnlyAClosedOneIsOverForTheDay) {
    // Server zone +8: midnight is at 16:00 UTC.
    const std::int64_t midnight = Now() / 86'400'000 * 86'400'000 + 16 * 3'600'000;
    // With the other pop-ups gone, the list at sign-in can hold only the one added below, and
    // isDueAt speaks for that one.
    tables.PopupConfigMgr->Popups.clear();
    Sell(9001, "3x100");
    const Ptr<PopupPrototype> popup = Offer("PopUpShop", "[[9001, 1]]");
    // Moves the clock and signs in again, as the list is asked for after a new login. The clock
    // stays at that time, so whoever calls this has to set it back before going on.
    const auto isDueAt = [&](std::int64_t time) {
        clock.SetUtc(time);
        SignIn("");
        return !Player().PopUpData->PopupPrototypeList()->empty();
    };
    clock.SetUtc(midnight - 30'000);
    Show(popup);
    EXPECT_TRUE(Window::PopupUIActive());
    Tap("go");
    EXPECT_FALSE(Window::PopupUIActive());
    // Following the offer leads to the shop and doesn't count as closing: the callback isn't
    // called, and the pop-up is still due on the same day.
    EXPECT_EQ(closes, 0);
    EXPECT_EQ(&Client::UI::MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Shop);
    EXPECT_TRUE(isDueAt(midnight - 10'000));
    EXPECT_TRUE(isDueAt(midnight + 30'000));

    for (const char* button : {"later", "closePopUp"}) {
        // isDueAt has left the clock after midnight, and the menu may still hold the shop or the
        // last round. Both are put back so that each button starts from the same state.
        clock.SetUtc(midnight - 30'000);
        Client::UI::MainUIMenuManager::Instance().Clear();
        Show(popup);
        closes = 0;
        Tap(button);
        EXPECT_FALSE(Window::PopupUIActive());
        EXPECT_EQ(closes, 1);
        // Closed 30 seconds before midnight, it stays away 20 seconds later and is due again 30
        // seconds after midnight.
        EXPECT_FALSE(isDueAt(midnight - 10'000)) << button;
        EXPECT_TRUE(isDueAt(midnight + 30'000)) << button;
    }
}

// The service names the layout, and may name one that isn't there.
TEST_F(ShopPopUps, AnUnknownContentCostsALineOnly) {
    EXPECT_FALSE(Window::ShowPopUpWindow(nullptr, nullptr));
    // Some of these names do exist as something else: TankChipIcon is a template of its own under
    // UI/PopUpBox. It still must not be taken for the content of a pop-up.
    for (const char* layout : {"", "Nothing", "../Shop/Shop", "PopUpWindow", "TankChipIcon"}) {
        stage.log.Clear();
        Show(Offer(layout, "[]"));
        EXPECT_TRUE(stage.log.Contains(Engine::Format("No pop-up has the content {0}", layout))) << layout;
        closes = 0;
        // The window opens even without content, and it has to close and call back like any other,
        // or the player would be stuck behind it.
        Tap("closePopUp");
        EXPECT_EQ(closes, 1) << layout;
    }
}
