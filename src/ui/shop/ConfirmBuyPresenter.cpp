/*
 * Fills the purchase panel for one good. FlushUI looks at the first item and picks a card: the
 * stage for tanks and decorations, the crew card for crew material, or the common card. Bundle
 * icons and the price come on top of any of these. The good and the offer are stored first,
 * because the common card, the count and the price read them from the fields. Each change of the
 * count passes through ShowCount, which limits it and draws the price again.
 */
#include "ui/shop/ConfirmBuyPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/inventory/TankEntity.h"
#include "data/records/crews/DecorationPrototype.h"
#include "data/records/items/ItemKinds.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Numbers.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/items/ChestOdds.h"
#include "ui/shop/MaterialBar.h"
#include "ui/shop/ShopLooks.h"

using Engine::Format;

namespace Client::UI::Shop {

namespace {

constexpr std::int32_t kMostAtOnce = 999;

const ConfigManager& Tables() { return *ConfigManager::Instance(); }

std::string Times(std::int32_t amount) { return Format("×{0}", amount); }

} // namespace

void ConfirmBuyPresenter::FlushUI(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) {
    goods = good;
    pbGoods = pbGood;
    // The server's offer, where there is one, decides what is shown in place of the good's own
    // items.
    const ItemList& items = pbGood ? pbGood->items() : good->Items;
    // The list needs at least one item, as the card is chosen by the first.
    const Pb::PlayerItem& first = items.Get(0);
    const Ptr<ItemPrototype> item = Tables().GetItem(first.id());
    const bool isOnStage = item->IsTank() || item->IsDecoration();
    // Null for anything but crew material, and so also the sign for which card to show.
    const auto* files = dynamic_cast<const CrewMaterialPrototype*>(item.Get());

    itemDesObj->SetActive(isOnStage);
    tankModeObj->SetActive(isOnStage);
    // The call fills the bar as well as telling whether to show it. The bar doesn't replace a
    // card: the choice below is made without regard to it.
    chipObj->SetActive(ShowTankMaterial(items));
    commonObj->SetActive(!isOnStage && !files);
    crewModeObj->SetActive(files != nullptr);
    if (isOnStage)
        ShowTankMode(*item);
    else if (files)
        ShowCrewMode(*Tables().GetCrew(files->CrewId()), first);
    else
        ShowCommon(*item);
    ShowBundle(PlayerData::Instance().ShopData->GetDisPlayItems(pbGood, *good));

    // The preview button is for goods with something to look at: a model, a hall scene or the
    // contents of a chest.
    const bool hasContents = isOnStage || item->IsHallScene() || ClientExtensions::IsChest(*item);
    disPlayObj->SetActive(hasContents && ClientUtil::IsOwnDesc(item));
    repeatBuyObj->SetActive(good->MultiBuy);
    // Set even for goods sold singly, as ShowPrice uses it. Otherwise a count of 5 chosen for the
    // good before would go into this one's price.
    iptNum = 1;
    if (good->MultiBuy)
        SetCount(1);
    else
        ShowPrice();
}

// Shows everything that the good gives; the card has only the first item.
void ConfirmBuyPresenter::ShowBundle(const ItemList& items) {
    // Clearing comes before the return below, so a good with a single item doesn't keep the icons
    // of the last bundle.
    for (const auto& old : bundleObj->Children())
        old->Destroy();
    if (items.size() < 2) return;
    // 54 at a scale of 0.6 looks like about 32.
    constexpr float kReadable = 54; // font size, as the row is scaled down to 0.6
    for (const Pb::PlayerItem& item : items)
        ClientUtil::CreateCommonIcon(bundleObj, Tables().GetItem(item.id()), item.value())
            ->Descendant("count")
            ->Get<Engine::Text>()
            ->SetFontSize(kReadable);
}

// --- tanks

void ConfirmBuyPresenter::ShowTankMode(const ItemPrototype& item) {
    ClientUtil::ShowNiMiStage(item);
    const auto* paint = dynamic_cast<const DecorationPrototype*>(&item);
    // A decoration is shown on the tank it belongs to. When the cast gives null the item is the
    // tank itself, and its own id is used.
    const Ptr<TankPrototype> tank = Tables().GetTank(paint ? paint->TankId() : item.Id);
    const Ptr<TankEntity> owned = PlayerData::Instance().ItemEntities->GetTank(tank->Id);
    // Name and description depend on the level; a tank the player doesn't own is shown as at level
    // 1.
    const std::int32_t level = owned ? owned->Level() : 1;
    disPlayImgIcon->SetSprite(ClientUtil::GetSprite("tanktype", tank->SubFamily->Keyname));
    // Must follow SetSprite, since the size is taken from the new picture.
    disPlayImgIcon->SetNativeSize();
    disPlayItemNameTxt->SetText(Tables().GetLocalization(tank->GetI18NName(level)));
    disPlayItemNameTxt->SetColor(ClientExtensions::QualityColor(*tank));
    disPlayItemDesTxt->SetText(Tables().GetLocalization(tank->GetI18NDesc(level)));
    paintObj->SetActive(paint != nullptr);
    if (paint) paintNameTxt->SetText(Tables().GetLocalization(paint->I18NName));
}

bool ConfirmBuyPresenter::ShowTankMaterial(const ItemList& items) {
    const Ptr<ItemPrototype> item = Tables().GetItem(items.Get(0).id());
    // The bar tells of one material, so bundles get none, even if they begin with tank material.
    if (items.size() != 1 || !item->IsTankMaterial()) return false;
    chipNameTxt->SetText(Tables().GetLocalization(item->I18NName)); // the material has the name of its tank
    // The bar object is temporary; what it shows stays in the widgets handed to it.
    MaterialBar{*fillImg, *fillSldImg, *chipNumTxt, sldSpArr}.Show(
        MaterialProgress::OfTank(items.Get(0).id()));
    chipAddNumTxt->SetText(Times(items.Get(0).value()));
    return true;
}

// --- crew

void ConfirmBuyPresenter::ShowCrewMode(const CrewPrototype& crew, const Pb::PlayerItem& material) {
    const Ptr<CrewEntity> owned = PlayerData::Instance().ItemEntities->GetCrew(crew.Id);
    // As with tanks, one not owned is described at level 1, and the skill below is worked out from
    // the same level.
    const std::int32_t level = owned ? owned->Level() : 1;
    crewIconImg->SetSprite(ClientUtil::GetSprite("crew", crew.Icon));
    crewNameTxt->SetText(Tables().GetLocalization(crew.GetI18NName(level)));
    crewNameTxt->SetColor(ClientExtensions::QualityColor(crew));
    crewDesTxt->SetText(Tables().GetLocalization(crew.GetI18NDesc(level)));
    careerimg->SetSprite(ClientUtil::GetSprite("crewcareer", Crew::CareerKey(crew)));
    careerimg->SetNativeSize();
    crewAttributeTxt->SetText(Tables().GetLocalization(crew.I18NFeatures));
    buyaddNumTxt->SetText(Times(material.value()));
    ShowCrewMaterial(crew);
    ShowCrewSkill(crew, level);
}

void ConfirmBuyPresenter::ShowCrewMaterial(const CrewPrototype& crew) {
    const Ptr<CrewEntity> owned = PlayerData::Instance().ItemEntities->GetCrew(crew.Id);
    // The slider is for members the player has; for others the text says that there is no member
    // yet.
    crewChipSld->GetObject()->SetActive(owned != nullptr);
    const MaterialBar bar{*crewChipSld, *crewProcessImg, *crewprocessTxt, sldSpArr};
    if (!owned)
        crewprocessTxt->SetText(Engine::Phrases::Get("L583-NoMember"));
    else if (owned->Level() + 1 < crew.MaxLevel)
        bar.Show(MaterialProgress::OfCrew(crew, owned->Level() + 1));
    else
        bar.ShowTop();
}

void ConfirmBuyPresenter::ShowCrewSkill(const CrewPrototype& crew, std::int32_t crewLevel) {
    const std::int32_t id = Crew::CrewSkill(crew).id;
    // An id of 0 means no skill. The lines below then clear picture and texts, so that those of
    // the last crew member don't remain.
    const Ptr<SkillPrototype> skill = id == 0 ? nullptr : SkillManager::GetSkillPrototype(id);
    skillIconImg->SetSprite(skill ? ClientUtil::GetSprite("skill", skill->Icon) : nullptr);
    skillNameTxt->SetText(skill ? Tables().GetLocalization(skill->I18NName) : "");
    // The skill rises more slowly than the crew member.
    const std::int32_t level = std::max(Crew::CrewLevel(crew, crewLevel).skill.Item2, 1);
    // The level is at least 1 here, even if the crew table gives 0.
    skilldesTxt->SetText(skill ? Tables().GetSkillLevelDesc(*skill, level) : "");
}

// --- anything else

void ConfirmBuyPresenter::ShowCommon(const ItemPrototype& item) {
    // Picture, name and color come from the good, not from its item, which matters here for the
    // text of a chest.
    iconImg->SetSprite(PictureOf(*goods));
    iconImg->SetNativeSize();
    iconNameTxt->SetText(Tables().GetLocalization(goods->I18NName));
    iconNameTxt->SetColor(ClientExtensions::GetQualityColor(goods->Quality));
    shopDesTxt->SetText(item.IsRandomChest() ? Common::ChestText(item, item.I18NDetail)
                                             : Tables().GetLocalization(goods->I18NDesc));
    // Emptied for goods sold singly. For the others ShowCount fills it afterwards, so the card has
    // to be drawn before SetCount is called.
    metrialTxt->SetText("");
    // Left blank when several can be bought, as the chosen count is shown instead.
    numTxt->SetText(goods->MultiBuy ? "" : AmountText(goods->Items.Get(0).value()));
}

// --- count and price

void ConfirmBuyPresenter::OnCountChanged(const std::string& text) {
    // Text that gives no number counts as 1. The input field isn't written to here, unlike in
    // SetCount.
    ShowCount(NumberFromText<std::int32_t>(text).value_or(1));
}

void ConfirmBuyPresenter::SetCount(std::int32_t count) {
    ShowCount(count);
    // Writes iptNum and not count, so that the field shows the limited value: a count of 1000
    // becomes 999.
    iptFile->SetText(std::to_string(iptNum));
}

void ConfirmBuyPresenter::ShowCount(std::int32_t count) {
    // 0 and negative counts become 1. The two buttons turn gray at the ends of this range.
    iptNum = std::clamp(count, 1, kMostAtOnce);
    ClientExtensions::ChangeImageGray(reduceImg, iptNum == 1);
    ClientExtensions::ChangeImageGray(addImg, iptNum == kMostAtOnce);
    const Pb::PlayerItem& first = goods->Items.Get(0);
    // Token doublers are counted by what they give: 3 purchases of 20 show ×60. For other goods
    // the number of purchases is shown, here ×3.
    metrialTxt->SetText(Times(first.id() == ItemId::TokenDoublers ? iptNum * first.value() : iptNum));
    ShowPrice();
}

void ConfirmBuyPresenter::ShowPrice() {
    // Goods of another kind have no cost to work out here, and the price widgets are left alone.
    const Ptr<CoinGood> priced = goods.As<CoinGood>();
    if (!priced) return;
    const PriceTag tag{*costObj, *costIconImg, *priceTxt, *freeTxt->GetObject(), *freeTxt};
    // The cost takes the server's offer into account, which may be none. The count is handed over
    // separately, so a new count needs no other preparation than setting iptNum.
    tag.Show(PlayerData::Instance().ShopData->GetItemCost(*priced, pbGoods), iptNum);
}

} // namespace Client::UI::Shop
