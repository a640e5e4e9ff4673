/*
 * Puts the battle's texts and icons on the loading screen and stages the emblem's entrance.
 * ShowEmblem switches the effect's holder off, and FlyEmblemIn switches it on again after a delay,
 * so ShowEmblem has to come first.
 */
#include "ui/match/loading/BattleLoadingPresenter.h"

#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"

namespace Client::UI::BattleLoading {

using Engine::Tweens;
using Engine::Vector3;

void BattleLoadingPresenter::Initialize() {
    particleFX = FXManager::Instance().CreateUIFX(vsfxName, vsFxParent);
    if (particleFX) particleFX->Play();
}

void BattleLoadingPresenter::ShowBattle(const std::string& mode, const Ptr<Engine::Sprite>& icon,
                                        const std::string& map) {
    modelNameTxt->SetText(mode);
    modelIconImg->SetSprite(icon);
    sceneNameTxt->SetText(map);
}

void BattleLoadingPresenter::ShowBossType(bool show, const std::string& text) {
    bossTypeImg->GetObject()->SetActive(show);
    if (show) bossTypeDesTxt->SetText(text);
}

void BattleLoadingPresenter::ShowEmblem(bool show) {
    VsIconTran->SetActive(show);
    vsFxParent->SetActive(false);
}

void BattleLoadingPresenter::FlyEmblemIn() {
    // The last index puts it above its siblings, 3 of 0 to 3 with four children; a sibling
    // appended later would come after it.
    VsIconTran->SetSiblingIndex(VsIconTran->Parent()->ChildCount() - 1);
    Tweens::Later(
        vsFxParent, 1,
        [holder = vsFxParent] {
            holder->SetActive(true);
            // Starts at five times the size and shrinks to normal within 0.2 s, with the sound at
            // the start of the fall.
            holder->SetLocalScale(Vector3(5));
            Tweens::Scale(holder, Vector3(1), {.seconds = 0.2f});
            holder->GetWorld().Part<Engine::Sounds>().Play("UI_Loading_02");
        },
        true);
}

} // namespace Client::UI::BattleLoading
