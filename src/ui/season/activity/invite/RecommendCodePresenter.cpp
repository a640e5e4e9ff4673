/*
 * Shows the player's code, the count of invited friends and a bar with a mark for each target. The
 * page's two buttons send "writecdk" and "copy". FlushUI sets whether a code may still be entered,
 * and the click handler goes by that flag.
 */
#include "ui/season/activity/invite/RecommendCodePresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/season/activity/RewardIcons.h"

using Engine::Phrases;

namespace Client::UI::Activity {

void RecommendCodePresenter::FlushUI(const std::string& code, bool canWrite, std::int32_t count,
                                     std::int32_t total) {
    cdkNumTxt->SetText(code);
    FlushWriteCDKBtn(canWrite);
    FlushCopyBtn();
    recommondNumTxt->SetText(Engine::Format("{0}/{1}", count, total));
    fillImg->SetFill(Progress(count, total));
}

void RecommendCodePresenter::FlushWriteCDKBtn(bool canWrite) {
    isCanWrite = canWrite;
    writeRecommondTxt->SetText(Phrases::Get(canWrite ? "L731-WriteCDK" : "L736-GetRecommondAward"));
    // Gray is only the look; the button still takes clicks, and OnWriteCDKClick answers them with
    // a tip.
    ClientExtensions::ChangeImageGray(writeBtnImg, !canWrite);
}

void RecommendCodePresenter::FlushCopyBtn() {
    copyTxt->SetText(Phrases::Get(isCanFlush ? "L734-Copy" : "L738-AllReadyCopy"));
}

void RecommendCodePresenter::FlushTargetSld(std::int32_t count, std::int32_t total,
                                            const RecordList<ActivityTaskPrototype>& tasks) {
    targetFillImg->SetFill(Progress(count, total));
    // The number of marks is fixed by targetArr: spare marks are hidden, and tasks beyond them get
    // none.
    for (std::size_t i = 0; i < targetArr.size(); ++i) {
        targetArr[i]->SetActive(i < tasks.size());
        if (i < tasks.size()) SetTargetData(i, *tasks[i], total);
    }
}

void RecommendCodePresenter::SetTargetData(std::size_t index, const ActivityTaskPrototype& task,
                                           std::int32_t total) {
    const Engine::Ref<Engine::Object>& mark = targetArr[index];
    // The mark stands where the bar ends when this target is reached.
    const float place = Progress(task.Target, total);
    // With a total of 10, a target of 4 stands at 0.4 of the width. Both anchors are the same
    // point, so the mark isn't stretched with the bar.
    Engine::Rectangle::Need(*mark).SetAnchors({place, 0.5f}, {place, 0.5f});

    const auto label = mark->ChildByName("Text")->Get<Engine::Text>();
    label->SetText(std::to_string(task.Target));
    const ActivityState state = PlayerData::Instance().ActivityData->GetActivityState(task);
    // A color is set in every state, because a mark keeps the one from an earlier call.
    if (state == ActivityState::Finished)
        label->SetColor(grayColor);
    else
        label->SetColor(state == ActivityState::CanGetAward ? yellowColor : Engine::Color());
}

void RecommendCodePresenter::SetScrollRectSlide(bool isLong) { scrollRect->SetDirections(isLong, false); }

void RecommendCodePresenter::OnWriteCDKClick() {
    if (isCanWrite)
        Send("writecdk");
    else
        ShowTip("L737-GetRecommondError");
}

void RecommendCodePresenter::OnCopyClick() {
    ShowTip("L738-AllReadyCopy");
    Send("copy"); // each time: he may have copied something else since
    // Changes the label to the copied text; a later FlushUI reads the same flag and keeps it.
    isCanFlush = false;
    FlushCopyBtn();
}

} // namespace Client::UI::Activity
