/*
 * Shows a tank's figures: a row for each group, the combat power, and a tip with the details of
 * one group. ShowPropertyList keeps the tank and the sheet that ShowDetailList works from later,
 * so it has to run first. Both detail methods open the tip with OpenTip and fill it through
 * ShowRow, which reuses the rows of earlier tips. Values travel as text and are parsed just where
 * a sum or a comparison of numbers needs it.
 */
#include "ui/hall/garage/GarageInfoPropertyPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/tanks/TankPropertyId.h"
#include "data/records/tanks/TankTables.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"
#include "engine/templates/Template.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Phrases.h"
#include "ui/hall/garage/GarageFigures.h"
#include "ui/hall/garage/GarageGroups.h"
#include "ui/hall/garage/GarageInfoPresenter.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

constexpr Color kGain{0, 1, 0, 1}, kLoss{1, 0, 0, 1};

} // namespace

// --- the list

void GarageInfoPropertyPresenter::ShowPropertyList(const GarageSheet& plain, const GarageSheet& shown,
                                                   const Ptr<TankEntity>& tank, bool upgrade) {
    myTankEntity = tank;
    myAll = shown;
    // Counting starts again here, so that the next tap on the upgrade button is a first one and
    // shows what changes.
    infoPresenter->ClickCount = 0;
    // The smallest size bounds the loop, so the index fits all three: with 5 groups and 4 cells, 4
    // are filled. Of "plain", nothing but the size is used.
    const std::size_t groups = std::min({plain.size(), shown.size(), ListCell.size()});
    for (std::size_t i = 0; i < groups; ++i) {
        ListCell[i]->GetObject()->SetActive(true);
        ListCell[i]->SetData(shown[i], static_cast<std::int32_t>(i), upgrade, tank);
    }
}

void GarageInfoPropertyPresenter::SetAllListNormal() {
    for (const auto& row : ListCell)
        row->SetNormal();
}

void GarageInfoPropertyPresenter::SetCombatPower(std::int32_t power, bool animate) {
    // A roll that is still running would go on writing over the label, so it ends before the label
    // is read or set.
    ClientUtil::StopRollNum(combatPowerText);
    // The label itself holds the old power. Text that isn't a number counts as 0.
    const std::int32_t shown = NumberFromText<std::int32_t>(combatPowerText->GetText()).value_or(0);
    // From 1200 to 1350 the label counts up; from 1350 to 1200, or without a change, the new
    // number is written at once.
    if (animate && shown < power)
        ClientUtil::RollNum(combatPowerText, static_cast<float>(shown), static_cast<float>(power), 1, 0,
                            "{0}");
    else
        combatPowerText->SetText(std::to_string(power));
}

// --- tips

void GarageInfoPropertyPresenter::OpenTip() {
    // Closing comes before showing, because the tip opened below must not be caught by it.
    infoPresenter->CloseAllHaveTip();
    infoPresenter->HideCrewCard();
    infoPresenter->SetBgBtnRaycast(true);
    propertyTip->SetActive(true);
    // A group with 5 figures after one with 8 would otherwise keep three old rows at its end.
    for (const Ref<Object>& row : ListDetail)
        row->SetActive(false);
}

// Two rows a line, but one for the armour, whose values are long.
void GarageInfoPropertyPresenter::ShapeDetails(std::int32_t type) {
    const bool isArmor = type == static_cast<std::int32_t>(TankPackageModule::Type::Defense);
    // Two cells of 452 take 904 of the 928 and leave 24 for the gap. A cell of 928 in a width of
    // 400 has no room for a second one beside it.
    detailList->SetWidth(isArmor ? 400 : 928);
    if (const Ref<Grid> grid = detailList->Get<Grid>()) grid->SetCell({isArmor ? 928.0f : 452.0f, 60});
}

void GarageInfoPropertyPresenter::ShowRow(std::size_t place, const Row& row) {
    // The pool grows by one row at a time, so "place" may be at most the current size. The callers
    // count up from 0 without gaps.
    if (place == ListDetail.size()) ListDetail.push_back(Instantiate(detailItem, detailItem->Parent()));
    const Ref<Object>& shown = ListDetail[place];
    shown->SetActive(row.shown);
    const auto write = [&](const char* name, const std::string& text, const Color& color) {
        const Ref<Text> label = shown->Descendant(name)->Get<Text>();
        label->SetText(text);
        label->SetColor(color);
    };
    // The name gets its own colour back, as a row has no colour for it.
    write("name", row.name, shown->Descendant("name")->Get<Text>()->GetColor());
    write("value", row.value, row.valueColor);
    // Written even without a change, since the same row may still hold one from
    // ShowNextDetailList.
    write("addvalue", row.added, row.addedColor);
}

// Builds the row for one figure. A value that isn't a number keeps its shortened text and leaves
// before the special cases, which all calculate or belong to numeric figures.
GarageInfoPropertyPresenter::Row
GarageInfoPropertyPresenter::DetailOf(const UIPropertyItem& row, const UIPropertyItem* reference) const {
    Row shown{.name = row.KeyName, .value = GarageFigures::Shortened(row.Value) + row.Unit};
    const bool differs =
        reference && reference->Value != row.Value && row.PropertyId != GarageFigures::kPlates;
    if (differs) shown.valueColor = kGain;
    const std::optional<float> value = NumberFromText<float>(row.Value);
    if (!value) return shown;
    if (row.PropertyId == TankPropertyId::Health &&
        row.Type == static_cast<std::int32_t>(ComponentType::General)) {
        // The difference from the reference loses its decimals: 1500.50 and 1623.75 differ by
        // 123.25, so 1500.50 + 123 gives 1623.50. Without a reference the difference is 0 and the
        // value stands.
        const float plain = reference ? NumberFromText<float>(reference->Value).value_or(*value) : *value;
        shown.value = Format("{0:0.00}", plain + std::trunc(*value - plain));
    } else if (row.PropertyId == TankPropertyId::AccelerationTime) {
        // Starts from the full value, not the shortened text: 1.5 becomes 10.50.
        shown.value = Format("{0:0.00}", *value * 7) + row.Unit;
    } else if (row.PropertyId == TankPropertyId::FireRate) {
        // An AmmoCapacity of 1 hides this row. It still uses up its place in the pool, so the rows
        // after it aren't affected.
        shown.shown = myTankEntity->GetProperty(static_cast<std::int32_t>(ComponentType::Gun),
                                                TankPropertyId::AmmoCapacity) != 1;
    }
    return shown;
}

void GarageInfoPropertyPresenter::ShowDetailList(std::int32_t type, std::vector<UIPropertyItem> rows,
                                                 std::vector<UIPropertyItem> reference, std::int32_t) {
    OpenTip();
    NotificationCenter::DefaultCenter().PostNotification("ClickSkill"); // takes the mark off the skills
    ShapeDetails(type);
    const GarageGroup* const group = GarageGroup::Find(type);
    if (const auto part = group ? myTankEntity->GetComponent(group->part) : nullptr) {
        const ConfigManager& tables = *ConfigManager::Instance();
        tipTitle->SetText(tables.GetLocalization(part->I18NName));
        tipDes->SetText(tables.GetLocalization(part->I18NDesc));
        tipIcon->SetImageScale(ClientUtil::GetSprite("propertyicon", part->Icon));
        tipIcon->GetObject()->SetActive(true);
    }

    // Measured once the description is set, because the background follows its height: 150 gives
    // 249, and anything up to 100 gives 196.
    const float text = tipDes->PreferredHeight();
    rectBg->SetSize({994.1f, text > 100 ? text + 99 : 196});

    // Both lists are merged and sorted in the same way, since rows and reference are paired by
    // index below. They are copies, so the caller's lists keep their order.
    rows = GarageFigures::MergeArmor(rows);
    reference = GarageFigures::MergeArmor(reference);
    std::ranges::stable_sort(rows, {}, &UIPropertyItem::Order);
    std::ranges::stable_sort(reference, {}, &UIPropertyItem::Order);
    std::size_t place = 0;
    // This extra line takes place 0, so the figures follow one place behind their index: rows[0]
    // lands in place 1.
    if (type == 1)
        ShowRow(place++, {.name = "DPM",
                          .value = GarageFigures::DamagePerMinute(
                              *myTankEntity, myAll.empty() ? "" : myAll.front().KeyValue)});
    // Without a partner in the reference, a row gets null and stays unmarked.
    for (std::size_t i = 0; i < rows.size(); ++i)
        ShowRow(place++, DetailOf(rows[i], i < reference.size() ? &reference[i] : nullptr));
    EngineLog::Error("ShowDetailList");
}

void GarageInfoPropertyPresenter::ShowNextDetailList(std::int32_t type,
                                                     const std::vector<UIPropertyItem>& rows,
                                                     const std::vector<UIPropertyItem>& next, std::int32_t) {
    OpenTip();
    ShapeDetails(1);
    if (const GarageGroup* const group = GarageGroup::Find(type))
        tipTitle->SetText(Phrases::Get(group->titleKey));
    // The lists are paired by index and not sorted here, so both must arrive in the same order. A
    // figure beyond the end of "next" gets a default Change.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const GarageFigures::Change change = i < next.size()
                                                 ? GarageFigures::ChangeOfValue(rows[i].Value, next[i].Value)
                                                 : GarageFigures::Change();
        ShowRow(i, {.name = rows[i].KeyName,
                    .value = rows[i].Value,
                    .added = change.text,
                    .addedColor = change.isBetter ? kGain : kLoss});
    }
    EngineLog::Error("ShowNextDetailList");
}

} // namespace Client::UI::Garage
