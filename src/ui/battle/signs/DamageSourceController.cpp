/*
 * Turns hits into icons that point to where the attacker stood. FlushPlayerData works out the
 * direction, hides older numbers close to it and gets an icon from ShowSources, which takes a free
 * one before it creates another. When a sign has run its time, the callback given to SetDamageNum
 * returns the icon to sourceList. The stored directions are in the world, so UpdateRotation has to
 * turn the icons on each frame.
 */
#include "ui/battle/signs/DamageSourceController.h"

#include "battle/session/BattleManager.h"
#include "engine/templates/Template.h"
#include "tank/GameTank.h"
#include "ui/battle/signs/ViewAngle.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Battle {

namespace {

bool IsBeside(const Engine::Vector3& one, const Engine::Vector3& other) {
    constexpr float kRoom = 15; // degrees that a number takes
    // Takes out the height, so attackers on a hill and in the valley below it count as beside each
    // other.
    const Engine::Vector3 overGround(1, 0, 1);
    return Engine::Angle(one * overGround, other * overGround) < kRoom;
}

} // namespace

void DamageSourceController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnDamageSource",
                                                    &DamageSourceController::FlushPlayerData);
}

void DamageSourceController::FlushPlayerData(Arguments& args) {
    const auto& hit = args.at(0).As<Ptr<Pb::DamagePacket>>();
    const auto attacker = BattleManager::Instance->GetGameObject(hit->attack_player_id()),
               victim = BattleManager::Instance->GetGameObject(hit->under_attack_player_id());
    if (!attacker || !victim) return;
    const Engine::Vector3 direction = attacker->GetObject()->Position() - victim->GetObject()->Position();
    // New hits may come before older signs have faded. Numbers on top of each other can't be read: the last
    // one stays.
    for (const Source& source : currentSources)
        if (IsBeside(source.direction, direction)) source.icon->HideNumber();
    // Added after the loop above: compared with itself, the new sign would hide its own number.
    if (const Ref<SourceIconController> icon = ShowSources(*hit)) currentSources.push_back({icon, direction});
    // A reused icon could otherwise show its last angle until the next frame.
    UpdateRotation();
}

Ref<SourceIconController> DamageSourceController::ShowSources(const Pb::DamagePacket& hit) {
    // Makes room before the new sign is added: with a limit of 3, a fourth hit frees the oldest
    // icon even if it hasn't faded.
    while (currentSources.size() >= iconMaxCnt) {
        sourceList.push_back(currentSources.front().icon);
        currentSources.erase(currentSources.begin());
    }
    if (sourceList.empty()) {
        const Ref<Engine::Object> made = ClientUtil::Create("UI/GameScene/SourceIcon", GetObject());
        if (!made) return nullptr;
        sourceList.push_back(made->Get<SourceIconController>());
    }
    const Ref<SourceIconController> icon = sourceList.front();
    sourceList.pop_front();
    icon->GetObject()->SetLocalPosition(Engine::Vector3(0));
    icon->GetObject()->SetActive(true);
    icon->SetDamageNum(
        hit.damage(), 3,
        [this, icon] {
            sourceList.push_back(icon);
            std::erase_if(currentSources, [&](const Source& source) { return source.icon == icon; });
        },
        hit.breakdown_type());
    return icon;
}

void DamageSourceController::UpdateRotation() {
    for (const Source& source : currentSources)
        source.icon->SetAngle(-ViewAngle(GetWorld(), source.direction));
}

} // namespace Client::UI::Battle
