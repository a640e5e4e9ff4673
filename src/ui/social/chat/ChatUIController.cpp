/*
 * Runs the chat window: opens it, switches its tabs, lists the players who are online and sends
 * lines. ShowChatUI creates or reuses the one window, activates it and passes the wanted tab to
 * CreateUIIcon, which has the presenter lay the tab out and then starts filling it. Notifications
 * keep the open window up to date, while ProcessUserInput turns the presenter's commands into tabs
 * or handlers. Outgoing text is packed by SendMessage as its channel needs; TrueSendMessage adds
 * the sender and hands the line to ServiceUtil. The Operation flag in ChatData is shared state,
 * set here from the current menu.
 */
#include "ui/social/chat/ChatUIController.h"

#include "data/config/ConfigManager.h"
#include "engine/scene/World.h"
#include "foundation/util/Protobuf.h"
#include "proto/group.pb.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Chat {

namespace {

constexpr std::int64_t kPollMilliseconds = 5000; // for news of those who are online

} // namespace

Ref<ChatUIController> ChatUIController::chatUICtrl;

// --- The window ---

Ref<ChatUIController> ChatUIController::ShowChatUI(ChatBtnType page) {
    const MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (!menus.CheckUIIsOpen(&MenuType::ChatUI, true)) return nullptr;
    // Later calls reuse the window. If the panel can't be made or has no controller, chatUICtrl
    // stays empty and the caller gets none.
    if (!chatUICtrl)
        if (const Ref<Engine::Object> panel = ClientUtil::CreateTopUIPanel(MenuType::ChatUI.Path))
            chatUICtrl = panel->Get<ChatUIController>();
    if (!chatUICtrl) return nullptr;
    // Menus are told apart by the address of their MenuType entry, not by a value.
    const bool isMatching = &menus.CurrentMenu() == &MenuType::MatchUI;
    AllowOperations(!isMatching);
    const Ref<Engine::Object> window = chatUICtrl->GetObject();
    Engine::World& world = chatUICtrl->GetWorld();
    // A reused window may have been opened under the other parent before, so the parent is chosen
    // anew at each opening.
    ClientExtensions::ResetUI(window, isMatching ? world.FindByTag("OverlayCanvas") : world.Find("topmenue"));
    // Has to come before InitChatUI: CreateOnLinePlayer returns at once while the object is
    // inactive, and the list would stay as it was.
    window->SetActive(true);
    chatUICtrl->InitChatUI(page);
    return chatUICtrl;
}

void ChatUIController::AllowOperations(bool on) { PlayerData::Instance().ChatData->Operation = on; }

void ChatUIController::OnCreate() {
    PanelController::OnCreate();
    pullPageNum = BaseConfigManager::Instance()->GetOption("chat_pull_count", 0);
}

void ChatUIController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = ChatUIController;
    events.AddObserver(this, "SendMessageSuccess", &Self::SendMessageSuccess);
    events.AddObserver(this, "ReciveChat", &Self::ReciveChat);
    events.AddObserver(this, "ShowChatInfo", &Self::ShowChatInfo);
    events.AddObserver(this, "UpdateLinkedPlayers", &Self::UpdateLinkedPlayers);
    for (const char* const change : {"GetGroupDetailSuccess", "QuitGroup", "TeamStateChange", "QuitTeam"})
        events.AddObserver(this, change, &Self::FollowMembership);
    // A team may enter its queue, or leave it, while the window is open.
    events.AddObserver(this, "OnMainMenuChanged", [](Arguments& args) {
        // The second argument carries the address of a menu's type, which is compared like the
        // current menu in ShowChatUI.
        AllowOperations(args.at(1).As<const MenuType*>() != &MenuType::MatchUI);
    });
    events.AddObserver(this, "CreateFriendChat", &Self::OnCreateFriendChat);
    events.AddObserver(this, "FlushFriendChatIcon", [this](NotificationArgs&) { OnFriendRemoved(); });
}

void ChatUIController::InitChatUI(ChatBtnType page) {
    // Forgets the tab of the last opening. If the window was closed on WorldChat and is opened on
    // it again, CreateUIIcon would otherwise see no change and leave the old contents.
    BtnType = ChatBtnType::None;
    CreateUIIcon(page);
    isOpen = true;
}

void ChatUIController::Close() {
    isOpen = false;
    GetObject()->SetActive(false);
}

// Ends the polling that CreateUIIcon starts for the tab of online players. CreateUIIcon itself
// doesn't end it when the player goes on to another tab.
void ChatUIController::OnDisable() {
    isOpen = false;
    PlayerData::Instance().LinkedPlayerMgr->CancelInvoke();
}

void ChatUIController::OnFrame() {
    // Asked for in every frame, so no notification is needed when the number of unread lines
    // changes.
    Presenter().ShowFriendDot(PlayerData::Instance().ChatData->GetAllNotReadDotNum());
}

void ChatUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const std::unordered_map<std::string, ChatBtnType> tabs{{"OnLine", ChatBtnType::OnLinePlayer},
                                                                   {"Team", ChatBtnType::TeamChat},
                                                                   {"Group", ChatBtnType::GroupChat},
                                                                   {"World", ChatBtnType::WorldChat},
                                                                   {"Friend", ChatBtnType::FriendChat}};
    using Self = ChatUIController;
    static const Commands<Self> commands{{"SendWorldMessage", &Self::SendWorldMessage},
                                         {"PingBi", &Self::PingBi},
                                         {"Close", &Self::Close},
                                         {"FriendSend", &Self::FriendSend},
                                         {"FriendNotRead", &Self::FriendNotRead},
                                         {"PullDB", &Self::PullDB},
                                         {"RequestFriend", &Self::RequestFriend}};
    // The names of tabs are looked up first; everything else goes to the handlers above.
    if (const auto tab = tabs.find(command); tab != tabs.end())
        CreateUIIcon(tab->second);
    else
        commands.Run(*this, command, args);
}

// --- Tabs ---

void ChatUIController::CreateUIIcon(ChatBtnType page) {
    // A click on the open tab changes nothing. Laying it out again would empty the input of the
    // world, group or team tab while the player is writing.
    if (page == BtnType) return;
    BtnType = page;
    PlayerData& player = PlayerData::Instance();
    Presenter().ShowOnlineCount(player.LinkedPlayerMgr->OnlinePlayerCount());
    // Comes before the lists are asked for, so that the tab's objects have been switched on or off
    // by then.
    Presenter().ShowTab(page);
    switch (page) {
    case ChatBtnType::OnLinePlayer:
        // Fetches the friends' records, without which nobody counts as online.
        player.FriendData->CheckIsInitFriendData();
        player.LinkedPlayerMgr->InvokeRepeating(-1, kPollMilliseconds);
        CreateOnLinePlayer();
        break;
    case ChatBtnType::TeamChat:
        NotificationCenter::DefaultCenter().PostNotification("CreateTeamChatList");
        break;
    case ChatBtnType::GroupChat:
        NotificationCenter::DefaultCenter().PostNotification("CreateGroupChatList");
        break;
    case ChatBtnType::FriendChat:
        if (!player.FriendData->CheckIsInitFriendData()) FlushFriendHead(true);
        break;
    default: break;
    }
}

// Asks for both lists, whichever tab is open. A hidden window is skipped, as CreateUIIcon asks for
// the list of the tab it opens.
void ChatUIController::ReciveChat() {
    if (!IsShown()) return;
    NotificationCenter::DefaultCenter().PostNotification("CreateGroupChatList");
    NotificationCenter::DefaultCenter().PostNotification("CreateTeamChatList");
}

void ChatUIController::UpdateLinkedPlayers() {
    if (BtnType == ChatBtnType::OnLinePlayer) {
        CreateOnLinePlayer();
    } else if (BtnType == ChatBtnType::FriendChat) {
        // With false the chosen friend stays selected; a fresh choice at each update would take
        // the player out of his conversation.
        FlushFriendHead(false);
    }
}

void ChatUIController::FollowMembership() {
    // The order matters: the presenter first switches the tab between member and non-member, and
    // only if it did so are the lists asked for again.
    if (IsShown() && Presenter().FollowMembership()) ReciveChat();
}

// --- Who is online ---

void ChatUIController::CreateOnLinePlayer() {
    if (!IsShown()) return;
    const auto& players = PlayerData::Instance().LinkedPlayerMgr->OnlinePlayers;
    Presenter().ShowOnlineList(!players.empty());
    // The presenter has hidden the list by now, so its old cells can stay.
    if (players.empty()) return;
    // The list gets its own vector of the players, built anew at each update, and not the
    // manager's map.
    const auto data = MakePtr<std::vector<Value>>();
    for (const auto& [id, player] : players)
        data->emplace_back(player);
    onLineView->SetData(data, [this](const auto& cell, const Value& player) {
        cell->template Get<Team::TeamIconController>()->SetTeamIconData(
            player.As<Ptr<Pb::PlayerInfo>>(),
            [this](const auto& chosen, Team::TeamType type) { OnTeamIconClick(chosen, type); });
    });
}

// Sends a request to join, or an invitation. An invitation needs a team: if the player has none,
// CreateTeam founds one and invites the other in the same call. The window closes in each case.
void ChatUIController::OnTeamIconClick(const Ptr<Pb::PlayerInfo>& player, Team::TeamType type) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    if (type == Team::TeamType::RequestJoin)
        ServiceUtil::ApplyTeamJoin(player->id(), player->name(), now, player->avatar(), player->cups());
    else if (type == Team::TeamType::Invite && PlayerData::Instance().Info()->has_joined_team())
        ServiceUtil::SendTeamInvitation(player->id(), player->name(), now, player->avatar(), player->cups());
    else if (type == Team::TeamType::Invite)
        CreateTeam(*player);
    Close();
}

// Builds the three parts of a new team: the mode and battle chosen now, the invitation with the
// guest's profile, and the player himself as leader with his current tank. Needs the player's own
// record and a current tank, since both are read directly.
void ChatUIController::CreateTeam(const Pb::PlayerInfo& invited) {
    const PlayerData& own = PlayerData::Instance();
    Pb::PbTeamModle model;
    model.set_model_slot_id(own.ModelSlotId());
    model.set_battle_id(own.CurrentBattleId());

    const auto invitation = MakePtr<Pb::PbTeamInvitation>();
    invitation->set_invited_at(OnlineManager::ServerNowTimestamp());
    Pb::PbPlayerProfile& guest = *invitation->mutable_player();
    guest.set_avatar(invited.avatar());
    guest.set_id(invited.id());
    guest.set_name(invited.name());
    guest.set_cups(invited.cups());

    Pb::PbTeamMember leader;
    leader.set_id(own.Info()->id());
    leader.set_name(own.Info()->name());
    leader.set_is_online(true);
    const Ptr<TankEntity> tank = own.CurrentTankEntity();
    leader.mutable_tank()->set_tank_id(tank->PrototypeId());
    leader.mutable_tank()->set_level(tank->Level());
    leader.mutable_tank()->set_cups(tank->Cups());
    leader.mutable_tank()->set_decoration(tank->Decoration());
    ServiceUtil::CreateTeam(model, invitation, leader);
}

// --- Sending ---

void ChatUIController::SendWorldMessage(std::string text) {
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(ChannelKind::World));
    // A line to everybody has no single receiver, hence the 0.
    SendMessage(text, channel, 0);
}

// Chooses the form of the content by channel. Group and team lines are a PbGroupMessage that names
// the sender as its member, and their receiver is set to 0 whatever was passed. Private and world
// lines are a bare PbString and keep the receiver. For another channel nothing is sent and the
// result is false.
bool ChatUIController::SendMessage(const std::string& text, const Pb::ChatChannel& channel,
                                   std::int64_t receiverId) {
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    switch (static_cast<ChannelKind>(channel.channel())) {
    case ChannelKind::Group:
    case ChannelKind::Team: {
        Pb::PbGroupMessage content;
        content.set_type(Pb::Chat);
        content.set_text(text);
        Pb::MsgMember& sender = *content.add_members();
        sender.set_avatar(own.avatar());
        sender.set_id(own.id());
        sender.set_name(own.name());
        // Without an army group, joined_group() gives protobuf's default message, so the read is
        // valid and the role has its default value.
        sender.set_role(own.joined_group().role());
        return TrueSendMessage(Protobuf::Serialize(content), channel, 0);
    }
    case ChannelKind::P2P:
    case ChannelKind::World: {
        Pb::PbString content;
        content.set_value(text);
        return TrueSendMessage(Protobuf::Serialize(content), channel, receiverId);
    }
    default: return false;
    }
}

// Wraps content that is already serialized. The sender is serialized separately into sender_info,
// so a reader has to parse the line first and then each of these two fields. Returns what
// ServiceUtil reports.
bool ChatUIController::TrueSendMessage(const std::string& content, const Pb::ChatChannel& channel,
                                       std::int64_t receiverId) {
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    Pb::MessageSender sender;
    sender.set_id(own.id());
    sender.set_name(own.name());
    sender.set_avatar(own.avatar());
    sender.set_experience(own.experience());
    sender.set_cups(own.cups());
    // The check keeps the field unset for a player without a group: mutable_group() alone would
    // create it, and has_group() would be true on the other side.
    if (own.has_joined_group()) *sender.mutable_group() = own.joined_group();

    const auto line = MakePtr<Pb::TextMessage>();
    *line->mutable_channel() = channel;
    line->set_receiver_id(receiverId);
    line->set_content(content);
    line->set_timestamp(0);
    line->set_sender_id(own.id());
    line->set_sender_info(Protobuf::Serialize(sender));
    return ServiceUtil::SendChatMessage(line);
}

} // namespace Client::UI::Chat
