/*
 * Keeps the notice that a line shows, with the callbacks for its answer and its icon, and hides
 * the line by deactivating its object.
 */
#include "ui/social/group/BaseNotice.h"

#include "engine/scene/Object.h"

namespace Client::UI::ArmyGroup {

void BaseNotice::RefreshUI(const Ptr<GroupNotice>& notice, Accept accept, IconClick iconClick) {
    gNoice = notice;
    acceptFunc = std::move(accept);
    OnIconClick = std::move(iconClick);
}

void BaseNotice::HideUI() { GetObject()->SetActive(false); }

} // namespace Client::UI::ArmyGroup
