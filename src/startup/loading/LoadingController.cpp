/*
 * Runs the start as a chain of callbacks and routines. OnCreate registers for events and asks for
 * the resource update; when that calls back, CheckHotUpdate1 copies the database, reads the
 * tables, creates the channel, asks for the servers and sets the language. The callback for the
 * servers opens the sign-in, and the event OnLoginSuccess brings the background back and starts
 * the music. Callbacks hold a Ref and test it, since the screen may be gone when they run.
 */
#include "startup/loading/LoadingController.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <map>
#include <optional>

#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/GameSoundManager.h"
#include "foundation/logging/EngineLogger.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/channels/ChannelManager.h"
#include "session/service/OnlineManager.h"
#include "startup/GameResUpdateManager.h"

using namespace Engine;

namespace Client::UI::Loading {

namespace {

// Measures the call alone, not what the action leaves for a later callback. If the action throws,
// nothing is logged and the exception reaches the caller, which CheckHotUpdate1 needs for the
// tables.
template <class Action>
void Timed(const char* step, Action action) {
    const double from = Clock::Current().Seconds();
    action();
    EngineLog::Normal("{0} took {1} ms", step, static_cast<int>((Clock::Current().Seconds() - from) * 1000));
}

// The game's own texts come before those of the interface.
std::optional<std::string> FindText(const std::string& key) {
    // OnCreate sets this source before the tables are read, so there may be no ConfigManager yet.
    if (!ConfigManager::Instance() || !ConfigManager::Instance()->I18NTranslations->contains(key))
        return std::nullopt;
    return ConfigManager::Instance()->GetLocalization(key);
}

// Empty for a language that the game has no key for.
std::string SystemLanguageKey() {
    static const std::map<std::string, const char*, std::less<>> keys = {
        {"zh", "zh_CN"},    {"zh_TW", "zh_TW"}, {"zh_HK", "zh_TW"},
        {"zh_MO", "zh_TW"}, {"en", "en_US"},    {"ko", "kr_KR"},
    };
    const std::string language = Device::Current().Language();
    auto found = keys.find(language);
    // The full code is tried first, then the part before '_': "zh_HK" gives "zh_TW" directly,
    // "en_GB" falls back to "en" and gives "en_US", and "fr_FR" finds nothing.
    if (found == keys.end()) found = keys.find(language.substr(0, language.find('_')));
    return found == keys.end() ? "" : found->second;
}

// The folder with the interface's texts in this language, or in a variant of it; empty if there is none.
std::string InterfaceTextsFor(const std::string& language) {
    std::string similar;
    // With an error code, a missing folder gives an empty range instead of an exception.
    std::error_code missing;
    for (const auto& entry :
         std::filesystem::directory_iterator(Folders::Current().assets / "Texts", missing)) {
        const std::string name = entry.path().filename();
        if (name == language) return name;
        // The first three characters include the '_', so "zh_HK" accepts a folder "zh_TW". An
        // exact match returns at once, wherever it stands in the listing; among several variants
        // the last one listed wins.
        if (language.size() > 3 && name.starts_with(language.substr(0, 3))) similar = name;
    }
    return similar;
}

} // namespace

void LoadingController::OnCreate() {
    LoadVideo();
    // Sets the volume already here, since the sign-in's buttons click too, unless the player has turned
    // sounds off.
    GameSoundManager::Instance().SetEffectVolume(
        Preferences::Current().GetFloat(PreferenceKey::AudioValume, 1));
    GameSoundManager::Instance().SwitchBGM("", 1); // ends the music of a battle, if he comes from one
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "HotUpdateValue", &LoadingController::SetSliderValue);
    events.AddObserver(this, "ShowSeverSelectionUI", &LoadingController::ShowSeverSelectionUI);
    events.AddObserver(this, "OnLoginSuccess", &LoadingController::OnLoginSuccess);
    PanelController::OnCreate();
    Log::Initialize(&EngineLogger::CreateLogger);
    Phrases::SetSource(&FindText);
    HotfixHook();
    EngineLog::SetEnabled(false);
    OnlineManager::Clear();
    // Everything after this hangs on the callback: until it comes, no tables are read and no
    // sign-in opens.
    GameResUpdateManager::Instance()->UpdateResource([self = Ref(this)] {
        if (self) self->CheckHotUpdate();
    });
}

void LoadingController::LoadVideo() {
    // A film that can't be loaded is logged, and the start goes on without it.
    try {
        if (mpctrl) mpctrl->GetObject()->SetActive(false);
        videoPlayer->loop = true;
        videoPlayer->SetSource("CGVideo.mp4");
    } catch (const std::exception& error) {
        EngineLog::Error("load video error: {0}", error.what());
    }
}

void LoadingController::PlayVideo() {
    try {
        videoPlayer->Play();
    } catch (const std::exception& error) {
        EngineLog::Error("play video error: {0}", error.what());
    }
}

void LoadingController::CheckHotUpdate() {
    Preferences::Current().Save();
    StartRoutine(CheckHotUpdate1());
}

Routine LoadingController::CheckHotUpdate1() {
    co_await DB::CopyDBFile();
    try {
        Timed("Reading the tables", &ConfigManager::Init);
    } catch (const std::exception& error) {
        // Without tables the routine ends here, because the steps below need them: SetLanguage
        // dereferences ConfigManager without a test.
        GameResUpdateManager::Instance()->DropTables(error.what());
        co_return;
    }
    Timed("Making the channel", [] { ChannelManager::Instance()->CreateChannelObject(); });
    Timed("Asking for the servers", [this] {
        // The sign-in opens from this callback, not at the end of the routine. The channel object
        // is created before the request, since the callback goes to ChannelManager.
        OnlineManager::ShareManager().InitServer([self = Ref(this)] {
            if (self) self->ShowChannelLogin();
        });
    });
    PlayVideo();
    Timed("Choosing the language", &SetLanguage);
    // The background still covers the film for half a second after Play.
    co_await Seconds(0.5f);
    Presenter().ShowBackground(false);
}

void LoadingController::ShowChannelLogin() {
    ChannelManager::Instance()->ShowLoginConOrLogin(GetObject());
    Presenter().NotShowSlider();
}

void LoadingController::SetSliderValue(NotificationArgs& args) {
    // The sender passes a float as the first argument; 0.25 shows as 25%.
    Presenter().SetSliderValue(args.at(0).As<float>());
}

void LoadingController::OnLoginSuccess() {
    PlayVideo();
    Presenter().ShowBackground(true);
    StartRoutine(WaitSoundInit());
}

Routine LoadingController::WaitSoundInit() {
    co_await EndOfFrame();
    GetWorld().Part<Sounds>().Music("Bgm").Play();
    SetMusicVolume();
}

// Reads each volume with its default, 0.5 for music and 1 for effects, and writes it back, so that
// both keys are stored afterwards.
void LoadingController::SetMusicVolume() {
    Preferences& stored = Preferences::Current();
    const float music = stored.GetFloat(PreferenceKey::MusicValume, 0.5f);
    GameSoundManager::Instance().SetBgmVolume(music);
    stored.SetFloat(PreferenceKey::MusicValume, music);
    const float effects = stored.GetFloat(PreferenceKey::AudioValume, 1);
    GameSoundManager::Instance().SetEffectVolume(effects);
    stored.SetFloat(PreferenceKey::AudioValume, effects);
}

// --- language

void LoadingController::SetLanguage() {
    ConfigManager& config = *ConfigManager::Instance();
    std::string key = Preferences::Current().GetText(PreferenceKey::Language);
    // An empty or unknown key is replaced and stored. From then on the stored one counts, even if
    // the system's language changes, as long as the tables have it.
    if (!config.I18NLanguages->Contains(key)) {
        key = GetLanguageKey();
        Preferences::Current().SetText(PreferenceKey::Language, key);
    }
    Phrases::SetLanguage(key);
    const std::int32_t id = GetLanguagePrototypeId(key);
    // The same language needs no reload of translations. Phrases has been told above, before this
    // return, so it gets its language in either case.
    if (id == config.CurrentLanguageId) return;
    config.CurrentLanguageId = id;
    config.I18NTranslations.Forget();
    config.LoadUpdateTranslations();
}

// If neither key has a folder, Phrases keeps the language it has.
void LoadingController::SetFirstLanguage() {
    for (const std::string& key :
         {Preferences::Current().GetText(PreferenceKey::Language), SystemLanguageKey()})
        if (const std::string texts = InterfaceTextsFor(key); !texts.empty())
            return Phrases::SetLanguage(texts);
}

// Takes the system's key if the tables have it, else the first language that lists it among its
// ClientKeys, else the default. An empty key, as for a French system, is kept out of the search so
// that it can't match an empty entry.
std::string LoadingController::GetLanguageKey() {
    const ConfigManager& config = *ConfigManager::Instance();
    const std::string key = SystemLanguageKey();
    if (config.I18NLanguages->Contains(key)) return key;
    for (const auto& [name, language] : *config.I18NLanguages)
        if (!key.empty() && std::ranges::find(language->ClientKeys, key) != language->ClientKeys.end())
            return name;
    return config.DefaultLanguage;
}

// An unknown key gives the default language's id. If that has no row either, the current id comes
// back, and SetLanguage then reloads nothing.
std::int32_t LoadingController::GetLanguagePrototypeId(const std::string& key) {
    const ConfigManager& config = *ConfigManager::Instance();
    const auto& languages = *config.I18NLanguages;
    const auto* const row = languages.Find(languages.Contains(key) ? key : config.DefaultLanguage);
    return row ? (*row)->Id : config.CurrentLanguageId;
}

} // namespace Client::UI::Loading
