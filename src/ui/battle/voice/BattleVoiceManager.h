#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"
#include "ui/battle/voice/BattleVoiceType.h"

namespace Client::UI::Battle {

// The announcer of the battle.
class BattleVoiceManager : public Engine::Component {
public:
    inline static Engine::Ref<BattleVoiceManager> Instance; // none outside the battle's scene

    void PlayBattleVoice(BattleVoiceType) { NotYet("BattleVoiceManager.PlayBattleVoice"); }

protected:
    void OnCreate() override { Instance = this; }
};

} // namespace Client::UI::Battle
