/*
 * Plays a result as a small state machine moved on by taps. One of the three Set methods resets
 * the state through Recover and fills the reward lists; after that OnNextClick leads from the
 * chest through the cards to the summary and the end, and Jump goes to the summary early.
 * currentIndex counts through basicRewards and then extraRewards as if they were one list. The
 * flags showChest, isShowAll and isSingle decide what a tap means, and playingAnimation blocks
 * taps. The small cards gather in TransformList until the next Recover destroys them.
 */
#include "ui/shop/reveal/BattleBoxOpeningPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/StringUtils.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ChestExpressionController.h"
#include "ui/shop/reveal/ChestHallController.h"
#include "ui/shop/reveal/ChestPortraitController.h"
#include "ui/shop/reveal/ShowPicture.h"
#include "ui/tanks/TankModelStage.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::BattleBox {

namespace {

constexpr std::int32_t kRowLength = 5;
constexpr float kLowSummary = -576.95f; // where the summary waits for its closing step

// The chest of the hall's token bar; none for any other index.
std::int32_t TokenChest(std::int32_t index) {
    // Index 1 has its chest in the player's own data, index 0 in the configuration, where a
    // missing option gives 0.
    if (index == 1) return PlayerData::Instance().ExtraData->token_chest_id();
    return index == 0 ? ConfigManager::Instance()->GetOption("star_token_chest_id", 0) : 0;
}

} // namespace

void BattleBoxOpeningPresenter::Initialize() {
    animaTween = cardAnimationTrans->GetAll<Engine::TweenPlayer>();
    animaTween1 = cardAnimationTrans1->GetAll<Engine::TweenPlayer>();
    for (const auto& tween : animaTween)
        tween->Restart();
    for (const auto& tween : animaTween1)
        tween->Restart();
}

// --- the three presentations

void BattleBoxOpeningPresenter::SetData(const ItemList& basic, const ItemList& translated,
                                        std::int32_t chestId, std::int32_t index, const ItemAmounts& later) {
    objJump->SetActive(true);
    // Recover resets flags and visibility, so whatever differs from its defaults has to be set
    // after it.
    Recover();
    isSingle = false;
    const Ptr<ItemPrototype> chest =
        ConfigManager::Instance()->TryGetItem(chestId != 0 ? chestId : TokenChest(index));
    const Ptr<Engine::Sprite> picture = chest ? ClientExtensions::GetBoxOpenSprite(*chest) : nullptr;
    basicRewards = basic;
    extraRewards = translated;
    addRewards = later;
    // The lists are sorted separately, so translated items stay behind all basic ones, as ItemAt
    // expects.
    SortList(basicRewards);
    SortList(extraRewards);
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ChestOpen);
    // Counts both lists, so it has to follow their assignment.
    leftRewardsCount->SetText(std::to_string(CardCount()));
    objRedCount->SetActive(true);
    objRemain->SetActive(false);
    CloseAllInfoUi();
    ShowPicture(*spriteBox, picture);
    ShowPicture(*spriteLittleBox, picture);
    ClearStage();
    // The first tap now shows card 0 without moving currentIndex.
    showChest = true;
}

void BattleBoxOpeningPresenter::SetSingleData(const ItemList& kept, const ItemList& translated,
                                              const ItemAmounts& later) {
    objJump->SetActive(false);
    Recover();
    isSingle = true;
    // Recover has just made the chest visible, so hiding it must come later.
    ShowChest(false);
    spriteLittleBox->SetSprite(nullptr);
    cardAnimationTrans1->SetActive(false);
    basicRewards = kept;
    addRewards = later;
    extraRewards = translated;
    SortList(extraRewards);
    objRedCount->SetActive(basicRewards.size() > 1);
    objRemain->SetActive(false);
    // No chest waits for a tap here, so card 0 is shown at once. Recover has set the index, and
    // the lists must be filled by now.
    ShowItem(currentIndex, true);
    showChest = false;
}

void BattleBoxOpeningPresenter::SetLockModeData(const BattleModeSlotPrototype& slot) {
    objJump->SetActive(false);
    basicRewards.Clear();
    extraRewards.Clear();
    isSingle = false;
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::GetChestModeLock);
    Recover();
    // There are no cards, so the presentation starts in the state of a finished summary and the
    // first tap ends it. Recover clears this flag, hence the order.
    isShowAll = true;
    ShowChest(false);
    objRemain->SetActive(false);
    objRedCount->SetActive(false);
    ShowPicture(*infoLockModeIcon, ClientUtil::GetSprite("modelSelect", slot.Icon));
    const ConfigManager& tables = *ConfigManager::Instance();
    infoLockName->SetText(tables.GetLocalization(slot.I18NName));
    infoLockNum->SetText(tables.GetLocalization(slot.I18NTitle));
    infoLockDes->SetText(
        Engine::Trimmed(StringUtils::WithLineBreaks(tables.GetLocalization(slot.I18NDetail))));
    CloseAllInfoUi();
    ClearStage();
    showChest = false;
    // These two are among the parts that CloseAllInfoUi hides, so they can only be shown after it.
    lockModeInfo->SetActive(true);
    infoPanel->SetActive(true);
}

void BattleBoxOpeningPresenter::Recover() {
    // A call still pending from the previous presentation would otherwise act on the cards of the
    // new one.
    CancelCalls("OnRotateHalf");
    CancelCalls("OnCardShow");
    myTweeners->Stop();
    // If this stayed set after the calls were cancelled, OnNextClick and Jump would go on ignoring
    // the player.
    playingAnimation = false;
    objTitle->SetActive(false);
    objExtraTitle->SetActive(false);
    objShare->SetActive(false);
    isShowAll = false;
    currentIndex = 0;
    ShowChest(true);
    for (const Ref<Object>& card : TransformList)
        if (card) card->Destroy();
    TransformList.clear();
}

// Sorts by family and quality.
void BattleBoxOpeningPresenter::SortList(ItemList& items) {
    // Ascending by family order, then by quality: (2, 1), (1, 5), (1, 3) becomes (1, 3), (1, 5),
    // (2, 1). Items without a family count as order 0, and equal items keep their order. Every id
    // must be in the configuration, as the prototype is used unchecked.
    std::ranges::stable_sort(items, {}, [](const Pb::PlayerItem& item) {
        const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
        return std::pair(prototype->SubFamily ? prototype->SubFamily->Order : 0, prototype->Quality);
    });
}

const Pb::PlayerItem* BattleBoxOpeningPresenter::ItemAt(std::int32_t index) const {
    // With 3 basic and 2 translated items, index 3 is the first translated one and index 5 gives
    // null. The pointer leads into the lists, so it must not be kept when they change.
    if (index < 0 || index >= CardCount()) return nullptr;
    return index < basicRewards.size() ? &basicRewards[index] : &extraRewards[index - basicRewards.size()];
}

std::int32_t BattleBoxOpeningPresenter::Later(std::int32_t itemId) const {
    const auto found = addRewards.find(itemId);
    // Adds the cards after the current one to what later results bring. If those bring 10 of an
    // item and a following card brings 8, the answer is 18; the current card's own amount is left
    // out. The sum saturates instead of overflowing.
    std::int32_t later = found == addRewards.end() ? 0 : found->second;
    for (std::int32_t i = currentIndex + 1; i < CardCount(); ++i)
        if (ItemAt(i)->id() == itemId) later = SaturatingSum(later, ItemAt(i)->value());
    return later;
}

// --- what the player does

void BattleBoxOpeningPresenter::OnNextClick() {
    if (playingAnimation) return;
    if (showChest) {
        // Card 0 is still unseen, so the index must not advance on this tap.
        ShowItem(currentIndex, true);
        showChest = false;
        return;
    }
    ++currentIndex;
    // Has to be tested before the index: after a Jump from card 1 of 8 the index is still below
    // the card count, and the tap would lead back to a card.
    if (isShowAll) {
        ShowSummaryAreas(false);
        EndPresentation();
    } else if (currentIndex < CardCount()) {
        ShowItem(currentIndex, true);
    } else if (isSingle) {
        // A single result has no summary; the tap after its last card ends it.
        EndPresentation();
    } else {
        objRemain->SetActive(false);
        ShowAll();
    }
}

void BattleBoxOpeningPresenter::Jump() {
    if (playingAnimation) return;
    // No card is left to skip, so this is an ordinary tap. With a chest of one card it shows that
    // card instead of the summary.
    if (currentIndex + 1 >= CardCount()) {
        OnNextClick();
        return;
    }
    // The skipped cards are filled too: that makes their small copies, and puts new paints on their tanks.
    for (std::int32_t i = showChest ? 0 : currentIndex + 1; i < CardCount(); ++i) {
        // The loop begins at card 0 while the chest is still closed, otherwise behind the current
        // card: from card 2 it fills 3 and onwards.
        const Pb::PlayerItem item = *ItemAt(i);
        SetInfoByType(*ConfigManager::Instance()->GetItem(item.id()), item, i >= basicRewards.size());
        // Collected after each card, because CollectCards puts every waiting copy into the row of
        // the index it gets.
        CollectCards(i);
    }
    // Otherwise the tap on the summary would open card 0.
    showChest = false;
    objRemain->SetActive(false);
    ClearStage();
    ShowAll();
}

void BattleBoxOpeningPresenter::OnClickShare() {
    using Share = ShareSdkTool::ShareType;
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(myItemTemp.id());
    if (!item) return;
    const auto share = [](Share type) {
        ChannelManager::Instance()->ShowShare(static_cast<std::int32_t>(type));
    };
    // The first kind that matches decides; an item of no listed kind shares nothing.
    if (item->IsDecoration())
        share(Share::ChestDecorate);
    else if (item->IsTank())
        share(Share::ChestTank);
    else if (item->IsCrew())
        share(Share::ChestCrew);
    else if (item->IsSkillMaterial())
        share(Share::ChestSkill);
}

void BattleBoxOpeningPresenter::EndPresentation() {
    ClearStage();
    ShowChest(false);
    infoPanel->SetActive(false);
    crewMatEffect->SetActive(false);
    // Sent last, when the views above are already hidden. The small cards remain until the next
    // Recover.
    Send("Back");
}

// --- the summary

void BattleBoxOpeningPresenter::ShowAll() {
    CloseEffects();
    objJump->SetActive(false);
    objRedCount->SetActive(false);
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ChestSummary);
    ClearStage();
    ShowChest(false);
    infoPanel->SetActive(false);
    isShowAll = true;
    objTitle->SetActive(true);
    cardAnimationTrans1->SetActive(false);
    // CollectCards left them hidden so that they wouldn't show up during the cards.
    for (const Ref<Object>& card : TransformList)
        card->SetActive(true);
    // Must precede the restart, so that the summary waits low until ShowExtraEffect moves it to
    // its place.
    Engine::Rectangle::Need(*myTweeners->GetObject()).SetAnchoredPosition({0, kLowSummary});
    myTweeners->Restart(); // which ends in the closing step
    itemContainer->SetActive(true);
    itemContainer1->SetActive(CardCount() > kRowLength);
    FitSecondRow();
    crewMatEffect->SetActive(true);
    PlayCommonEffect();
}

// The second row holds all cards from the sixth on, so it may have to shrink.
void BattleBoxOpeningPresenter::FitSecondRow() {
    const Engine::Rectangle& row = Engine::Rectangle::Need(*itemContainer1);
    // A row 500 wide whose cards want 800 is scaled to 0.625; one that wants 300 stays at 1, as it
    // is never enlarged. The lower limit of 1 avoids dividing by zero for an empty row.
    const float scale = std::min(1.0f, row.Width() / std::max(row.PreferredWidth(), 1.0f));
    itemContainer1->SetLocalScale({scale, scale, 1});
}

void BattleBoxOpeningPresenter::ShowExtraEffect() {
    if (!isShowAll) return; // the player was quicker
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ChestExtraSummary);
    extraItemContainer->SetActive(true);
    extraItemContainer1->SetActive(true);
    myTweeners->GetObject()->SetLocalPosition({0, 0, 0});
    objExtraTitle->SetActive(true);
}

// The small copies of a card go to its row.
void BattleBoxOpeningPresenter::CollectCards(std::int32_t index) {
    // Index 4 is the last of the first row, index 5 begins the second.
    const Ref<Object>& row = index < kRowLength ? itemContainer : itemContainer1;
    for (const Ref<Object>& card : cardAnimationTrans->Children()) {
        // AddCard gives this name to fresh copies; other children stay where they are.
        if (card->Name() != "Card") continue;
        card->SetActive(false);
        // The new name also keeps the card from being collected a second time.
        card->SetName(std::to_string(myCurrentQuality));
        TransformList.push_back(card);
        ClientExtensions::ResetUI(card, row);
    }
}

// --- visibility

void BattleBoxOpeningPresenter::ShowChest(bool visible) { chestView->SetActive(visible); }

void BattleBoxOpeningPresenter::ShowSummaryAreas(bool visible) {
    for (const Ref<Object>& area : {itemContainer, itemContainer1, extraItemContainer, extraItemContainer1})
        area->SetActive(visible);
}

void BattleBoxOpeningPresenter::CloseAllInfoUi() {
    for (const Ref<Object>& part :
         {objDesTip, tankInfo, tankPartInfo, newCrewInfo, currencyInfo, infoPanel, skillInfo, crewInfo,
          crewMatInfo, crewMatEffect, lockModeInfo, chestHallCtl->GetObject(), chestPortraitCtl->GetObject(),
          chestExpressionCtl->GetObject(), cardAnimationTrans1})
        part->SetActive(false);
}

void BattleBoxOpeningPresenter::ClearStage() {
    // The stage is shared and may not exist, in which case there is nothing to clear.
    if (TankModelStage::Instance) TankModelStage::Instance->CreateTank(-1, -1, false);
}

} // namespace Client::UI::BattleBox
