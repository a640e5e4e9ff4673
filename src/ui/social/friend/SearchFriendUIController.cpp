/*
 * Lets the user search for players and lists what was found. A click on search sends the text
 * through ServiceUtil, and the answer comes back later as a notification, which ends in one of
 * three views: failure, nobody found, or a sorted list. A click on a found player opens the menu
 * for adding him as a friend.
 */
#include "ui/social/friend/SearchFriendUIController.h"

#include <algorithm>

#include "data/config/RecordLists.h"
#include "foundation/util/Protobuf.h"
#include "proto/player.pb.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/friend/OperationUIController.h"

namespace Client::UI::Friend {

void SearchFriendUIController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter::DefaultCenter().AddObserver(this, "OnSearchFriendResult",
                                                    &SearchFriendUIController::OnSearchFriendResult);
}

void SearchFriendUIController::Refresh(Arguments& args) {
    // Without arguments the input and the former results stay, as when coming back to this page.
    if (!args.empty()) Presenter().ShowNothing();
}

void SearchFriendUIController::OnSearchFriendResult(Arguments& args) {
    // Null stands for a failed search, unlike a response without players, which is a success that
    // found nobody.
    const auto response = args.empty() ? nullptr : args[0].Or(Ptr<Pb::SearchPlayerResponse>());
    if (!response) {
        ShowTip("L210-SearchFail");
        Presenter().ShowFailure();
        return;
    }
    RecordList<Pb::PlayerInfo> players;
    // Each player is a serialized message of its own within the response.
    for (const std::string& bytes : response->players())
        players.push_back(Protobuf::Deserialize<Pb::PlayerInfo>(bytes));
    // Shorter names come first, and names of equal length keep the order of the response.
    std::ranges::stable_sort(players, {}, [](const Ptr<Pb::PlayerInfo>& player) {
        return ClientUtil::GetCharacterLength(player->name());
    });
    // Done before the early return, so that an empty result hides the old list, whose data isn't
    // replaced in that case.
    Presenter().ShowResults(!players.empty());
    if (players.empty()) {
        ShowTip("L161-NoFriend");
        return;
    }
    // He may have scrolled through what he found before.
    listView->Get<Engine::ScrollView>()->SetVerticalPosition(1);
    listView->SetData(
        QRVListView::MakeListData(players), [](const auto& cell, const Value& data, std::int32_t index) {
            cell->template Get<FriendIconController>()->SetSearchFriendIconData(
                data.As<Ptr<Pb::PlayerInfo>>(), index,
                [](std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint) {
                    // Only the id and the place of the click are passed on, so the function
                    // captures nothing and doesn't depend on this controller's lifetime.
                    OperationUIController::ShowOperationAddFriend(clickPoint->Position(), playerId);
                });
        });
}

void SearchFriendUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SearchFriendUIController> commands{
        {"FriendSearch", &SearchFriendUIController::OnFriendSearch},
        {"close", &SearchFriendUIController::OnClose},
    };
    commands.Run(*this, command, args);
}

// The presenter sends this command only with a text that isn't empty.
void SearchFriendUIController::OnFriendSearch(std::string text) { ServiceUtil::SendSearchFriend(text); }

void SearchFriendUIController::OnClose() { MainUIMenuManager::Instance().Back(true); }

} // namespace Client::UI::Friend
