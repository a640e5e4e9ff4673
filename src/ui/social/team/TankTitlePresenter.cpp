/*
 * Draws a tank's title and animates its cups and honour. ShowTank sets everything at once, while
 * CountCupsTo starts from what is on display and reads the old cups and rank back from their
 * texts. ShowHonor and CountCupsTo both stop the bar's running animation before they change it.
 */
#include "ui/social/team/TankTitlePresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/util/Numbers.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Team {

namespace {

// A text that isn't a number counts as 0, so counting from it begins at 0.
std::int32_t ShownIn(const Engine::Text& text) {
    return NumberFromText<std::int32_t>(text.GetText()).value_or(0);
}

void SetPicture(Engine::Image& image, const Ptr<Engine::Sprite>& sprite) {
    image.SetSprite(sprite);
    image.SetNativeSize();
}

} // namespace

void TankTitlePresenter::ShowTank(std::int32_t tankId, std::int32_t cups, std::int32_t level,
                                  const Owner& owner) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<TankPrototype> tank = tables.GetTank(tankId);
    // Checked before anything is set, so an unknown id leaves the whole title as it was.
    if (!tank) {
        Engine::EngineLog::Error("查找不到tank数据：" + std::to_string(tankId));
        return;
    }
    tankNameTxt->SetText(tables.GetLocalization(tank->GetI18NName(level)));
    tankLvTxt->SetText(std::to_string(level));
    SetPicture(*tankTypeImg, ClientUtil::GetSprite("tanktype", tank->SubFamily->Keyname));
    // Qualities count from 1 and the pictures from 0, so quality 1 takes picture 0. Quality 0
    // gives -1, which becomes a huge unsigned number, so the one comparison rejects it too. The
    // frame then keeps its picture.
    if (const auto frame = static_cast<std::size_t>(tank->Quality - 1); frame < qualitySpr.size())
        tankQualityImg->SetSprite(qualitySpr[frame]);

    tankCups->SetText("0");
    tankCupsTween->SetEnds(0, static_cast<float>(cups));
    // A duration of 0 leaves no visible counting. CountCupsTo sets its own duration before it
    // restarts the same tween.
    tankCupsTween->SetDuration(0);
    tankCupsTween->Restart();
    ShowHonor(cups);

    playerNameTxt->SetText(owner.name);
    headObj->SetActive(owner.avatar >= 0);
    // A negative avatar means none, so no picture is looked up for it. 0 counts as an avatar.
    if (owner.avatar >= 0) headIcon->SetSprite(ClientUtil::GetAvatarSprite(owner.avatar));
    ShowPost(owner.post);
    // Comes last, after the texts and pictures that can change the layout's size.
    contenFit->RebuildLayout();
}

void TankTitlePresenter::ShowPost(TeamPost post) {
    PostImg->GetObject()->SetActive(post != TeamPost::None);
    if (post != TeamPost::None) SetPicture(*PostImg, postArr.at(post == TeamPost::Leader ? 0 : 1));
}

void TankTitlePresenter::ShowHonor(std::int32_t cups) {
    const ConfigManager& tables = *ConfigManager::Instance();
    Tweens::Stop(honorFillMont);
    tankHonorLv->SetText(std::to_string(tables.GetTankHonorRank(cups)));
    honorFillMont->SetFill(tables.GetHonorProcess(cups));
}

void TankTitlePresenter::ShowState(const std::string& text) {
    stateObj->SetActive(!text.empty());
    stateTxt->SetText(text);
}

void TankTitlePresenter::ShowCups(const std::string& text) {
    // Counting still under way would write over the given text.
    tankCupsTween->Stop();
    tankCups->SetText(text);
}

void TankTitlePresenter::CountCupsTo(std::int32_t cups) {
    const ConfigManager& tables = *ConfigManager::Instance();
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::AccountCups);
    tankCupsTween->SetEnds(static_cast<float>(ShownIn(*tankCups)), static_cast<float>(cups));
    tankCupsTween->SetDuration(0.5f);
    tankCupsTween->Restart();

    const std::int32_t rank = tables.GetTankHonorRank(cups);
    const float progress = tables.GetHonorProcess(cups);
    Tweens::Stop(honorFillMont);
    // On a rise the bar first fills up in 0.25 seconds, then RaiseHonor empties it and fills it to
    // the new progress in another 0.25, which together match the 0.5 of the cups. Going from rank
    // 3 to 5 also fills the bar just once and then shows 5.
    if (ShownIn(*tankHonorLv) < rank) {
        Tweens::Fill(honorFillMont, 1,
                     {.seconds = 0.25f, .atEnd = [this, rank, progress] { RaiseHonor(rank, progress); }});
    } else {
        tankHonorLv->SetText(std::to_string(rank)); // a defeat may have lowered it
        Tweens::Fill(honorFillMont, progress, {.seconds = 0.5f});
    }
    Tweens::Later(
        Engine::Ref<TankTitlePresenter>(this), 0.2f,
        [this] { GetWorld().Part<Engine::Sounds>().Play(UIAudioName::AccountPlayerExp); }, true);
}

void TankTitlePresenter::RaiseHonor(std::int32_t rank, float progress) {
    tankHonorLv->SetText(std::to_string(rank));
    tankHonorLv->GetObject()->SetLocalScale(Vector3(1.5f));
    Tweens::Scale(tankHonorLv->GetObject(), Vector3(1), {.seconds = 0.05f});
    honorFillMont->SetFill(0);
    Tweens::Fill(honorFillMont, progress, {.seconds = 0.25f});
    // Created at the first rise and used again later. If that yields nothing, the next rise tries
    // again.
    if (!tankFx) tankFx = FXManager::Instance().CreateUIFX(tankLvUpFx, tankLvUpParent);
    if (tankFx) tankFx->Play();
}

} // namespace Client::UI::Team
