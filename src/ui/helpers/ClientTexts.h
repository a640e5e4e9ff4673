#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "proto/common.pb.h"
#include "ui/helpers/UISkillDes.h"

namespace Client {

// How far the player's friendship with another player has got.
enum class SendFriendType : std::int32_t { None, NotFriend, SendFriend /* asked */, Friend };

// Texts that screens put together, and how long they are; a part of ClientUtil.
class ClientTexts {
public:
    // The length as players see it: characters outside ASCII, and question marks, count two.
    static int GetCharacterLength(std::string_view text);
    // What stands between the first start and the next end; empty when one of them is missing.
    static std::string MidStrEx(std::string_view source, std::string_view start, std::string_view end);
    // The figures of skills as the tables write them: {"250202": {"Seconds": "5.1"}}. None for a text of
    // another form; members that are named by no number are passed over.
    static Ptr<SkillFigures> GetSkillDic(std::string_view json);
    // The text in the player's language, or else the first one. Empty if there is none.
    static std::string GetActivityLocalization(const Pb::I18NLanguage* texts);

    static std::string GetGroupPost(std::int32_t post); // 0 leads; numbers beyond the last are plain members
    static std::string GetGroupEnterCondition(std::int32_t rule);
    // Also gives the text key of the button that asks for friendship.
    static SendFriendType GetSendFriendType(std::int64_t playerId, std::string& textKey);
};

} // namespace Client
