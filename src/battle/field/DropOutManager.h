#pragma once

#include <cstdint>
#include <set>

#include "battle/field/DropOutTrigger.h"
#include "battle/field/StromCircle.h"
#include "engine/core/OrderedMap.h"
#include "foundation/events/NotificationCenter.h"

// What lies on the battlefield to be picked up, and how far the storm has closed in. The battle server says
// what there is; each drop shows from its own moment on.
class DropOutManager : public Engine::Component {
public:
    using Drops = Engine::OrderedMap<std::uint32_t, Engine::Ref<DropOutTrigger>>; // by object id

    inline static Engine::Ref<DropOutManager> Instance; // none outside a battle's scene

    const Drops& GetdropOutDic() const { return dropOutDic; }

    // The storm's radius as a share of its first one; 1 in battles without a storm.
    float CurStromScale() const { return curScale; }
    void CurStromScale(float scale) { curScale = scale; }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void CreateItemObjects(NotificationArgs& args);
    void SyncItemObjects(NotificationArgs& args); // all that are there now; others go
    void HideItemObjects(NotificationArgs& args);
    void CreateItemIcon(const Pb::PbItemObject& item);
    void HideItem(std::uint32_t objectId);
    void TellWhoIsInside();
    void GameStart(NotificationArgs& args);

    Drops dropOutDic;
    std::set<std::uint32_t> waiting; // object ids of drops that don't show yet
    float curScale = 1;
    Engine::Ref<StromCircle> storm;
};

namespace Client::Battle {
using ::DropOutManager;
}
