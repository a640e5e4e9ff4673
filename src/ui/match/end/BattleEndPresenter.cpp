/*
 * Shows the result of a battle with its cups and rank, and brings the banner in late.
 * SetModelActive hides the battle's canvases, chooses between the result and the rank view, and
 * starts a timer of one second. FlushBattleEndData then fills in the texts, the picture and the
 * effect; the last two stay hidden until the timer calls ShowBanner. StopAnim cancels the timer,
 * for a panel that is left before the second is over.
 */
#include "ui/match/end/BattleEndPresenter.h"

#include "data/records/battles/Survival.h"
#include "engine/core/Format.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/FXManager.h"
#include "session/player/PlayerData.h"
#include "ui/battle/flow/BattleFlowController.h"
#include "ui/match/end/BattleTitle.h"

using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Account {

namespace {

// Makes the object the last child of its parent, which is drawn over the others.
void ToFront(const Ref<Engine::Object>& object) {
    object->SetSiblingIndex(object->Parent()->ChildCount() - 1);
}

} // namespace

void BattleEndPresenter::SetModelActive(std::int32_t mode) {
    for (const char* canvas : {"GameSceneCanvas", "HUDCanvas"})
        if (const Ref<Engine::Object> battle = GetWorld().Find(canvas)) battle->SetActive(false);
    battleResTran->SetActive(!IsSurvival(mode));
    rankInfoObj->SetActive(IsSurvival(mode));
    battleResultImg->GetObject()->SetActive(false);
    cupsObj->SetActive(mode != BattleModeId::Boss);
    SetModelData();
    SetBossModeType(mode);
    // A repeated call starts the second anew, so that the banner doesn't come twice.
    banner.Stop();
    banner = Tweens::Later(this, 1, [this] { ShowBanner(); });
}

void BattleEndPresenter::SetModelData() {
    const BattleTitle battle(PlayerData::Instance().BattleId);
    modelNameTxt->SetText(battle.mode);
    sceneNameTxt->SetText(battle.map);
    modelIconImg->SetSprite(battle.icon);
}

void BattleEndPresenter::SetBossModeType(std::int32_t mode) {
    bossTypeImg->SetActive(mode == BattleModeId::Boss);
    if (mode == BattleModeId::Boss) bossTypeDesTxt->SetText(Battle::BattleFlowController::bossModeDes);
}

void BattleEndPresenter::ShowBanner() {
    const Ref<Engine::Object> image = battleResultImg->GetObject();
    image->SetActive(true);
    image->SetLocalScale(Vector3(5));
    Tweens::Scale(image, Vector3(0.8f), {.seconds = 0.2f});
    GetWorld().Part<Engine::Sounds>().Play("UI_Loading_02");
    if (!particleFX) return;
    particleFX->GetObject()->SetActive(true);
    particleFX->Play();
}

void BattleEndPresenter::StopAnim() { banner.Stop(); }

void BattleEndPresenter::FlushBattleEndData(const Pb::PbBattleReport& report, std::int32_t mode) {
    // The order counts: mvpTran is moved last and so lies over battleResTran.
    ToFront(battleResTran);
    ToFront(mvpTran);
    mvpTran->SetActive(false);

    const Pb::PbPersonalBattleRecord& own = report.personal();
    ShowResult(own.result(), IsSurvival(mode) ? rankInfoObj : battleResTran);
    const std::int32_t cups = own.rewards().cups();
    // Only a gain needs a sign put before it: 8 becomes +8, 0 stays 0, and -3 brings its own
    // minus.
    for (const Ref<Engine::Text>& text : {cupsNumTxt, cupNumTxt})
        text->SetText(Engine::Format(cups < 1 ? "{0}" : "+{0}", cups));
    playerNameTxt->SetText(Engine::TextLayout::Escaped(PlayerData::Instance().Info()->name()));
    rankNumTxt->SetText(Engine::Format(Engine::Phrases::Get("L802-Num"), own.rank()));
    SetTextGradenColor(own.result());
    rankBgImg->SetSprite(rankArr.at(own.result() == Pb::Win ? 0 : 1));
}

// winImgArr is ordered won, lost, draw, and a draw shares the effect of a defeat. The effect is
// made once and kept for later calls. An unknown result sets no picture and plays no sound.
void BattleEndPresenter::ShowResult(std::int32_t result, const Ref<Engine::Object>& effectParent) {
    winObj->SetActive(result == Pb::Win);
    failObj->SetActive(result == Pb::Lose);
    // Belongs to the draw, as in the account panel.
    defeatObj->SetActive(result == Pb::Even);

    struct Look {
        std::size_t picture;
        // Only a reference, so a Look must not outlive the name it was given; here the names are
        // members and a Look lasts for one call.
        const std::string& effect;
        const char* sound;
    };
    const auto show = [&](const Look& look) {
        if (!particleFX) particleFX = FXManager::Instance().CreateUIFX(look.effect, effectParent);
        if (particleFX) particleFX->GetObject()->SetActive(false); // until the banner is there
        GetWorld().Part<Engine::Sounds>().Play(look.sound);
        battleResultImg->SetSprite(winImgArr.at(look.picture));
        battleResultImg->SetNativeSize();
    };
    if (result == Pb::Win) show({0, winFxName, "UI_Victory"});
    if (result == Pb::Lose) show({1, failFxName, "UI_Failure"});
    if (result == Pb::Even) show({2, failFxName, "UI_Draw"});
}

void BattleEndPresenter::SetTextGradenColor(std::int32_t result) {
    const bool won = result == Pb::Win;
    // The parts of a colour run from 0 to 1. In whole numbers 252 / 255 would give 0, hence the
    // 255.0f.
    const Engine::Color top = won ? Engine::Color{1, 252 / 255.0f, 230 / 255.0f}
                                  : Engine::Color{159 / 255.0f, 234 / 255.0f, 245 / 255.0f};
    const Engine::Color bottom =
        won ? Engine::Color{251 / 255.0f, 203 / 255.0f, 115 / 255.0f} : Engine::Color{0, 174 / 255.0f, 1};
    for (const Ref<Engine::Text>& text : {gradenColor, renkColor, mingColor})
        text->SetGradient(top, bottom);
}

void BattleEndPresenter::SetShareActive() {
    shareObj->SetActive(PlayerData::Instance().OpenShare);
    continueObj->SetActive(true);
}

// Takes both buttons away when a share begins and brings them back when it ends.
void BattleEndPresenter::SetBtnObjActive(bool show) {
    shareObj->SetActive(show);
    continueObj->SetActive(show);
}

} // namespace Client::UI::Account
