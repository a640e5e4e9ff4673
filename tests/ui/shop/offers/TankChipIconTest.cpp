/*
 * Checks the count of parts on a tank's chip icon, which sets what the player owns against what
 * the next level takes, and the bar beside it.
 */
#include "ui/shop/offers/TankChipIconController.h"

#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Format.h"
#include "engine/ui/Slider.h"
#include "session/player/fixture/SignedIn.h"

using Engine::Format;

using TankChipIconTest = SignedIn;

// One level below the top, the next level still takes parts.
TEST_F(TankChipIconTest, ShowsWhatTheNextLevelTakesUpToTheTop) {
    const Ptr<TankPrototype> tank = tables.GetTank(2101);
    const auto chip = stage.Show("<object><use template=\"UI/PopUpBox/TankChipIcon\" id=\"chip\"/></object>")
                          ->Descendant("chip");
    Pb::PlayerItem parts;
    parts.set_id(tank->UpgradeMaterial);
    parts.set_value(4);
    // Signs in anew with the tank at the given level. The parts are given after that, and the icon
    // is filled last because it reads both. The text shows the 2 that are owned, not the 4 in
    // parts.
    const auto shown = [&](std::int32_t level) {
        SignIn(Format("tanks {{ tanks {{ id: 2101 prototype_id: 2101 level: {0} }} }}", level));
        Own(parts.id(), 2);
        chip->Get<Client::UI::PopUpBox::TankChipIconController>()->FlushChipData(parts);
        return chip->Descendant("have")->Get<Engine::Text>()->GetText();
    };
    const auto need = [&](std::int32_t level) {
        return Format("2/{0}", tank->UpgradedConfig->GetConfig(level)->ItemCount);
    };
    // The need is read from the entry of the level to be reached: a tank at level 3 shows the
    // count of entry 4. At the top the entry of the top level is used again.
    EXPECT_EQ(shown(3), need(4));
    EXPECT_EQ(shown(tank->MaxLevel - 1), need(tank->MaxLevel));
    EXPECT_EQ(shown(tank->MaxLevel), need(tank->MaxLevel)) << "there is no next one";

    // A level that takes nothing must give a full bar, where a plain division of 2 by 0 would give
    // no usable value.
    tank->UpgradedConfig->GetConfig(4)->ItemCount = 0;
    EXPECT_EQ(shown(3), "2/0");
    EXPECT_EQ(chip->Descendant("progress")->Get<Engine::Slider>()->GetValue(), 1);
}
