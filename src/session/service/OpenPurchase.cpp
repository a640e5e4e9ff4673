#include "session/service/OpenPurchase.h"

#include <algorithm>
#include <utility>

#include "engine/core/Sandbox.h"
#include "session/net/ErrorCodes.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

namespace Assets::Scripts::Service {

OpenPurchase& OpenPurchase::Instance() {
    static OpenPurchase purchase;
    return Engine::Sandbox::Own(purchase);
}

void OpenPurchase::Begin(std::string_view name, std::function<void()> action) {
    if (!OnlineManager::IsConnected()) return; // it can't be sent, and the last one may still be open
    command = OnlineManager::GetProtocol()->GetCmdFullId(name);
    isOverdue = false;
    succeed = std::move(action);
    before.clear();
    const Ptr<ItemEntityData>& own = PlayerData::Instance().ItemEntities;
    if (!own) return; // nobody has signed in
    for (const auto& [id, item] : own->ItemDict())
        before[id] = item->Count();
}

void OpenPurchase::OnAnswer(const ServicePacket& answer) {
    const bool isTimeout = answer.Error == Tidewire::Common::Net::RequestTimeout;
    if (answer.Cmd != command || (isTimeout && answer.Cmd == made)) return;
    isOverdue = isTimeout && !OnlineManager::IsConnected();
    if (!isOverdue) command = 0;
}

void OpenPurchase::FollowUp() {
    const std::uint16_t last = std::exchange(command, 0);
    if (last == 0) return;
    const ItemEntityData& now = *PlayerData::Instance().ItemEntities;
    const bool hasPaid = std::ranges::any_of(
        before, [&](const auto& item) { return now.GetItemCount(item.first) < item.second; });
    if (!hasPaid) return;
    if (!isOverdue) made = last;
    succeed();
}

bool OpenPurchase::IsMade(const ServicePacket& timeout) {
    return timeout.Error == Tidewire::Common::Net::RequestTimeout && timeout.Cmd == made &&
           std::exchange(made, 0) != 0;
}

} // namespace Assets::Scripts::Service
