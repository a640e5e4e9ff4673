// The server's changes to the tables, as BaseConfigManager applies them.
#include <algorithm>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common {

namespace {

// Makes a chest of the server's record. None for a kind that can't be patched.
Ptr<ItemPrototype> ToChest(const Pb::PbChestPrototype& pb, const Ptr<ItemSubFamily>& subFamily) {
    // Held as the base type, so that the fields both kinds share are filled in once, below the
    // branches.
    Ptr<ItemPrototype> item;
    if (pb.sub_family_id() == ItemSubFamilyId::FixedChest) {
        const Ptr<FixedChestPrototype> chest = MakePtr<FixedChestPrototype>();
        chest->Type = static_cast<FixedChestPrototype::FixedChestType>(pb.show());
        chest->ItemStr = pb.effect();
        chest->I18NChestDetail = pb.i18n_chest_detail();
        item = chest;
    } else if (pb.sub_family_id() == ItemSubFamilyId::VantaroChest) {
        const Ptr<VantaroChestPrototype> chest = MakePtr<VantaroChestPrototype>();
        chest->Show = static_cast<RandomChestPrototype::ShowType>(pb.show());
        chest->I18NChestDetail = pb.i18n_chest_detail();
        item = chest;
    } else {
        return nullptr;
    }
    // From here on the fields that both kinds have. The sub-family comes from the caller, which
    // has looked it up by the id in the same record.
    item->Id = pb.id();
    item->SubFamily = subFamily;
    item->Icon = pb.icon();
    item->Prefab = pb.prefab();
    item->Order = pb.order();
    item->Extra = pb.extra();
    item->Quality = pb.item_quality_id();
    item->I18NName = pb.i18n_name();
    item->I18NDetail = pb.i18n_detail();
    item->SetOrigin(pb.origin());
    return item;
}

// The patch carries a single price, so the good gets exactly one entry in Prices: a price of 50
// becomes {0, 50, 0}.
Ptr<Good> ToGood(const Pb::PbGoodPrototype& pb) {
    const Ptr<CoinGood> good = MakePtr<CoinGood>(pb);
    good->Prices.push_back({0, pb.price(), 0});
    return good;
}

// Replaces and doesn't merge: a shop or good that the patch leaves out is gone afterwards. Shops
// are entered before goods, because a good is attached to the shop that GetShop finds for its
// ShopId.
void ReplaceShops(ShopConfig& config, const Pb::PbUpdatePrototypes& patch) {
    config.Shops.clear();
    config.ShopDict.Clear();
    config.ShopGoods.Clear();
    for (const Pb::PbShopPrototype& shop : patch.shops())
        config.ShopDict.Set(shop.id(), config.Shops.emplace_back(MakePtr<ShopPrototype>(shop)));
    config.GoodsById.Clear();
    // Goods of other types are passed over, and so reach neither GoodsById nor a shop.
    for (const Pb::PbGoodPrototype& good : patch.goods())
        if (good.type() == static_cast<std::int32_t>(GoodType::CoinGood))
            config.GoodsById.Set(good.good_id(), ToGood(good));
    // A good whose shop isn't found stays in GoodsById but is in no shop's list.
    for (const auto& [id, good] : config.GoodsById)
        if (const Ptr<ShopPrototype> shop = config.GetShop(good->ShopId)) shop->Goods.push_back(good);
    // Has to wait until the shops have their goods; ShopGoods was emptied above.
    config.UpdateShopGoods();
}

// Keeps ItemDict and Items in step. The old record with this id leaves the list first, so that the
// id isn't there twice; the new one goes to the end, whatever place the old one had.
void Enter(ItemConfig& items, const Ptr<ItemPrototype>& chest) {
    items.ItemDict.Set(chest->Id, chest);
    std::erase_if(items.Items, [&](const auto& item) { return item->Id == chest->Id; });
    items.Items.push_back(chest);
}

// Undoes the last patch: shops, pop-ups, texts and chests are again as in the database.
void Restore(BaseConfigManager& tables) {
    tables.ShopConfigMgr = MakePtr<ShopConfig>();
    tables.PopupConfigMgr.Forget();
    tables.I18NTranslations.Forget();
    for (const auto& [id, chest] : std::exchange(tables.ReplacedChests, {}))
        Enter(*tables.ItemConfigMgr, chest);
}

} // namespace

void BaseConfigManager::UpdateConfig(const Ptr<Pb::PbUpdatePrototypes>& config) {
    if (!config) return;
    // Whatever can fail comes first, so that a broken patch changes nothing.
    RecordList<ItemPrototype> chests;
    // Chests of a kind that ToChest doesn't make are dropped here, without an error.
    for (const Pb::PbChestPrototype& chest : config->chests())
        if (const Ptr<ItemPrototype> item = ToChest(chest, GetSubFamily(chest.sub_family_id())))
            chests.push_back(item);
    RecordList<PopupPrototype> popups;
    RecordList<PopupPropertyPrototype> properties;
    for (const Pb::PbPopupPrototype& popup : config->popups()) {
        popups.push_back(MakePtr<PopupPrototype>(popup));
        properties.push_back(MakePtr<PopupPropertyPrototype>(popup));
    }
    // Has to come before UpdatedPrototypes is set below, or the patch would be compared with
    // itself. The first patch has nothing to undo, and the same patch again is applied over
    // itself.
    if (UpdatedPrototypes && UpdatedPrototypes->SerializeAsString() != config->SerializeAsString())
        Restore(*this); // undoes what the last patch has changed and this one doesn't
    // Fetched after Restore, which makes PopupConfigMgr forget its content. Null when the patch
    // has no pop-ups: the present ones then stay.
    PopupConfig* const popupConfig = popups.empty() ? nullptr : &*PopupConfigMgr;

    UpdatedPrototypes = config;
    for (const Ptr<ItemPrototype>& chest : chests) {
        // Add refuses an id that is there already. When the same patch comes twice, the known
        // chest is the patched one by then, and the record from before the first patch is kept.
        if (const Ptr<ItemPrototype> known = TryGetItem(chest->Id)) ReplacedChests.Add(chest->Id, known);
        Enter(*ItemConfigMgr, chest);
    }
    // The goods decide: a patch with shops but no goods leaves the shops as they are.
    if (!config->goods().empty()) ReplaceShops(*ShopConfigMgr, *config);
    if (popupConfig) {
        popupConfig->Popups = std::move(popups);
        popupConfig->PopupPropertyDict.Clear();
        // Reads the list before the next statement moves it away.
        for (const Ptr<PopupPropertyPrototype>& property : properties)
            popupConfig->PopupPropertyDict.Set(property->Id, property);
        popupConfig->PopupProperties = std::move(properties);
    }
    LoadUpdateTranslations();
    logger->Info("Load Hofix Config!");
}

// Puts the patch's texts over the loaded ones, in the current language alone. A text that the
// patch doesn't have in that language keeps its translation. UpdateConfig sets UpdatedPrototypes
// before it calls this.
void BaseConfigManager::LoadUpdateTranslations() {
    if (!UpdatedPrototypes) return;
    for (const Pb::PbI18NText& entry : UpdatedPrototypes->texts()) {
        const auto text = std::ranges::find(entry.translations(), CurrentLanguageId, &Pb::I18NText::language);
        if (text != entry.translations().end()) (*I18NTranslations)[entry.text()] = text->text();
    }
}

} // namespace Corvane::Ironvale::Common
