/*
 * The common ground of the army group tests: it puts the player into a group, opens a menu, finds
 * widgets and records requests. The usual order is Join or SignIn, then Open, then taps, then a
 * look at the requests. The menu manager is a singleton and outlives the test, so the fixture has
 * to leave it empty.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "fixtures/PanelPictures.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/group/GroupData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"

// A menu of the army groups, its widgets, and what it asks of the server.
class GroupScreen : public SignedIn {
protected:
    using Node = Engine::Ref<Engine::Object>;
    using MainTabMenu = Client::UI::MainTabMenu;

    ~GroupScreen() override {
        Client::UI::ConfirmPanelController::CloseConfirmPanel();
        menus.OverrideBackAction = nullptr;
        menus.Clear();
    }

    // Group 77 with the deputy 2002, the veteran 2003 and the member 2004, and the player with this role.
    void Join(int role) {
        SignIn(Engine::Format("player_data {{ info {{ cups: 500 joined_group {{ group_id: 77 group_name: "
                              "'Owls' role: {0} }} }} }}",
                              role));
        const auto group = FromText<Pb::PbGroup>("info { id: 77 name: 'Owls' badge_id: 120004 limit: 30 "
                                                 "detail: 'We fly at night.' member_cups: 200 "
                                                 "status: 1 update_times: 3 }");
        // The role also gives the id, the name and the cups: 2 becomes player 2003, M2, with 400 -
        // 200 = 200 cups.
        for (const int post : {1, 2, 3})
            *group->add_members() = *FromText<Pb::PlayerInfo>(
                Engine::Format("id: {0} name: 'M{1}' cups: {2} joined_group {{ group_id: 77 role: {1} }}",
                               2001 + post, post, 400 - 100 * post));
        // No event is posted. A screen that is already open learns of the group when the test
        // posts one.
        Player().GroupData->SetPlayerGroupData(group);
    }
    void Open(const MainTabMenu& group, const MenuType& menu, Client::UI::Arguments args = {}) {
        menus.ChangeToMainTabMenu(group, menu, std::move(args));
        stage.Step(2);
        TimerManager::Instance().Check(); // asks for the first time who is online
        // Drops what the opening itself has asked for. A test that wants to see those requests has
        // to change the menu without this helper.
        requests.Take();
    }

    // Searches the canvas and finds only active widgets, or nothing. Dialogs lie on the overlay
    // and are looked up there.
    Node Find(std::string_view name) const override { return stage.canvas->ActiveDescendant(name); }
    bool IsShown(const char* name) { return static_cast<bool>(Find(name)); }
    // What the shared dialog asks.
    std::string Question() { return TextOf(stage.overlay->ActiveDescendant("message")); }
    void Confirm() { Tap(stage.overlay->ActiveDescendant("action")); }

    Requests requests;
    Client::UI::MainUIMenuManager& menus = Client::UI::MainUIMenuManager::Instance();
};
