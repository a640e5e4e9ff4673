#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "fixtures/Hand.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"

// A button that costs something comes up below the finger that has asked for it. A player who taps there a
// few times more hasn't read it.
TEST(QuickTaps, CostNothing) {
    const struct {
        const char *way, *tapped;
        bool asksTwice = false; // it takes a second tap, and says so
    } cases[] = {
        {"tap Shop \n tap tabs/4 \n wait 1", "301/cells/ShopAwardIcon"},
        {"tap Shop \n tap tabs/4 \n wait 1", "401/cells/ShopAwardIcon"},
        {"tap Garage \n tap 2000 \n wait 1", "upgrade"},
        {"tap Garage \n tap \"Crew\" \n tap 70101 \n wait CrewInfo", "levelUp", true},
        {"tap Season \n wait 1", "levels"},
        {"tap Season \n wait 1", "premium"},
        {"tap Season \n tap \"Tasks\" \n wait 1", "levels"},
    };
    const auto money = [] {
        std::string all;
        for (const auto item : {ItemId::Credits, ItemId::Diamonds, ItemId::Golds, ItemId::HonorPoint})
            all += Engine::Format("{0} ", PlayerData::Instance().ItemEntities->GetItemCount(item));
        return all;
    };
    for (const auto& [way, tapped, asksTwice] : cases)
        for (const int pause : {6, 15}) { // frames
            if (asksTwice && pause > 12) continue;
            SCOPED_TRACE(Engine::Format("{0}, {1}: {2}", way, tapped, pause));
            WholeClient game;
            game.EnterHall();
            game.Play(way);
            const Engine::Vector2 place = InterfaceStage::MiddleOf(game.Find(tapped));
            const std::string before = money();
            for (int tap = 0; tap < 4; ++tap) {
                TapByHand(game.World(), place, 100 + tap * pause / 30.0, 0);
                game.Frames(pause);
            }
            game.Play("wait 1");
            EXPECT_EQ(money(), before);
        }
}
