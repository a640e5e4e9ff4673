#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"
#include "ui/battle/voice/BattleVoiceType.h"

namespace Client::UI::Battle {

struct BattleVoiceConfig {
    std::string Voice;
    float Priority = 1;    // the lower one is more important
    float MinWaitTime = 1; // seconds between two of a kind
    float MaxWaitTime = 5; // seconds after which a line that still waits is dropped
};

struct BattleVoiceData {
    std::int64_t CreateAt = 0;
    BattleVoiceType Type = BattleVoiceType::None;
};

// The announcer of the battle: one line at a time, the most important first.
class BattleVoiceManager : public Engine::Component {
public:
    inline static Engine::Ref<BattleVoiceManager> Instance; // none outside the battle's scene

    void PlayBattleVoice(BattleVoiceType type) { EnQueue(type); }
    void SetUseFemaleVoice(bool female) { useFemaleVoice = female; }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void ReadConfigs();
    const BattleVoiceConfig& ConfigOf(BattleVoiceType type) const;
    void EnQueue(BattleVoiceType type);
    void CheckQueue();
    void RemoveOutTimeVoice();
    void PlayVoice(const BattleVoiceData& voice);
    void Silence();

    std::map<BattleVoiceType, BattleVoiceConfig> configs;
    std::map<BattleVoiceType, std::int64_t> lastCreateAtDic;
    std::vector<BattleVoiceData> queue;    // by importance, then by age
    BattleVoiceData currentPlayingVoice{}; // None when nobody speaks
    Ptr<Engine::Sound> soundInstance;
    bool useFemaleVoice = false;
};

} // namespace Client::UI::Battle
