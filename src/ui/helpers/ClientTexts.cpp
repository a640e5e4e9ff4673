/*
 * Builds strings for screens out of phrases, server messages and table texts. Skill figures arrive
 * as JSON: GetSkillDic parses it into lists of UISkillDes by skill id, and the constructor of each
 * entry uses MidStrEx to derive a second text without its coloured part. The group texts pick a
 * phrase key by number and look it up through PhraseAt. Nothing is kept between calls; the
 * language and the friends are read afresh each time.
 */
#include "ui/helpers/ClientTexts.h"

#include <algorithm>
#include <array>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Json.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/StringUtils.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"

namespace Client {

namespace {

constexpr std::array kGroupRole{"L243-Leader", "L244-DeputyLeader", "L245-Senior", "L246-Member"};
constexpr std::array kTypeId{"L237-Enter", "L238-Examine", "L239-NoEnter"};

// Numbers outside the table are moved to its nearest end: with the four roles, -1 gives the first
// and 7 the last. The lower bound comes before the cast, since a negative number would turn into a
// huge unsigned one and pick the last key.
template <std::size_t Count>
std::string PhraseAt(const std::array<const char*, Count>& keys, std::int32_t index) {
    return Engine::Phrases::Get(keys[std::min(static_cast<std::size_t>(std::max(index, 0)), Count - 1)]);
}

// The part must not be empty, because an empty one is found at every position and the loop would
// not end. After a cut the search goes on at the same position, where the following text has moved
// up.
void RemoveAll(std::string& text, const std::string& part) {
    for (std::size_t at = text.find(part); at != std::string::npos; at = text.find(part, at))
        text.erase(at, part.size());
}

} // namespace

// KeyValue copies the member FullValue, as the parameter has been moved from by then. This needs
// FullValue to be declared before KeyValue.
UISkillDes::UISkillDes(std::string name, std::string fullText)
    : TrueName(std::move(name)),
      FullValue(std::move(fullText)),
      KeyValue(FullValue) {
    // The first coloured piece is cut out together with its tags, wherever exactly that piece
    // occurs. Pieces with another colour or wording stay.
    RemoveAll(KeyValue, "<color" + ClientTexts::MidStrEx(FullValue, "<color", "</color>") + "</color>");
}

int ClientTexts::GetCharacterLength(std::string_view text) {
    int length = 0;
    for (std::size_t at = 0; at < text.size();) {
        // NextCharacter moves the position on, so the loop has no step of its own. "A?" gives 1 +
        // 2 = 3.
        const char32_t letter = Engine::NextCharacter(text, at);
        length += letter < 128 && letter != '?' ? 1 : 2;
    }
    return length;
}

std::string ClientTexts::MidStrEx(std::string_view source, std::string_view start, std::string_view end) {
    return StringUtils::SubstringBetween(source, start, end).value_or("");
}

Ptr<SkillFigures> ClientTexts::GetSkillDic(std::string_view json) {
    std::string text(json);
    // Quotes may come escaped, which would not parse. Every backslash goes, also those inside
    // values.
    std::erase(text, '\\');
    const Json skills = ReadForeignJson(text);
    if (!skills.is_object()) {
        // A text that the tables lack arrives as its own key. Only figures that are broken are logged.
        if (text.starts_with('{')) Engine::EngineLog::Error("No figures of skills: {0}", text);
        return nullptr;
    }
    const auto figures = MakePtr<SkillFigures>();
    for (const auto& [key, lines] : skills.items()) {
        const auto id = NumberFromText<std::int32_t>(key);
        if (!id || !lines.is_object()) continue;
        std::vector<UISkillDes>& list = (*figures)[*id];
        // A string is taken as it is, since dumping it would add quotes; a plain number such as
        // 5.1 becomes "5.1".
        for (const auto& [name, value] : lines.items())
            list.emplace_back(name, value.is_string() ? value.get<std::string>() : value.dump());
    }
    return figures;
}

std::string ClientTexts::GetActivityLocalization(const Pb::I18NLanguage* texts) {
    if (!texts || texts->texts().empty()) return {};
    const std::int32_t language = ConfigManager::Instance()->CurrentLanguageId;
    const auto own = std::ranges::find_if(
        texts->texts(), [&](const Pb::I18NText& text) { return text.language() == language; });
    std::string text = own == texts->texts().end() ? texts->texts(0).text() : own->text();
    // A backslash followed by the letter n or by a real line break is replaced, both characters
    // together, by one line break. Other backslashes stay.
    for (std::size_t at = text.find('\\'); at != std::string::npos; at = text.find('\\', at + 1))
        if (at + 1 < text.size() && (text[at + 1] == 'n' || text[at + 1] == '\n')) text.replace(at, 2, "\n");
    return text;
}

std::string ClientTexts::GetGroupPost(std::int32_t post) { return PhraseAt(kGroupRole, post); }

std::string ClientTexts::GetGroupEnterCondition(std::int32_t rule) { return PhraseAt(kTypeId, rule); }

SendFriendType ClientTexts::GetSendFriendType(std::int64_t playerId, std::string& textKey) {
    const FriendData& friends = *PlayerData::Instance().FriendData;
    // Friendship is checked first, so a request that is still listed does not matter for someone
    // who is already a friend.
    if (friends.GetPlayerInfoByPlayerId(playerId)) {
        textKey = "L258-Friend";
        return SendFriendType::Friend;
    }
    const bool wasAsked = friends.IsAddInRequest(playerId);
    textKey = wasAsked ? "L257-SendRequest" : "L148-SendRequest";
    return wasAsked ? SendFriendType::SendFriend : SendFriendType::NotFriend;
}

} // namespace Client
