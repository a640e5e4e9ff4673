/*
 * Works out how high a chat line is and fills its cell. GetItemSize and SetData both go through
 * SizeOf, so the room that the list reserves matches the size that the cell takes. SizeOf has the
 * presenter measure the text and remembers the result, while GetChatHight estimates from a count
 * of rows and needs no cell. RefreshFriendChat and FlushFriendChatIconData differ in the avatar
 * they pass to SetData, which also stores the callback that OnIconClick runs.
 */
#include "ui/social/chat/FriendChatIconController.h"

#include <string_view>

#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Vector2;
using Engine::Vector3;

namespace Client::UI::Chat {

namespace {

constexpr float kNoteHeight = 80;
constexpr std::size_t kMostMeasured = 20'000;

bool IsOwn(const ChatInfo& line) { return line.SenderId == PlayerData::OwnId(); }

} // namespace

// --- How high it is ---

std::int32_t FriendChatIconController::CalculateCharLine(std::int32_t length) {
    // Rounds up: with 50 to a row, a length of 50 takes one row and 51 takes two.
    return (length + cellLength - 1) / cellLength;
}

float FriendChatIconController::GetChatHight(const ChatInfo& line) {
    std::int32_t rows = 0;
    std::string_view rest = line.SenderContent;
    for (bool hasMore = true; hasMore;) {
        const std::size_t end = rest.find('\n');
        rows += CalculateCharLine(ClientUtil::GetCharacterLength(rest.substr(0, end)));
        hasMore = end != std::string_view::npos;
        if (hasMore) rest.remove_prefix(end + 1);
    }
    // An own line of length 120 has 3 rows, which gives 150 + 3 * 36 = 258. From somebody else it
    // would be 278.
    return (IsOwn(line) ? slefInitY : friendInitY) + static_cast<float>(rows) * cellHight;
}

Vector2 FriendChatIconController::GetItemSize(const Value& data) { return SizeOf(*data.As<Ptr<ChatInfo>>()); }

Vector2 FriendChatIconController::SizeOf(const ChatInfo& line) {
    if (line.IsSys == 1) return {cellXSize, kNoteHeight};
    // The map is static and outlives the cells, so it is emptied when it gets too large. Texts
    // still in use are then measured again.
    if (measured.size() > kMostMeasured) measured.clear();
    // The height is kept without the frame around it, since the same text may occur in an own line
    // and in another's, and these add different amounts.
    const auto [text, isNew] = measured.try_emplace(line.SenderContent);
    if (isNew) text->second = Presenter().GetContentSize(line.SenderContent);
    return {cellXSize, text->second + (IsOwn(line) ? slefInitY : friendInitY)};
}

// --- What it shows ---

void FriendChatIconController::RefreshFriendChat(const Ptr<ChatInfo>& line, LineClick callback) {
    SetData(line, std::move(callback), 0);
}

void FriendChatIconController::FlushFriendChatIconData(const Ptr<ChatInfo>& line, LineClick callback) {
    const Ptr<Pb::PlayerInfo> sender =
        PlayerData::Instance().FriendData->GetPlayerInfoByPlayerId(line->SenderId);
    SetData(line, std::move(callback), sender ? sender->avatar() : line->SenderAvatar);
}

void FriendChatIconController::SetData(const Ptr<ChatInfo>& line, LineClick callback, std::int32_t avatarId) {
    // Stored before the branch for events, so that a reused cell doesn't hold on to the line and
    // callback it had before.
    chatInfo = line;
    clickBackFunc = std::move(callback);
    const Vector2 size = SizeOf(*line);
    if (line->IsSys == 1) {
        Presenter().SetSysChatData(line->SenderContent, line->ImgBgName, size);
        return;
    }
    const bool isOwn = IsOwn(*line);
    // An own line takes the player's present avatar, whatever avatarId says.
    const std::int32_t avatar = isOwn           ? PlayerData::Instance().Info()->avatar()
                                : avatarId != 0 ? avatarId
                                                : line->SenderAvatar;
    Presenter().SetFriendChatData(*line, isOwn, ClientUtil::GetAvatarSprite(avatar), size);
}

void FriendChatIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<FriendChatIconController> commands{
        {"iconclick", &FriendChatIconController::OnIconClick}};
    commands.Run(*this, command, args);
}

void FriendChatIconController::OnIconClick(Vector3 position) {
    if (clickBackFunc) clickBackFunc(chatInfo, position);
}

} // namespace Client::UI::Chat
