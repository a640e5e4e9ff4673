/*
 * Draws the storm's ring on the minimap, driven by two notifications: one shows the ring, the
 * other brings it to a share of its first size within a given time. OnStart hides the ring and
 * works out that first size from the storm's radius and the scene's width. In a battle without a
 * storm the size stays zero, and requests to scale are ignored.
 */
#include "battle/field/MiNiMapStromCircle.h"

#include "battle/field/DropOutManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/tween/Tweens.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Vector2;

namespace {

constexpr float kMapWidth = 420; // over which the minimap shows the playable part of the scene
constexpr std::string_view kTween = "TweenStormCircle";

} // namespace

void MiNiMapStromCircle::OnStart() {
    stromCircleObj->SetActive(false);
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "ShowStromCircle", &MiNiMapStromCircle::ShowStromCircle);
    center.AddObserver(this, "ShowStromCircleScale", &MiNiMapStromCircle::ShowStromCircleScale);
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    if (!battle || !battle->StormCircleConfig) return;
    const auto scene = tables.GetScene(Client::ClientUtil::GetModeSeceneId(battle));
    Engine::Rectangle::Need(*GetObject()).SetSize(Vector2(kMapWidth));
    // This is a diameter on the map: a radius of 150 in a scene 1000 wide gives 150 * 420 / 1000 *
    // 2 = 126.
    initialSize =
        Vector2(battle->StormCircleConfig->InitRadius * kMapWidth / static_cast<float>(scene->RangeX) * 2);
    circleTran->SetSize(initialSize);
    redBgTran->SetSize(initialSize);
}

void MiNiMapStromCircle::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void MiNiMapStromCircle::ShowStromCircle() {
    stromCircleObj->SetActive(true);
    // The ring is sized by SetSize alone, so its own scale has to be 1.
    circleTran->GetObject()->SetLocalScale(Engine::Vector3(1));
}

void MiNiMapStromCircle::ShowStromCircleScale(NotificationArgs& args) {
    if (initialSize.x <= 0) return;
    // The ring doesn't know yet how far a storm has come that began without this client.
    if (DropOutManager::Instance)
        circleTran->SetSize(initialSize * DropOutManager::Instance->CurStromScale());
    // The tween starts from the share the ring shows now: a width of 63 out of 126 is 0.5.
    currentScale = circleTran->Width() / initialSize.x;
    // Two tweens at once would both set the size, so the old one ends first.
    GetWorld().Part<Engine::Tweens>().StopId(kTween);
    // The first argument is the share to reach, the second the time in ms, so 2500 runs for 2.5
    // seconds. The pace is linear, as that of the wall is.
    Engine::Tweens::Value(this, currentScale, args.at(0).As<float>(),
                          [this](float scale) { circleTran->SetSize(initialSize * scale); },
                          {.seconds = static_cast<float>(args.at(1).As<std::int64_t>()) / 1000,
                           .ease = Engine::Ease::Linear,
                           .id = std::string(kTween)});
}
