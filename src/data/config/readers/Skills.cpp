// Skills, their effects, buffs.
#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "engine/core/Text.h"
#include "foundation/util/Util.h"
#include "rules/buffs/BuffManager.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// "[10,20%]": the pieces between the brackets, as they are written.
std::vector<std::string> ReadPlaces(std::string_view text) {
    // Blanks outside the brackets must go first, as the brackets are cut off by position. The
    // check of the length keeps size() - 2 from wrapping around. "[10,20%]" has 8 characters, so
    // the 6 after the first are split into "10" and "20%".
    text = Engine::Trimmed(text);
    if (text.size() < 2) throw std::invalid_argument("a list in brackets is wanted");
    const std::vector<std::string_view> pieces = Split(text.substr(1, text.size() - 2), ',');
    // The pieces are only views into the text that was passed in. They are copied into strings
    // here, so that the result can outlive it.
    return {pieces.begin(), pieces.end()};
}

// "[101,102]|35.5": effects, and the share of combat power.
void ReadEffects(std::string_view text, SkillEffect& level) {
    // The text "[101,102]|35.5" gives the ids 101 and 102 and a ModifyCombatPower of 35.5. Without
    // a bar there is one piece, and ModifyCombatPower keeps its default.
    const std::vector<std::string_view> pieces = Split(text, '|');
    level.EffectIds = Util::ToIntList(ParseJsonList(pieces[0]));
    if (pieces.size() > 1) level.ModifyCombatPower = static_cast<float>(ParseReal(pieces[1]));
}

// Takes the first element out.
std::int32_t Shift(Json& list) {
    // The number is read before it is erased, and everything behind it moves up one place. Each
    // call thus changes what the next one returns, so calls must follow the order of the fields.
    const std::int32_t first = JsonWhole(list, 0);
    list.erase(0);
    return first;
}

} // namespace

OrderedMap<BuffId, Ptr<BuffPrototype>> ConfigReader::LoadBuffes() {
    OrderedMap<BuffId, Ptr<BuffPrototype>> buffs;
    DbWhileRead("SelectBuffs", [&](Row& row) {
        const Ptr<BuffPrototype> buff = MakePtr<BuffPrototype>();
        buff->Id = GetEnum<BuffId>(row, "id");
        buff->Name = GetString(row, "name");
        buff->Icon = GetString(row, "icon");
        buff->I18NName = GetString(row, "i18n_name");
        buff->I18NDesc = GetString(row, "i18n_desc");
        buff->Type = GetString(row, "type");
        buff->PileType = GetEnum<BuffPileType>(row, "pile_type");
        buff->EffectPos = GetEnum<EffectPos>(row, "effect_pos");
        buff->TipsOrder = GetInt(row, "tips_order");
        buff->BeginEffect = GetString(row, "begin_effect");
        buff->EndEffect = GetString(row, "end_effect");
        buff->SustainedEffect = GetString(row, "sustained_effect");
        buff->SpecialEffect = GetString(row, "special_effect");
        // The handler is looked up by the id, so this has to come after Id is set.
        buff->Handler = BuffManager::GetHandler(buff->Id);
        buffs.Set(buff->Id, buff);
    });
    return buffs;
}

RecordsById<SkillPrototype> ConfigReader::LoadSkills() {
    RecordsById<SkillPrototype> skills;
    DbWhileRead("SelectSkills", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        // This is a reference to the slot in the map, which is created empty for a new id. Filling
        // it below stores the skill at once. Three rows with id 7 make one skill with three
        // entries in LevelEffects.
        Ptr<SkillPrototype>& skill = skills[id];
        if (!skill) { // each level has a row; the first one has what they share
            skill = MakePtr<SkillPrototype>();
            skill->Id = id;
            skill->Name = GetString(row, "name");
            skill->Icon = GetString(row, "icon");
            skill->Sound = GetString(row, "sound");
            skill->Quality = GetInt(row, "quality");
            skill->I18NName = GetString(row, "i18n_name");
            skill->Type = GetEnum<SkillType>(row, "type");
            skill->ReleaseType = GetEnum<SkillReleaseType>(row, "release_type");
            skill->Order = GetInt(row, "order");
            skill->TipsOrder = GetInt(row, "tips_order");
        }
        const Ptr<SkillEffect> level = MakePtr<SkillEffect>();
        level->Level = GetInt(row, "level");
        level->UsageTimes = GetInt(row, "usage_times");
        // The cooldown is kept in thousandths of the table's unit: a cd of 12 becomes 12000.
        level->CdTime = GetInt(row, "cd") * 1000;
        level->Anger = GetInt(row, "anger");
        level->Rebirth = GetInt(row, "rebirth");
        level->I18nDescParams = ReadPlaces(GetText(row, "i18n_description_val"));
        ReadEffects(GetText(row, "effects"), *level);
        // Levels are appended as their rows come, so a place in the list follows the order of the
        // query. Use the Level field to tell which level an entry is.
        skill->LevelEffects.push_back(level);
    });
    return skills;
}

RecordsById<EffectPrototype> ConfigReader::LoadEffects() {
    RecordsById<EffectPrototype> effects;
    DbWhileRead("SelectEffects", [&](Row& row) {
        const Ptr<EffectPrototype> effect = MakePtr<EffectPrototype>();
        effect->Id = GetInt(row, "id");
        effect->Probability = Getfloat(row, "probability");
        effect->EffectPos = GetEnum<EffectPos>(row, "effect_pos");
        effect->Effect = GetString(row, "effect");
        // The condition is a copy because Shift takes elements out of it. From [3,10,20] the type
        // becomes 3, and Params gets what is left, 10 and 20.
        for (Json condition : GetGivenList(row, "conditions")) {
            EffectCondition& read = effect->Conditions.emplace_back();
            read.Type = static_cast<EffectConditionType>(Shift(condition));
            read.Params = Util::ToIntList(condition);
        }
        // The list is used up from the front. The first number is the type; for AddBuff alone the
        // next one is the target, and the rest are the parameters. With [t,4,5,6], AddBuff gets
        // target 4 and the parameters 5 and 6, while another type gets 4, 5 and 6.
        Json numbers = GetGivenList(row, "parameters");
        effect->Type = static_cast<EffectType>(Shift(numbers));
        if (effect->Type == EffectType::AddBuff)
            effect->Parameters.BuffTarget = static_cast<EffectTarget>(Shift(numbers));
        effect->Parameters.Params = Util::ToFloatList(numbers);
        // DParams repeats the same numbers as doubles, since a float can't hold every large
        // integer: 16777217 would turn into 16777216.
        for (const Json& number : numbers)
            effect->Parameters.DParams.push_back(static_cast<double>(JsonInteger(number)));
        effects.Set(effect->Id, effect);
    });
    return effects;
}

} // namespace Corvane::Ironvale::Common::Prototype
