#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/records/items/ItemPrototype.h"
#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"
#include "ui/helpers/PlakAtlas.h"

namespace Client {

// The pictures and colours of items, tanks, avatars and qualities, a part of ClientUtil. What can't be found
// gives none, and mostly a line in the log. Atlases are kept once they are loaded.
class ClientPictures {
public:
    using Picture = Ptr<Engine::Sprite>;

    // Loads an atlas from the folder AtlasPrefab. A missing one is looked for only once until it is unloaded.
    static Ptr<PlakAtlas> LoadAtlas(const std::string& name);
    static void PreLoadAtlases(); // those of the hall
    static void UnloadBattleNotUsedAtlases();
    static void UnloadBattleUsedAtlases();

    static Picture GetSprite(const std::string& atlasName, const std::string& spriteName);
    static Picture GetItemProtSprite(std::int32_t itemId); // of any kind of item
    static Picture GetCurrencySprite(std::int32_t itemId); // as a coin
    static Picture GetItemQualitySprite(std::int32_t itemId);
    static Picture GetQualitySprite(std::int32_t quality); // the frame for it
    static Picture GetItemQualityBgSp(std::int32_t quality);
    static Picture GetActivityQualitySp(std::int32_t quality);
    static Picture GetAvatarSprite(std::int32_t avatarId);
    static Picture GetGroupBadgeIcon(std::int32_t itemId);
    static Picture GetItemMaterial(const ItemPrototype& item); // none for what is no material
    static float GetItemProtScale(std::int32_t itemId);        // at which an icon fits its frame

    // Puts the text into mark-up that shows it in this colour: six hexadecimal digits, or "" to leave it as
    // it is.
    static std::string SetTextColor(std::string_view color, std::string_view text);
    static Engine::Color GetBgColor(std::int32_t quality);
    // The colour as SetTextColor takes it.
    static std::string GetPlayerNameColor(std::int64_t playerId, bool isAlly);
};

} // namespace Client
