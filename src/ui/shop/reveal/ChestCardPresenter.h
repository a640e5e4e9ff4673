#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattleBox {

// Base of the reveal's cards: a large view, and a small one of which the summary gets a copy.
class ChestCardPresenter : public PanelPresenter {
protected:
    Engine::Ref<Engine::Object>
    AddCard(const Engine::Ref<Engine::Object>& smallCard) const; // copies the card as it looks now
    void PlaySound(const char* name) const;

    // The widgets of a card that only shows what an item looks like.
    struct PictureView {
        Engine::Text& name;
        Engine::Image& picture;
        Engine::Image& icon; // of the small card
        std::vector<Engine::Ref<Engine::Image>> frames;
        Engine::Ref<Engine::Object> smallCard;
    };
    void ShowPictureCard(const ItemPrototype& item, const Ptr<Engine::Sprite>& picture,
                         const PictureView& view) const;
    // Qualities count from 1; none for one that the layout has no sprite for.
    static Ptr<Engine::Sprite> OfQuality(const std::vector<Ptr<Engine::Sprite>>& sprites,
                                         std::int32_t quality);
    static std::string Localized(const std::string& key); // from the tables' texts

    Engine::Ref<Engine::Object> cardAnimationTrans; // takes the copy until the card has turned
};

} // namespace Client::UI::BattleBox
