/*
 * Adds the client's side to the game tables: start and release, texts for the interface, and
 * patches from the server. Init publishes the instance, loads the tables, then applies the patch
 * stored in the preferences. A patch that arrives later goes through SetHotfixConfig, which
 * applies it and stores it for the next start. The base class holds the instance as well, so both
 * holders are set and cleared together.
 */
#include "data/config/ConfigManager.h"

#include <utility>

#include "data/config/JsonReading.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/core/Preferences.h"
#include "engine/core/Sandbox.h"
#include "engine/ui/Phrases.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "rules/records/GameTool.h"

namespace Client::Manager {

namespace {

Ptr<ConfigManager>& TheInstance() {
    static Ptr<ConfigManager> instance;
    return Engine::Sandbox::Own(instance);
}

// Finds texts for the interface, which has some of its own while there are no tables.
std::optional<std::string> FindText(const std::string& key) {
    const Ptr<ConfigManager>& tables = TheInstance();
    // A missing key must be noticed here, because GetLocalization would return the key itself and
    // the interface would never fall back to its own text.
    if (!tables || !tables->I18NTranslations->contains(key)) return std::nullopt;
    return tables->GetLocalization(key);
}

} // namespace

// Both options are parsed at first use, not here.
ConfigManager::ConfigManager()
    : SlidableWeaponTypes([this] {
          std::unordered_set<WeaponType> types;
          for (const std::int32_t type :
               Util::ToIntList(ParseJsonList(GetStringOption("slidable_weapon_types", ""))))
              types.insert(static_cast<WeaponType>(type));
          return types;
      }),
      dicTypeDistance([this] {
          std::unordered_map<std::int32_t, std::int32_t> distances;
          // Each entry is a pair of type and distance: [[1,50],[2,80]] gives 50 for type 1 and 80
          // for type 2. If a type comes twice, emplace keeps the first distance.
          for (const Json& pair : ParseJsonList(GetStringOption("picking_region", "[]")))
              distances.emplace(JsonWhole(pair, 0), JsonWhole(pair, 1));
          return distances;
      }) {}

const Ptr<ConfigManager>& ConfigManager::Instance() { return TheInstance(); }

// Does nothing once an instance exists. The handlers are registered before any table is read, and
// the instance is set in both holders before LoadData, because the readers go through it.
void ConfigManager::Init() {
    if (Instance()) return;
    RegistBuffHandlers();
    RegistSkillHandlers();
    TheInstance() = MakePtr<ConfigManager>();
    InitInstance(Instance());
    try {
        Instance()->LoadData();
        // Has to follow LoadData, as it changes tables that are already there.
        Instance()->LoadLocalHotfixConfig();
        Engine::Phrases::SetSource(FindText);
        // Asking for the size also makes the Lazy skill table load here, so a broken one fails
        // inside this try and not later in a battle.
        logger->DebugFormat("load SkilS:{0}", Instance()->BattleConfigMgr->SkillDict->size());
    } catch (...) {
        DB::Get()->Destory(); // the file may be another one at the next try
        // Clears the instance, so that the next Init doesn't return at its first line.
        Release();
        throw;
    }
}

void ConfigManager::Release() {
    InitInstance(nullptr);
    TheInstance() = nullptr;
}

// An empty key gives an empty text and an unknown key comes back unchanged, so a missing
// translation shows up on screen.
std::string ConfigManager::GetLocalization(const std::string& key) const {
    if (key.empty()) return {};
    const auto place = I18NTranslations->find(key);
    if (place == I18NTranslations->end()) return key;
    const std::string& stored = place->second;
    std::string text;
    for (std::size_t i = 0; i < stored.size(); ++i) {
        if (stored[i] != '\\') {
            text += stored[i];
        } else if (i + 1 < stored.size() && (stored[i + 1] == 'n' || stored[i + 1] == '\n')) {
            // A backslash followed by the letter n, or by a real line break, becomes one line
            // break, and the index skips the second character. Any other backslash is dropped
            // while the character after it stays, so backslash and t leave just t.
            text += '\n';
            ++i;
        }
    }
    return text;
}

// Returns the stored text as it is, with backslashes kept, and an empty text for an unknown key,
// so a caller can tell that there is none.
std::string ConfigManager::GetSpecialLocalization(const std::string& key) const {
    return Util::GetValueOrDefault(*I18NTranslations, key);
}

std::string ConfigManager::GetErrorLocalization(std::int32_t error) const {
    return GetLocalization(Engine::Format("ERROR_CODE_{0}", error));
}

// The level must be one for which the skill has an effect. The values are filled in after the
// translation is found, so each language can place them where its sentence needs them.
std::string ConfigManager::GetSkillLevelDesc(const SkillPrototype& skill, std::int32_t level) const {
    const std::vector<std::string>& places = skill.GetLevelEffect(level)->I18nDescParams;
    return Engine::FormatList(GetLocalization(skill.I18NDes()),
                              std::vector<Engine::FormatArg>(places.begin(), places.end()));
}

std::string ConfigManager::GetModelPropertyName(std::int32_t modelType, std::int32_t propetyId) const {
    return GetLocalization(Engine::Format("Tank_{0}_Property_{1}", modelType, propetyId));
}

bool ConfigManager::IsHideProperty(std::int32_t id) const {
    for (const Ptr<PropertyPrototype>& property : BattleConfigMgr->TankProperties)
        if (property->Id == id) return property->Hide;
    return false;
}

// The share of the way from the current honor rank to the next. With ranks at 0, 100 and 300 cups,
// 150 cups give rank 2, low 100 and high 300, so 50 / 200 = 0.25.
float ConfigManager::GetHonorProcess(std::int32_t cups) const {
    const std::int32_t rank = GetTankHonorRank(cups);
    const std::int32_t low = GetTankHonorRankCups(rank);
    const std::int32_t high = GetTankHonorRankCups(rank + 1);
    // At the last rank the next one is cut back to the same record, so high equals low; with no
    // ranks high is 0. Both count as complete, and the division by zero is avoided.
    if (high == 0 || high == low) return 1;
    return static_cast<float>(cups - low) / static_cast<float>(high - low);
}

// An unknown id gives none, but an id of some other kind of item throws.
Ptr<SkillMaterialPrototype> ConfigManager::GetSkillMaterialItem(std::int32_t itemId) const {
    const Ptr<ItemPrototype> item = TryGetItem(itemId);
    const Ptr<SkillMaterialPrototype> material = item.As<SkillMaterialPrototype>();
    if (item && !material)
        throw std::invalid_argument("item " + std::to_string(itemId) + " is no skill material");
    return material;
}

std::int32_t ConfigManager::GetResourceDistanceByTankType(std::int32_t typeid_) const {
    return Util::GetValueOrDefault(*dicTypeDistance, typeid_);
}

void ConfigManager::SetHotfixConfig(const Pb::PbHotfixConfig& hotfixConfig) {
    static std::int64_t arrived = 0;
    Pb::PbData data;
    data.set_data(hotfixConfig.prototypes());
    // The callback owns a copy of the message, since it may run after the caller's is gone.
    // Patches are numbered as they arrive: if number 2 is applied before number 1 is ready, number
    // 1 is dropped.
    GameTool::Deserialize<Pb::PbUpdatePrototypes>(
        std::move(data), [hotfixConfig, number = ++arrived](const Ptr<Pb::PbUpdatePrototypes>& patch) {
            const Ptr<ConfigManager> tables = Instance();
            if (!tables || number < tables->patchInForce) return; // a newer patch has been applied meanwhile
            // Comes before anything is recorded: if it throws, the version, the number in force
            // and the stored patch all stay as they were.
            tables->UpdateConfig(patch);
            tables->patchInForce = number;
            const bool isNew =
                std::exchange(tables->HotfixConfigVersion, hotfixConfig.version()) != hotfixConfig.version();
            Engine::Preferences& preferences = Engine::Preferences::Current();
            // Preferences hold text, so the bytes are stored as hex digits, the form that
            // LoadLocalHotfixConfig reads back.
            preferences.SetText(PreferenceKey::HotfixConfig,
                                StringUtils::ByteToHexStr(hotfixConfig.prototypes()));
            preferences.SetText(PreferenceKey::HotfixConfigVersion, hotfixConfig.version());
            preferences.Save();
            // Sent last, when tables and preferences already agree. A patch with the same version
            // is applied and stored again, but without a notice.
            if (isNew) NotificationCenter::DefaultCenter().PostNotification("TablesChanged");
        });
}

void ConfigManager::LoadLocalHotfixConfig() {
    const Engine::Preferences& preferences = Engine::Preferences::Current();
    HotfixConfigVersion = preferences.GetText(PreferenceKey::HotfixConfigVersion, "0");
    const std::string stored = preferences.GetText(PreferenceKey::HotfixConfig);
    if (stored.empty()) return;
    // A stored patch that fails must not stop the start: Init goes on with the tables as LoadData
    // read them, since UpdateConfig applies a patch whole or not at all.
    try {
        UpdateConfig(Protobuf::DeserializeFromHexString<Pb::PbUpdatePrototypes>(stored));
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("the stored table patch can't be applied: {0}", error.what());
        HotfixConfigVersion = "0"; // so that the server sends it again
    }
}

} // namespace Client::Manager
