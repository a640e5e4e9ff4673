/*
 * Draws a sign-in card from a day's first reward and the player's own record of that day.
 * SetIconData stores the day and fills the card. For the large card SetIconSize comes next,
 * working from the item and scale stored there, and it may replace the flat picture with a model
 * on the shared stage. Drags turn that model. The card claims nothing itself: a click outside a
 * drag goes to the stored callback.
 */
#include "ui/season/activity/signin/NewbieIconController.h"

#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/FXManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/tanks/TankMiNiStage.h"

using Engine::Phrases;
using Engine::Pointer;
using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Activity {

Ref<NewbieIconController> NewbieIconController::ShowNewbinIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Activity/NewbieIcon", parent)->Get<NewbieIconController>();
}

void NewbieIconController::SetIconData(const Ptr<ActivitySignPrototype>& day, ClickDay iconFunc,
                                       std::int32_t newActivityId) {
    // These are stored before anything is drawn, because CheckIsCanGetAward below looks up the
    // player's record by activityId and activitySign.
    activitySign = day;
    backFunc = std::move(iconFunc);
    activityId = newActivityId;
    item = day->Rewards.at(0);

    titleTxt->SetText(Engine::Format(Phrases::Get("L598-Login"), day->SignNum));
    iconImg->SetSprite(ClientUtil::GetItemProtSprite(item.id()));
    // Has to follow SetSprite, since the native size is that of the current picture.
    iconImg->SetNativeSize();
    itemQualityImg->SetSprite(ClientUtil::GetItemQualitySprite(item.id()));
    // Kept in a member because SetIconSize enlarges from this value.
    scale = ClientUtil::GetItemProtScale(item.id());
    iconImg->GetObject()->SetLocalScale(Vector3(scale));
    // Brings back the flat picture, which an earlier Show3DMode on the same card may have hidden.
    iconImg->GetObject()->SetActive(true);
    rawImg->GetObject()->SetActive(false);
    CheckIsCanGetAward();

    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const bool isMaterial = prototype && (prototype->IsTankMaterial() || prototype->IsCrewMaterial());
    chipCtrl->GetObject()->SetActive(isMaterial);
    if (isMaterial) chipCtrl->FlushChipData(item);
    numTxt->GetObject()->SetActive(!isMaterial);
    numTxt->SetText(AmountText(item.value()));
}

// --- how far it is

ActivityState NewbieIconController::GetActivityType() const {
    const Ptr<Pb::PlayerActivity> own =
        PlayerData::Instance().ActivityData->GetPlayerActivity(activityId, activitySign->ActivitySubId);
    // Without a record the day counts as not finished. A rewarded record is Finished before its
    // value is looked at.
    if (!own) return ActivityState::NotFinish;
    if (own->event_data().status() == Pb::rewarded) return ActivityState::Finished;
    return own->event_data().current_val() > activitySign->SignNum ? ActivityState::NotFinish
                                                                   : ActivityState::CanGetAward;
}

void NewbieIconController::CheckIsCanGetAward() {
    struct Look {
        const char* key;
        // A reference to one of the card's own colours, which is fine as a Look doesn't outlive
        // this call.
        const Engine::Color& color;
        std::size_t flag;
    };
    const ActivityState state = GetActivityType();
    const bool canGet = state == ActivityState::CanGetAward;
    // The last number is the index into flagArr, so that array needs three sprites in this order;
    // with fewer, at() below throws.
    const Look look = state == ActivityState::Finished ? Look{"L458-AllReadyGet", allReadyAwardColor, 0}
                      : canGet                         ? Look{"L508-CanGet", replenishSignColor, 1}
                                                       : Look{"L602-WaitSign", waitGetAwardColor, 2};
    awardTxt->SetText(Phrases::Get(look.key));
    awardTxt->SetColor(look.color);
    flagImg->SetSprite(flagArr.at(look.flag));
    // Called for every state and not just for Finished, so that a card filled again with another
    // day loses the grey.
    ClientExtensions::ChangeImageGray(flagImg, state == ActivityState::Finished);
    lightImg->GetObject()->SetActive(canGet);
    effectParent->SetActive(canGet);
    if (canGet) PlayEffect(particleFX1, canGetEffect1);
}

void NewbieIconController::PlayEffect(Ref<ParticleFX>& effect, const std::string& name) {
    // Takes the member by reference, so an effect is created at the first play and used again
    // later. If creation gives null, nothing plays and the next call tries again.
    if (!effect) effect = FXManager::Instance().CreateUIFX(name, effectParent);
    if (effect) effect->Play();
}

// --- the large one

void NewbieIconController::SetIconSize(float xSize, float ySize) {
    // Multiplies the stored scale and not the current one, so repeated calls don't add up: 0.8
    // gives 1.2 each time.
    iconImg->GetObject()->SetLocalScale(Vector3(scale * 1.5f));
    iconRect->SetSize({xSize, ySize});
    topRect->SetSize({xSize, topRect->Height()});
    // For 540 by 830 the bottom strip becomes 535 wide and is moved left by half of the 5 taken
    // off. The background becomes 540 by 800 and the glow 553 by 850.
    bottomRect->SetSize({xSize - 5, bottomRect->Height()});
    bottomRect->GetObject()->SetLocalPosition({-2.5f, -385.2f, 0});
    bgRect->SetSize({xSize, ySize - 30});
    bgRect->GetObject()->SetLocalPosition({0, 18, 0});
    Engine::Rectangle::Need(*lightImg->GetObject()).SetSize({xSize + 13, ySize + 20});
    Show3DMode();
    // Played in any state, but effectParent is active only while the reward can be claimed.
    PlayEffect(particleFX2, canGetEffect2);
}

void NewbieIconController::Show3DMode() {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    // An unknown item falls back to the flat picture. As is3D implies a prototype, it can be
    // dereferenced below.
    is3D = prototype && (prototype->IsTank() || prototype->IsDecoration());
    isDrag = false;
    if (is3D) ClientUtil::ShowNiMiStage(*prototype);
    iconImg->GetObject()->SetActive(!is3D);
    rawImg->GetObject()->SetActive(is3D);
}

// --- fingers

void NewbieIconController::OnDragBegin(const Pointer&) { isDrag = true; }

void NewbieIconController::OnDrag(const Pointer& pointer) {
    const Ref<TankMiNiStage>& stage = TankMiNiStage::Instance;
    // Only sideways movement turns the model. The stage is shared and may be absent, hence the
    // test.
    if (is3D && stage) stage->SetPlaneTransformAngle(pointer.moved.x);
}

void NewbieIconController::OnDragEnd(const Pointer&) { isDrag = false; }

void NewbieIconController::OnIconClick() {
    // A click that arrives while the drag is still on is dropped, so turning the model doesn't
    // claim the reward or open a tip.
    if (!isDrag && backFunc) backFunc(activityId, activitySign, this);
}

} // namespace Client::UI::Activity
