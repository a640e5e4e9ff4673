/*
 * Fills a player's card. The helpers write most values into two sets of widgets at once, and
 * SetMirrorData is told afterwards which side the card is on. During loading a bar runs that
 * SetTankReady completes; otherwise stars can take its place. FlushTankInfoData has to come first:
 * it would start the bar anew after SetTankReady, and MvpMark goes by the side marks that it sets.
 */
#include "ui/match/versus/VSIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "data/records/Enumerations.h"
#include "data/records/battles/Survival.h"
#include "engine/tween/Tweens.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;
using Engine::Tweens;

namespace Client::UI::VS {

namespace {

void Write(const Ref<Engine::Text>& one, const Ref<Engine::Text>& two, const std::string& text) {
    one->SetText(text);
    two->SetText(text);
}

void Write(const Ref<Engine::Image>& one, const Ref<Engine::Image>& two, const Ptr<Engine::Sprite>& sprite) {
    for (const auto& image : {one, two}) {
        image->SetSprite(sprite);
        // The images take the sprite's own size. ShowTank sets the quality frames without this
        // helper, so they keep theirs.
        image->SetNativeSize();
    }
}

void Show(const Ref<Engine::Image>& one, const Ref<Engine::Image>& two, bool on) {
    one->GetObject()->SetActive(on);
    two->GetObject()->SetActive(on);
}

} // namespace

void VSIconPresenter::FlushTankInfoData(const BattleData& player, const Look& look) {
    const std::int32_t mode = ClientUtil::GetModelType(PlayerData::Instance().BattleId);
    const bool isSurvival = IsSurvival(mode);
    const bool isAlly = player.allience == look.playerAlliance;

    Write(playerName1Txt, playerName2Txt, NameOf(player, isAlly));
    leftProcessObj->SetActive(look.showProgress);
    rightProcessObj->SetActive(look.showProgress);
    if (look.showProgress) ShowProcess();

    SetModeStarImage(mode);
    Show(starImg, star2Img, !look.showProgress && mode != BattleModeId::Base);
    // In Capture mode a value of 35 is written as 35'', in the others as 35.
    Write(starNumTxt, star2NumTxt,
          std::to_string(player.starNum) + (mode == BattleModeId::Capture ? "''" : ""));
    mvpObj->SetActive(look.showMvp && look.isOwnSide);
    mvpObj2->SetActive(look.showMvp && !look.isOwnSide);

    // In survival each player gets teamObj, ally or not. In other modes the alliance decides, and
    // one of the two is on.
    teamObj->SetActive(isAlly || isSurvival);
    oppentObj->SetActive(!isAlly && !isSurvival);
    CheckJoinTeam(player, isAlly);
    ShowTank(player);
    SetMirrorData(look.isOwnSide);
    // Comes last, because the backgrounds have to fit the name written above.
    nameBgTect->RebuildLayout();
    nameBg2Rect->RebuildLayout();
}

void VSIconPresenter::ShowTank(const BattleData& player) {
    Write(cupsTxt, cups2Txt, std::to_string(player.tankCups));
    Write(lvTxt, lv2Txt, std::to_string(player.tankLv));
    const Ptr<TankPrototype> tank = ConfigManager::Instance()->GetTank(player.tankId);
    // For an unknown tank the cups and the level are already written, while name, type and frame
    // stay as they were.
    if (!tank) return;
    Write(tankNameTxt, tank2NameTxt,
          ConfigManager::Instance()->GetLocalization(tank->GetI18NName(player.tankLv)));
    Write(tankTypeImg, tankType2Img, ClientUtil::GetSprite("tanktype", tank->SubFamily->Keyname));
    if (const auto frame = static_cast<std::size_t>(tank->Quality - 1); frame < tankQuality.size())
        for (const auto& image : {tankQualityImg, tankQuality2Img})
            image->SetSprite(tankQuality[frame]);
}

void VSIconPresenter::CheckJoinTeam(const BattleData& player, bool isAlly) {
    const bool hasTeam = player.teamRole != static_cast<std::int32_t>(TeamRole::None);
    Show(teamIcon, teamIcon2Img, hasTeam);
    if (!hasTeam) return;
    // Being an ally isn't enough: the player must also be found in the user's own team.
    const bool isOwnTeam = isAlly && PlayerData::Instance().TeamData->GetPbTeamMember(player.playerId);
    const bool isLeader = player.teamRole == static_cast<std::int32_t>(TeamRole::Leader);
    // Picture 0 is for a member of the own team, 1 for its leader and 2 for other teams. Only
    // other teams get a number.
    Write(teamIcon, teamIcon2Img, teamSpArr.at(!isOwnTeam ? 2 : isLeader ? 1 : 0));
    Write(teamNumTxt, teamNum2Txt, isOwnTeam ? "" : std::to_string(player.teamIndex));
}

void VSIconPresenter::SetModeStarImage(std::int32_t mode) {
    // Modes without a picture of their own share number 1.
    const std::size_t sign = mode == BattleModeId::Base      ? 0
                             : mode == BattleModeId::Boss    ? 2
                             : mode == BattleModeId::Capture ? 3
                                                             : 1;
    Write(starImg, star2Img, modeSpArr.at(sign));
}

// How far a player has loaded isn't known. The bar stops before its end, until SetTankReady fills it.
void VSIconPresenter::ShowProcess() {
    for (const auto& fill : {fill1Img, fill2Img}) {
        fill->SetFill(0);
        Tweens::Fill(fill, 0.8f, {.seconds = 2, .delay = 0.2f});
    }
}

void VSIconPresenter::SetTankReady(bool ready) {
    if (!ready) return;
    for (const auto& fill : {fill1Img, fill2Img}) {
        // The running tween has to stop first, or it would pull the full bar back towards 0.8.
        Tweens::Stop(fill);
        fill->SetFill(1);
    }
}

Ref<Engine::Object> VSIconPresenter::MvpMark() const { return oppentObj->IsActive() ? mvpObj2 : mvpObj; }

} // namespace Client::UI::VS
