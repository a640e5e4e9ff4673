/*
 * Handles one circle on the battlefield: it reports which tanks enter and leave it, and shows its
 * state on the ring, the overhead display and the minimap. Trigger events lead through TankOf to
 * Enter or Exit, which tell the server and then BattleFieldDataManager. SetCapturePointData has to
 * come first, since the reports carry its number and the setters skip parts that it hasn't
 * created.
 */
#include "battle/field/CapturePoint.h"

#include <algorithm>

#include "battle/field/CaptureModeManager.h"
#include "battle/session/BattleManager.h"
#include "engine/physics/SphereCollider.h"
#include "engine/templates/Template.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Battle {

using Engine::Ref;
using Packet = VolleyPacket::Packet;
using UI::Battle::BattleFieldDataManager;

namespace {

constexpr float kHudHeight = 17;
constexpr Engine::Color kNobody{1, 1, 1};
constexpr Engine::Color kOwn{14 / 255.0f, 207 / 255.0f, 1}, kEnemy{247 / 255.0f, 72 / 255.0f, 79 / 255.0f};

// The collider may sit on a part below the tank's own object. Null may be returned, as Counts
// refuses it.
Ref<Tank::GameTank> TankOf(const Ref<Engine::Collider>& collider) {
    return collider ? collider->GetObject()->GetInParents<Tank::GameTank>() : nullptr;
}

} // namespace

void CapturePoint::SetCapturePointData(std::int32_t number, float radius) {
    itemId = number;
    if (const auto canvas = UI::Battle::HUDCanvas::root)
        if (const auto hud = ClientUtil::Create("UI/Battle/CircleHUD", canvas->GetObject()))
            circleHUD = hud->Get<UI::Battle::CircleHUDController>();
    if (circleHUD) circleHUD->InitCircleHUD();
    SetSize(radius);
    CreateMiniMapIcon();
}

void CapturePoint::SetSize(float radius) {
    if (const auto volume = Get<Engine::SphereCollider>()) volume->SetRadius(radius);
    const Ref<Engine::Object> ring = ClientExtensions::GetChildByName(GetObject(), "CaptureCircle");
    if (!ring) return;
    // The collider takes the radius, the ring twice as much: a radius of 15 gives a scale of 30.
    ring->SetLocalScale({2 * radius, 100, 2 * radius});
    meshRenderer = ring->Get<Engine::Renderer>();
    // Has an effect only now that meshRenderer is set.
    SetCircleColor(kNobody);
}

void CapturePoint::CreateMiniMapIcon() {
    if (miniMap) return;
    miniMap = GetObject()->Add<Engine::MinimapItem>();
    miniMap->SetTemplate(Engine::Template::Load("UI/MiniMapIcon/ItemPrefab"));
    miniMap->SetSprite(ClientUtil::GetSprite("tanktype", "qizi"));
    miniMap->SetTurning(false);
    miniMap->Show();
}

void CapturePoint::OnPicture() {
    if (circleHUD) circleHUD->SetPosition(GetObject()->Position() + Engine::kUp * kHudHeight);
}

// --- who is inside

bool CapturePoint::Counts(const Ref<Tank::GameTank>& tank) {
    // Enter and Exit share this test. The null checks come first, because the later terms use the
    // tank and the manager.
    return tank && BattleManager::Instance && BattleManager::Instance->GameStart && tank->Player() &&
           !tank->IsDestroyed() && !tank->IsSummonGameObject();
}

void CapturePoint::Report(Packet code, std::int64_t playerId) const {
    Pb::CapturePacket packet;
    packet.set_player_id(playerId);
    packet.set_capture_area_number(itemId);
    BattleManager::SendCustomPacket(code, packet);
}

void CapturePoint::Enter(const Ref<Tank::GameTank>& tank) const {
    if (!Counts(tank)) return;
    Report(Packet::CaptureEnter, tank->PlayerId());
    const Ref<CaptureModeManager> manager = CaptureModeManager::Instance;
    const Pb::CaptureArea* const area = manager ? manager->GetCaptureAreaById(itemId) : nullptr;
    // The server hears of every tank that counts, but the local data takes it only while its side
    // still lacks points: with 100 of 100 it stops here. If no report has come yet, it goes on.
    if (area && CaptureModeManager::GetCaptureNum(*area, tank->Alliance()) >= area->total_point()) return;
    BattleFieldDataManager::Instance().SetCaptureModeEnterCircleData(itemId, tank->PlayerId());
}

// The points aren't tested here, as a tank may have entered before its side had them all.
void CapturePoint::Exit(const Ref<Tank::GameTank>& tank) const {
    if (!Counts(tank)) return;
    Report(Packet::CaptureExit, tank->PlayerId());
    BattleFieldDataManager::Instance().SetCaptureModeExitCircleData(itemId, tank->PlayerId());
}

void CapturePoint::OnTriggerEnter(Ref<Engine::Collider> other) { Enter(TankOf(other)); }

void CapturePoint::OnTriggerExit(Ref<Engine::Collider> other) { Exit(TankOf(other)); }

void CapturePoint::TellWhoIsInside() {
    const auto circle = Get<Engine::SphereCollider>();
    if (!circle) return;
    std::vector<Ref<Tank::GameTank>> inside;
    for (const Ref<Engine::Collider>& collider : circle->Inside())
        inside.push_back(TankOf(collider));
    // Goes through all tanks, not just those inside, so that missed exits are made up for. With 2
    // of 6 inside, up to 2 entries and 4 exits are sent. A tank with several colliders may be
    // listed repeatedly, yet is reported once.
    for (const Ref<Tank::GameTank>& tank : BattleManager::Instance->AllTanks())
        std::ranges::count(inside, tank) > 0 ? Enter(tank) : Exit(tank);
}

// --- what is shown

void CapturePoint::SetCircleColor(const Engine::Color& color) {
    if (meshRenderer) meshRenderer->OwnMaterial().SetColor("_Color", color);
}

void CapturePoint::SetCircleProcess(float own, float enemy) {
    if (circleHUD) circleHUD->SetHUDProcess(own, enemy);
}

void CapturePoint::SetCircleFlagColor(std::int32_t alliance) {
    allience = alliance;
    if (circleHUD) circleHUD->SetFlagColor(alliance);
    const bool isOwn = alliance == BattleManager::Instance->PlayerAlliacne();
    // Nobody's circle is tested before isOwn, so 0 gives white even if the player's own alliance
    // is 0.
    if (miniMap) miniMap->SetColor(alliance == 0 ? kNobody : isOwn ? kOwn : kEnemy);
}

} // namespace Client::Battle
