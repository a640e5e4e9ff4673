/*
 * Puts one icon for a base on the minimap, coloured by side, and changes its sprite and scale as
 * the base opens or closes. Initialize does nothing while the base has no player or once the icon
 * exists, so it may be called again.
 */
#include "tank/hud/NPCMiNiMapController.h"

#include "battle/SideColors.h"
#include "battle/session/BattleManager.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "tank/hud/TankMiniMapController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Tank {

void NPCMiNiMapController::OnStart() {
    Initialize();
    HotfixHook();
}

void NPCMiNiMapController::Initialize() {
    if (miniMap || !builder || !builder->Player()) return;
    miniMap = GetObject()->Add<Engine::MinimapItem>();
    miniMap->SetTemplate(Engine::Template::Load("UI/MiniMapIcon/ItemPrefab"));
    const bool own = builder->Alliance() == BattleManager::Instance->PlayerAlliacne();
    miniMap->SetColor(own ? kFriendColor : kEnemyColor);
    miniMap->SetTurning(false);
    SetBuilderOpen(false);
    miniMap->MakeReady();
    miniMap->Show();
}

void NPCMiNiMapController::SetBuilderOpen(bool open) {
    const std::string& name = builder->TankObject()->TankPrototype->SubFamily->Keyname;
    SetPicture(open ? name : name + "_1", open ? 1 : 0.7f);
}

void NPCMiNiMapController::SetPicture(const std::string& name, float scale) {
    // Without an icon the call is dropped and not remembered; Initialize later starts from the
    // closed look.
    if (!miniMap) return;
    const Ptr<Engine::Sprite> picture = ClientUtil::GetSprite("tanktype", name);
    miniMap->SetSprite(picture);
    // The size is half the sprite's width times the scale: 80 wide gives 40 when open and 28 when
    // closed.
    if (picture) miniMap->SetSize(Engine::Vector2(picture->size.x / 2 * scale));
}

} // namespace Client::Tank
