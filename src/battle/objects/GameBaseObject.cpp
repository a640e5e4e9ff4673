/*
 * Ties an object on the battlefield to its participant and answers questions about it from that
 * participant's tank. SetData has to come first, since the health, the type and the names are read
 * through player each time and not copied.
 */
#include "battle/objects/GameBaseObject.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientBattles.h"

namespace Client::Battle {

void GameBaseObject::SetData(const Ptr<BattlePlayer>& participant, std::int64_t hiddenAt) {
    player = participant;
    destroyedAt = hiddenAt;
    if (hiddenAt <= 0) return;
    // A call left from an earlier SetData would hide the object at the old time.
    CancelCalls("Hide");
    const std::int64_t left = hiddenAt - OnlineManager::ServerNowTimestamp();
    // Milliseconds become seconds: 2500 left gives a delay of 2.5.
    CallLater("Hide", static_cast<float>(left) / 1000, [this] { Hide(); });
}

float GameBaseObject::Durability() const { return static_cast<float>(player->Tank->Health); }
float GameBaseObject::MaxDurability() const { return static_cast<float>(player->Tank->MaxHealth()); }
bool GameBaseObject::IsDestroyed() const { return player->Tank->Destroyed; }

bool GameBaseObject::IsSummonGameObject() const { return ClientBattles::IsSummonType(player->Type()); }

const Engine::Ref<Engine::BoxCollider>& GameBaseObject::HullCollider() const {
    // Searches the children until the box is found, then keeps it.
    if (!mCollider)
        if (const auto child = GetObject()->Descendant("HullCollider"))
            mCollider = child->Get<Engine::BoxCollider>();
    return mCollider;
}

Engine::Vector3 GameBaseObject::Center() const { return HullCollider()->GetObject()->Position(); }

bool GameBaseObject::InCameraView() const {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return true;
    const Engine::Vector3 point = camera->WorldToScreen(GetObject()->Position());
    const auto& screen = GetWorld().Part<Engine::Screen>();
    // A point behind the camera has a negative z, though its x and y may lie within the screen.
    return point.z >= 0 && point.x >= 0 && point.y >= 0 && point.x <= static_cast<float>(screen.Width()) &&
           point.y <= static_cast<float>(screen.Height());
}

void GameBaseObject::Hide() { GetObject()->SetActive(false); }

} // namespace Client::Battle
