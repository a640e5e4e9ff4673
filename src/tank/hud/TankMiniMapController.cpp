/*
 * Gives each tank a minimap icon, and the player's tank a second item on the main camera for the
 * view direction or the rocket view. Initialize branches on whose tank it is: others get a type
 * icon in their side's colour, the player's gets its own sprite and three more notifications.
 * Show, DestroyItem and Rebirth follow the tank's life, and the stacking order is set again
 * whenever an icon appears, the game starts or a player respawns.
 */
#include "tank/hud/TankMiniMapController.h"

#include <algorithm>

#include "battle/SideColors.h"
#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "session/player/team/TeamData.h"
#include "tank/GameTank.h"
#include "tank/hud/MinimapUnits.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Color;
using Engine::MinimapItem;
using Engine::Ref;
using Engine::Vector2;

namespace Client::Tank {

namespace {

constexpr Color kTeamColor{0.09803922f, 1, 0.81960785f};

bool IsInOwnTeam(std::int64_t playerId) {
    const PlayerData& player = PlayerData::Instance();
    // The member list is asked only once the player has joined a team; without one nobody counts
    // as a teammate.
    return player.Info()->has_joined_team() && player.TeamData->GetPbTeamMember(playerId) != nullptr;
}

void SetCircle(Engine::Image& circle, const char* sprite, const Vector2& size, const Vector2& place) {
    circle.SetSprite(ClientUtil::GetSprite("gamescene", sprite));
    Engine::Rectangle& rectangle = Engine::Rectangle::Need(*circle.GetObject());
    rectangle.SetSize(size);
    rectangle.SetAnchoredPosition(place);
}

} // namespace

void TankMiniMapController::OnCreate() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "GameStart", &TankMiniMapController::GameStart);
    center.AddObserver(this, "PlayerRebirth", &TankMiniMapController::SetTankMiniMapSiblingIndex);
    Initialize();
}

// No name is given, so this also covers the notifications that Initialize adds for the player's
// tank.
void TankMiniMapController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

Color TankMiniMapController::GetTankIconColor(bool ally, std::int64_t playerId) {
    // The side is decided first, so the team colour can only go to an ally.
    if (!ally) return kEnemyColor;
    return IsInOwnTeam(playerId) ? kTeamColor : kFriendColor;
}

void TankMiniMapController::Initialize() {
    const Ptr<Engine::Template> icon = Engine::Template::Load("UI/MiniMapIcon/ItemPrefab");
    miniMap = GetObject()->Add<MinimapItem>();
    miniMap->SetTemplate(icon);
    if (!tank()->IsPlayerTank) {
        miniMap->SetSprite(
            ClientUtil::GetSprite("tanktype", tank()->TankObject()->TankPrototype->SubFamily->Keyname));
        const bool ally = tank()->Alliance() == BattleManager::Instance->PlayerAlliacne();
        miniMap->SetColor(GetTankIconColor(ally, tank()->PlayerId()));
        miniMap->SetTurning(false);
        miniMap->MakeReady();
        // Everything below is for the player's tank only, so cameraMap stays empty on all others.
        return;
    }
    const Ptr<Engine::Sprite> own = ClientUtil::GetSprite("gamescene", "ui_battle_Small map my tank");
    // Without a main camera there is no cameraMap, which is why its users test for it.
    if (const auto camera = Engine::Camera::Main(GetWorld())) {
        cameraMap = camera->GetObject()->Add<MinimapItem>();
        cameraMap->SetTemplate(icon);
        cameraMap->SetSprite(own);
        cameraMap->MakeReady();
        cameraMap->ShowCircleOnly();
    }
    miniMap->SetSprite(own);
    miniMap->MakeReady();

    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OpenRocketAim", &TankMiniMapController::SetCameraMapImage);
    center.AddObserver(this, "RefreshMiniMapCamera", &TankMiniMapController::RefreshMiniMapCamera);
    center.AddObserver(this, "RefreshRocketRangeCircleMiniMap",
                       &TankMiniMapController::RefreshRocketRangeCircleMiniMap);
}

// A wreck has no icon, even when its place is seen again.
void TankMiniMapController::Show(bool show) {
    if (!show || tank()->IsDestroyed()) return miniMap->Hide();
    miniMap->Show();
    SetTankMiniMapSiblingIndex(); // a new icon comes on top of all others
}

void TankMiniMapController::Rebirth() {
    // Only the camera's circle is restored here; the tank's own icon comes back through Show.
    if (cameraMap) cameraMap->ShowCircleOnly();
}

void TankMiniMapController::DestroyItem() {
    miniMap->DestroyIcon();
    if (cameraMap) cameraMap->DestroyIcon();
}

// Enemies lie below all others, the player's tank on top.
void TankMiniMapController::SetTankMiniMapSiblingIndex() {
    // Before the icon exists there is nothing to order; Show calls this again once it does.
    if (!miniMap->Icon()) return;
    const Ref<Engine::Object> icon = miniMap->Icon()->GetObject();
    // Later siblings are drawn over earlier ones. With 20 children top is 19, so teammates go to
    // 15 and other allies to 12. With 8 children top is 7 and both are held at 6, which leaves the
    // last place to the player's tank.
    const int top = icon->Parent()->ChildCount() - 1;
    if (tank()->IsPlayerTank)
        icon->SetSiblingIndex(top);
    else if (tank()->Alliance() != BattleManager::Instance->PlayerAlliacne())
        icon->SetSiblingIndex(0);
    else if (!PlayerData::Instance().Info()->has_joined_team())
        icon->SetSiblingIndex(std::min(10, top - 1)); // few icons may be there
    else
        icon->SetSiblingIndex(std::min(IsInOwnTeam(tank()->PlayerId()) ? 15 : 12, top - 1));
}

// --- the player's tank: what the camera sees, and the reach of rockets

void TankMiniMapController::SetCameraMapImage(NotificationArgs& args) {
    if (tank()->IsDestroyed() || !cameraMap || !cameraMap->Circle()) return;
    if (args.at(0).As<bool>()) {
        cameraMap->Circle()->SetSprite(ClientUtil::GetSprite("gamescene", "vision"));
        cameraMap->Circle()->SetSliced(true);
        // The new sprite still has the size of the direction mark, so it is fitted to the rocket
        // camera's view at once.
        RefreshMiniMapCamera();
    } else {
        cameraMap->Circle()->SetSliced(false);
        // Size and place are set again because RefreshMiniMapCamera has changed both for the
        // rocket view.
        SetCircle(*cameraMap->Circle(), "ui_battle_Small map direction", {96, 121}, {0, 60});
    }
}

void TankMiniMapController::RefreshMiniMapCamera() {
    const Ref<CameraManager> rig = CameraManager::Instance;
    if (!cameraMap || !cameraMap->Circle() || !rig) return;
    const Vector2 view = rig->GetRocketCameraViewSize();
    Engine::Rectangle& circle = Engine::Rectangle::Need(*cameraMap->Circle()->GetObject());
    // Lengths of the battlefield become minimap units: on a map with a RangeX of 1000, a view 100
    // wide becomes 42.6. Without a known map OnMinimap gives 0 and the circle shrinks to nothing.
    circle.SetSize({OnMinimap(view.x), OnMinimap(view.y)});
    circle.SetAnchoredPosition({0, OnMinimap(rig->GetRocketCameraViewOffset())});
}

void TankMiniMapController::RefreshRocketRangeCircleMiniMap(NotificationArgs& args) {
    // The circle is switched on before it is fetched, and the check below covers the case that
    // there is still none.
    miniMap->ShowCircle(true);
    if (!miniMap->Circle()) return;
    // The argument is a radius and the size a diameter, hence the 2: a reach of 100 with a RangeX
    // of 1000 gives 85.2.
    SetCircle(*miniMap->Circle(), "MiniMapRocketCircle", Vector2(2 * OnMinimap(args.at(0).As<float>())),
              Vector2(0));
    miniMap->Circle()->SetColor(kFriendColor);
}

} // namespace Client::Tank
