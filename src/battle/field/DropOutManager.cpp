/*
 * Keeps the drops on the battlefield in step with the server and starts the storm in survival
 * battles. An announced drop first has its id in waiting, then a timer moves it to dropOutDic when
 * its time comes. Hiding works at either stage, as it looks in both. All of this is driven by
 * notifications that OnCreate subscribes to.
 */
#include "battle/field/DropOutManager.h"

#include <algorithm>
#include <vector>

#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "data/records/battles/Survival.h"
#include "foundation/timing/TimerManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

void DropOutManager::OnCreate() {
    if (!Instance) Instance = this;
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "CreateItemObjects", &DropOutManager::CreateItemObjects);
    center.AddObserver(this, "HideItemObjects", &DropOutManager::HideItemObjects);
    center.AddObserver(this, "SyncItemObjects", &DropOutManager::SyncItemObjects);
    center.AddObserver(this, "GameStart", &DropOutManager::GameStart);
    center.AddObserver(this, "ShowBattleState", &DropOutManager::TellWhoIsInside);
}

void DropOutManager::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- drops

void DropOutManager::CreateItemObjects(NotificationArgs& args) {
    // Shown drops are skipped here and waiting ones in CreateItemIcon, so an announcement may be
    // repeated.
    for (const Pb::PbItemObject& item : args.at(0).As<Ptr<Pb::PbItemObjects>>()->objects())
        if (!dropOutDic.Contains(item.object_id())) CreateItemIcon(item);
}

void DropOutManager::SyncItemObjects(NotificationArgs& args) {
    CreateItemObjects(args);
    const auto& listed = args.at(0).As<Ptr<Pb::PbItemObjects>>()->objects();
    // Collected first, because HideItem erases from both containers, which must not happen while
    // they are walked. With 3 and 5 shown, 7 waiting and 5, 7 and 9 listed, only 3 goes.
    std::vector<std::uint32_t> gone(waiting.begin(), waiting.end());
    for (const auto& [objectId, drop] : dropOutDic)
        gone.push_back(objectId);
    std::erase_if(gone, [&](std::uint32_t objectId) {
        return std::ranges::find(listed, objectId, &Pb::PbItemObject::object_id) != listed.end();
    });
    for (const std::uint32_t objectId : gone)
        HideItem(objectId);
}

void DropOutManager::HideItemObjects(NotificationArgs& args) {
    for (const std::uint32_t objectId : args.at(0).As<Ptr<Pb::Uints>>()->values())
        HideItem(objectId);
}

void DropOutManager::HideItem(std::uint32_t objectId) {
    // This also disarms the timer, which does nothing once the id is gone.
    waiting.erase(objectId);
    const Engine::Ref<DropOutTrigger>* const drop = dropOutDic.Find(objectId);
    if (!drop) return;
    if (*drop) (*drop)->HideTrans();
    dropOutDic.Erase(objectId);
}

void DropOutManager::TellWhoIsInside() {
    for (const auto& [objectId, drop] : dropOutDic)
        if (drop) drop->TellWhoIsInside();
}

// The item appears at its time of creation, unless it was taken away before.
void DropOutManager::CreateItemIcon(const Pb::PbItemObject& item) {
    // A second announcement must not start a second timer.
    if (!waiting.insert(item.object_id()).second) return;
    // The item is captured as a copy, since the timer may run after the notification's message is
    // gone.
    TimerManager::Instance().AddAt(this, item.created_at(), [this, item] {
        if (waiting.erase(item.object_id()) == 0) return;
        const Pb::PbLocation& place = item.location();
        dropOutDic.Set(item.object_id(),
                       VLCreater::CreateItem(ClientExtensions::ToVector3(place.location()),
                                             ClientExtensions::ToVector3(place.rotation()), item.object_id(),
                                             item.item_id(), item.count()));
    });
}

// --- the storm

void DropOutManager::GameStart(NotificationArgs& args) {
    if (!IsSurvival(BattleManager::Instance->GetModeId())) return;
    // The object is created once and used again if the game starts anew.
    if (!storm) {
        const Engine::Ref<Engine::Object> object = Client::ClientUtil::Create("FX/SceneFX/border01");
        if (!object) return;
        storm = object->Get<StromCircle>();
        if (!storm) storm = object->Add<StromCircle>();
    }
    // Set before the notification, so that its receivers find the start time in place.
    storm->SetStromCircleStartTime(args.at(0).As<Ptr<Pb::ChannelSchedule>>()->start_at());
    if (storm) NotificationCenter::DefaultCenter().PostNotification("ShowStromCircle");
}
