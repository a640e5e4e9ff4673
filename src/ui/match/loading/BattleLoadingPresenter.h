/*
 * Declares the view of the loading screen, which keeps no battle data of its own: its controller
 * passes in finished texts and sprites and decides which parts are shown.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattleLoading {

class BattleLoadingPresenter : public PanelPresenter {
public:
    void Initialize() override;

    void ShowBattle(const std::string& mode, const Ptr<Engine::Sprite>& icon, const std::string& map);
    void ShowBossType(bool show, const std::string& text);
    void ShowEmblem(bool show);
    void FlyEmblemIn(); // above its siblings, after a second

private:
    Engine::Ref<Engine::Object> VsIconTran;
    Engine::Ref<Engine::Image> modelIconImg;
    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt;
    Engine::Ref<Engine::Image> bossTypeImg;
    Engine::Ref<Engine::Text> bossTypeDesTxt;
    // Parent of the effect; inactive from ShowEmblem until the delay in FlyEmblemIn is over.
    Engine::Ref<Engine::Object> vsFxParent;
    std::string vsfxName;
    // Made from vsfxName in Initialize; checked there, as the creation may yield nothing.
    Engine::Ref<ParticleFX> particleFX;
};

} // namespace Client::UI::BattleLoading
