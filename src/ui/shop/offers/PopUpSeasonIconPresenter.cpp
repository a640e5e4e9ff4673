/*
 * Draws a reward icon to suit its place beside the main reward. The index works in two ways: odd
 * or even picks the background and which description shows, while the half it lies in decides the
 * mirroring.
 */
#include "ui/shop/offers/PopUpSeasonIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/offers/ByQuality.h"

using Engine::Vector3;

namespace Client::UI::PopUpBox {

void PopUpSeasonIconPresenter::FlushIcon(std::int32_t index, const ItemPrototype& item, std::int32_t amount,
                                         const std::string& lockText) {
    SetIconData(item, amount);
    SetBgImage(index, item.Quality);
    SetMirror(index, item);
    lockDesTxt->SetText(lockText);
    // Both texts are filled whatever the place, so neither keeps words from an earlier fill.
    lockDes2Txt->SetText(lockText);
}

void PopUpSeasonIconPresenter::SetIconData(const ItemPrototype& item, std::int32_t amount) {
    iconImg->SetSprite(ClientUtil::GetItemProtSprite(item.Id));
    iconImg->SetNativeSize();
    awardNumTxt->SetText(amount > 1 ? std::to_string(amount) : "");
    awardNumTxt->GetObject()->SetActive(!item.IsTankMaterial() &&
                                        !item.IsCrewMaterial()); // the chip shows the amount
    const std::string name = ConfigManager::Instance()->GetLocalization(item.I18NName);
    iconNameTxt->SetText(name);
    iconName2Txt->SetText(name);
}

void PopUpSeasonIconPresenter::SetBgImage(std::int32_t index, std::int32_t quality) {
    const bool isEven = index % 2 == 0;
    // A quality of 0 or beyond the list gives a null sprite.
    bgImg->SetSprite(ByQuality(isEven ? leftBgArr : rightBgArr, quality));
    bgImg->SetNativeSize();
    topDesObj->SetActive(isEven);
    bottomDesObj->SetActive(!isEven);
}

// Undoes the place's mirroring for what has to be read.
void PopUpSeasonIconPresenter::SetMirror(std::int32_t index, const ItemPrototype& item) {
    // Places 0 and 1 get 1, places 2 and 3 get -1, which turns the mirrored layout back. The
    // background is left mirrored.
    const Vector3 mirror(index > 1 ? -1 : 1, 1, 1);
    for (const auto& text : {iconNameTxt, iconName2Txt, lockDesTxt, lockDes2Txt, awardNumTxt})
        text->GetObject()->SetLocalScale(mirror);
    tankChipTran->SetLocalScale(mirror);
    // The item's own scale is multiplied in, so a factor of 0.8 in place 2 gives -0.8 across.
    iconImg->GetObject()->SetLocalScale(mirror * ClientUtil::GetItemProtScale(item.Id));
}

} // namespace Client::UI::PopUpBox
