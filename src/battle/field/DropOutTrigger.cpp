/*
 * Fills a pooled drop with its models, turns it to the camera and tells the battle server when a
 * tank of this client enters its collider. SetDropOutData stores the ids and stacks the models;
 * HideTrans gives the models and then the drop itself back to the "DropOut" pool, so one object
 * can serve several drops. In between, OnTriggerEnter sends the reports, spaced by triggerTime,
 * which TellWhoIsInside clears when the tanks inside have to be reported again. A report by itself
 * leaves the drop standing.
 */
#include "battle/field/DropOutTrigger.h"

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/field/ColorProperty.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/ObjectPool.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "ui/framework/widgets/Motions.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Ref;
using Engine::Vector3;

namespace {

constexpr std::int64_t kReportPause = 1000; // ms between two reports
constexpr std::int32_t kMostModels = 20;    // even when the drop has more units

Engine::ObjectPool& Pool(const Engine::Component& drop) {
    return drop.GetWorld().Part<Engine::ObjectPools>()["DropOut"];
}

} // namespace

void DropOutTrigger::SetDropOutData(std::uint32_t object, std::int32_t item, std::int32_t count,
                                    const Vector3& place) {
    objectId = object;
    itemId = item;
    itemCount = count;
    pos = place;
    // The object may come from the pool; with the time at zero its first visitor needn't wait for
    // the pause.
    triggerTime = 0;
    const Ptr<ItemPrototype> record = ConfigManager::Instance()->GetItem(itemId);
    const bool hasModel = record && !record->Prefab.empty();
    // A count of 25 gives 20 models, a count of zero or less gives none. Without a record or a
    // prefab name each model is an "AirdropBattery".
    for (std::int32_t i = 0; i < std::min(itemCount, kMostModels); ++i)
        AddModel(hasModel ? record->Prefab : "AirdropBattery", i);
}

void DropOutTrigger::AddModel(const std::string& name, std::int32_t index) {
    const Ref<Engine::Object> model = Pool(*this).Spawn(name);
    if (!model) return;
    ClientExtensions::ResetUI(model, GetObject());
    // Indices 0, 1 and 2 come to heights 2, 5 and 8, with start angles 0, 120 and 240, so that
    // neighbours don't turn in step.
    model->SetLocalPosition({0, 3 * index + 2, 0});
    if (const auto turning = model->Get<RotateAnim>())
        turning->SetInitRotate(static_cast<float>(120 * index), RotateAnim::RotateDirec::yDirec);
    // All models of a drop share one prefab, so the first is enough to colour the particles and
    // the ground.
    if (index == 0) TakeColors(*model);
}

void DropOutTrigger::TakeColors(const Engine::Object& model) const {
    const auto colors = model.Get<ColorProperty>();
    if (!colors) return;
    if (const auto particles = Get<Engine::ParticleSystem>())
        particles->colorOverLifetime = colors->GradientColor;
    if (const auto ground = ClientExtensions::GetChildByName<Engine::Renderer>(GetObject(), "Plane01"))
        ground->OwnMaterial().SetColor("_TintColor", colors->Color);
}

void DropOutTrigger::OnStart() {
    const auto collider = Get<Engine::CapsuleCollider>();
    // A radius of zero leaves the collider as the prefab has it.
    const float radius = BattleManager::Instance->BattlePrototype->GetResourceRadius();
    if (collider && radius > 0) collider->SetRadius(radius); // not every mode has drops
}

// Turns the drop to the camera, but keeps it upright, as its light stands on the ground.
void DropOutTrigger::OnFrame() {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return;
    const Vector3 way = camera->GetObject()->Position() - GetObject()->Position();
    GetObject()->SetRotation(Engine::LookRotation(Engine::Normalized({way.x, 0, way.z})));
}

void DropOutTrigger::OnTriggerEnter(Ref<Engine::Collider> other) {
    const Ref<GameTank> tank = other ? other->GetObject()->GetInParents<GameTank>() : nullptr;
    // Only a tank that belongs to this client goes on; otherwise several clients could report the
    // same entry.
    if (!tank || !tank->Player() || tank->IsDestroyed() || !tank->tno()->isMine()) return;
    if (tank->Player()->IsNpc) return; // it gets no drop, and its report would only delay others
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // The pause is shared by all tanks: after a report at 5000 an entry at 5999 is dropped, and
    // one at 6000 passes.
    if (now - triggerTime < kReportPause) return;
    const std::int64_t playerId = tank->PlayerId();
    if (playerId == PlayerData::OwnId())
        GetWorld().Part<Engine::Sounds>().PlayAt("get_energy", GetObject()->Position());
    if (!BattleManager::Instance->GameStart) return;
    BattleManager::SendCustomPacket(VolleyPacket::Packet::PickUpItem, [&](BinaryWriter& writer) {
        // The receiver has to read the same widths in the same order: 4 bytes for the drop, then 8
        // for the player.
        writer.Write<std::uint32_t>(objectId);
        writer.Write<std::int64_t>(playerId);
    });
    triggerTime = now;
}

// Reports on a dead line have never arrived, so all tanks inside come in once more.
void DropOutTrigger::TellWhoIsInside() {
    const auto volume = Get<Engine::CapsuleCollider>();
    if (!volume) return;
    // This has to come before the collider is switched, or a report from the last second would
    // swallow the new entries.
    triggerTime = 0;
    volume->SetEnabled(false);
    volume->SetEnabled(true);
}

void DropOutTrigger::HideTrans() {
    triggerTime = 0;
    // The models go back one by one before their parent; left on it, they would still be there
    // when the next drop adds its own. Children with other names stay with the drop.
    for (const Ref<Engine::Object>& child : GetObject()->Children())
        if (child->IsActive() && child->Name().starts_with("Airdrop")) Pool(*this).Despawn(child);
    Pool(*this).Despawn(GetObject());
}
