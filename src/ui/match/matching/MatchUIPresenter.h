#pragma once

#include <cstdint>

#include "data/records/battles/BattlePrototype.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Match {

class MatchUIPresenter : public PanelPresenter {
public:
    void Initialize() override;

    void BeginWaiting(std::int64_t begin); // ms on the server's clock; plays the sound of waiting
    std::int64_t Since() const { return since; }
    void ShowSuccess();
    void ShowBackdrop(bool on) { backdrop->SetActive(on); }
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParentTran; }

protected:
    void OnDisable() override;

private:
    void FlushMatchData();
    void StartDownTime(); // once a second
    void ReleaseSound();

    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt, tipsTxt;
    Engine::Ref<Engine::Image> modelIconImg;
    Engine::Ref<Engine::Image> bossTypeImg;
    Engine::Ref<Engine::Text> bossTypeDesTxt;
    Engine::Ref<Engine::Object> iconParentTran;
    Engine::Ref<Engine::Text> time1Txt, time2Txt; // minutes, seconds
    Engine::Ref<Engine::Object> matchObj;         // while waiting
    Engine::Ref<Engine::Object> matchSuccessTran;
    Engine::Ref<Engine::Object> backdrop; // shown where there are no stands for the tanks

    Ptr<BattlePrototype> battleProp;
    std::int64_t since = 0;
    std::int32_t intTime = 0; // seconds waited
    Ptr<Engine::Sound> soundInstance;
};

} // namespace Client::UI::Match
