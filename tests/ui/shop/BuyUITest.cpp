/*
 * Opens the purchase dialog through its static entry point and checks its texts, its buttons and
 * what reaches the callback. Offer shows a good whose callback appends to bought, and the tests
 * compare that string after tapping. Find points the helpers of OnePanel at the panel that is
 * active at the moment.
 */
#include "data/config/ConfigManager.h"
#include "engine/ui/Text.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/OnePanel.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/buy/BuyUIController.h"

using Client::UI::Buy::BuyUIController;
using Engine::Object;
using Engine::Ref;

namespace {

class BuyUI : public testing::Test, protected OnePanel {
protected:
    void Offer(const std::string& name, std::int32_t id, std::int32_t value) {
        Pb::PlayerItem price;
        price.set_id(id);
        price.set_value(value);
        BuyUIController::ShowBuyUI("Buy", Client::ClientUtil::GetItemProtSprite(2), name, "What it is for.",
                                   price, [this, name](const Pb::PlayerItem& paid) {
                                       // Adds a mark if the panel is already gone when the
                                       // callback runs, so the plain strings expected below also
                                       // prove that the callback comes before the closing.
                                       bought +=
                                           name + ":" + paid.ShortDebugString() + (Panel() ? "" : " hidden");
                                   });
        stage.Step();
    }
    Ref<Object> Panel() const { return stage.overlay->ActiveDescendant("BuyUI"); }
    Ref<Object> Find(std::string_view part) const override { return PartOf(Panel(), part); }

    GameTables files;
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
    std::string bought;
};

TEST_F(BuyUI, SellsTheLastOfferOnceForItsPrice) {
    Offer("first", 2, 10);
    // Opened over the first offer without closing it. One tap must then sell the second alone, and
    // the first callback is dropped.
    Offer("second", 1, 3000000);
    EXPECT_EQ(Text("name"), "second");
    EXPECT_EQ(Text("cost"), "3000000");
    Tap("buy");
    EXPECT_EQ(bought, "second:id: 1 value: 3000000");
    EXPECT_FALSE(Panel());
    Offer("third", 2, 0);
    EXPECT_EQ(Text("cost"), "0");
    Tap("close");
    EXPECT_FALSE(Panel());
    EXPECT_EQ(bought.find("third"), std::string::npos);
}

TEST_F(BuyUI, ComesBackAfterItsSceneIsGone) {
    Offer("first", 2, 10);
    // With the object destroyed, the next offer can't use the panel it knew and has to bring up a
    // new one.
    Panel()->Destroy();
    stage.Step();
    Offer("second", 2, 10);
    Tap("buy");
    EXPECT_EQ(bought, "second:id: 2 value: 10");
}

} // namespace
