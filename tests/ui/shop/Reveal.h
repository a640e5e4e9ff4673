#pragma once

#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "session/player/MessageParts.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/shop/reveal/BattleBoxOpeningController.h"

// The menu that reveals rewards, opened from an empty main screen.
class Reveal : public SignedIn {
protected:
    using Rewards = RecordList<Pb::ShowItem>;

    Reveal() { menus.ChangeToMainTabMenu(Client::UI::MainTabMenu::Main); }
    ~Reveal() override { Client::UI::MainScene::CommonFlyManager::Instance().ClearList(); }

    // What the server has granted: an item, or the content of a chest, written as a message.
    template <class Content = Pb::ReplaceItem>
    static Ptr<Pb::ShowItem> Result(std::int32_t item, const std::string& content) {
        const auto result = MakePtr<Pb::ShowItem>();
        result->set_item_id(item);
        result->set_data(BytesOf<Content>(content));
        return result;
    }
    static std::string Gives(std::int32_t item, std::int32_t count = 1) {
        return Engine::Format("dest_items {{ id: {0} value: {1} }} ", item, count);
    }
    static Ptr<Pb::ShowItem> One(std::int32_t item, std::int32_t count = 1) {
        return Result(item, Gives(item, count));
    }
    // An opened chest with one entry for each item.
    static Ptr<Pb::ShowItem> Chest(const std::vector<std::int32_t>& items, std::int32_t chest = 8101) {
        std::string content;
        for (const std::int32_t item : items)
            content += "basic_items { " + Gives(item) + "} ";
        return Result<Pb::ShowItem::RandomChest>(chest, content);
    }

    void Open(const Rewards& rewards) {
        Client::UI::BattleBox::BattleBoxOpeningController::Open({rewards});
        stage.Step();
    }
    // Taps in the middle, and waits for as long as a card needs to turn.
    void Tap(float seconds = 0.35f) {
        stage.Tap(Panel());
        stage.world.Step(seconds);
    }
    void Press(const char* name) {
        stage.Tap(Find(name));
        stage.Step();
    }

    Widget Panel() const { return stage.canvas->ChildByName("BattleBoxOpeningPanel"); }
    Widget Find(std::string_view part) const override { return PartOf(Panel(), part); }
    bool Shows(const char* name) { return Panel() && Find(name)->IsActiveInScene(); }
    // The card that lies open, or what else there is: "chest", "summary", "back" in the main screen.
    std::string Shown() {
        if (hall.main->IsActive()) return "back";
        for (const char* area : {"chest", "tank", "crew", "skill", "hall", "portrait", "expression",
                                 "tankPart", "crewPart", "currency", "mode"})
            if (Shows(area)) return area;
        return Shows("title") ? "summary" : "nothing";
    }

    EmptyHall hall{stage};
    Client::UI::MainUIMenuManager& menus = Client::UI::MainUIMenuManager::Instance();
};
