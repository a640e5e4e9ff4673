/*
 * Draws the strip of a tank's decorations and the details of the one that was tapped.
 * RefreshDecorationItems fills the strip, ShowDetail stores the selection and fills the details
 * from it, and HideSkillAndCrew starts the movement between the two states. One flag changes when
 * that movement starts and the other when OnHideSkillAndCrewAnimationEnd runs, which also takes a
 * tried decoration off again. The tank's own look is a null decoration with the id 0 throughout.
 */
#include "ui/hall/garage/GarageInfoDecoratePresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/hall/garage/GarageInfoController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

bool IsOwned(std::int32_t decorationId) {
    return PlayerData::Instance().ItemEntities->GetItemCount(decorationId) > 0;
}

} // namespace

void GarageInfoDecoratePresenter::Initialize() {
    // Greyed once for good, since ShowButtons shows this button only for the decoration that the
    // tank already wears.
    ClientExtensions::ChangeImageGray(decroationInuseBtn->Get<Image>(), true);
}

// --- the strip

const GarageInfoDecoratePresenter::Item& GarageInfoDecoratePresenter::ItemAt(std::size_t place) {
    // Cells are made on demand and used again for the next tank. Both lists grow together, so one
    // index finds an object and its controller. The returned reference points into the list and
    // holds only until the list grows again.
    while (ListDecoration.size() <= place) {
        const Ref<Object> copy = Instantiate(objDecorationItem, objDecorationItem->Parent());
        copy->SetName(std::to_string(ListDecoration.size()));
        ListDecoration.push_back(copy);
        decorationItems.push_back(copy->Get<DecorationItem::DecorationItemController>());
    }
    ListDecoration[place]->SetActive(true);
    return decorationItems[place];
}

void GarageInfoDecoratePresenter::RefreshDecorationItems(const Ptr<TankEntity>& tank) {
    myTankEntity = tank;
    for (const Ref<Object>& item : ListDecoration)
        item->SetActive(false);
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<TankPrototype> record = tank->Prototype();
    const auto recordOf = [&](std::int32_t id) { return tables.GetItem(id).As<DecorationPrototype>(); };
    // Ids without a record go first, because the sort below reads Order through the record. Both
    // steps change the prototype's own list, not a copy, and decorations of equal Order keep their
    // sequence.
    std::erase_if(record->Decorations, [&](std::int32_t id) { return !recordOf(id); });
    std::ranges::stable_sort(record->Decorations, {}, [&](std::int32_t id) { return recordOf(id)->Order; });

    std::int32_t open = 0, total = 0;
    // Place 0 is the tank's own look, so the loop runs one further than the list: with 5
    // decorations it goes from 0 to 5, and place 3 reads Decorations[2].
    for (std::size_t place = 0; place <= record->Decorations.size(); ++place) {
        const auto decoration = place == 0 ? nullptr : recordOf(record->Decorations[place - 1]);
        const bool isLocked = decoration && !IsOwned(decoration->Id);
        // A locked decoration that can't be previewed is left out of both counts as well.
        if (isLocked && !decoration->CanPreview) continue;
        const Item& item = ItemAt(place);
        item->SetData(decoration);
        if (!decoration) item->SetDefalutIcon(record->Id);
        item->IsLocked(isLocked);
        item->IsEquiped((decoration ? decoration->Id : 0) == tank->Decoration());
        // Moves the strip so that the worn decoration comes into view. Places 0 to 3 leave it at
        // 0, place 4 gives 453 - 604 = -151, and each further place moves it another 151.
        if (item->IsEquiped())
            Rectgrid->SetAnchoredPosition({place >= 4 ? 453 - 151 * static_cast<float>(place) : 0, 0});
        ++total;
        // The tank's own look counts as open. With two owned decorations and three locked ones
        // that can be previewed, the texts read 3 and 6.
        open += !isLocked;
    }
    Rectgrid->RebuildLayout();
    decorationCountText->SetText(std::to_string(open));
    decorationTotalText->SetText(std::to_string(total));
}

// --- the details of one

void GarageInfoDecoratePresenter::ShowDetail(const Ptr<DecorationPrototype>& decoration) {
    garageInfoCtr->SetBgBtnRaycast(true);
    // Stored before the calls below, which take the decoration from here. When the details are
    // already open, HideSkillAndCrew returns at once and only their content changes.
    currentSelectDecoration = decoration;
    for (const Item& item : decorationItems)
        item->IsSelected(item->Data() == decoration);
    HideSkillAndCrew(true);
    ShowTexts();
    FitDescription();
    ShowButtons();
}

void GarageInfoDecoratePresenter::ShowTexts() {
    const Ptr<DecorationPrototype>& shown = currentSelectDecoration;
    decorationItemCtl->SetData(shown);
    const std::string changes = shown ? ClientExtensions::GetDecorationProperty(*shown) : "";
    decorateProperty->SetText(changes);
    // A decoration that changes no figures hides the line instead of leaving it blank.
    decorateProperty->GetObject()->SetActive(!changes.empty());
    if (shown) {
        const ConfigManager& tables = *ConfigManager::Instance();
        decorateName->SetText(tables.GetLocalization(shown->I18NName));
        decorateName->SetColor(ClientExtensions::QualityColor(*shown));
        decorateDescripe->SetText(tables.GetLocalization(shown->I18NDetail));
        return;
    }
    decorationItemCtl->SetDefalutIcon(myTankEntity->PrototypeId());
    decorateName->SetText(Phrases::Get("L439-DecorationDefault"));
    // The channels run from 0 to 1, hence the division: 223 becomes about 0.87.
    decorateName->SetColor({223 / 255.0f, 222 / 255.0f, 194 / 255.0f, 1});
    decorateDescripe->SetText(Phrases::Get("L632-DecorationDefaultDescripe"));
}

// Fits the box to its text. The text is laid out first, as its height would otherwise belong to
// the previous description. A height of up to 100 gives a box of 180, and a taller text gets 88 on
// top, so 150 gives 238. The parent is laid out last, once the box has its new size.
void GarageInfoDecoratePresenter::FitDescription() {
    Rectangle& text = decorateDescripe->GetRectangle();
    text.RebuildLayout();
    const float height = text.Height();
    rectDescripe->SetSize({688.4f, height > 100 ? height + 88 : 180});
    Rectangle::Need(*rectDescripe->GetObject()->Parent()).RebuildLayout();
}

// Shows just one of the three decoration buttons: in use, equip or get. The worn decoration is
// tested first, then the tank's own look, which needs no owning. Only the last case reads the
// selected record, and by then an id of 0 has returned, so the record isn't null.
void GarageInfoDecoratePresenter::ShowButtons() {
    for (const auto& button : {btnBattle, getDecorationBtn, decroationInuseBtn, equipDecorationBtn})
        button->SetActive(false);
    const std::int32_t id = SelectedId();
    if (id == myTankEntity->Decoration()) return decroationInuseBtn->SetActive(true);
    if (id == 0 || IsOwned(id)) return equipDecorationBtn->SetActive(true);
    getDecorationBtn->SetActive(true);
    getSourceDesText->SetText(ClientUtil::GetOriginDescription(currentSelectDecoration->Origin,
                                                               currentSelectDecoration->OriginValue));
}

void GarageInfoDecoratePresenter::OnGetDecorationBtnClick() {
    // The tank's own look has no origin to lead to.
    if (currentSelectDecoration)
        Send("GetDecoration", currentSelectDecoration->Origin, currentSelectDecoration->OriginValue);
}

void GarageInfoDecoratePresenter::OnDecorationEquiped() {
    if (!myTankEntity) return; // the panel was made ahead of its first tank
    RefreshDecorationItems(myTankEntity);
    // With the details open, the buttons are set again for the new state and the details close;
    // the end of that movement then dresses the tank on the stage. With the details closed no such
    // end is coming, so the stage is dressed below, provided it still holds this tank at its own
    // level.
    if (hideSkillAndCrewFlag) {
        ShowButtons();
        return HideSkillAndCrew(false);
    }
    // The player has closed the details since he asked.
    const auto stage = TankModelStage::Instance;
    if (stage && stage->CurrentTankId() == myTankEntity->PrototypeId() && !garageInfoCtr->ShowsOtherLevel())
        stage->SetTankDecoration(myTankEntity->Decoration());
}

// --- open and closed

void GarageInfoDecoratePresenter::HideSkillAndCrew(bool details) {
    // Asking twice for the same state must not start the tweens again. A call in the other
    // direction during the movement turns them round.
    if (details == hideSkillAndCrewFlag) return;
    for (const auto& tween : decorationTweeners)
        details ? tween->PlayForward() : tween->PlayBackward();
    hideSkillAndCrewFlag = details;
    objPropety->SetActive(!details);
    objDecorateProperty->SetActive(details);
    // The flag is already cleared here, so a HideSkillAndCrew(false) that results from this call
    // returns at once.
    if (!details) garageInfoCtr->OnClickCloseTip();
}

void GarageInfoDecoratePresenter::OnHideSkillAndCrewAnimationEnd() {
    // The state at rest takes over the target only now. If the details are open there is nothing
    // more to do; if they are closed, the selection and its buttons are cleared.
    hideSkillAndCrew = hideSkillAndCrewFlag;
    if (hideSkillAndCrew) return;
    for (const Item& item : decorationItems)
        item->IsSelected(false);
    for (const auto& button : {getDecorationBtn, decroationInuseBtn, equipDecorationBtn})
        button->SetActive(false);
    // For a tank that the player doesn't own, the way to get it stands in this place.
    btnBattle->SetActive(PlayerData::Instance().ItemEntities->GetTank(myTankEntity->PrototypeId()) !=
                         nullptr);
    // Replaces a decoration that was only tried on by the one the tank wears. While another level
    // is on show, the stage is left alone.
    if (const auto stage = TankModelStage::Instance; stage && !garageInfoCtr->ShowsOtherLevel())
        stage->SetTankDecoration(myTankEntity->Decoration());
}

} // namespace Client::UI::Garage
