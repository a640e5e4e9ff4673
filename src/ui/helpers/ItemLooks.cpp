/*
 * Decides which picture, scale and colour stand for an item, a tank, a rank or a greyed button.
 * The picture methods derive a family name and a picture name from the prototype and its
 * SubFamily, and leave the lookup to ClientPictures. The scales and colours are fixed values
 * chosen here by kind, quality or rank, with a fallback for values outside the known range.
 */
#include <array>

#include "data/inventory/TankEntity.h"
#include "data/records/tanks/SubTankPrototype.h"
#include "engine/ui/Control.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientPictures.h"

// The members of ClientExtensions that say how things look.

using Client::ClientPictures;
using Engine::Color;

// Outside the "material" family the item's own icon is used. Skill materials keep their icon but
// take it from the "skill" pictures, while crew materials share one picture and the remaining
// materials share "tank_material".
Ptr<Engine::Sprite> ClientExtensions::GetSprite(const ItemPrototype& item) {
    const std::string& family = item.SubFamily->ItemFamily->Keyname;
    const std::string& kind = item.SubFamily->Keyname;
    if (family != "material") return ClientPictures::GetSprite(family, item.Icon);
    if (kind == "skill_material") return ClientPictures::GetSprite("skill", item.Icon);
    return ClientPictures::GetSprite(family, kind == "crew_material" ? kind : "tank_material");
}

Ptr<Engine::Sprite> ClientExtensions::GetSprite(const ItemSubFamily& subFamily) {
    return ClientPictures::GetSprite(subFamily.ItemFamily->Keyname, subFamily.Keyname);
}

Ptr<Engine::Sprite> ClientExtensions::GetTankSprite(const TankPrototype& tank, std::int32_t level) {
    // A level of -1 asks for the level at which the player owns the tank. It becomes 1 when he
    // doesn't own it or when there is no inventory yet.
    if (level == -1) {
        const Ptr<ItemEntityData>& own = PlayerData::Instance().ItemEntities;
        const Ptr<TankEntity> owned = own ? own->GetTank(tank.Id) : nullptr;
        level = owned ? owned->Level() : 1;
    }
    // The icon belongs to the sub-tank nearest to the level, so the same tank can look different
    // as it rises.
    return ClientPictures::GetSprite(tank.SubFamily->ItemFamily->Keyname,
                                     tank.NearestSubTank(level)->TankIcon);
}

Ptr<Engine::Sprite> ClientExtensions::GetBoxOpenSprite(const ItemPrototype& item) {
    return ClientPictures::GetSprite(item.SubFamily->ItemFamily->Keyname, item.Icon + "_open");
}

Ptr<Engine::Sprite> ClientExtensions::GetCurrencySprite(const ItemPrototype& item) {
    return ClientPictures::GetSprite(item.SubFamily->ItemFamily->Keyname, item.Icon + "_coin");
}

// The tests run from top to bottom and the first match wins, so an item that fits two kinds gets
// the scale of the earlier one.
float ClientExtensions::GetItemProtScale(const ItemPrototype& item) {
    if (item.IsProperty() || item.IsTankMaterial()) return 0.7f;
    if (IsChest(item) || item.IsHeadPortrait()) return 0.6f;
    if (item.IsTank()) return 0.8f;
    return item.IsCrew() || item.IsCrewMaterial() ? 0.4f : 1.0f;
}

Color ClientExtensions::GetQualityColor(std::int32_t quality) {
    static constexpr std::array<Color, 5> kColors{{{0.8745f, 0.8706f, 0.7608f, 1},
                                                   {0, 1, 0, 1},
                                                   {0, 0.7490f, 1, 1},
                                                   {0.9216f, 0.4039f, 1, 1},
                                                   {1, 0.6824f, 0.1333f, 1}}};
    // Qualities count from 1 and the array from 0: quality 3 takes entry 2, while 0 or 6 gives
    // white.
    return quality >= 1 && quality <= 5 ? kColors[static_cast<std::size_t>(quality - 1)] : Color{1, 1, 1, 1};
}

void ClientExtensions::SetRankGradientColor(Engine::Text& text, std::int32_t rank) {
    static constexpr std::array<std::array<Color, 2>, 4> kColors{{
        {{{0.8980f, 0.9333f, 0.3294f, 1}, {0.7176f, 0.6222f, 0.1961f, 1}}},
        {{{0.7647f, 0.6133f, 0.2667f, 1}, {0.5333f, 0.4222f, 0.2118f, 1}}},
        {{{0.4157f, 0.5289f, 0.8314f, 1}, {0.2706f, 0.4044f, 0.6000f, 1}}},
        {{{0.6863f, 0.7778f, 0.6863f, 1}, {0.4941f, 0.5600f, 0.4941f, 1}}},
    }};
    // Ranks 1 to 3 have their own pairs of colours. Any other rank, such as 0 or 7, shares the
    // last pair at index 3.
    const auto& [top, bottom] = kColors[rank >= 1 && rank <= 3 ? static_cast<std::size_t>(rank - 1) : 3];
    text.SetGradient(top, bottom);
}

// A grey button is dark with dim texts, whatever colours it has otherwise.
void ClientExtensions::ChangeImageGray(const Engine::Ref<Engine::Image>& image, bool isGray) {
    if (!image) return;
    image->SetGrey(isGray);
    // An image without a button is only greyed itself; the graphics below it keep their colours.
    if (!image->Get<Engine::Button>()) return;
    constexpr Color kGround{0.17f, 0.21f, 0.2f, 1}, kWords{0.45f, 0.52f, 0.48f, 1};
    // The button's own image gets the ground colour and the other graphics the lighter one for
    // words. Turning grey off gives them all a default gradient.
    for (const auto& part : image->GetObject()->GetAllInChildren<Engine::Graphic>(true))
        part->SetColorsByHeight(!isGray         ? Engine::Gradient()
                                : part == image ? Engine::Gradient(kGround)
                                                : Engine::Gradient(kWords));
}
