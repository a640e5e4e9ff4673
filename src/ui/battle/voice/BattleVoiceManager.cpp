/*
 * Picks which announcer's line is heard. EnQueue filters the requests and keeps the queue sorted,
 * and OnFrame starts the front line when nobody speaks or when it matters more than the current
 * one. Priorities and waiting times come from the configuration read in OnCreate. In the newbie
 * mode the queue is bypassed.
 */
#include "ui/battle/voice/BattleVoiceManager.h"

#include <algorithm>
#include <stdexcept>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/config/JsonReading.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/core/Preferences.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "foundation/prefs/PreferenceKey.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"

namespace Client::UI::Battle {

namespace {

// The enumerator's name is both the key in the configuration and the name of the sound; a number
// without an enumerator gives an empty string.
std::string NameOf(BattleVoiceType type) {
    static const auto& names = *Engine::Reflect::FindEnumeration(typeid(BattleVoiceType));
    const auto* member = names.Find(static_cast<std::int64_t>(type));
    return member ? std::string(member->name) : std::string();
}

bool IsGuide(BattleVoiceType type) { return NameOf(type).starts_with("BattleGuide"); }

// The server's clock counts milliseconds, so 1500 of them give 1.5.
float SecondsSince(std::int64_t moment) {
    return static_cast<float>(OnlineManager::ServerNowTimestamp() - moment) / 1000;
}

} // namespace

void BattleVoiceManager::OnCreate() {
    Instance = this;
    ReadConfigs();
    useFemaleVoice = Engine::Preferences::Current().GetInt(PreferenceKey::BattleVoiceType) == 1;
}

void BattleVoiceManager::OnDestroy() {
    // Another manager may have registered itself by now, and its entry must stay.
    if (Instance == this) Instance = nullptr;
    queue.clear();
    Silence();
}

// The option holds {"KillEnemyTank": [priority, seconds between two, longest wait]}.
void BattleVoiceManager::ReadConfigs() {
    const auto& names = *Engine::Reflect::FindEnumeration(typeid(BattleVoiceType));
    configs.clear();
    try {
        const Json option =
            ParseJsonObject(BaseConfigManager::Instance()->GetStringOption("battle_voice_config", ""));
        for (const auto& [name, figures] : option.items()) {
            const auto* member = names.Find(name);
            // An entry with an unknown name or bad figures is skipped alone, while a text that
            // can't be parsed ends in the log; what is left out gets the defaults of ConfigOf.
            const bool usable =
                figures.is_array() && figures.size() >= 3 &&
                std::ranges::all_of(figures, [](const Json& each) { return each.is_number(); });
            if (member && usable)
                configs[static_cast<BattleVoiceType>(member->number)] = {
                    name, figures[0].get<float>(), figures[1].get<float>(), figures[2].get<float>()};
        }
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("battle_voice_config: {0}", error.what());
    }
}

const BattleVoiceConfig& BattleVoiceManager::ConfigOf(BattleVoiceType type) const {
    static const BattleVoiceConfig plain;
    const auto found = configs.find(type);
    return found == configs.end() ? plain : found->second;
}

void BattleVoiceManager::EnQueue(BattleVoiceType type) {
    const BattleManager& battle = *BattleManager::Instance;
    const bool isDeath = type == BattleVoiceType::BeDestroyed;
    const auto own = battle.PlayerGameTank();
    // Once the player's tank is destroyed, only the line about that is let through.
    if (!isDeath && own && own->IsDestroyed()) return;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    if (battle.GetModeId() == BattleModeId::Newbie) {
        // Guide lines start at once and cut off the one before; all others are dropped in this
        // mode.
        if (IsGuide(type)) PlayVoice({now, type});
        return;
    }
    std::int64_t& last = lastCreateAtDic[type];
    // A refused request doesn't move the stamp. With a wait of 1 second and a line accepted at
    // 5000, one at 5600 is refused and one at 6000 passes.
    if (SecondsSince(last) < ConfigOf(type).MinWaitTime) return;
    last = now;
    if (isDeath) queue.clear();
    queue.push_back({now, type});
    // The sort must be stable, so that lines of equal priority keep their order of arrival.
    std::ranges::stable_sort(queue, {},
                             [this](const BattleVoiceData& each) { return ConfigOf(each.Type).Priority; });
}

void BattleVoiceManager::OnFrame() {
    // The front line gets its chance to start before the lines that waited too long are dropped.
    CheckQueue();
    RemoveOutTimeVoice();
}

void BattleVoiceManager::CheckQueue() {
    if (!soundInstance || !soundInstance->IsPlaying()) currentPlayingVoice = {};
    if (queue.empty()) return;
    const BattleVoiceData next = queue.front();
    // Only a smaller number interrupts: with 1 playing, another 1 waits and 0.5 cuts in.
    if (currentPlayingVoice.Type != BattleVoiceType::None &&
        ConfigOf(next.Type).Priority >= ConfigOf(currentPlayingVoice.Type).Priority)
        return;
    queue.erase(queue.begin());
    PlayVoice(next);
}

void BattleVoiceManager::RemoveOutTimeVoice() {
    std::erase_if(queue, [this](const BattleVoiceData& each) {
        return ConfigOf(each.Type).MaxWaitTime < SecondsSince(each.CreateAt);
    });
}

void BattleVoiceManager::PlayVoice(const BattleVoiceData& voice) {
    Silence();
    // This is set even if no sound is found; the next CheckQueue then resets it.
    currentPlayingVoice = voice;
    const std::string name = NameOf(voice.Type);
    // The female recording has "_1" after the name; guide lines use the plain name for both
    // voices.
    soundInstance = GetWorld().Part<Engine::Sounds>().Grab(
        useFemaleVoice && !IsGuide(voice.Type) ? Engine::Format("{0}_1", name) : name);
    if (!soundInstance) return;
    soundInstance->SetLoop(false);
    soundInstance->Play();
}

void BattleVoiceManager::Silence() {
    if (soundInstance) soundInstance->Release();
    soundInstance = nullptr;
}

} // namespace Client::UI::Battle
