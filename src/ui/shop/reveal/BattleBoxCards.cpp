// How the reveal shows a single card: which one, its flip, and what follows.

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemKinds.h"
#include "engine/scene/Object.h"
#include "foundation/effects/FXManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/BattleBoxOpeningPresenter.h"
#include "ui/shop/reveal/ChestCrewController.h"
#include "ui/shop/reveal/ChestCurrencyInfoController.h"
#include "ui/shop/reveal/ChestExpressionController.h"
#include "ui/shop/reveal/ChestHallController.h"
#include "ui/shop/reveal/ChestNewCrewController.h"
#include "ui/shop/reveal/ChestNewTankInfoController.h"
#include "ui/shop/reveal/ChestPortraitController.h"
#include "ui/shop/reveal/ChestSkillInfoController.h"
#include "ui/shop/reveal/ChestTankPartInfoController.h"
#include "ui/shop/reveal/ShowPicture.h"
#include "ui/tanks/TankModelStage.h"

using Engine::Ref;

namespace Client::UI::BattleBox {

namespace {

constexpr float kHalfTurn = 0.15f, kWholeTurn = 0.3f; // seconds after the tap
// An item id: SetInfoByType hides the share button on its card even while sharing is open.
constexpr std::int32_t kNeverShared = 2201;

// Restarts the tweens from their beginning. Callbacks left on "finished" are dropped first, or
// they would run again at the end of this pass.
void Play(const std::vector<Ref<Engine::TweenPlayer>>& tweens) {
    for (const Ref<Engine::TweenPlayer>& tween : tweens) {
        tween->finished.Clear();
        tween->ResetToStart();
        tween->PlayForward();
    }
}

} // namespace

// The index runs over all cards, the basic rewards first and the translated ones behind them; with
// 3 basic rewards, index 3 is the first translated card. What the card before has left is cleared
// before the new one is filled, since each kind of item has its own info controller.
void BattleBoxOpeningPresenter::ShowItem(std::int32_t index, bool showRemain) {
    const Pb::PlayerItem* shown = ItemAt(index);
    if (!shown) return;
    objRemain->SetActive(showRemain && !isSingle);
    ShowChest(false);
    ClearStage();
    CloseEffects();
    CloseAllInfoUi();
    if (effectCommon) effectCommon->Hide();
    const Pb::PlayerItem item = *shown;
    SetInfoByType(*ConfigManager::Instance()->GetItem(item.id()), item, index >= basicRewards.size());
    // Counts the cards behind this one: with 5 cards, index 1 leaves 5 - 1 - 1 = 3, and the last
    // card leaves 0.
    leftRewardsCount->SetText(std::to_string(CardCount() - index - 1));
    if (spritePoint) spritePoint->SetNativeSize();
    playingAnimation = true;
    PlayAnimation();
}

// Chooses the info controller by the kind of item, and with it the source of the quality: a tank's
// comes from its tank record, that of crews, halls, portraits and expressions from the item
// itself. Whatever matches no kind is shown like a currency, with quality 0.
void BattleBoxOpeningPresenter::SetInfoByType(const ItemPrototype& prototype, const Pb::PlayerItem& item,
                                              bool isTranslated) {
    // Has to be set before the branches, as ShowTip looks up its prompt by this item.
    myItemTemp = item;
    const auto& tables = *ConfigManager::Instance();
    if (prototype.IsTank()) {
        if (const Ptr<TankPrototype> tank = tables.GetTank(prototype.Id)) myCurrentQuality = tank->Quality;
        chestNewTankInfoCtl->SetNewTankInfo(prototype);
        ShowTip(true);
    } else if (prototype.IsDecoration()) {
        chestNewTankInfoCtl->SetNewTankDecorationInfo(prototype);
        ShowTip(true);
    } else if (prototype.IsBelongThisFamily(ItemFamilyId::Material)) {
        SetMaterialInfo(prototype, item, isTranslated);
    } else {
        myCurrentQuality = prototype.Quality;
        if (prototype.IsCrew()) {
            chestNewCrewCtl->SetNewCrew(prototype);
            ShowTip(false);
        } else if (prototype.IsHallScene()) {
            chestHallCtl->SetHall(prototype);
        } else if (prototype.IsHeadPortrait()) {
            chestPortraitCtl->SetPortrait(prototype);
        } else if (prototype.IsBattleExpression()) {
            chestExpressionCtl->SetExpression(prototype);
        } else {
            myCurrentQuality = 0;
            chestCurrencyInfoCtl->SetCurrencyInfo(prototype, item, Later(item.id()), isTranslated);
            crewMatEffect->SetActive(true);
        }
    }
    // Applies to each kind of item, so it stands behind the branches. It only hides the button and
    // doesn't bring it back for the next card.
    if (!PlayerData::Instance().OpenShare || item.id() == kNeverShared) objShare->SetActive(false);
}

void BattleBoxOpeningPresenter::SetMaterialInfo(const ItemPrototype& prototype, const Pb::PlayerItem& item,
                                                bool isTranslated) {
    if (prototype.IsSkillMaterial()) {
        const auto material = ConfigManager::Instance()->GetSkillMaterialItem(prototype.Id);
        // Only material linked to a tank skill has this info; for other skill material nothing is
        // filled in.
        if (!material || material->Linked.SourceType != LinkedSkill::Type::TankSkill) return;
        chestSkillInfoCtl->SetTankSkilInfo(*material);
        ShowTip(true);
        return;
    }
    myCurrentQuality = prototype.Quality;
    if (prototype.IsCrewMaterial())
        chestCrewInfoCtl->SetCrewExpInfo(prototype, item, Later(item.id()), isTranslated);
    else
        chestTankPartInfoCtl->SetTankPartInfo(prototype, item, Later(item.id()), isTranslated);
}

// Shows the unlock prompt of the current item, if the tables have one. Crews pass false and get
// the text without the portrait object being active.
void BattleBoxOpeningPresenter::ShowTip(bool withPortrait) {
    const auto prompt = ConfigManager::Instance()->GetUnlockItemPrompt(myItemTemp.id());
    objDesTip->SetActive(prompt != nullptr); // what was said about another item would be wrong here
    if (!prompt) return;
    objDesTipPotrit->GetObject()->SetActive(withPortrait);
    objDesTipDes->SetText(ConfigManager::Instance()->GetLocalization(prompt->I18NPrompt));
    ShowPicture(*objDesTipPotrit, ClientUtil::GetSprite("crew", prompt->SpeakerIcon));
}

// --- the flip

void BattleBoxOpeningPresenter::PlayAnimation() {
    // The flip has two halves: the first tweens start at once, the second at 0.15 s, and at 0.3 s
    // the card lies open. Calls still pending from a previous card are cancelled, or they would
    // cut into the new flip.
    cardAnimationTrans->SetActive(true);
    Play(animaTween);
    CancelCalls("OnRotateHalf");
    CancelCalls("OnCardShow");
    CallLater("OnRotateHalf", kHalfTurn, [this] { OnRotateHalf(); });
    CallLater("OnCardShow", kWholeTurn, [this] { OnCardShow(); });
}

void BattleBoxOpeningPresenter::OnRotateHalf() {
    cardAnimationTrans1->SetActive(true);
    Play(animaTween1);
}

void BattleBoxOpeningPresenter::OnCardShow() {
    ShowSummaryAreas(false);
    objTitle->SetActive(false);
    objExtraTitle->SetActive(false);
    infoPanel->SetActive(true);
    cardAnimationTrans->SetActive(false);
    // The item is looked up again because this runs later than ShowItem. If there is none at the
    // current index, the reveal goes on to showing everything.
    const Pb::PlayerItem* item = ItemAt(currentIndex);
    if (!item) {
        playingAnimation = false;
        ShowAll();
        return;
    }
    myItemTemp = *item;
    CollectCards(currentIndex);
    Show(*ConfigManager::Instance()->GetItem(myItemTemp.id()));
}

// What follows once the card lies open.
void BattleBoxOpeningPresenter::Show(const ItemPrototype& prototype) {
    // Materials take the same split here as in SetMaterialInfo, so that the controller that filled
    // the card also animates it. Everything outside the material family goes through the currency
    // controller, even crews and halls, whose info another one has filled.
    playingAnimation = false;
    // These two end here, without a flight and without the common effect.
    if (prototype.IsSkillMaterial() || prototype.IsTank()) return;
    if (!prototype.IsBelongThisFamily(ItemFamilyId::Material))
        chestCurrencyInfoCtl->FillMountMove(prototype, Later(prototype.Id), myItemTemp);
    else if (prototype.IsCrewMaterial())
        chestCrewInfoCtl->FlyAnimation(myItemTemp, Later(prototype.Id));
    else
        chestTankPartInfoCtl->FlyAnimation(myItemTemp);
    PlayCommonEffect();
}

void BattleBoxOpeningPresenter::PlayCommonEffect() {
    // The effect is created for the first card that needs it and then kept; ShowItem only hides
    // it. If creation gave nothing, the next card tries again.
    if (!effectCommon) effectCommon = FXManager::Instance().CreateUIFX(effectCommonName, effectCommonParent);
    if (effectCommon) effectCommon->Play();
}

// Closes the effects whatever kind the last card was, so ShowItem needn't remember which
// controller was in use.
void BattleBoxOpeningPresenter::CloseEffects() {
    chestCrewInfoCtl->CloseEffect();
    chestTankPartInfoCtl->CloseEffect();
    chestCurrencyInfoCtl->CloseEffect();
    chestNewTankInfoCtl->CloseEffect();
    chestSkillInfoCtl->CloseEffect();
    chestNewCrewCtl->CloseEffect();
}

} // namespace Client::UI::BattleBox
