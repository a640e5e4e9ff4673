/*
 * Shows a frame while a shared picture is taken and clears the top bar out of its way. The start
 * hides the bar if it is visible and notes that in closeTop; the end brings back only a bar that
 * was hidden here, so one that was hidden before stays so.
 */
#include "ui/player/share/SharePresenter.h"

#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/hall/top/TopMenuControllerPresenter.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::Share {

// Observes in OnCreate already, as the start of the picture is announced in the same frame.
void SharePresenter::OnCreate() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnChangeShareBigin", &SharePresenter::OnChangeShareBigin);
    events.AddObserver(this, "OnChangeShareEnd", &SharePresenter::OnChangeShareEnd);
}

void SharePresenter::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

const Ref<Object>& SharePresenter::FindTopUi() {
    // Once found, the panel is kept; until then each call searches again, since the bar may appear
    // later.
    if (topUi) return topUi;
    const Ref<Object> bar = GetWorld().Find("topmenue");
    if (const auto presenter = bar ? bar->Get<TopMenuControllerPresenter>() : nullptr)
        topUi = presenter->Panel();
    return topUi;
}

void SharePresenter::OnChangeShareBigin() {
    objShare->SetActive(true);
    // FindTopUi has to come first, as it fills the topUi that the second half reads.
    closeTop = FindTopUi() && topUi->IsActive();
    if (closeTop) topUi->SetActive(false);
    bandAbove->SetActive(closeTop);
    bandBelow->SetActive(!closeTop); // a result stands at the top
}

void SharePresenter::OnChangeShareEnd() {
    objShare->SetActive(false);
    if (closeTop && FindTopUi()) topUi->SetActive(true);
}

} // namespace Client::UI::Share
