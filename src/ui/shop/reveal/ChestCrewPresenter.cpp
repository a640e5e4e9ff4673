/*
 * Shows the files received for a crew member and lets them fly into the progress bar.
 * SetCrewExpInfo draws the card with the amount from before this item; FlyAnimation stores the
 * item and the later amount, and when the flight lands PlayCrewMatAni runs the bar up to the new
 * amount. Both steps work out the amounts from the inventory with the same Count, which is why the
 * bar continues from where it stands.
 */
#include "ui/shop/reveal/ChestCrewPresenter.h"

#include "data/config/Materials.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/EngineLog.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"

namespace Client::UI::BattleBox {

namespace {

// The size of the fill at 100%; 10 of 40 files make it about 84.17 wide.
constexpr Engine::Vector2 kWholeCrewBar{336.67f, 28.27f};

// A crew member that the player doesn't own is shown at level 1.
std::int32_t LevelOf(const Ptr<Pb::PlayerCrew>& owned) { return owned ? owned->level() : 1; }

// Files for the crew member's next level; 0 when there is none.
std::int32_t Needed(const CrewPrototype& crew, const Ptr<Pb::PlayerCrew>& owned) {
    // The cost is stored under the level to be reached: at level 3 the entry for level 4 is read.
    // A crew member not yet owned counts as level 1 and so needs the files for level 2.
    if (LevelOf(owned) >= crew.MaxLevel || !crew.UpgradedConfig) return 0;
    const Ptr<ItemUpgradedCost> cost = crew.UpgradedConfig->GetConfig(LevelOf(owned) + 1);
    return cost ? cost->ItemCount : 0;
}

} // namespace

ChestPartPresenter::Bar ChestCrewPresenter::ProgressBar() const {
    return {infoCrewMaExp, infoCrewMatHaveCout, infoCrewCanLevelUp, kWholeCrewBar};
}

void ChestCrewPresenter::SetCrewExpInfo(const ItemPrototype& item, const Pb::PlayerItem& received,
                                        std::int32_t later, bool isTranslated) {
    // A run left over from the previous card would overwrite the values set below.
    StopProgress();
    PlaySound(UIAudioName::GetChestTankMaterial);
    for (const auto& part : {crewAnimation, crewAnimation1, crewMatEffect})
        part->SetActive(true);
    objShare->SetActive(false);
    ShowTitle(*txtTitle, Engine::Phrases::Get(isTranslated ? "L722-TranslateCrewPart" : "L672-CrewMat"),
              "L725-TranslateCrewPartDes", isTranslated);
    const Ptr<CrewPrototype> crew = CrewOfMaterial(item.Id);
    // Leaving here means that no small copy is made, so such an item doesn't appear in the
    // summary.
    if (!crew) {
        Engine::EngineLog::Error("File {0} is of no crew member", item.Id);
        return;
    }
    const CrewData& own = *PlayerData::Instance().CrewData;
    const Ptr<Pb::PlayerCrew> owned = own.GetPlayerCrewDataById(crew->Id);
    infoCrewMatName->SetText(Localized(crew->GetI18NName(LevelOf(owned))));
    infoCrewLevel->SetText(std::to_string(LevelOf(owned)));
    infoCrewMatQuality->SetSprite(OfQuality(bgSprite, crew->Quality));
    itemCrewQuality->SetSprite(ClientUtil::GetItemQualitySprite(crew->Id));
    ShowPicture(*infocrewType, ClientUtil::GetSprite("crewcareer", Crew::CareerKey(*crew)));
    // With 50 in the inventory, 10 from this item and 5 from later ones, the bar starts at 35 and
    // will run to 45.
    ShowProgress(Count(own.GetUpgradeMaterialCount(*crew), received, later).before, Needed(*crew, owned));
    for (const auto& text : {infoCrewMatAddCount, itemCrewAddCount})
        text->SetText(std::to_string(received.value()));
    const Ptr<Engine::Sprite> portrait = ClientUtil::GetSprite("crew", crew->Icon);
    ShowPicture(*infoCrewMatIcon, portrait);
    ShowPicture(*itemCrewMaIcon, portrait);
    // New crew members use the same small card, so all its parts are set explicitly, and before
    // AddCard copies them.
    objItemAdd->SetActive(true);
    itemCrewAddCount->GetObject()->SetActive(true);
    unlockCrewItem->SetActive(false);
    AddCard(crewItem);
}

void ChestCrewPresenter::FlyAnimation(const Pb::PlayerItem& received, std::int32_t later) {
    // Kept in fields because PlayCrewMatAni runs only when the flight has landed, and takes no
    // arguments.
    myPlyerItem = received;
    myTempCount = later;
    MainScene::CommonFlyManager::Instance().SetAnimFinialTarget(
        crewPartAnim, aniTarget, ClientUtil::GetSprite("material", "crew_material"), received.value(), "",
        [self = Engine::Ref(this)] {
            // The presenter may be gone by the time the files arrive.
            if (self) self->PlayCrewMatAni();
        });
}

void ChestCrewPresenter::PlayCrewMatAni() {
    PlaySound(UIAudioName::TankPartSliderAudio);
    const Ptr<CrewPrototype> crew = CrewOfMaterial(myPlyerItem.id());
    const CrewData& own = *PlayerData::Instance().CrewData;
    if (!crew) return;
    const Ptr<Pb::PlayerCrew> owned = own.GetPlayerCrewDataById(crew->Id);
    // At the highest level there is nothing to fill, so only the sounds are played.
    if (LevelOf(owned) < crew->MaxLevel) {
        HideBarEffects();
        RunProgress(Count(own.GetUpgradeMaterialCount(*crew), myPlyerItem, myTempCount),
                    Needed(*crew, owned));
    }
    PlaySound(UIAudioName::GetChestAward);
}

void ChestCrewPresenter::OnFinishCrewSlider() {
    EndProgress();
    HideBarEffects();
}

void ChestCrewPresenter::HideBarEffects() const {
    objCrewEffect->SetActive(false);
    objCrewFullEffect->SetActive(false);
}

void ChestCrewPresenter::CloseEffect() {
    // The translation hint goes too; ShowTitle decides on it anew for the next card.
    for (const auto& part : {crewAnimation, crewAnimation1, objTransTip})
        part->SetActive(false);
}

} // namespace Client::UI::BattleBox
