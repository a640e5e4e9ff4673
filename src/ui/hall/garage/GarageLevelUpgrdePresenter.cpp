/*
 * Shows what the next level changes: the price, the figures group by group, and the skills.
 * ShowLevelUpPanel first hides what an earlier call left, then fills group panels from one pool of
 * cells and sizes the backgrounds by the number of rows in them. The price and the upgrade itself
 * stay with the garage screen, from which the panel copies the one and to which it passes the tap
 * for the other.
 */
#include "ui/hall/garage/GarageLevelUpgrdePresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/templates/Template.h"
#include "ui/hall/garage/GarageFigures.h"
#include "ui/hall/garage/GarageInfoPresenter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

constexpr Color kBetter{52 / 255.0f, 1, 52 / 255.0f, 1}, kWorse{1, 0, 0, 1};
constexpr float kLine = 60; // the height of a line, which has two rows

// Counts the lines after the first: 1 or 2 rows give 0, 3 or 4 give 1, 5 give 2. No rows give -1 /
// 2, which C++ rounds to 0.
int LinesOf(int rows) { return (rows - 1) / 2; }

void Write(const Ref<Object>& row, const char* name, const std::string& text) {
    row->Descendant(name)->Get<Text>()->SetText(text);
}

} // namespace

void GarageLevelUpgrdePresenter::ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now,
                                                  const GarageSheet& next) {
    CopyPrice();
    for (const auto& object : ListCell)
        object->SetActive(false);
    for (const auto& group : TParent)
        group->SetActive(false);
    GetObject()->SetActive(true);

    std::vector<int> rows;
    // Counts the cells used by all groups together, because they share one pool.
    std::size_t row = 0;
    // A group counts as changed by its KeyValue alone. The size of "rows" is also the next free
    // panel, so unchanged groups leave no gap between the shown ones.
    for (std::size_t i = 0; i < std::min(now.size(), next.size()); ++i)
        if (now[i].KeyValue != next[i].KeyValue && rows.size() < TParent.size())
            rows.push_back(ShowGroup(rows.size(), now[i], next[i], row));
    SetLength(rows);
    ShowSkillInfo(tank);
}

void GarageLevelUpgrdePresenter::CopyPrice() {
    upgradeBtn->SetSprite(grageInfoPresent->GetUpgradeSprite());
    cost->SetText(grageInfoPresent->GetCost());
    cost->SetColor(grageInfoPresent->GetCostColor());
    costType->SetSprite(grageInfoPresent->GetCostType());
    // Has to follow the new sprite, whose size it takes.
    costType->SetNativeSize();
}

// Fills one panel with the figures that differ and returns their number for SetLength. "row" moves
// on in the caller: if the first group uses cells 0 to 2, the second starts at 3.
int GarageLevelUpgrdePresenter::ShowGroup(std::size_t place, const UIGarageInfo& now,
                                          const UIGarageInfo& next, std::size_t& row) {
    TParent[place]->SetActive(true);
    int shown = 0;
    const std::size_t rows = std::min(now.ListPropertyItem.size(), next.ListPropertyItem.size());
    for (std::size_t i = 0; i < rows; ++i) {
        const UIPropertyItem &before = now.ListPropertyItem[i], &after = next.ListPropertyItem[i];
        if (before.Value == after.Value) continue;
        // The pool grows when its last cell is taken. As "row" rises by one for a cell, it can't
        // skip past the end.
        if (row == ListCell.size()) {
            ListCell.push_back(Instantiate(infoItem, TParent[place]));
            ListCell.back()->SetName(std::to_string(row));
        }
        const Ref<Object>& cell = ListCell[row++];
        // A reused cell may still hang in the panel of another group from the last time.
        cell->SetParent(TParent[place], false);
        cell->SetActive(true);
        const GarageFigures::Change change =
            GarageFigures::ChangeOnUpgrade(before.Value, after.Value, before.LargeSmall);
        Write(cell, "name", before.KeyName);
        Write(cell, "value", before.Value);
        Write(cell, "addvalue", change.text);
        cell->Descendant("addvalue")->Get<Text>()->SetColor(change.isBetter ? kBetter : kWorse);
        ++shown;
    }
    return shown;
}

void GarageLevelUpgrdePresenter::SetLength(const std::vector<int>& rows) {
    int lines = 0;
    for (std::size_t i = 0; i < imgbg.size(); ++i) {
        imgbg[i]->GetObject()->SetActive(i < rows.size());
        if (i >= rows.size()) continue;
        // One or two rows give a height of 95, three or four give 155.
        imgbg[i]->SetSize({889.75f, static_cast<float>(LinesOf(rows[i])) * kLine + 95});
        lines = std::max(lines, LinesOf(rows[i]) + 1);
    }
    // The third group stands below the first one.
    if (rows.size() == 3) lines = std::max(LinesOf(rows[1]) + 1, LinesOf(rows[0]) + LinesOf(rows[2]) + 3);
    // With 5, 2 and 3 rows, the left side needs 2 + 1 + 3 = 6 lines and the second group 1, so the
    // height is 6 * 60 + 140 = 500. With just the first two groups, 3 lines give 320.
    rectProperty->SetSize({1911.8f, static_cast<float>(lines) * kLine + 140});
    imgBigBg->SetSize({1921.19f, static_cast<float>(lines) * kLine + 160.8f});
}

// --- skills

Ref<GarageLevelUpSkillItemController> GarageLevelUpgrdePresenter::SkillAt(std::size_t place) {
    // Places must be asked for in order from 0. A copy is named before it is handed out, since
    // SetInfo puts that name into the title: place 1 becomes "2".
    if (place == ListSkill.size()) {
        const Ref<Object> made = Instantiate(skillItem->GetObject(), skillItem->GetObject()->Parent());
        made->SetName(std::to_string(place + 1));
        ListSkill.push_back(made->Get<GarageLevelUpSkillItemController>());
    }
    ListSkill[place]->GetObject()->SetActive(true);
    return ListSkill[place];
}

void GarageLevelUpgrdePresenter::ShowSkillInfo(const Ptr<TankEntity>& tank) {
    for (const auto& entry : ListSkill)
        entry->GetObject()->SetActive(false);
    const Ptr<TankPrototype> record = tank->Prototype();
    nowIcon->SetSprite(ClientExtensions::GetTankSprite(*record, -1));
    nextIcon->SetSprite(ClientExtensions::GetTankSprite(*record, tank->Level() + 1));
    // Shown only where the two sprites set above differ.
    chetiLevelUp->SetActive(nowIcon->GetSprite() != nextIcon->GetSprite());

    // The localized upgrade text of the current sub-tank is the source of the changes, listed by
    // skill id.
    const auto changes = ClientUtil::GetSkillDic(
        ConfigManager::Instance()->GetLocalization(tank->CurrentSubTankPrototype()->I18NUpgrade));
    // Without changes the skill entries stay hidden, as they were set at the top.
    if (!changes) return;
    std::size_t place = 0;
    for (const auto& [id, details] : *changes) {
        const auto own = std::ranges::find(tank->Skills(), id, &Pb::TankSkill::skill_id);
        // Looking among the tank's own skills first keeps a skill from also being announced as
        // new.
        if (own != tank->Skills().end()) {
            SkillAt(place++)->SetInfo(*own, details);
            continue;
        }
        // A missing skill counts if it comes with exactly the next level: a tank of level 4 shows
        // those of level 5, not of level 6. Others take no place, so the numbering has no holes.
        const auto coming = std::ranges::find_if(record->UnlockableSkills, [&](const auto& skill) {
            return skill.SkillId == id && skill.TankLevel == tank->Level() + 1;
        });
        if (coming != record->UnlockableSkills.end()) SkillAt(place++)->SetPreLockSkllInfo(*coming, details);
    }
}

// --- buttons

void GarageLevelUpgrdePresenter::ClickUpdate() {
    // Goes through the screen's own button handler, so the tap counts there like one on that
    // button.
    grageInfoPresent->OnClickUpgrade();
    grageInfoPresent->OnClickCloseTip();
    GetObject()->SetActive(false);
}

// Leaves without passing a tap on, so nothing is asked for.
void GarageLevelUpgrdePresenter::ClickCloseTip() {
    GetObject()->SetActive(false);
    grageInfoPresent->OnClickCloseTip();
}

} // namespace Client::UI::Garage
