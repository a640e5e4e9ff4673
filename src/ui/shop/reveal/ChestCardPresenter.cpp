/*
 * Fills the widgets that the reveal's cards have in common and makes the small copies for the
 * summary. A copy is made from the small card as it looks at that moment, so a card sets its texts
 * and pictures first and calls AddCard last. The copy then waits, hidden, under cardAnimationTrans
 * until the opening presenter collects it.
 */
#include "ui/shop/reveal/ChestCardPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"

namespace Client::UI::BattleBox {

Engine::Ref<Engine::Object> ChestCardPresenter::AddCard(const Engine::Ref<Engine::Object>& smallCard) const {
    const Engine::Ref<Engine::Object> card = Engine::Instantiate(smallCard, cardAnimationTrans);
    ClientExtensions::ResetUI(card);
    card->SetActive(false);
    // CollectCards finds the copies by exactly this name; under another one they would be missing
    // from the summary.
    card->SetName("Card");
    return card;
}

void ChestCardPresenter::PlaySound(const char* name) const { GetWorld().Part<Engine::Sounds>().Play(name); }

void ChestCardPresenter::ShowPictureCard(const ItemPrototype& item, const Ptr<Engine::Sprite>& picture,
                                         const PictureView& view) const {
    PlaySound(UIAudioName::GetChestAward);
    view.name.SetText(Localized(item.I18NName));
    ShowPicture(view.picture, picture);
    ShowPicture(view.icon, ClientExtensions::GetSprite(item));
    for (const Engine::Ref<Engine::Image>& frame : view.frames)
        frame->SetSprite(ClientUtil::GetItemQualitySprite(item.Id));
    AddCard(view.smallCard);
}

Ptr<Engine::Sprite> ChestCardPresenter::OfQuality(const std::vector<Ptr<Engine::Sprite>>& sprites,
                                                  std::int32_t quality) {
    // Quality 1 is sprite 0. Quality 0 would wrap to a huge index here, but the range check below
    // rejects it first.
    const auto index = static_cast<std::size_t>(quality - 1);
    return quality >= 1 && index < sprites.size() ? sprites[index] : nullptr;
}

std::string ChestCardPresenter::Localized(const std::string& key) {
    return ConfigManager::Instance()->GetLocalization(key);
}

} // namespace Client::UI::BattleBox
