/*
 * Shows goods and chests in two preview screens and checks the list of things, the chosen one, the
 * texts and what buying does. Preview opens its screen with a callback that counts in bought,
 * while Describe goes through the menu manager and a purchase there is sent as a request. Both
 * keep the panel, and Cells turns its list into one string to compare.
 */
#include "engine/core/Format.h"
#include "fixtures/EmptyHall.h"
#include "session/player/fixture/Market.h"
#include "session/player/fixture/Requests.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/preview/BoxDescribeController.h"
#include "ui/shop/preview/ShopChestDisPlayController.h"

using namespace Client::UI;
using namespace Client::UI::Shop;
using Engine::Object;
using Engine::Ref;

namespace {

class PreviewTest : public Market {
protected:
    // The items that are shown, with a star at the chosen one.
    std::string Cells() {
        std::string text;
        // "[][*][×20]" means three things with the second one chosen; a thing without a count text
        // leaves its brackets empty.
        for (const auto& cell : panel->GetAllInChildren<DisPlayIconController>())
            text += Engine::Format("[{0}{1}]",
                                   cell->GetObject()->ChildByName("count")->Get<Engine::Text>()->GetText(),
                                   cell->GetObject()->ChildByName("selected")->IsActive() ? "*" : "");
        return text;
    }
    void TapCell(std::size_t index) {
        stage.Tap(panel->GetAllInChildren<DisPlayIconController>().at(index)->GetObject());
    }
    std::string ItemTip() { // the name of the item that is explained
        const Ref<Object> tip = stage.canvas->ChildByName("CommonItemTip");
        return tip && tip->IsActive() ? tip->Descendant("name")->Get<Engine::Text>()->GetText() : "";
    }
    // The tests tell menus apart by address, so this has to return the very object and not a copy.
    static const MenuType& Menu() { return MainUIMenuManager::Instance().CurrentMenu(); }

    void Preview(const Ptr<Good>& good) {
        panel =
            ShopChestDisPlayController::ShowChestDisPlay(nullptr, good, [this] { ++bought; })->GetObject();
        stage.Step();
    }
    void Describe(Arguments args) {
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::BoxDes, MenuType::BoxDes,
                                                          std::move(args));
        panel = stage.canvas->ChildByName("BoxDescribe");
        stage.Step();
    }

    EmptyHall hall{stage};
    int bought = 0;
};

TEST_F(PreviewTest, ThePreviewHasTheStageForItself) {
    Preview(Sell(9001, "8101x1 2101x1 3x20", "2x5"));
    EXPECT_EQ(&Menu(), &MenuType::Hide);
    // The choice starts at the tank, although the chest comes first in the good. A tap on the
    // chest then moves the star and opens the tip.
    EXPECT_EQ(Cells(), "[][*][×20]");
    EXPECT_FALSE(panel->Descendant("mask")->IsActive());
    TapCell(0);
    EXPECT_EQ(Cells(), "[*][][×20]");
    EXPECT_EQ(ItemTip(), "Tin chest");
    const Engine::Rectangle& box =
        Engine::Rectangle::Need(*stage.canvas->ChildByName("CommonItemTip")->Descendant("box"));
    const Ref<Object> cell = panel->GetAllInChildren<DisPlayIconController>().at(0)->GetObject();
    EXPECT_NEAR(box.ScreenArea().y - InterfaceStage::MiddleOf(cell).y, 130, 1);
    TapCell(0);
    EXPECT_EQ(ItemTip(), "") << "once more closes it";
    EXPECT_EQ(Cells(), "[*][][×20]");

    stage.Tap(panel->Descendant("buy"));
    EXPECT_EQ(bought, 1);
    EXPECT_FALSE(panel->IsActive());
    EXPECT_EQ(&Menu(), &MenuType::Main);

    Preview(Sell(9001, "130002x1", "2x5"));
    EXPECT_EQ(Cells(), "[*]");
    // This notification closes the screen too, with no button tapped.
    NotificationCenter::DefaultCenter().PostNotification("HideUiClosed");
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(PreviewTest, WhateverElseOpensTakesItsPlace) {
    Preview(Sell(9001, "2101x1", "2x5"));
    // Opening another menu must close the preview without calling its buy callback.
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::BoxDes, MenuType::BoxDes,
                                                      {tables.GetItem(8101)});
    EXPECT_FALSE(panel->IsActive());
    EXPECT_EQ(bought, 0);
}

TEST_F(PreviewTest, FixedChestsAreListedByWhatIsInThem) {
    Preview(Sell(9001, "8001x1", "2x5"));
    // The chest gives way to its contents: 500 gold, 10 parts, 20 medals and 20 diamonds, in the
    // order in which its description names them.
    EXPECT_EQ(Cells(), "[×500][×10][×20][×20]");
    EXPECT_TRUE(panel->Descendant("mask")->IsActive()) << "nothing that has a model";
}

TEST_F(PreviewTest, AChestAloneIsOnlyDescribed) {
    Describe({tables.GetItem(8101)});
    EXPECT_EQ(Text("title"), "Tin chest");
    const std::string odds = Text("description");
    EXPECT_NE(odds.find("<color=#dfdec2>0%</color>"), std::string::npos) << "no white tanks in " << odds;
    EXPECT_TRUE(odds.ends_with("Your luck  0")) << odds;
    EXPECT_FALSE(panel->Descendant("buy")->IsActive());
    EXPECT_EQ(Cells(), "");
    Describe({tables.GetItem(8001)});
    EXPECT_EQ(Text("description"), "500 gold, 10 parts for the Mallet, 20 medals and 20 diamonds.");
}

TEST_F(PreviewTest, AGoodIsDescribedByTheChestThatWasTapped) {
    Requests requests;
    const Ptr<CoinGood> good = Sell(9001, "3x20 8101x1 8102x1", "2x50", 1);
    // The arguments are the item, the offer and the good. The offer is null here, so the price in
    // the request comes from the good.
    Describe({tables.GetItem(3), Ptr<Pb::PbGood>(), Ptr<Good>(good)});
    // Item 3 is gold and no chest, so the first chest of the good is chosen in its place.
    EXPECT_EQ(Cells(), "[×20][*][]");
    EXPECT_EQ(Text("title"), "Tin chest");
    TapCell(2);
    EXPECT_EQ(Text("title"), "Brass chest");
    // Gold gets the star and a tip, but the title stays with the chest that was chosen before.
    TapCell(0);
    EXPECT_EQ(Cells(), "[×20*][][]");
    EXPECT_EQ(ItemTip(), "Gold");
    EXPECT_EQ(Text("title"), "Brass chest");

    const Ref<Object> buy = panel->Descendant("buy");
    // Without the diamonds there is a tip, and the menu stays. The single request taken further
    // down shows that this tap sent none.
    stage.Tap(buy);
    EXPECT_EQ(Tip(), "Not enough diamonds");
    EXPECT_EQ(&Menu(), &MenuType::BoxDes);
    Own(ItemId::Diamonds, 50);
    stage.Tap(buy);
    EXPECT_EQ(&Menu(), &MenuType::Main);
    EXPECT_EQ(requests.Take(),
              std::vector<std::string>{
                  "Player.BuyGood good_id: 9001 count: 1 price { items { id: 2 value: 50 } }"});

    clock.Advance(1);
    // Uses up the one purchase that Sell allowed, so the same button now sends nothing.
    Shops().SetGoodBuyInfo(9001);
    Describe({tables.GetItem(3), Ptr<Pb::PbGood>(), Ptr<Good>(good)});
    stage.Tap(buy);
    EXPECT_TRUE(requests.Take().empty()) << "sold out";
}

} // namespace
