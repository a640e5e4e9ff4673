/*
 * Shows a reward that is only a number on a large card and a small one, then counts the player's
 * total up to it. SetCurrencyInfo fills both cards and shows the total as it stood before this
 * reward; FillMountMove later runs the number from there to the new total. Both work the figures
 * out afresh from the player's inventory, so they agree only when given the same received and
 * later.
 */
#include "ui/shop/reveal/ChestCurrencyInfoPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"

namespace Client::UI::BattleBox {

namespace {

std::int32_t Owned(const ItemPrototype& item) {
    return PlayerData::Instance().ItemEntities->GetItemCount(item.Id);
}

} // namespace

void ChestCurrencyInfoPresenter::SetCurrencyInfo(const ItemPrototype& item, const Pb::PlayerItem& received,
                                                 std::int32_t later, bool isTranslated) {
    currencyAnimation->SetActive(true);
    currencyAnimation1->SetActive(true);
    PlaySound(UIAudioName::GetChestAward);
    const std::string name = Localized(item.I18NName);
    ShowTitle(*infoCurrencyName,
              isTranslated ? Engine::Format(Engine::Phrases::Get("L643-Translate"), name) : name,
              "L723-TranslateGoldDes", isTranslated);
    infoCurrencyDescripe->SetText(Engine::Format(Engine::Phrases::Get("L59-Yours"), name));
    infoCurrencyAddCount->SetText(std::to_string(received.value()));
    // The inventory alone can't give this figure: Count also takes this reward and the ones still
    // to come, and its "before" is where FillMountMove starts.
    infoCurrencyHave->SetText(std::to_string(Count(Owned(item), received, later).before));
    ShowPicture(*infoCurrencyIcon, ClientExtensions::GetSprite(item));
    infoCurrencyIconQuality->SetSprite(ClientUtil::GetItemQualitySprite(item.Id));
    const bool isMoney = item.IsBelongThisFamily(ItemFamilyId::Property);
    // Only items of the Property family have a coin; for others it stays null and the icon beside
    // the total is hidden below.
    const Ptr<Engine::Sprite> coin = isMoney ? ClientExtensions::GetCurrencySprite(item) : nullptr;
    ShowPicture(*infoCurrencyHaveIcon, coin);
    infoCurrencyHaveIcon->GetObject()->SetActive(coin != nullptr);

    itemCurrencyName->SetText(name);
    const Engine::Ref<Engine::Object> card = AddCard(currencyItem);
    ClientExtensions::ResetUI(
        ClientUtil::CreateCommonIcon(card, ConfigManager::Instance()->GetItem(item.Id), received.value()));
}

void ChestCurrencyInfoPresenter::FillMountMove(const ItemPrototype& item, std::int32_t later,
                                               const Pb::PlayerItem& received) const {
    // Needs the received and later that SetCurrencyInfo had, or the number jumps when the tween
    // starts.
    const Count count(Owned(item), received, later);
    const auto tween = infoCurrencyHave->Get<Engine::NumberTween>();
    tween->SetEnds(static_cast<float>(count.before), static_cast<float>(count.after));
    tween->Restart();
}

// Also hides the inherited translation tip. SetCurrencyInfo turns the two animation objects on
// again.
void ChestCurrencyInfoPresenter::CloseEffect() {
    for (const auto& part : {currencyAnimation, currencyAnimation1, objTransTip})
        part->SetActive(false);
}

} // namespace Client::UI::BattleBox
