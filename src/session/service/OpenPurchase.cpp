#include "session/service/OpenPurchase.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "data/records/items/ItemPrototype.h"
#include "engine/core/Sandbox.h"
#include "session/net/ErrorCodes.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/tips/TipsUIController.h"

using Tidewire::Common::Net::RequestTimeout;

namespace Assets::Scripts::Service {

namespace {

// Only these show that the player has paid. Other items are also used up otherwise, such as medal doublers
// after a battle.
constexpr ItemId::Id kMoney[] = {ItemId::Credits, ItemId::Diamonds, ItemId::Golds, ItemId::HonorPoint};

// Tank parts show a purchase too: every chest brings some, even one that holds as much gold as it costs.
std::int64_t TankParts(const ItemEntityData& own) {
    std::int64_t sum = 0;
    for (const auto& [id, item] : own.ItemDict())
        if (const Ptr<ItemPrototype> prototype = item->Prototype(); prototype && prototype->IsTankMaterial())
            sum += item->Count();
    return sum;
}

} // namespace

OpenPurchase& OpenPurchase::Instance() {
    static OpenPurchase purchase;
    return Engine::Sandbox::Own(purchase);
}

void OpenPurchase::Begin(std::string_view name, std::function<void()> action) {
    // The request can't be sent, and the last purchase may still be open.
    if (!OnlineManager::IsConnected()) return;
    command = OnlineManager::GetProtocol()->GetCmdFullId(name);
    isLost = isOverdue = false;
    succeed = std::move(action);
    before.clear();
    const Ptr<ItemEntityData>& own = PlayerData::Instance().ItemEntities;
    if (!own) return; // nobody has signed in
    for (const ItemId::Id id : kMoney)
        before[id] = own->GetItemCount(id);
    partsBefore = TankParts(*own);
}

void OpenPurchase::OnAnswer(const ServicePacket& answer) {
    const bool isTimeout = answer.Error == RequestTimeout;
    if (const auto known = std::ranges::find(told, answer.Cmd); isTimeout && known != told.end()) {
        told.erase(known);
        minded.push_back(answer.Id);
        return;
    }
    if (answer.Cmd != command) return;
    isOverdue = isTimeout && (isLost || !OnlineManager::IsConnected());
    if (isOverdue)
        minded.push_back(answer.Id);
    else
        command = 0;
}

void OpenPurchase::FollowUp() {
    if (!isLost || !IsOpen()) return; // no answer was lost, or a new purchase has begun since
    const std::uint16_t last = std::exchange(command, 0);
    if (!isOverdue) told.push_back(last);
    OnlineManager::Wait(false);
    const ItemEntityData& now = *PlayerData::Instance().ItemEntities;
    const bool hasPaid = std::ranges::any_of(
        before, [&](const auto& item) { return now.GetItemCount(item.first) < item.second; });
    if (hasPaid || TankParts(now) != partsBefore) return succeed();
    Client::UI::TipsUIController::ShowTips(ConfigManager::Instance()->GetErrorLocalization(RequestTimeout));
}

} // namespace Assets::Scripts::Service
