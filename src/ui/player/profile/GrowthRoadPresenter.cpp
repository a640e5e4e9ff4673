/*
 * Fills the player's card, keeps the countdown to the season's end running and checks a new name
 * before it is sent on. Initialize builds the road once, and Enter brings road, countdown and
 * avatar up to date on each visit.
 */
#include "ui/player/profile/GrowthRoadPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/tips/ChangeNameController.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/profile/ProfileTexts.h"

using Engine::Phrases;

namespace Client::UI::GrowthRoad {

namespace {

// Used both for the price on the panel and for the check of the credits, so the two can't drift
// apart.
constexpr std::int32_t kRenamePrice = 100; // credits

} // namespace

void GrowthRoadPresenter::Initialize() {
    // Has to come first: it makes the cells that InitFactor then resets and draws.
    InitCurve();
    InitFactor();
}

void GrowthRoadPresenter::Enter() {
    InitFactor();
    SetSeasonTime();
    playerHeadImg->SetSprite(ClientUtil::GetAvatarSprite(PlayerData::Instance().Info()->avatar()));
}

void GrowthRoadPresenter::SetPlayerData(const Pb::PbPlayerData& player) {
    const Pb::PlayerInfo& info = player.info();
    uidLabel->SetText(std::to_string(info.id()));
    playerNameLabel->SetText(info.name());
    maxCupsLabel->SetText(std::to_string(player.most_cups()));
    // The level isn't stored in what is read here but looked up from the experience.
    levelLabel->SetText(std::to_string(ConfigManager::Instance()->GetPlayerRank(info.experience())));
    createTimeLabel->SetText(JoinedOn(player.created_at()));
    teamLabel->SetText(GroupNameOf(info));
    playerHeadImg->SetSprite(ClientUtil::GetAvatarSprite(info.avatar()));
    RefreshTip();
}

void GrowthRoadPresenter::SetName(const std::string& name) {
    playerNameLabel->SetText(name);
    RefreshTip();
}

// What stands beside the name moves with its length.
void GrowthRoadPresenter::RefreshTip() {
    Engine::Rectangle::Of(*playerNameLabel->GetObject()->Parent())->RebuildLayout();
}

// --- the season's end

void GrowthRoadPresenter::SetSeasonTime() {
    // Each visit comes through here while a call from the last one may still wait; without the
    // cancel, countdowns would run side by side.
    CancelCalls("RefreshSeasonTime");
    const SeasonData& seasons = *PlayerData::Instance().SeasonData;
    const bool isThere = seasons.IsCanEnterSeason();
    // The end is read only if the season can be entered, as the && stops before it otherwise.
    const bool isOver = isThere && OnlineManager::ServerNowTimestamp() >= seasons.seasonData()->end_at();
    timeLabel->GetObject()->SetActive(isThere && !isOver);
    objEndLabel->SetActive(isOver);
    if (isThere && !isOver) RefreshSeasonTime();
}

void GrowthRoadPresenter::RefreshSeasonTime() {
    const std::int64_t end = PlayerData::Instance().SeasonData->seasonData()->end_at();
    timeLabel->SetText(ClientUtil::ShowRmainTime(end));
    // Calls SetSeasonTime and not itself, so each tick checks the end anew and swaps the countdown
    // for the end label when it is reached.
    CallLater("RefreshSeasonTime", ClientUtil::GetNextStep(end), [this] { SetSeasonTime(); });
}

// --- a new name

void GrowthRoadPresenter::ShowChangeNamePanel() {
    Common::ChangeNameCtr::ShowChangeNamePanel(
        PlayerData::Instance().Info()->name(), Phrases::Get("L645-ChangeName"),
        Phrases::Get("L648-NameDescripe"), ItemId::Credits, kRenamePrice,
        [self = Engine::Ref(this)](const std::string& name) {
            // The answer may come after this screen is gone, so the reference is tested first.
            if (self) self->EnsureClickChangeName(name);
        });
}

// An empty name is refused before the credits are looked at. Nothing is charged here; an accepted
// name only goes to the controller.
void GrowthRoadPresenter::EnsureClickChangeName(const std::string& name) {
    if (name.empty())
        TipsUIController::ShowTips(Phrases::Get("L651-NullName"));
    else if (PlayerData::Instance().ItemEntities->GetItemCount(ItemId::Credits) < kRenamePrice)
        TipsUIController::ShowTips(Phrases::Get("L652-NotEnoughDiamond"));
    else
        Send("ensureChangeName", name);
}

} // namespace Client::UI::GrowthRoad
