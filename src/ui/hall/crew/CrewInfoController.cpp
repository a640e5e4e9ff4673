/*
 * Shows one crew member in full and takes him to his next level. FlushCrewInfo stores the crew
 * member, the action and the callback, and Redraw draws the present level from them. LevelUp first
 * lays a preview over those rows and later sends the request; the answer arrives as a notification
 * and leads back to Redraw. Redraw also ends the preview, so a refilled card starts with a first
 * tap again.
 */
#include "ui/hall/crew/CrewInfoController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/DoubleTap.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientUtil.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Object;
using Engine::Ref;

namespace Client::UI::Crew {

Ref<CrewInfoController> CrewInfoController::crewInfo;

Ref<CrewInfoController> CrewInfoController::ShowCrewInfo(const Ptr<CrewPrototype>& crew,
                                                         const Ref<Object>& parent, CrewBtnType action,
                                                         const CrewCallback& callback) {
    const Ref<Object> panel = ClientUtil::Create("UI/Crew/CrewInfo", parent);
    // Stays empty when the panel can't be created, so the caller gets none and can try again at
    // the next fill.
    crewInfo = panel ? panel->Get<CrewInfoController>() : nullptr;
    if (crewInfo) crewInfo->FlushCrewInfo(crew, action, callback);
    return crewInfo;
}

void CrewInfoController::HideCrewInfo() {
    if (crewInfo) crewInfo->Close();
}

void CrewInfoController::FlushCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action,
                                       const CrewCallback& callback) {
    GetObject()->SetActive(true);
    curBtnType = action;
    ChangeBackFunc = callback;
    crewProt = crew;
    // Comes last because it reads the fields set above.
    Redraw();
}

void CrewInfoController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "UpgradeItemSuccess",
                                                    &CrewInfoController::UpgradeItemSuccess);
}

void CrewInfoController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<CrewInfoController> commands{{"close", &CrewInfoController::Close},
                                                       {"changecrew", &CrewInfoController::ChangeCrew},
                                                       {"levelUp", &CrewInfoController::LevelUp}};
    commands.Run(*this, command, args);
}

void CrewInfoController::Close() { GetObject()->SetActive(false); }

void CrewInfoController::ChangeCrew() {
    // Switched before the callback runs, so a callback that refills this card has the last word on
    // what it offers.
    curBtnType = CrewBtnType::LevelUp;
    ChangeBackFunc(crewProt);
    Redraw();
}

// --- what it shows

void CrewInfoController::Redraw() {
    // Looked up at each draw, because the player may have gained this crew member or a level since
    // the last one.
    player = PlayerData::Instance().ItemEntities->GetCrew(crewProt->Id);
    isClickLevelUp = false;
    const std::int32_t level = Level();
    const bool isAtTop = level >= crewProt->MaxLevel;
    Presenter().SetBasicInfo(*crewProt, level);
    Presenter().SetSkillInfo(*crewProt, level);
    Presenter().SetBlocks(player && !isAtTop && curBtnType == CrewBtnType::LevelUp,
                          curBtnType == CrewBtnType::Change, isAtTop);
    // At the top level there is no level + 1 whose cost could be shown.
    if (player && !isAtTop)
        Presenter().SetChipInfo(*crewProt->UpgradedConfig->GetConfig(level + 1),
                                PlayerData::Instance().CrewData->GetUpgradeMaterialCount(*crewProt));
    const CrewLevel shown(*crewProt, level);
    ShowModifiers(shown, true);
    ShowFigures(shown, true);
}

// Uses a single row, made on first need, and shows just the first modifier. Without data, the row
// is only shown or hidden and keeps its text, which the preview relies on.
void CrewInfoController::ShowModifiers(const CrewLevel& shown, bool withData) {
    if (propertyIcons.empty()) propertyIcons.push_back(Presenter().AddPropertyRow());
    const Ref<PropertyIconController>& row = propertyIcons.front();
    row->GetObject()->SetActive(!shown.modifiers.empty());
    if (withData && !shown.modifiers.empty())
        row->FlushPropertyModifier(shown.modifiers.front(),
                                   ConfigManager::Instance()->GetLocalization(crewProt->I18NFeatures));
}

// Rows are added but never removed. After a crew member with 3 figures, one with 2 hides the third
// row, which waits for the next who needs it. Without data, the rows keep their texts.
void CrewInfoController::ShowFigures(const CrewLevel& shown, bool withData) {
    const std::size_t count = shown.figures.size();
    Presenter().ShowSkillRows(count > 0);
    while (skillProtList.size() < count)
        skillProtList.push_back(Presenter().AddSkillRow());
    for (std::size_t i = 0; i < skillProtList.size(); ++i) {
        skillProtList[i]->GetObject()->SetActive(i < count);
        if (withData && i < count) skillProtList[i]->FlushPropertyUISkillDes(shown.figures[i]);
    }
}

// Expects the rows as Redraw left them, and a level below the top, which LevelUp has checked.
void CrewInfoController::ShowNextLevel() {
    const std::int32_t level = Level();
    const CrewLevel now(*crewProt, level), next(*crewProt, level + 1);
    Presenter().AskAgain();
    // If the present level has no modifier, the row has no text to add to, so it is filled from
    // the next level first.
    ShowModifiers(next, now.modifiers.empty());
    if (!next.modifiers.empty()) propertyIcons.front()->SetPropertyAddValue(next.modifiers.front());
    // Makes room for the next level without touching the present figures. With 2 figures now and 3
    // on the next level, the first two rows gain an addition and the third is filled as new.
    ShowFigures(next, false);
    // Each figure of the present level also says what the next level adds to it. A figure that only comes
    // with the next level is shown as it is there.
    for (std::size_t i = 0; i < next.figures.size(); ++i)
        if (i < now.figures.size())
            skillProtList[i]->SetPropertyAddVal(now.figures[i]);
        else
            skillProtList[i]->FlushPropertyUISkillDes(next.figures[i]);
    Presenter().SetLevelInfo(level, true);
    Presenter().SetSkillLevelInfo(*crewProt, level, true);
}

// --- the next level

void CrewInfoController::LevelUp() {
    // The checks run at each tap, not only before the preview, because materials may have been
    // spent in between. This one comes first, as the lookup below needs a next level.
    if (!player || Level() >= crewProt->MaxLevel) return;
    const Ptr<ItemUpgradedCost> next = crewProt->UpgradedConfig->GetConfig(Level() + 1);
    const std::int32_t held = PlayerData::Instance().CrewData->GetUpgradeMaterialCount(*crewProt);
    // With 12 held of 20 needed, the tip names the 8 that are missing.
    if (held < next->ItemCount)
        return TipsUIController::ShowTips(
            Engine::Format(Engine::Phrases::Get("L478-LevelUp"), next->ItemCount - held));
    if (!ClientUtil::CheckItemIsEnought(&next->Cost, true)) return;
    if (!isClickLevelUp) {
        isClickLevelUp = true;
        // The wait counts from the moment of the preview, not from the previous tap.
        shownAt = GetWorld().Time();
        return ShowNextLevel();
    }
    // Without this, the second half of a double click would order a level whose preview has barely
    // appeared.
    if (DoubleTap::IsUnread(shownAt, 0.4)) return;
    ServiceUtil::UpgradeItem(player->PrototypeId());
    // Runs without waiting for the server's answer, so the panel may already be closed when the
    // new level arrives.
    if (ChangeBackFunc) ChangeBackFunc(crewProt);
}

void CrewInfoController::UpgradeItemSuccess(NotificationArgs& args) {
    // The notification can arrive before the card was first filled.
    if (!crewProt) return;
    // The sound doesn't depend on the card being open, since the callback may have closed its
    // panel by now.
    if (args.at(0).As<std::int32_t>() == crewProt->Id)
        GetWorld().Part<Engine::Sounds>().Play(UIAudioName::CrewLevelUp);
    // Upgrades of other items redraw the card too, which also ends a preview in progress.
    if (GetObject()->IsActive()) Redraw();
}

} // namespace Client::UI::Crew
