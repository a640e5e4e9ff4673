// The detail view of SeasonInfoPresenter: one reward of the pass.

#include <optional>

#include "data/config/ConfigManager.h"
#include "data/records/crews/DecorationPrototype.h"
#include "data/records/items/ItemIds.h"
#include "data/records/items/ItemKinds.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/items/ChestOdds.h"
#include "ui/season/pass/SeasonInfoPresenter.h"
#include "ui/shop/MaterialBar.h"

using namespace Engine;
using Client::UI::Shop::MaterialProgress;

namespace Client::UI::SeasonUI {

namespace {

// The size that a picture is fitted into; zero keeps its own size.
Vector2 BoxOf(const ItemPrototype& item) {
    // Tested from the top, and the first match decides. Items that match nothing get the zero
    // size, which ShowPicture turns into the native scale.
    if (item.IsCrewMaterial()) return {290, 370};
    if (item.IsTankMaterial()) return {480, 380};
    if (item.Id == ItemId::Credits || item.Id == ItemId::Golds || item.Id == ItemId::TokenDoublers)
        return {335, 330};
    return Vector2(0);
}

// The standard and the premium reward of a level are claimed separately, so a level alone doesn't
// tell the state.
bool IsClaimed(std::int32_t level, bool premium) {
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    return premium ? season.IsGetPremiumPassRewards(level) : season.IsGetStandardPassRewards(level);
}

// Judged by the season that is shown, so rewards claimed in the last one count as reached.
bool IsReached(std::int32_t level) {
    return PlayerData::Instance().SeasonData->GetSeasonLevel(eSeasonType::SeasonAward) >= level;
}

// Whether the item has more to show than its picture.
bool CanBeViewed(const Ptr<ItemPrototype>& item) {
    return (item->IsTank() || item->IsDecoration() || item->IsHallScene() || item->IsFixedChest() ||
            item->IsRandomChest() || item->IsVantaroChest() || item->IsCrew()) &&
           ClientUtil::IsOwnDesc(item);
}

std::string DescriptionOf(const ItemPrototype& item, bool isClaimed) {
    // A pass repeats some rewards of earlier seasons.
    if (!isClaimed && IsOwnedOnce(item) && PlayerData::Instance().ItemEntities->GetItemCount(item.Id) > 0)
        return Phrases::Get("Season_Owned");
    const bool isDrawn = item.IsRandomChest() || item.IsVantaroChest();
    return isDrawn ? Common::ChestText(item, item.I18NDetail)
                   : ConfigManager::Instance()->GetLocalization(item.I18NDetail);
}

} // namespace

// Opens the detail view for one reward and remembers it in the disPlay fields. ShowItemState reads
// only those fields, so the controller can call it again after a claim or a new level without
// naming the reward. They must be set before it runs.
void SeasonInfoPresenter::ShowItemDetailedInfo(const Pb::PlayerItem& shown, std::int32_t level,
                                               bool premium) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<ItemPrototype> item = tables.GetItem(shown.id());
    // An unknown item leaves the view and the remembered reward as they were.
    if (!item) return;
    disPlayItem = shown;
    disPlayLevel = level;
    isDisPlayPremium = premium;
    ShowAwards(false);
    ShowPicture(*item);
    disPlayAwardNumTxt->SetText(AmountText(shown.value()));
    itemQualityImg->SetSprite(ClientUtil::GetItemQualityBgSp(item->Quality));
    iconNameTxt->SetText(tables.GetLocalization(item->I18NName));
    const auto decoration = item.As<DecorationPrototype>();
    decorationPropertyTxt->SetText(decoration ? ClientExtensions::GetDecorationProperty(*decoration) : "");
    displayObj->SetActive(CanBeViewed(item));
    ShowItemState();
    FlushChipData(*item, shown.value());
}

void SeasonInfoPresenter::ShowItemState() {
    lvOpenTxt->SetText(GetStateTitle(disPlayLevel, isDisPlayPremium));
    SetItemFlag(disPlayLevel, isDisPlayPremium);
    // The controller also calls this before any reward was chosen. The lookup may then find
    // nothing, and the description is left alone.
    if (const Ptr<ItemPrototype> item = ConfigManager::Instance()->TryGetItem(disPlayItem.id()))
        iconDesTxt->SetText(DescriptionOf(*item, IsClaimed(disPlayLevel, isDisPlayPremium)));
}

// The order of the tests decides which obstacle is named. For a premium reward of level 12, a
// player at level 10 reads the level needed, even without the premium pass. At level 12 he is told
// to buy the pass, and once he has it the text tells whether the reward is claimed.
std::string SeasonInfoPresenter::GetStateTitle(std::int32_t level, bool premium) const {
    if (!IsReached(level)) return Format(Phrases::Get("L497-awardLevel"), level);
    if (premium && !PlayerData::Instance().SeasonData->isBuyPremium()) return Phrases::Get("L585-BuyPre");
    return Phrases::Get(IsClaimed(level, premium) ? "L458-AllReadyGet" : "L508-CanGet");
}

void SeasonInfoPresenter::ShowPicture(const ItemPrototype& item) {
    const bool isModel = item.IsTank() || item.IsDecoration();
    tank3DImg->SetActive(isModel);
    iconImg->GetObject()->SetActive(!isModel);
    // Looked up again by id because the member keeps a Ptr and only a reference came in. For a
    // flat picture it becomes null, and ShowStage still runs, so the model of the reward shown
    // before isn't kept as the staged one.
    staged = isModel ? ConfigManager::Instance()->GetItem(item.Id) : nullptr;
    ShowStage();
    if (isModel) return;
    const Ptr<Sprite> picture = item.IsHallScene() ? ClientUtil::GetSprite("Hall", item.Icon)
                                                   : ClientUtil::GetItemProtSprite(item.Id);
    if (const Vector2 box = BoxOf(item); box != Vector2(0))
        iconImg->SetImageScale(picture, box);
    else
        iconImg->SetImageScaleNativeSize(picture);
}

// The state follows from levels and claims alone, not from whether the player has the premium pass.
AwardType SeasonInfoPresenter::GetAwardActive(std::int32_t level, bool premium) {
    if (!IsReached(level)) return AwardType::NotGet;
    return IsClaimed(level, premium) ? AwardType::AlreadyGet : AwardType::CanGet;
}

// Exactly one of the three marks is on, since each stands for one value of the state.
void SeasonInfoPresenter::SetItemFlag(std::int32_t level, bool premium) {
    const AwardType state = GetAwardActive(level, premium);
    AllReadGetObj->SetActive(state == AwardType::AlreadyGet);
    canGetObj->SetActive(state == AwardType::CanGet);
    notFinishObj->SetActive(state == AwardType::NotGet);
    lockDesTxt->SetText(Format(Phrases::Get("L488-LvUp"), level));
}

// Shows the material part for crew and tank materials and hides it for other items. The count is
// what the reward adds; the bar and its words tell the progress the player has already made.
void SeasonInfoPresenter::FlushChipData(const ItemPrototype& item, std::int32_t count) {
    // Null for anything but crew material, so below it also tells the two kinds apart.
    const auto* files = dynamic_cast<const CrewMaterialPrototype*>(&item);
    chipObj->SetActive(files || item.IsTankMaterial());
    if (!chipObj->IsActive()) return;
    tankChipImg->SetSprite(ClientUtil::GetItemMaterial(item));
    chipAddNumTxt->SetText(Format("×{0}", count));
    std::optional<MaterialProgress> progress;
    if (!files) {
        progress = MaterialProgress::OfTank(item.Id);
    } else if (const auto own = PlayerData::Instance().CrewData->GetPlayerCrewDataById(files->CrewId())) {
        if (const Ptr<CrewPrototype> crew = ConfigManager::Instance()->GetCrew(files->CrewId()))
            progress = MaterialProgress::OfCrew(*crew, own->level() + 1 < crew->MaxLevel ? own->level() + 1
                                                                                         : own->level());
    } else {
        // A crew member the player doesn't have has no level to measure from, so the bar is
        // emptied and the text says so.
        chipSld->SetValue(0);
        return chipNumText->SetText(Phrases::Get("L583-NoMember"));
    }
    // The progress is still unset when the crew member is missing from the config; the bar and the
    // text are then cleared, so nothing stays from the previous reward.
    chipSld->SetValue(progress ? progress->Share() : 0);
    chipNumText->SetText(progress ? progress->Words() : "");
}

} // namespace Client::UI::SeasonUI
