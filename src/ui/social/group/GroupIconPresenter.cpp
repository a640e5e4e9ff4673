/*
 * Writes a group's data into a list cell that has two layouts, with and without a rank. ShowGroup
 * fills the badge and name of both, so ShowRank and ShowWithoutRank need only switch objects and
 * can follow it in either case.
 */
#include "ui/social/group/GroupIconPresenter.h"

#include "engine/core/Text.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void GroupIconPresenter::ShowGroup(std::int32_t badgeId, const std::string& name,
                                   const std::string& description, const std::string& members,
                                   std::int64_t cups) {
    const Ptr<Engine::Sprite> badge = ClientUtil::GetGroupBadgeIcon(badgeId);
    groupIconImg->SetSprite(badge);
    groupIcon1Img->SetSprite(badge);
    groupNameTxt->SetText(name);
    groupName1Txt->SetText(name);
    groupDesTxt->SetText(Shortened(description));
    groupNumTxt->SetText(members);
    groupCupsNumTxt->SetText(std::to_string(cups));
}

std::string GroupIconPresenter::Shortened(const std::string& description) const {
    // NextCharacter moves end on, so the loop has no step of its own and cuts between whole
    // characters. If the prefixes measure 22, 23 and 25 against a length of 24, the cut comes
    // after the third; a text that stays below 24 is returned whole.
    for (std::size_t end = 0; end < description.size();) {
        Engine::NextCharacter(description, end);
        const std::string part = description.substr(0, end);
        if (ClientUtil::GetCharacterLength(part) >= length) return part + "...";
    }
    return description;
}

void GroupIconPresenter::ShowWithoutRank() {
    notRankObj->SetActive(true);
    rankObj->SetActive(false);
}

void GroupIconPresenter::ShowRank(std::int32_t rank) {
    notRankObj->SetActive(false);
    rankObj->SetActive(true);
    notRankNumObj->SetActive(rank < 0);
    rankIconObj->SetActive(rank >= 0);
    if (rank < 0) return;
    rankTxt->SetText(std::to_string(rank));
    // More digits get a smaller font: place 7 is drawn at 100, 42 at 80 and 100 at 60.
    rankTxt->SetFontSize(rank < 10 ? 100 : rank < 100 ? 80 : 60);
    ClientExtensions::SetRankGradientColor(*rankGradient, rank);
}

} // namespace Client::UI::ArmyGroup
