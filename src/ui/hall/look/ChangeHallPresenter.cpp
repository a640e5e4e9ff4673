/*
 * Describes one hall with a button to use it or to get it, and switches to a full view of the
 * stage. ShowHall comes first, as the way to an award reads the hall stored there. During a full
 * view the frame callback times a press and leaves the view after a short one.
 */
#include "ui/hall/look/ChangeHallPresenter.h"

#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/TouchInput.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Hall {

void ChangeHallPresenter::ShowHall(const Ptr<ItemPrototype>& hall, bool owned, bool inUse) {
    const ConfigManager& tables = *ConfigManager::Instance();
    itemPrototype = hall;
    sceneName->SetText(tables.GetLocalization(hall->I18NName));
    desTxt->SetText(tables.GetLocalization(hall->I18NDetail));
    timeTxt->SetText("");
    getPathTxt->SetText(ClientUtil::GetOriginDescription(hall->Origin, hall->OriginValue));
    useObj->SetActive(owned);
    getAwardObj->SetActive(!owned);
    useTxt->SetText(Engine::Phrases::Get(inUse ? "L443-BtnTitle" : "L442-BtnTitle"));
    ClientExtensions::ChangeImageGray(useImg, inUse);
}

void ChangeHallPresenter::OnUseHallIcon() {
    Send("use");
    // Turns grey at once, without an answer to the command; the next ShowHall sets it again from
    // inUse.
    ClientExtensions::ChangeImageGray(useImg, true);
}

void ChangeHallPresenter::OnGetAwardClick() {
    ClientUtil::ChangeToOriginTypeUI(itemPrototype->Origin, itemPrototype->OriginValue);
}

void ChangeHallPresenter::ShowFullScene(bool full) {
    showFullScene = full;
    // Drops a press still under way, so that its release can't end the view that has just begun.
    click = false;
    for (const auto& part : {listViewObj, fullceneObj, icondesObj})
        part->SetActive(!full);
    NotificationCenter::DefaultCenter().PostNotification(full ? "CloseTop" : "ShowTopMenu");
}

// A tap ends the full view, turning the tank doesn't.
void ChangeHallPresenter::OnFrame() {
    if (!showFullScene) return;
    const auto& input = GetWorld().Part<Engine::TouchInput>();
    if (input.PointerWentDown()) {
        click = input.IsPadTouched();
        time = 0;
    } else if (click && !input.PointerWentUp()) {
        time += GetWorld().FrameSeconds();
    }
    // The release uses up the press whatever its length: one of 0.2 seconds ends the view, one of
    // 0.3 doesn't.
    if (input.PointerWentUp() && std::exchange(click, false) && time < 0.3f) ShowFullScene(false);
}

} // namespace Client::UI::Hall
