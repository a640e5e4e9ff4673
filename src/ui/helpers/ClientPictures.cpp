/*
 * Finds the pictures for items, qualities, avatars and badges, and picks colours for names and
 * backgrounds. Most lookups end in GetSprite, which takes an atlas from a shared cache, loading it
 * on first use, and then searches it by sprite name. Preloading fills that cache and the unload
 * methods drop entries from it, so an unloaded atlas is simply loaded again when next asked for. A
 * missing picture is logged and returned as none, so callers have to cope with null.
 */
#include "ui/helpers/ClientPictures.h"

#include <algorithm>
#include <array>
#include <unordered_map>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/config/Materials.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/tanks/TankPrototype.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::EngineLog;

PlakAtlas::PlakAtlas(Ptr<Engine::Atlas> sprites) : sprites(std::move(sprites)) {
    // The parameter has the same name as the member and has already been moved from, so the member
    // must be named through this.
    for (const auto& [name, sprite] : this->sprites->Sprites())
        SpriteData.push_back({name, sprite});
}

Ptr<Engine::Sprite> PlakAtlas::GetSprite(std::string_view name) const {
    const auto listed = std::ranges::find(SpriteData, name, &PlakSprite::SpriteName);
    // The list made by the constructor is asked first; the atlas itself is the fallback for names
    // that are not in it.
    Ptr<Engine::Sprite> sprite = listed != SpriteData.end() ? listed->Sprite_ : sprites->Find(name);
    if (!sprite) EngineLog::Error("查找不到：{0}", name);
    return sprite;
}

namespace Client {

namespace {

using Picture = ClientPictures::Picture;

// Of these, skill, tank, tanktype, ItemQuality and material are not in kNotInBattle, so they stay
// loaded when a battle begins to free the others.
constexpr std::array kHallAtlases{"skill",          "crew",     "decoration", "tank",
                                  "LittleCrewIcon", "tanktype", "component",  "ItemQuality",
                                  "propertyicon",   "material", "crewcareer", "shopiconbg"};
constexpr std::array kNotInBattle{"decoration", "LittleCrewIcon", "shopicon",   "shopiconbg", "chest",
                                  "badge",      "popupbg",        "ActivityBg", "component",  "propertyicon",
                                  "Scene",      "crewcareer",     "crew",       "property",   "militaryrank",
                                  "model",      "modelSelect"};

// The atlases by name. An entry is none when there is no such atlas.
std::unordered_map<std::string, Ptr<PlakAtlas>>& Loaded() {
    static std::unordered_map<std::string, Ptr<PlakAtlas>> atlases;
    return Engine::Sandbox::Own(atlases);
}

// Logs the unknown id here, so callers just pass the null on as a missing picture.
Ptr<ItemPrototype> FindItem(std::int32_t id) {
    Ptr<ItemPrototype> item = ConfigManager::Instance()->TryGetItem(id);
    if (!item) EngineLog::Error("道具数据获取失败：{0}", id);
    return item;
}

} // namespace

Ptr<PlakAtlas> ClientPictures::LoadAtlas(const std::string& name) {
    const auto known = Loaded().find(name);
    if (known != Loaded().end()) return known->second;
    const Ptr<Engine::Atlas> sprites = Engine::Atlas::Load("AtlasPrefab/" + name);
    // A failed load is stored as well, so a missing atlas is tried once and not on each request.
    // Erasing the entry makes the next request try again.
    return Loaded()[name] = sprites ? MakePtr<PlakAtlas>(sprites) : nullptr;
}

void ClientPictures::PreLoadAtlases() {
    for (const char* name : kHallAtlases)
        LoadAtlas(name);
}

void ClientPictures::UnloadBattleNotUsedAtlases() {
    // Erasing a name that was never loaded does nothing, so the list may name more atlases than
    // are in use.
    for (const char* name : kNotInBattle)
        Loaded().erase(name);
}

void ClientPictures::UnloadBattleUsedAtlases() {
    for (const char* name : {"buff", "gamescene"})
        Loaded().erase(name);
}

Picture ClientPictures::GetSprite(const std::string& atlasName, const std::string& spriteName) {
    const Ptr<PlakAtlas> atlas = LoadAtlas(atlasName);
    if (!atlas) {
        EngineLog::Error("找不到图集 {0}", atlasName);
        return nullptr;
    }
    Picture sprite = atlas->GetSprite(spriteName);
    // The atlas has already logged the sprite's name by itself; this second message adds which
    // atlas was searched.
    if (!sprite) EngineLog::Error("找不到{0}图集中的{1}图片", atlasName, spriteName);
    return sprite;
}

Picture ClientPictures::GetItemProtSprite(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = FindItem(itemId);
    if (!item) return nullptr;
    const ConfigManager& tables = *ConfigManager::Instance();
    // The special kinds come before the general lookup at the end: a tank is drawn at the player's
    // own level, and material for a tank or a crew member shows the one it is meant for.
    if (item->IsTank()) {
        const Ptr<TankPrototype> tank = tables.GetTank(itemId);
        return tank ? ClientExtensions::GetTankSprite(*tank, -1) : nullptr;
    }
    if (item->IsTankMaterial()) {
        const Ptr<TankPrototype> tank = TankOfMaterial(itemId);
        return tank ? ClientExtensions::GetTankSprite(*tank, -1) : nullptr;
    }
    if (const auto material = item.As<CrewMaterialPrototype>()) {
        const Ptr<CrewPrototype> crew = tables.GetCrew(material->CrewId());
        return crew ? GetSprite("crew", crew->Icon) : nullptr;
    }
    return ClientExtensions::GetSprite(*item);
}

Picture ClientPictures::GetCurrencySprite(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = FindItem(itemId);
    return item ? ClientExtensions::GetCurrencySprite(*item) : nullptr;
}

Picture ClientPictures::GetItemQualitySprite(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = FindItem(itemId);
    return item ? GetQualitySprite(item->Quality) : nullptr;
}

Picture ClientPictures::GetQualitySprite(std::int32_t quality) {
    static constexpr std::array kFrames{"kuanglv_01", "kuanglan_01", "kuangzi_01", "kuanghuang_01",
                                        "kuangcai_01"};
    // Qualities 2 to 6 map to places 0 to 4, so quality 4 takes place 2, "kuangzi_01". Others,
    // such as 1 or 7, get the plain "kuangbai_01", which also keeps the index inside the array.
    const bool hasOwn = quality >= 2 && quality <= 6;
    return GetSprite("shopiconbg", hasOwn ? kFrames[static_cast<std::size_t>(quality - 2)] : "kuangbai_01");
}

Picture ClientPictures::GetItemQualityBgSp(std::int32_t quality) {
    // The name is built from the number without a fallback: 3 asks for "quality3", and a quality
    // without a sprite gives none.
    return GetSprite("ItemQuality", "quality" + std::to_string(quality));
}

Picture ClientPictures::GetActivityQualitySp(std::int32_t quality) {
    return GetSprite("ActivityQuality", "quality" + std::to_string(quality));
}

Picture ClientPictures::GetAvatarSprite(std::int32_t avatarId) {
    const Ptr<AvatarPrototype> avatar = ConfigManager::Instance()->GetAvatar(avatarId);
    if (avatar) return GetSprite("avatar", avatar->Icon);
    EngineLog::Error("头像数据查找失败:{0}", avatarId);
    return nullptr;
}

Picture ClientPictures::GetGroupBadgeIcon(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(itemId);
    const Ptr<PlakAtlas> atlas = LoadAtlas("badge");
    // Unlike GetSprite, this leaves without a message of its own when the atlas is missing.
    if (!item || !atlas) return nullptr;
    Picture sprite = atlas->GetSprite(item->Icon);
    if (!sprite) EngineLog::Error("查找不到{0}图集中的{1}图片", "badge", item->Icon);
    return sprite;
}

// Tank materials share one picture and so do crew materials, whereas skill materials use their own
// icon. Other items give none.
Picture ClientPictures::GetItemMaterial(const ItemPrototype& item) {
    if (item.IsTankMaterial()) return GetSprite("material", "tank_material");
    if (item.IsCrewMaterial()) return GetSprite("material", "crew_material");
    return item.IsSkillMaterial() ? GetSprite("skill", item.Icon) : nullptr;
}

float ClientPictures::GetItemProtScale(std::int32_t itemId) {
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(itemId);
    return item ? ClientExtensions::GetItemProtScale(*item) : 1;
}

// The colour is given as hex digits without the number sign, the form that GetPlayerNameColor
// returns. An empty colour leaves the text unwrapped.
std::string ClientPictures::SetTextColor(std::string_view color, std::string_view text) {
    return color.empty() ? std::string(text) : Engine::Format("<color=#{0}>{1}</color>", color, text);
}

Engine::Color ClientPictures::GetBgColor(std::int32_t quality) {
    // Qualities 4 and 5 have background colours of their own; the rest share the colour used for
    // texts.
    if (quality == 4) return {0.8471f, 0.3216f, 0.8941f, 1};
    if (quality == 5) return {0.8118f, 0.4510f, 0.1176f, 1};
    return ClientExtensions::GetQualityColor(quality);
}

std::string ClientPictures::GetPlayerNameColor(std::int64_t playerId, bool isAlly) {
    const Ptr<Pb::PbPlayerData>& own = PlayerData::Instance().Data;
    // Comes before the ally test, so the player's own name keeps its colour whatever isAlly says.
    // Until his data is there, nobody counts as him.
    if (own && own->info().id() == playerId) return "fee850";
    return isAlly ? "45f8ff" : "ff7a64";
}

} // namespace Client
