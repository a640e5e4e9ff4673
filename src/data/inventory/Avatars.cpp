/*
 * Decides whether an avatar is open: owning one is enough, otherwise its Origin selects the test.
 */
#include "data/inventory/Avatars.h"

#include "data/config/BaseConfigManager.h"

namespace Corvane::Ironvale::Common::Entity {

bool IsAvatarOpen(const AvatarPrototype& avatar, const ItemEntityData& own, const Pb::PbPlayerData& player) {
    if (own.GetItemCount(avatar.Id) >= 1) return true;
    // OriginValue changes its meaning with Origin: a number of cups, a rank, or the number by
    // which a tank or crew member is looked up.
    switch (avatar.Origin) {
    case OriginType::Init: return true;
    // An avatar stays open once it was unlocked.
    case OriginType::Cups: return player.most_cups() >= avatar.OriginValue;
    case OriginType::Rank:
        return BaseConfigManager::Instance()->GetPlayerRank(player.info().experience()) >= avatar.OriginValue;
    case OriginType::Tank: return own.GetTank(avatar.OriginValue) != nullptr;
    case OriginType::Crew: return own.GetCrew(avatar.OriginValue) != nullptr;
    default: return false;
    }
}

} // namespace Corvane::Ironvale::Common::Entity
