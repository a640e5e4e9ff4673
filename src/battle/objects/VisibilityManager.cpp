/*
 * Marks friends as spotted once, and enemies anew in each frame by whether a small sphere at their
 * position is visible to the main camera. Initialize fills two parallel lists, in which one index
 * means the same tank and its sphere.
 */
#include "battle/objects/VisibilityManager.h"

#include "battle/session/BattleManager.h"
#include "engine/scene/Object.h"
#include "tank/GameTank.h"

namespace Client::Battle {

Engine::Ref<VisibilityManager> VisibilityManager::Instance;

void VisibilityManager::Initialize() {
    if (initialized) return;
    cullingGroup.camera = Engine::Camera::Main(GetWorld());
    const BattleManager& battle = *BattleManager::Instance;
    for (const Engine::Ref<Tank::GameTank>& tank : battle.AllTanks()) {
        const bool isFriend = tank->Alliance() == battle.PlayerAlliacne();
        tank->Spoted(isFriend);
        // Enemies beyond the fourteenth have been set to unspotted just above and get no updates
        // from here.
        if (isFriend || indexPlayers.size() == kMostTanks) continue;
        indexPlayers.push_back(tank);
        cullingGroup.spheres.push_back({tank->GetObject()->Position(), 0.5f});
    }
    cullingGroup.changed = [this](int index, bool visible) { StateChangedMethod(index, visible); };
    initialized = true;
}

void VisibilityManager::OnFrame() {
    if (!initialized) return;
    // An emptied reference is skipped, not erased, because erasing would shift the indices against
    // the spheres. The centres move before Update, so that it works with this frame's positions.
    for (std::size_t i = 0; i < indexPlayers.size(); ++i)
        if (indexPlayers[i]) cullingGroup.spheres[i].center = indexPlayers[i]->GetObject()->Position();
    cullingGroup.Update();
    for (std::size_t i = 0; i < indexPlayers.size(); ++i)
        if (indexPlayers[i]) indexPlayers[i]->Spoted(cullingGroup.IsVisible(static_cast<int>(i)));
}

void VisibilityManager::StateChangedMethod(int index, bool visible) {
    if (index >= 0 && index < std::ssize(indexPlayers) && indexPlayers[index])
        indexPlayers[index]->Spoted(visible);
}

} // namespace Client::Battle
