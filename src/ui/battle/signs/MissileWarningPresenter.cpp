/*
 * Switches the missile warning and turns one sign per angle; SetActive(true) has to come before
 * RefreshSignsRotation.
 */
#include "ui/battle/signs/MissileWarningPresenter.h"

#include "engine/templates/Template.h"

namespace Client::UI::Battle {

void MissileWarningPresenter::SetActive(bool active) {
    if (scanGo->IsActive() == active) return;
    scanGo->SetActive(active);
    missileSignParent->SetActive(active);
}

void MissileWarningPresenter::RefreshSignsRotation(const std::vector<float>& angles) {
    if (!scanGo->IsActive()) return;
    // The list only grows. With three signs and one angle, the first is turned and the other two
    // are switched off until needed again.
    while (missileSigns.size() < angles.size())
        missileSigns.push_back(Engine::Instantiate(missileProto, missileSignParent));
    for (std::size_t i = 0; i < missileSigns.size(); ++i) {
        missileSigns[i]->SetActive(i < angles.size());
        if (i < angles.size()) missileSigns[i]->SetLocalEuler({0, 0, angles[i]});
    }
}

} // namespace Client::UI::Battle
