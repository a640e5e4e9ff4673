/*
 * Fills one row of a list of players: Show writes a whole Row into the texts, images and switches
 * and leaves the place to ShowPlace. The online texts come separately through ShowState, so a call
 * of Show alone doesn't renew them.
 */
#include "ui/social/friend/FriendIconPresenter.h"

#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Friend {

void FriendIconPresenter::Show(const Row& row) {
    ShowPlace(row.index);
    const bool isOwn = row.id == PlayerData::OwnId();
    bgImg->GetObject()->SetActive(isOwn);
    OnLineStateTxt->GetObject()->SetActive(!isOwn);
    friendHeadIcon->SetSprite(ClientUtil::GetAvatarSprite(row.avatar));
    friendNameTxt->SetText(row.name);
    friendName1Txt->SetText(row.name);
    armyGroupTxt->SetText(row.role < 0 ? "" : ClientUtil::GetGroupPost(row.role));
    friendNameTxt->GetObject()->SetActive(row.showPost);
    armyGroupTxt->GetObject()->SetActive(row.showPost);
    friendName1Txt->GetObject()->SetActive(!row.showPost);
    newObj->SetActive(row.isNew);
    tokenNumTxt->SetText(std::to_string(row.cups));
    seasonTxt->SetText(std::to_string(row.seasonLevel));
    // Any level from 0 up replaces the cups: level 0 shows the season, -1 the cups.
    cupsObj->SetActive(row.seasonLevel < 0);
    seasonObj->SetActive(row.seasonLevel >= 0);
}

void FriendIconPresenter::ShowPlace(std::int32_t index) {
    const std::int32_t place = index + 1;
    const auto badge = static_cast<std::size_t>(index);
    // Index 0 and -1 fail the first test and an index beyond the array fails the second. All of
    // these take the last sprite, so rankSpArr must not be empty.
    rankIconImg->SetSprite(index > 0 && badge < rankSpArr.size() ? rankSpArr[badge] : rankSpArr.back());
    // Entry 0 serves the places outside 1 to 3: index 1 is place 2 and takes "ff7200", index 5 is
    // place 6 and takes "ffffff".
    constexpr const char* kColors[]{"ffffff", "ffd800", "ff7200", "005aff"};
    rankNumTxt->SetText(
        ClientUtil::SetTextColor(kColors[place >= 1 && place <= 3 ? place : 0], std::to_string(place)));
    rankNumTxt->SetFontSize(place < 10 ? 100 : place < 100 ? 80 : 60);
    ClientExtensions::SetRankGradientColor(*rankGradient, place);
    rankObj->SetActive(place > 0);
    notRankObj->SetActive(place < 1);
}

void FriendIconPresenter::ShowState(const std::string& state, const std::string& time) {
    OnLineStateTxt->SetText(state);
    OnLineTimeTxt->SetText(time);
    OnLineTimeTxt->GetObject()->SetActive(!time.empty());
}

} // namespace Client::UI::Friend
