/*
 * Passes a slot cell's clicks on to the callbacks of the menu, except for the reward, which it
 * handles itself. OnNewModel remembers the amount and the place and sends the request; the
 * FlushModelSelectUI notification then lets FlyAward play the animation.
 */
#include "ui/match/pattern/PatternIconController.h"

#include <utility>

#include "foundation/logging/Log.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/TokenAwardController.h"

namespace Client::UI::BattlePatternUI {

void PatternIconController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FlushModelSelectUI",
                                                    &PatternIconController::FlyAward);
}

void PatternIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PatternIconController> commands{
        {"modelInfo", &PatternIconController::OnModelInfo},
        {"modelselect", &PatternIconController::OnModelSelect},
        {"newmodel", &PatternIconController::OnNewModel},
        {"MatchPerson", &PatternIconController::OnMatchPerson}};
    // Any new command drops an animation still waiting. This must precede Run, because OnNewModel
    // sets the field again.
    clicnTran = nullptr;
    commands.Run(*this, command, args);
}

void PatternIconController::OnModelInfo(Ptr<BattlePrototype> battle) { ModelInfoCallBack(battle); }

void PatternIconController::OnModelSelect(Ptr<BattleModeSlotPrototype> slot) {
    ModelSelectCallBack(*slot, *this);
}

void PatternIconController::OnMatchPerson(Ptr<BattleModeSlotPrototype> slot, MatchPeople people) {
    MatchPersonCallBack(*slot, people);
}

void PatternIconController::OnNewModel(Ptr<BattleModeSlotPrototype> slot) {
    if (!slot) {
        logger->Debug("modelProp Value Is Null");
        return;
    }
    // A slot without a RefreshReward counts as 0.
    awardNum = slot->RefreshReward ? static_cast<std::int32_t>(slot->RefreshReward->value()) : 0;
    clicnTran = GetObject();
    ServiceUtil::ModeSlotRewardRequest(slot->Id);
}

void PatternIconController::FlyAward() {
    // Each cell hears the notification, but only one with a request pending has an origin. Taking
    // it out here keeps a later notification from playing the same reward twice.
    const Engine::Ref<Engine::Object> origin = std::exchange(clicnTran, nullptr);
    if (origin && MainUIMenuManager::Instance().CheckUIActive(MenuType::BattlePatternUI))
        MainScene::TokenAwardController::PlayTokenFlyAnim(origin->Position(), awardNum, 1000, true, 1000);
}

} // namespace Client::UI::BattlePatternUI
