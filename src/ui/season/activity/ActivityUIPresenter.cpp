/*
 * Switches the activity panel between its content and its empty notice, and makes tab buttons by
 * copying a template under their common parent.
 */
#include "ui/season/activity/ActivityUIPresenter.h"

#include "engine/templates/Template.h"

using Engine::Ref;

namespace Client::UI::Activity {

void ActivityUIPresenter::ShowActivities(bool hasAny) {
    activityParent->SetActive(hasAny);
    scrollRect->GetObject()->SetActive(hasAny);
    noActivityObj->SetActive(!hasAny);
}

void ActivityUIPresenter::SetScrollable(bool isLong) { scrollRect->SetDirections(false, isLong); }

Ref<ActivityBtnController> ActivityUIPresenter::CreateButton() {
    const Ref<Engine::Object> made = Engine::Instantiate(btnObj, btnParent);
    // The copy is shown even if the template is kept inactive.
    made->SetActive(true);
    return made->Get<ActivityBtnController>();
}

} // namespace Client::UI::Activity
