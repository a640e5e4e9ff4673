/*
 * Draws one item as a small cell with picture, amount and either a name or a material bar. The
 * cell is created empty under a parent and then filled, and may be filled again with another item.
 * The scale rule is static because ShopAwardIconPresenter uses it for its own pictures too.
 */
#include "ui/shop/goods/AwardDisplayController.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/shop/MaterialBar.h"
#include "ui/shop/ShopLooks.h"

namespace Client::UI::Shop {

Engine::Ref<AwardDisplayController>
AwardDisplayController::ShowAwardDisplayIcon(const Engine::Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Shop/AwardIcon", parent)->Get<AwardDisplayController>();
}

float AwardDisplayController::GetItemScale(const ItemPrototype& item, ShopType shop) {
    // The first match wins: a chest is drawn at 0.5 in the Special shop too, and only what passes
    // all three tests can grow to 1.3 there as a decoration.
    if (ClientExtensions::IsChest(item)) return 0.5f;
    if (item.Id == ItemId::Golds || item.Id == ItemId::Trumpet) return 0.7f;
    if (item.Id == ItemId::TokenDoublers) return 0.85f;
    return shop == ShopType::Special && item.IsDecoration() ? 1.3f : 1.0f;
}

void AwardDisplayController::SetAwardDisplayData(const Pb::PlayerItem& item, ShopType shop) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<ItemPrototype> prototype = tables.GetItem(item.id());
    iconNumTxt->SetText(AmountText(item.value()));
    iconImg->SetSprite(ClientUtil::GetItemProtSprite(item.id()));
    // The native size undoes the proportions of the previous sprite; the scale then works on that
    // size.
    iconImg->SetNativeSize();
    iconImg->GetObject()->SetLocalScale(Engine::Vector3(GetItemScale(*prototype, shop)));

    const bool isTankPart = prototype->IsTankMaterial(), isCrewPart = prototype->IsCrewMaterial();
    const bool isNamed = !isTankPart && !isCrewPart && shop != ShopType::Credit && shop != ShopType::Gold;
    iconNameTxt->SetText(isNamed ? tables.GetLocalization(prototype->I18NName) : "");
    // Both bars are switched each time, since the cell may have shown the other kind of material
    // before.
    tankChipObj->SetActive(isTankPart);
    crewChipObj->SetActive(isCrewPart);
    if (isTankPart) MaterialBar{*tankSld, *tankFillImg, *tankChipTxt, sldSpArr}.ShowItem(*prototype);
    if (isCrewPart) MaterialBar{*crewSld, *crewFillImg, *crewChipNumTxt, sldSpArr}.ShowItem(*prototype);
}

} // namespace Client::UI::Shop
