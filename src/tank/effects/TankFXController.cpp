/*
 * Decides how a tank is drawn and runs the effects of its driving, collisions, fire and
 * destruction. The flags for outline, sight and camera, together with the list of missing parts,
 * feed ChangeTankMeshLayer, which sets the layer and visibility of the meshes in allMeshes; code
 * that changes one of them must have it run again. OnFrame watches the camera, the speed and the
 * outline. OnTankBoom holds the body and schedules Hide, while EndBoom undoes the explosion. In
 * menus tank may be null, so IsSeen and MeshLayer ask for a battle first.
 */
#include "tank/effects/TankFXController.h"

#include "battle/objects/GameDropMark.h"
#include "battle/session/BattleManager.h"
#include "battle/session/BattleScene.h"
#include "engine/core/Format.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Skidmarks.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Template.h"
#include "engine/ui/Interface.h"
#include "foundation/effects/FXManager.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/drive/TankWheelSkid.h"
#include "tank/effects/TankEngineSoundController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmor.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;
using Corvane::Ironvale::Common::WeaponType;

namespace Client::Tank {

namespace {

constexpr float kWreckTime = 4.5f;       // seconds that a destroyed tank lies there
constexpr float kMovingCheckTime = 0.2f; // seconds between two looks at its speed

} // namespace

void TankFXController::OnCreate() {
    tank = GetObject()->GetInParents<GameTank>();
    model = tank ? tank->GetObject() : GetObject()->Root();
    rootLOD = model->Get<LodGroup>();
    tankEngineSoundController = model->GetInChildren<TankEngineSoundController>(true);
}

void TankFXController::OnStart() {
    Initialize();
    HotfixHook();
}

void TankFXController::Initialize() {
    // This smoke has to exist before CreateTankMoveFX, whose last step plays it, as it belongs to
    // a standing tank.
    if (!StaticSmokeName.empty() && GetWorld().GetScenes().ActiveName() != "ScreenShotScene")
        staticSmokeFX = CreateAt("exhaust-smoke", StaticSmokeName);
    CreateTankMoveFX();
    if (!GameManager::IsInBattle()) return;

    keptBurnt = Texture::Find(kBurnt);
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnSinperModeChanged", &TankFXController::OnSinperModeChanged);
    events.AddObserver(this, "RecieveBuyBack", &TankFXController::StopEffects);
    CreateSkidmarks();
    ChangeTankMeshLayer();
}

void TankFXController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TankFXController::OnEnable() {
    if (GameManager::IsInBattle()) StopEffects();
}

// Ends the effects that were still playing when the tank was last seen.
void TankFXController::StopEffects() {
    if (fireFX) fireFX->Stop();
    PlayMoveFX(false);
    HideAllGeneralFXs();
    for (const Effect& smoke : {initialExhaustSmokeFX, replacedExhaustSmokeFX})
        if (smoke) smoke->Stop();
}

Ref<Object> TankFXController::Anchor(std::string_view name) const { return GetObject()->Descendant(name); }

TankFXController::Effect TankFXController::CreateFX(const std::string& name, const Ref<Object>& part) {
    const Effect made = FXManager::Instance().CreateTankFX(name, part);
    // An effect can be created while the tank is unseen, so it gets its layer at once instead of
    // waiting for the next ChangeTankMeshLayer. A part without a tank above it, or a tank without
    // FXCtrl, leaves the layers alone.
    const auto owner = made ? part->GetInParents<GameTank>() : nullptr;
    if (const auto look = owner ? owner->FXCtrl() : nullptr)
        LayerParticles(*made->GetObject(), look->IsSeen());
    return made;
}

TankFXController::Effect TankFXController::CreateAt(std::string_view anchor, const std::string& name) const {
    const Ref<Object> place = Anchor(anchor);
    return place ? CreateFX(name, place) : nullptr;
}

void TankFXController::CreateSkidmarks() {
    const auto wheels = model->GetAllInChildren<TankWheelSkid>(true);
    if (wheels.empty()) return; // a summon has none
    skidmarks = Instantiate(Template::Load("Effect/Skidmarks"));
    if (!skidmarks) return;
    skidmarks->SetName(Format("[Skid_{0}]", tank->PlayerName()));
    for (const auto& wheel : wheels)
        wheel->SetSkidmarks(skidmarks->Get<Skidmarks>());
}

void TankFXController::HideSkidmarks() const {
    if (skidmarks) skidmarks->SetActive(false);
}

// --- what cameras see

// The player always sees his own tank, though nobody has to spot it for him. Menus hide nothing.
bool TankFXController::IsSeen() const {
    return !GameManager::IsInBattle() || tank->IsPlayerTank || tank->Spoted() ||
           tank.As<Battle::GameDropMark>(); // a drop mark warns both sides
}

// Through the sight the player's own tank would be in the way. Rocket tanks aim from above.
bool TankFXController::LooksThrough() const {
    return holdsCamera ||
           (sniper && tank->IsPlayerTank && tank->FireCtrl()->WeaponType() != WeaponType::Rocket);
}

// Without room behind the tank the camera that follows it ends up inside it, and under a bridge on its roof.
bool TankFXController::HoldsCamera() const {
    const Ref<Camera> camera = Camera::Main(GetWorld());
    if (!camera || camera->GetObject()->Root() != model || !tank->HullCollider()) return false;
    constexpr float kInside = 0.3f, kBeside = 3; // units around the hull
    const BoxCollider& hull = *tank->HullCollider();
    const Vector3 place = hull.GetObject()->ToLocalPoint(camera->GetObject()->Position());
    // For each axis the gap is negative inside the hull and positive outside. With a hull 3 wide,
    // a camera 2 from the centre has a gap of 0.5 there: not inside, but near enough to go on to
    // the picture test. One axis with a gap of 3 or more ends the check.
    const Vector3 gap = glm::abs(place - hull.Center()) - hull.Size() / 2.0f;
    if (glm::all(glm::lessThan(gap, Vector3(kInside)))) return true;
    if (!glm::all(glm::lessThan(gap, Vector3(kBeside)))) return false;
    // Four filled points are needed to begin hiding the tank, but three are enough to go on. With
    // a single limit, a camera at the edge could make it flicker.
    return FilledSpots(*camera) > (holdsCamera ? 2 : 3);
}

// How many of twelve points, spread over the picture, show the tank's armour.
int TankFXController::FilledSpots(const Camera& camera) const {
    constexpr LayerMask kArmor = Layers::Mask({"ArmorSurface"});
    const Vector2 size = GetWorld().Part<Interface>().ScreenSize();
    int filled = 0;
    for (const float x : {0.125f, 0.375f, 0.625f, 0.875f})
        for (const float y : {0.17f, 0.5f, 0.83f}) {
            // The points are shares of the screen: 0.125 of a width of 1600 is 200. The ray
            // reaches 6 units, and another tank's armour doesn't count, as its root differs.
            const Ray ray = camera.ScreenRay(size * Vector2(x, y));
            const auto hit =
                GetWorld().Part<Physics>().Ray(ray.origin, ray.direction, 6, kArmor, Triggers::Include);
            filled += hit && hit->Root() == model;
        }
    return filled;
}

int TankFXController::MeshLayer() const {
    constexpr int kHidden = Layers::Number("PlayerTank"), kFriendly = Layers::Number("Tank"),
                  kEnemy = Layers::Number("EnemyTank"), kFriendlyOutline = Layers::Number("TankOutline"),
                  kEnemyOutline = Layers::Number("TankEnemyOutline");
    // The player's own tank leaves here before the outline is looked at, so it is never put on an
    // outline layer. The same goes for a tank that isn't spotted.
    if (!GameManager::IsInBattle() || tank->IsPlayerTank || !tank->Spoted()) return kHidden;
    if (tank->Alliance() == BattleManager::Instance->PlayerAlliacne())
        return outlineVisible ? kFriendlyOutline : kFriendly;
    return outlineVisible ? kEnemyOutline : kEnemy;
}

void TankFXController::InitializeAllMeshes() {
    for (const auto& mesh : model->GetAllInChildren<MeshRenderer>(true)) {
        // A mesh that is switched off now isn't listed, so this has to run before
        // ChangeTankMeshLayer disables any. Both callers fill the list only while it is empty,
        // which keeps meshes in it that are hidden later.
        if (!mesh->IsEnabled() || mesh->Get<TankArmor>()) continue;
        allMeshes.push_back(mesh);
        mesh->dynamicOcclusion = false;
    }
}

bool TankFXController::IsThere(const Ref<MeshRenderer>& mesh) const {
    return std::ranges::find(missingMeshes, mesh) == missingMeshes.end();
}

void TankFXController::SetPartThere(const Object& part, bool there) {
    // The whole tank is listed first. Were the part's meshes added to an empty list, it would no
    // longer be empty and the rest of the tank would not be collected.
    if (allMeshes.empty()) InitializeAllMeshes();
    for (const auto& mesh : part.GetAllInChildren<MeshRenderer>(true)) {
        // Taken out first, so that calling this twice with false leaves one entry, and one call
        // with true is enough to bring the part back.
        std::erase(missingMeshes, mesh);
        if (!there) missingMeshes.push_back(mesh);
        // A ruin is switched off at first, so it isn't listed yet.
        if (std::ranges::find(allMeshes, mesh) == allMeshes.end()) allMeshes.push_back(mesh);
    }
    ChangeTankMeshLayer();
}

void TankFXController::ChangeTankMeshLayer() {
    if (allMeshes.empty()) InitializeAllMeshes();
    const int layer = MeshLayer();
    const bool seen = IsSeen();
    for (const auto& mesh : allMeshes) {
        if (!mesh) continue; // the part was replaced
        mesh->GetObject()->SetLayer(layer);
        // A mesh is drawn only when the tank is seen, isn't in the way of the player's view and
        // has this part in place. Each condition is asked anew, so no earlier state has to be
        // restored.
        mesh->SetEnabled(seen && !LooksThrough() && IsThere(mesh));
    }
    if (GameManager::IsInBattle()) LayerParticles(*model, seen);
}

void TankFXController::LayerParticles(const Object& below, bool seen) {
    const int layer = Layers::Number(seen ? "TransparentFX" : "HiddenLayer");
    for (const auto& particles : below.GetAllInChildren<ParticleSystem>(true))
        particles->GetObject()->SetLayer(layer);
    for (const auto& effect : below.GetAllInChildren<ParticleFX>(true)) // some effects have meshes, too
        for (const auto& mesh : effect->GetObject()->GetAllInChildren<MeshRenderer>(true))
            mesh->GetObject()->SetLayer(layer);
}

void TankFXController::ShowOutline(bool show) {
    // OnFrame hides a wanted outline while no shot gets to the tank. A repeated call mustn't bring it back.
    if (show == showOutline) return;
    showOutline = show;
    // Turning the outline off has to happen here, because OnFrame touches it only while it is
    // wanted. Turning it on may be undone by the next OnFrame.
    SetOutlineVisible(show);
}

void TankFXController::SetOutlineVisible(bool visible) {
    if (outlineVisible == visible) return;
    outlineVisible = visible;
    ChangeTankMeshLayer();
}

void TankFXController::ForceLOD0() {
    for (const auto& group : model->GetAllInChildren<LodGroup>(true))
        group->ForceLevel(0);
}

void TankFXController::OnSinperModeChanged(NotificationArgs& args) {
    sniper = args.at(0).As<bool>();
    if (tank->IsPlayerTank) ChangeTankMeshLayer();
}

// --- driving

void TankFXController::CreateTankMoveFX() {
    const std::pair<const char*, const std::string&> places[] = {
        {"left-track-slip", WheelSlipName}, {"right-track-slip", WheelSlipName},
        {"left-wheel-dust", WheelDustName}, {"right-wheel-dust", WheelDustName},
        {"exhaust", ExhaustName},           {"exhaust1", ExhaustName},
        {"exhaust-smoke", ExhaustSmokeName}};
    // A model without an anchor gets no effect and no entry, so later lookups by anchor have to
    // allow for a missing one.
    for (const auto& [anchor, name] : places)
        if (const Effect effect = CreateAt(anchor, name)) tankMoveFXs[anchor] = effect;
    initialExhaustSmokeFX = tankMoveFXs.Find("exhaust-smoke") ? tankMoveFXs["exhaust-smoke"] : nullptr;

    if (!GameManager::IsInBattle() || Battle::IsOnSnow())
        for (const char* anchor : {"left-track-slip", "right-track-slip"})
            if (const Effect* slip = tankMoveFXs.Find(anchor)) (*slip)->SetColor({});
    PlayMoveFX(false);
}

void TankFXController::PlayMoveFX(bool moving) {
    // While the effects are hidden, calls are dropped and not kept for later.
    if (hideMoveFX) return;
    for (const auto& [anchor, effect] : tankMoveFXs)
        if (effect) moving ? effect->Play() : effect->Stop();
    // The static smoke runs against the rest: it plays while the tank stands and stops when it
    // moves.
    if (staticSmokeFX) moving ? staticSmokeFX->Stop() : staticSmokeFX->Play();
}

void TankFXController::OnFrame() {
    if (!tank) return;
    // HoldsCamera reads holdsCamera to choose its limit, so the old value must stand until the
    // comparison is done.
    if (holdsCamera != HoldsCamera()) {
        holdsCamera = !holdsCamera;
        ChangeTankMeshLayer();
    }
    if (GetWorld().Time() - updateTankMoveFXAt >= kMovingCheckTime) {
        updateTankMoveFXAt = GetWorld().Time();
        UpdateMoving();
    }
    if (showOutline)
        SetOutlineVisible(PlayerCanAim && !tank->IsDestroyed() && !BattleManager::Instance->IsPlayerDead());
}

void TankFXController::UpdateMoving() {
    constexpr float kLeastSpeed = 0.1f, kLeastShare = 0.1f; // of its highest speed
    // Comes first because PlayMoveFX obeys hideMoveFX: when the effects become visible just as the
    // tank starts, they play at once.
    CheckHideMoveFX();
    if (!tank->Rigid() || !tank->Engine()) return;
    const float speed = glm::length(tank->Rigid()->Velocity());
    // The larger limit decides: with a highest speed of 20 the tank must exceed 2, while with one
    // of 0.5 the share is only 0.05 and the fixed 0.1 counts.
    const bool moving = speed > kLeastSpeed && speed > kLeastShare * tank->Engine()->MaxSpeed();
    if (moving == showMoveFX) return;
    showMoveFX = moving;
    PlayMoveFX(moving);
}

void TankFXController::CheckHideMoveFX() {
    if (!GameManager::IsInGameScene()) return;
    const auto game = GameManager::Instance();
    const bool isCheap = game && game->CurrentQuality() == GraphicsQuality::Low;
    const bool hide = isCheap || !IsSeen() || (rootLOD && ClientExtensions::GetCurrentLOD(*rootLOD) != 0);
    if (hide == hideMoveFX) return;
    hideMoveFX = hide;
    if (!hide) return; // the effects come back when the tank next starts or stops
    for (const auto& [anchor, effect] : tankMoveFXs)
        if (effect) effect->Hide();
    if (staticSmokeFX) staticSmokeFX->Hide();
}

// --- what happens to it

void TankFXController::OnCollisionOter(const Vector3& point) {
    if (!collisionItemFX)
        collisionItemFX = FXManager::Instance().CreateProjectileFX("P_Hit_stone", Anchor("FX"));
    if (!collisionItemFX) return;
    // This effect doesn't come from CreateFX, so its layer is set here, and at each hit, as the
    // tank may have been spotted or lost since the last one.
    LayerParticles(*collisionItemFX->GetObject(), IsSeen());
    collisionItemFX->GetObject()->SetPosition(point);
    collisionItemFX->Play();
}

void TankFXController::OnCollisionTank(const Vector3& point) {
    if (!collisionFX) collisionFX = CreateAt("FX", "P_collide");
    if (!collisionFX) return;
    collisionFX->GetObject()->SetPosition(point);
    collisionFX->Play();
}

void TankFXController::OnTankFire(bool burning) {
    if (!fireFX) fireFX = CreateAt("fire", FireFXName);
    if (fireFX) burning ? fireFX->Play() : fireFX->Stop();
}

void TankFXController::ShowTrack(const std::string& side, bool whole) {
    if (const auto broken = model->ChildByName("Broken_Track_" + side)) broken->SetActive(!whole);
    if (const auto running = model->ChildByName("Scroll_Track_" + side)) running->SetActive(whole);
}

void TankFXController::RepairTracks() {
    RepairTrack("L");
    RepairTrack("R");
}

void TankFXController::OnTankBoom(std::int32_t reason) {
    const bool ammunition = reason == Pb::AmmobaysBreakdown;
    // A reference, so that the effect made below is stored in the member and used again next time.
    Effect& boom = ammunition ? ammobaysBommFX : boomFX;
    if (!boom) boom = CreateAt("boom", ammunition ? AmmobaysBommFXName : BommFXName);
    if (boom) boom->Play();
    // The hold goes by the name "death". EndBoom must release it by the same name, or the tank
    // stays fixed after a respawn.
    tank->Rigid()->Hold("death", Axes::All);
    ShowDeathDecal(true);
    CancelCalls("Hide");
    CallLater("Hide", kWreckTime, [this] { Hide(); });
    OnTrackBroken("L");
    OnTrackBroken("R");
}

void TankFXController::EndBoom() {
    CancelCalls("Hide");
    for (const Effect& boom : {boomFX, ammobaysBommFX})
        if (boom) boom->Hide();
    ShowDeathDecal(false);
    tank->Rigid()->Hold("death", Axes::None);
}

void TankFXController::Hide() {
    EndBoom();
    // A tank that has respawned in the meantime keeps its object; only the explosion is ended.
    if (!tank->IsDestroyed()) return;
    if (tank->SyncCtrl()) tank->SyncCtrl()->DisablePhysics();
    model->SetActive(false);
}

void TankFXController::ShowBattleEndTank() {
    if (fireFX) fireFX->Stop();
    RepairTracks();
    HideAllGeneralFXs();
    for (const auto& mesh : allMeshes) {
        if (!mesh) continue;
        // Set directly, not through ChangeTankMeshLayer, so a tank that was unseen or looked
        // through at the end is drawn, too.
        mesh->SetEnabled(true);
        mesh->GetObject()->SetLayer(Layers::Number("PlayerTank"));
        mesh->dynamicOcclusion = false;
    }
}

} // namespace Client::Tank
