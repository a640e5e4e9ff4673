// The lines that tell of events in a group or team.

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "session/player/group/GroupData.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/helpers/ClientUtil.h"

namespace {

// Both point to string literals, so GroupTips can hand them out at any time.
constexpr const char* kGood = "Gbg"; // sprites behind the lines
constexpr const char* kBad = "Rbg";

struct Line {
    Pb::GroupMsgType type;
    const char* background;
    bool namesTwo; // names the member concerned, then the one who did it
};

// A type without a row here yields no text, so a new kind of event needs its row as well as its
// two localized texts, one for groups and one for teams.
constexpr Line kLines[] = {
    {Pb::Create, kGood, false},   {Pb::AgreeApply, kGood, true}, {Pb::RefuseApply, kBad, true},
    {Pb::Join, kGood, false},     {Pb::Leave, kBad, false},      {Pb::Kick, kBad, true},
    {Pb::Promotion, kGood, true}, {Pb::Demotion, kBad, true},    {Pb::Transfer, kGood, true},
};

} // namespace

std::string GroupData::GroupTips(Pb::GroupMsgType type, const Members& members, std::string& background,
                                 ChannelKind channel) {
    // A message may carry fewer members than its text names. The default instance then gives an
    // empty name instead of a read past the end.
    const auto member = [&](int index) -> const Pb::MsgMember& {
        return index < members.size() ? members.Get(index) : Pb::MsgMember::default_instance();
    };
    for (const Line& line : kLines) {
        if (line.type != type) continue;
        background = line.background;
        const char* key = channel == ChannelKind::Group ? "GroupMsg_{0}" : "TeamMsg_{0}";
        const std::string text = ConfigManager::Instance()->GetLocalization(Engine::Format(key, type));
        if (!line.namesTwo) return Client::UI::FormatLiteral(text, member(0).name());
        // Member 1 fills the first place in the text and member 0 the second. The third is the
        // post that belongs to member 1's role.
        return Client::UI::FormatLiteral(text, member(1).name(), member(0).name(),
                                         Client::ClientUtil::GetGroupPost(member(1).role()));
    }
    // For an unlisted type the caller's background stays as it was.
    return {};
}
