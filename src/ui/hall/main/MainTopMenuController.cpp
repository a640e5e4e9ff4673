/*
 * Keeps the hall's top bar in step with the player's data: name and level, cups, the road of cups,
 * gold, honor, credits and the unread counts. Initialize subscribes to the events and fetches the
 * counters once, OnEnable redraws everything when a player is signed in, and later events redraw
 * what they concern. Gains that are still to be shown in an animation sit in ReportData and
 * SeasonData, and are subtracted from the amounts until they are cleared there. Commands from the
 * bar's buttons go through a table in ProcessUserInput to the methods that open other screens.
 */
#include "ui/hall/main/MainTopMenuController.h"

#include <algorithm>
#include <ranges>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "program/channels/ChannelManager.h"
#include "proto/inventory.pb.h"
#include "session/player/BattleReportData.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/GameFeedBackController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/profile/GrowthSteps.h"
#include "ui/player/setting/SettingController.h"
#include "ui/social/chat/ChatUIController.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

// Needs a signed-in player's ItemEntities; the amounts of gold, honor and credits in the bar all
// come from here.
std::int32_t Owned(std::int32_t item) { return PlayerData::Instance().ItemEntities->GetItemCount(item); }

// Leaves out what was won last: it is added a little later, in sight of the player.
std::int32_t Without(std::int32_t owned, std::int32_t won) {
    // With 120 owned and 20 just won, 100 are shown. A loss is held back as well: 112 owned after
    // losing 8 show 120. Widening before the negation avoids an overflow.
    return SaturatingSum(owned, -std::int64_t{won});
}

} // namespace

void MainTopMenuController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = MainTopMenuController;
    events.AddObserver(this, "OnItemsChanged", &Self::OnItemsChanged);
    // These changes can touch several parts of the bar at once, so they share the full redraw.
    // ShowAll reads the player's record without a check, so they must not arrive before sign-in.
    for (const char* const change : {"OnAttributesChanged", "FlushMainUI", "OnRequestSeasonSuccess"})
        events.AddObserver(this, change, &Self::ShowAll);
    events.AddObserver(this, "NoticeCount", &Self::NoticeCount);
    for (const char* const change : {"UpdateLinkedPlayers", "GetGroupDetailSuccess"})
        events.AddObserver(this, change, &Self::UpdateLinkedPlayers);
    events.AddObserver(this, "NewMessageCount", &Self::NewMessageCount);
    events.AddObserver(this, "GetHonorPointSuccess", &Self::GetHonorPointSuccess);
    // Events tell of changes from now on, so the present values are fetched once by hand. The rest
    // waits for OnEnable, which first looks whether there is a player.
    UpdateLinkedPlayers();
    Presenter().SetUnReadNewMessage(PlayerData::Instance().ChatData->AllNotReadNum());
    Presenter().AnnounceRedPoint(PlayerData::Instance().NoticeData->unReadNoticeCount);
}

// The check for a player has to stay in front, because the calls after it use the player's data
// without asking again.
void MainTopMenuController::OnEnable() {
    if (!PlayerData::Instance().Info()) return;                 // nobody has signed in
    PlayerData::Instance().FriendData->CheckIsInitFriendData(); // until then nobody counts as online
    PlayerData::Instance().GroupData->CheckIsGetGroupDetail();
    Presenter().CloseInfo();
    const ConfigManager& tables = *ConfigManager::Instance();
    Presenter().ShowButtons(tables.IsSystemModelOpen(SystemSwitch::FeedBack),
                            tables.IsSystemModelOpen(SystemSwitch::Hall));
    ShowAll();
    Presenter().SetMoneyActive(MainTopMenuPresenter::TipsClickType::None);
}

// --- What is shown ---

void MainTopMenuController::ShowAll() {
    // ShowPlayerData uses up the gold won, so the count-up runs once even if several events lead
    // here in a row. The 0 puts the cups and the road in place without movement.
    ShowPlayerData();
    ShowCups(0);
    ShowRoadReward();
}

void MainTopMenuController::ShowCups(float seconds) {
    const PlayerData& player = PlayerData::Instance();
    // The rank is looked up for the cups shown, not for those owned, so its picture changes
    // together with the number. When the table has no rank for them, the picture is null.
    const std::int32_t cups = Without(player.Info()->cups(), player.ReportData->TankCups);
    const Ptr<MilitaryRankPrototype> rank = ConfigManager::Instance()->GetMilitary(cups);
    Presenter().SetCups(cups, seconds,
                        rank ? ClientUtil::GetSprite("militaryrank", rank->I18NName) : nullptr);
    ShowRoad(seconds);
}

void MainTopMenuController::ShowPlayerData() {
    PlayerData& player = PlayerData::Instance();
    const Ptr<Pb::PlayerInfo> info = player.Info();
    Presenter().SetPlayer(info->name(), ConfigManager::Instance()->GetPlayerRank(info->experience()),
                          ClientUtil::GetAvatarSprite(info->avatar()));
    const std::int32_t gold = Owned(ItemId::Golds), won = player.ReportData->AddGoldNum;
    if (won >= 1) {
        // Cleared at once, since many events call this method and each would otherwise replay the
        // count. With 500 owned and 40 won, the label is set to 460 and then counts to 500 within
        // a second.
        player.ReportData->AddGoldNum = 0;
        Presenter().SetGold(Without(gold, won), 0); // or the count would begin at 0 in a new hall
        GetWorld().Part<Sounds>().Play(UIAudioName::RockNumberAudio);
    }
    Presenter().SetGold(gold, won >= 1 ? 1 : 0);
    const SeasonData& season = *player.SeasonData;
    // The season's pop-up adds the awarded points.
    const std::int32_t awarded = season.isPopUp ? season.seasonHonorPoint : 0;
    Presenter().SetHonor(Without(Owned(ItemId::HonorPoint), awarded), 0);
    Presenter().SetCredits(Owned(ItemId::Credits));
    Presenter().ShowHonor(player.ItemEntities->IsHasItem(ItemId::HonorPoint));
}

void MainTopMenuController::ShowRoad(float seconds) {
    const PlayerData& player = PlayerData::Instance();
    const std::int32_t pending = player.ReportData->TankCups;
    const std::int32_t cups = Without(player.Info()->cups(), pending);
    // The record includes the pending cups just when the last battle set it. With 130 cups, a
    // record of 130 and 10 pending it counts as 120, so a step at 125 is not reached yet; with 110
    // cups the record stays 130.
    const std::int32_t most =
        Without(player.Data->most_cups(), player.Info()->cups() >= player.Data->most_cups() ? pending : 0);
    const RecordList<GrowthPrototype>& rows = ConfigManager::Instance()->GrowthConfig;
    // A reward still to be fetched fills the bar, whatever the present cups are. The record
    // decides, so a step once reached stays claimable after losses.
    if (std::ranges::any_of(
            rows, [&](const auto& row) { return row->Cups <= most && !GrowthRoad::IsClaimed(*row); })) {
        Presenter().MoveRoad(1, seconds);
        return;
    }
    // Takes the first row above the shown cups as the next step, which relies on the rows being
    // sorted by rising Cups. Beyond the last row the bar is full.
    const auto next = std::ranges::find_if(rows, [&](const auto& row) { return cups < row->Cups; });
    if (next == rows.end()) return Presenter().MoveRoad(1, seconds);
    const std::int32_t from = next == rows.begin() ? 0 : std::prev(next)->Get()->Cups;
    // The share of the way between two steps: with steps at 100 and 150 and 120 cups it is 20 / 50
    // = 0.4. Before the first step the way begins at 0. The next step lies above cups and from
    // does not, so the divisor stays above 0.
    Presenter().MoveRoad(static_cast<float>(cups - from) / static_cast<float>((*next)->Cups - from), seconds);
}

void MainTopMenuController::ShowRoadReward() {
    const std::int32_t cups = PlayerData::Instance().Info()->cups();
    const RecordList<GrowthPrototype>& rows = ConfigManager::Instance()->GrowthConfig;
    // Searched from the top, so the highest reached and unclaimed step wins. With 120 cups and
    // steps at 50, 100 and 150, an open reward at 100 is shown with true; once all is claimed, 150
    // is shown with false.
    for (const Ptr<GrowthPrototype>& row : rows | std::views::reverse)
        if (cups >= row->Cups && !GrowthRoad::IsClaimed(*row)) {
            Presenter().SetRoadReward(GrowthRoad::PictureOf(*row), true);
            return;
        }
    const auto next = std::ranges::find_if(rows, [&](const auto& row) { return cups < row->Cups; });
    // With every step reached and claimed, the last one stays on show. An empty table has no last
    // row to read, so the picture is left as it was.
    if (!rows.empty())
        Presenter().SetRoadReward(GrowthRoad::PictureOf(next == rows.end() ? *rows.back() : **next), false);
}

// --- Events ---

void MainTopMenuController::OnItemsChanged(NotificationArgs& args) {
    if (!args.empty()) { // chests show for themselves what was in them
        const std::int32_t reason = args[0].As<Ptr<Pb::ItemChanged>>()->reason();
        if (reason == Pb::OpenTokenChest || reason == Pb::OpenChest) return;
    }
    // Away from the main menu nothing is redrawn, and AddGoldNum is left untouched, so the gold is
    // not counted up where nobody sees it.
    if (MainUIMenuManager::Instance().CheckUIActive(MenuType::Main)) ShowPlayerData();
}

void MainTopMenuController::NoticeCount(NotificationArgs& args) {
    Presenter().AnnounceRedPoint(args.at(0).As<std::int32_t>());
}

// Takes no arguments, as the number is read from the player's data; this lets Initialize call it
// directly, too.
void MainTopMenuController::UpdateLinkedPlayers() {
    Presenter().SetFriendCount(PlayerData::Instance().LinkedPlayerMgr->OnlinePlayerCount());
}

void MainTopMenuController::NewMessageCount(NotificationArgs& args) {
    Presenter().SetUnReadNewMessage(args.at(0).As<std::int32_t>());
}

void MainTopMenuController::GetHonorPointSuccess() {
    // Cleared before the count starts, so that a redraw by ShowPlayerData no longer subtracts
    // these points.
    PlayerData::Instance().SeasonData->seasonHonorPoint = 0;
    GetWorld().Part<Sounds>().Play(UIAudioName::RockNumberAudio);
    Presenter().SetHonor(Owned(ItemId::HonorPoint), 1);
}

// --- Commands ---

void MainTopMenuController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = MainTopMenuController;
    // Built at the first command and shared from then on; it holds pointers to methods, so Run is
    // given the object to call them on. The keys must match the sent text letter for letter, odd
    // spellings included.
    static const Commands<Self> commands{
        {"buttonmenue", &Self::ToggleInfo},        {"tutorial", &Self::OpenTutorial},
        {"feedback", &Self::OpenFeedback},         {"loginout", &Self::Logout},
        {"setting", &Self::OpenSetting},           {"chat", &Self::OpenChat},
        {"battlereport", &Self::OpenBattleReport}, {"ClickMail", &Self::OpenMail}};
    commands.Run(*this, command, args);
}

void MainTopMenuController::OpenTutorial() {
    GameTutorialManager::EnterBattleTutorial();
    Presenter().CloseInfo();
}

void MainTopMenuController::OpenFeedback() {
    Feedback::GameFeedBackController::ShowFeedBackUI();
    Presenter().CloseInfo();
}

void MainTopMenuController::Logout() {
    // Without a channel the command has no effect.
    if (const auto channel = ChannelManager::Instance()) channel->Logout();
}

void MainTopMenuController::OpenSetting() {
    // When the check answers no, the info panel stays open as well, and the player keeps his
    // place.
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::SettingUI, true)) return;
    Setting::SettingController::ShowSettingUI({});
    Presenter().CloseInfo();
}

void MainTopMenuController::OpenChat() {
    Chat::ChatUIController::ShowChatUI(Chat::ChatBtnType::OnLinePlayer);
}

void MainTopMenuController::OpenBattleReport() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Info, MenuType::BattleReport);
}

void MainTopMenuController::OpenMail() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // The check comes before the tab is changed, so a refusal leaves the current menu alone. After
    // the change the mail menu's red point is set from the unread count.
    if (!menus.CheckUIIsOpen(&MenuType::MailUI, true)) return;
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    menus.SetRedPointCount(MenuType::MailUI, PlayerData::Instance().MailData->unReadMailCount);
}

} // namespace Client::UI::MainScene
