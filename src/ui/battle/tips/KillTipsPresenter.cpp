#include "ui/battle/tips/KillTipsPresenter.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

void KillTipsPresenter::OnCreate() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ShowKillTips", &KillTipsPresenter::ShowKillTips);
}

// Team survival has a panel above the feed. On wide phones there is no room between that panel and the stick,
// so in this mode the feed stands on the right.
void KillTipsPresenter::Initialize() {
    if (ClientUtil::GetModelType(PlayerData::Instance().BattleId) != BattleModeId::Survival) {
        GetObject()->SetLocalPosition(GetObject()->LocalPosition() + Engine::Vector3(0, 166, 0));
        return;
    }
    const auto place = Get<Engine::Rectangle>();
    place->SetAnchors({1, 1}, {1, 1});
    place->SetPivot({1, 1});
    place->SetAnchoredPosition({-48, -330}); // below the expressions
}

void KillTipsPresenter::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void KillTipsPresenter::ShowKillTips(NotificationArgs& args) {
    while (!killTipIconList.empty() && std::ssize(killTipIconList) >= maxIconCnt)
        OnTipIconControllerHide(killTipIconList.front());
    Icon icon;
    if (hideTipList.empty()) {
        icon = Engine::Instantiate(killIconObj, GetObject())->Get<KillTipIconController>();
    } else {
        icon = hideTipList.front();
        hideTipList.erase(hideTipList.begin());
    }
    killTipIconList.push_back(icon);
    icon->GetObject()->SetSiblingIndex(0);
    icon->GetObject()->SetActive(true);
    icon->SetIconData(args.at(0).As<std::int64_t>(), args.at(1).As<std::int64_t>(),
                      args.at(2).As<std::int32_t>(), args.at(3).As<Pb::DeadReason>(),
                      [this](const Icon& hidden) { OnTipIconControllerHide(hidden); });
}

// An icon that was pushed out comes here once more when its time is over.
void KillTipsPresenter::OnTipIconControllerHide(Icon icon) {
    std::erase(killTipIconList, icon);
    if (std::ranges::count(hideTipList, icon) == 0) hideTipList.push_back(icon);
}

} // namespace Client::UI::Battle
