/*
 * Turns figures that arrive as texts into numbers, works on them and writes them back as texts.
 * The two Change functions compare a value with its next one and share a fallback that compares
 * the bare digits when a text can't be read as a number. MergeArmor and Modify work on rows of a
 * sheet: the first returns a new list, the second changes the sheet in place. Rounded does the
 * rounding for the changes and for Shortened.
 */
#include "ui/hall/garage/GarageFigures.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "data/records/tanks/TankPropertyId.h"
#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"
#include "engine/ui/Phrases.h"

using Engine::Format;
using Engine::NumberFromText;
using Engine::NumberText;
using Engine::ReadableNumber;

namespace Client::UI::Garage::GarageFigures {

namespace {

// A plain comparison, so the bytes of a multi-byte character, which can be negative as char, just
// count as no digit.
bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }

// Digits, and a point with at most five decimals.
bool IsPlainNumber(std::string_view text) {
    // Without a point, find gives npos and "whole" is the entire text. "12." passes, while ".5",
    // "-3" and "1.234567" don't; a second point fails as a non-digit in "rest".
    const std::size_t point = text.find('.');
    const std::string_view whole = text.substr(0, point);
    const std::string_view rest = point == text.npos ? "" : text.substr(point + 1);
    return !whole.empty() && std::ranges::all_of(whole, IsDigit) && std::ranges::all_of(rest, IsDigit) &&
           rest.size() <= 5;
}

// Drops everything but the digits, including separators, signs and units: "1,250" becomes 1250.
std::optional<float> DigitsOf(std::string text) {
    std::erase_if(text, [](char letter) { return !IsDigit(letter); });
    return NumberFromText<float>(text);
}

// Rounds to multiples of 1 / steps. A value that would become 0 keeps two digits instead. Halves go to the
// even neighbour, which is how the processor rounds.
std::string Rounded(double value, double steps) {
    // For 0.00347 and 100 steps, 0.347 would round to 0. The logarithm's floor is -3, so steps
    // becomes 10000 and the result 0.0035. Zero itself is left out because it has no logarithm.
    if (std::nearbyint(value * steps) == 0 && value != 0)
        steps = std::pow(10, 1 - std::floor(std::log10(std::abs(value))));
    return NumberText(std::nearbyint(value * steps) / steps);
}

bool HasIdeograph(std::string_view text) {
    // The loop has no step of its own; NextCharacter moves "at" past the character it reads.
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t letter = Engine::NextCharacter(text, at); letter >= 0x4E00 && letter <= 0x9FBB)
            return true;
    return false;
}

// The places are used as indexes without a check, so the caller must make sure that the rows
// exist.
std::string Joined(const std::vector<UIPropertyItem>& rows, std::initializer_list<std::size_t> places) {
    std::string text;
    for (const std::size_t place : places)
        text += (text.empty() ? "" : "/") + rows[place].Value;
    return text;
}

} // namespace

Change ChangeOnUpgrade(const std::string& now, const std::string& next, std::int32_t largeSmall) {
    std::optional<float> before = NumberFromText<float>(now), after = NumberFromText<float>(next);
    // Both texts are reduced together, so that a parsed number isn't compared with bare digits.
    if (!IsPlainNumber(next) || !before || !after) before = DigitsOf(now), after = DigitsOf(next);
    // With nothing to compare, the next value itself is shown and counts as better.
    if (!before || !after) return {next, true};
    const float delta = *after - *before;
    // Rises are rounded to whole numbers, falls to hundredths. From "10" to "12.5" gives "+2", and
    // from "10" to "10.25" gives "+0.25", since a small rise isn't rounded away. A rise is better
    // when largeSmall is 0, a fall when it isn't.
    if (delta > 0) return {"+" + Rounded(delta, 1), largeSmall == 0};
    return {Rounded(delta, 100), largeSmall != 0};
}

Change ChangeOfValue(const std::string& now, const std::string& next) {
    if (now == next) return {};
    std::optional<float> before = NumberFromText<float>(now), after = NumberFromText<float>(next);
    if (HasIdeograph(next) || !before || !after) before = DigitsOf(now), after = DigitsOf(next);
    if (!before || !after) return {next, true};
    const float delta = *after - *before;
    // Unlike ChangeOnUpgrade, more counts as better here whatever the property.
    return {(delta > 0 ? "+" : "") + Rounded(delta, 100), delta > 0};
}

std::string Shortened(const std::string& value) {
    constexpr std::size_t kDecimals = 2;
    const std::size_t point = value.find('.');
    const std::optional<float> number = NumberFromText<float>(value);
    // "3.14159" has more than two characters behind its point and becomes "3.14"; "3.14" is
    // returned untouched.
    const bool isLong = number && point != value.npos && value.size() > point + 1 + kDecimals;
    return isLong ? Rounded(*number, 100) : value;
}

std::string DamagePerMinute(const TankEntity& tank, const std::string& damage) {
    const auto gun = [&](std::int32_t id) {
        return tank.GetProperty(static_cast<std::int32_t>(ComponentType::Gun), id);
    };
    const float hurt = NumberFromText<float>(damage).value_or(0);
    const float shells = gun(TankPropertyId::AmmoCapacity), reload = gun(TankPropertyId::ReloadTime);
    const float burst = (shells - 1) * gun(TankPropertyId::FireRate);
    float value;
    // Type 1 reloads after the whole burst: 4 shells, 6 for the burst and 24 to reload make 2
    // rounds a minute, so 8 shells.
    if (Engine::ToInteger(gun(TankPropertyId::LoadingType)) == 1)
        value = hurt * std::trunc(shells * (60 / (reload + burst)));
    else
        value = std::trunc((shells + (burst / reload + (60 - burst) / reload)) * hurt);
    // A division by zero ends up as infinity or NaN, which is shown as "0".
    return std::isfinite(value) ? ReadableNumber(value) : "0";
}

std::vector<UIPropertyItem> MergeArmor(const std::vector<UIPropertyItem>& rows) {
    const auto head = [&](ComponentType part) {
        return std::ranges::find_if(rows, [&](const UIPropertyItem& row) {
            return row.Type == static_cast<std::int32_t>(part) && row.PropertyId == kPlates;
        });
    };
    const auto hull = head(ComponentType::Hull), turret = head(ComponentType::Turret);
    // The places below reach up to 6, hence at least 7 rows. The plates are taken by position: 1
    // to 3 for the hull, 4 to 6 for the turret.
    if (hull == rows.end() || turret == rows.end() || rows.size() < 7) return rows;

    std::vector<UIPropertyItem> merged;
    // Leaves out every row of the two parts, not just their plates.
    std::ranges::copy_if(rows, std::back_inserter(merged), [&](const UIPropertyItem& row) {
        return row.Type != hull->Type && row.Type != turret->Type;
    });
    merged.push_back(*hull);
    merged.back().KeyName = Engine::Phrases::Get("L681-CheTi");
    // The third plate goes in the middle: "45", "20" and "30" in rows 1 to 3 become "45/30/20".
    // The merged row keeps the head row's type and property id.
    merged.back().Value = Joined(rows, {1, 3, 2});
    merged.push_back(*turret);
    merged.back().KeyName = Engine::Phrases::Get("L682-PaoTa");
    merged.back().Value = Joined(rows, {4, 6, 5});
    return merged;
}

// Reads and writes the shown texts, so a second call builds on the rounded result of the first.
void Modify(GarageSheet& sheet, const std::vector<PropertyModifier>& modifiers, bool twoDecimals) {
    for (UIGarageInfo& group : sheet)
        for (UIPropertyItem& row : group.ListPropertyItem) {
            const auto modifier = std::ranges::find_if(modifiers, [&](const PropertyModifier& each) {
                return each.ComponentId == row.Type && each.PropertyId == row.PropertyId;
            });
            const std::optional<float> value = NumberFromText<float>(row.Value);
            if (modifier == modifiers.end() || !value) continue;
            const float changed = modifier->Value.GetModifyValue(*value, *value);
            row.Value = twoDecimals ? Format("{0:0.00}", changed) : ReadableNumber(changed);
            // The group shows its default property as its key value, which has to follow the row.
            if (group.DefaultProperty == IntTuple{row.Type, row.PropertyId}) group.KeyValue = row.Value;
        }
}

} // namespace Client::UI::Garage::GarageFigures
