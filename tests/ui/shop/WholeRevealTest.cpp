// The reveal in the real client, with the tank on its stage.

#include "data/inventory/ItemEntityData.h"
#include "engine/core/Format.h"
#include "fixtures/WholeClient.h"
#include "foundation/util/Protobuf.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/reveal/BattleBoxOpeningController.h"

using Client::UI::MainUIMenuManager;
using Client::UI::BattleBox::BattleBoxOpeningController;

namespace {

// Builds the content field by field and serializes it as the server would. A source other than 0
// is the item that was replaced, which turns the card into one of those that say "instead".
Ptr<Pb::ShowItem> Reward(std::int32_t item, std::int32_t count, std::int32_t source = 0) {
    Pb::ReplaceItem content;
    if (source) content.mutable_src_item()->set_id(source);
    // The message owns the new entry and the reference only points into it, so it is filled in
    // before content is serialized.
    Pb::PlayerItem& given = *content.add_dest_items();
    given.set_id(item);
    given.set_value(count);
    const auto result = MakePtr<Pb::ShowItem>();
    result->set_item_id(item);
    result->set_data(Protobuf::Serialize(content));
    return result;
}

Ptr<Pb::ShowItem> Chest(const std::vector<std::pair<std::int32_t, std::int32_t>>& items) {
    Pb::ShowItem::RandomChest content;
    for (const auto& [id, count] : items) {
        // Each pair gets an entry of its own with a single item in it, so that each item can have
        // its card.
        Pb::PlayerItem& given = *content.add_basic_items()->add_dest_items();
        given.set_id(id);
        given.set_value(count);
    }
    const auto result = MakePtr<Pb::ShowItem>();
    result->set_item_id(8103);
    result->set_data(Protobuf::Serialize(content));
    return result;
}

void Open(const RecordList<Pb::ShowItem>& rewards) { BattleBoxOpeningController::Open({rewards}); }

} // namespace

TEST(WholeReveal, AChestOfTheHallGivesWhatTheServerDrew) {
    WholeClient game;
    game.EnterHall();
    // Read before the purchase, as the chest is paid with 100 of item 4.
    const std::int32_t medals = PlayerData::Instance().ItemEntities->GetItemCount(4);
    game.Play(R"(
        tap bluechest
        wait chest
        tap jump
        wait goOn
        tap 0.5,0.5
        wait battle)");
    // Back in the hall the price must have been taken once, though the cards were skipped.
    EXPECT_EQ(PlayerData::Instance().ItemEntities->GetItemCount(4), medals - 100);
    // Compares addresses: the current menu has to be the Main object itself, not one that equals
    // it.
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Main);
}

// The test's pictures are for those who design the reveal.
TEST(WholeReveal, ShowsEveryKindOfCard) {
    // The names become part of the file names. The rewards are made once and opened again in each
    // of the four runs below.
    const std::pair<const char*, Ptr<Pb::ShowItem>> cards[] = {
        {"tank", Reward(2303, 1)},
        {"tank-told", Reward(2502, 1)},
        {"paint", Reward(60012001, 1)},
        {"crew", Reward(71301, 1)},
        {"skill", Reward(51200003, 1)},
        {"hall", Reward(130003, 1)},
        {"portrait", Reward(110007, 1)},
        {"expression", Reward(14040000, 1)},
        {"part", Reward(502000, 12)},
        {"part-instead", Reward(502001, 30, 2001)},
        {"file", Reward(5270301, 2)},
        {"money", Reward(3, 500)},
        {"money-instead", Reward(3, 3000, 110007)},
    };
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            // A new client for each language and width, gone before the next one starts, so no run
            // inherits cards or menus.
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string name = Engine::Format("Reveal-{0}-{1}-", language, width);
            // Gives names such as Reveal-en_US-1280-tank.png, so the runs don't overwrite each
            // other's pictures.
            const auto picture = [&](const std::string& what) {
                game.Play("picture " + name + what + ".png");
            };
            for (const auto& [what, reward] : cards) {
                Open({reward});
                game.Play("wait 1.6");
                picture(what);
                // Waits until the hall is back. Otherwise the next reward would only queue behind
                // this card and the picture would show the wrong one.
                game.Play("tap 0.5,0.3 \n wait battle");
            }
            BattleBoxOpeningController::Open({std::string("2"), std::string("unlock")});
            game.Play("wait 1.2");
            picture("mode");
            game.Play("tap 0.5,0.3 \n wait battle");

            // Eight different kinds in one chest, so that the summary shows them side by side.
            Open({Chest({{3, 500},
                         {502000, 12},
                         {5270101, 3},
                         {2601, 1},
                         {72401, 1},
                         {60012001, 1},
                         {51200003, 1},
                         {14040000, 1}})});
            game.Play("wait 1");
            picture("chest");
            // The three pictures follow about 0.1, 0.2 and 0.4 seconds after the tap. A card takes
            // some 0.3 seconds to turn, so the first two catch it on the way and the last one when
            // it lies open.
            game.Play("tap 0.5,0.3 \n wait 0.1");
            picture("back");
            game.Play("wait 0.1");
            picture("turning");
            game.Play("wait 0.2");
            picture("open");
            // The card gets a second to finish before the skip, and the summary 1.5 seconds to
            // build up before its picture.
            game.Play("wait 1 \n tap jump \n wait 1.5");
            picture("summary");
            game.Play("tap 0.5,0.3 \n wait battle");
        }
}
