/*
 * Lays out tank cards in rows, the player's own tanks first and the locked ones below a title.
 * SetTankList hides the rows and cards of the last call and then takes them up again in order
 * through RowAt and CardAt, which add a new one when the stock runs out. The numbering in
 * ListCellLine and ListCellTank runs on from the owned tanks to the locked ones, so both parts
 * draw on the same stock.
 */
#include "ui/hall/garage/GaragePresenter.h"

#include <algorithm>
#include <array>

#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Garage {

void GaragePresenter::SetSortWord(std::int32_t mode) {
    // The position in this array is the sort mode. A mode outside it leaves the text as it was.
    static constexpr std::array kKeys{"L465-QualitySort", "L462-QualitySort", "L516-SortByLevel",
                                      "L517-SortByLevelMat", "L518-SortByTankType"};
    if (mode >= 0 && mode < static_cast<std::int32_t>(kKeys.size()))
        btnTxt->SetText(Phrases::Get(kKeys[static_cast<std::size_t>(mode)]));
}

// Numbers must come from 0 upwards without gaps: a row is made just when the number equals the
// size of the list, and a larger one would reach past its end. CardAt has the same rule.
Ref<Object> GaragePresenter::RowAt(std::size_t number, std::size_t sibling) {
    if (number == ListCellLine.size())
        ListCellLine.push_back(Instantiate(objCellLine, objCellLine->Parent()));
    const Ref<Object>& row = ListCellLine[number];
    row->SetActive(true);
    row->SetSiblingIndex(static_cast<int>(sibling));
    return row;
}

GaragePresenter::Card GaragePresenter::CardAt(std::size_t number, const Ref<Object>& row, int column,
                                              std::int32_t tankId) {
    if (number == ListCellTank.size()) ListCellTank.push_back(ClientUtil::CreateTankCard(row));
    const Card& card = ListCellTank[number];
    const Ref<Object> object = card->GetObject();
    // A reused card may come from another row and another tank, so its parent, column and name are
    // set each time.
    object->SetActive(true);
    object->SetParent(row, false);
    object->SetSiblingIndex(column);
    object->SetName(std::to_string(tankId)); // the hall's guide finds it by this
    return card;
}

void GaragePresenter::ScrollTo(std::size_t row) {
    constexpr float kHeight = 380, kAbove = 70; // of a row, and of what stays in sight over it
    // Row 2 scrolls to 2 * 380 - 70 = 690. Row 0 would give -70 and is held at 0.
    Rectgrid->SetAnchoredPosition({0, std::max(static_cast<float>(row) * kHeight - kAbove, 0.0f)});
}

void GaragePresenter::SetTankList(const std::vector<Ptr<TankEntity>>& owned,
                                  const std::vector<Ptr<TankPrototype>>& locked) {
    txtHaveCount->SetText(std::to_string(owned.size()));
    txtAllCount->SetText(std::to_string(owned.size() + locked.size()));
    for (const Ref<Object>& row : ListCellLine)
        row->SetActive(false);
    for (const Card& card : ListCellTank)
        card->GetObject()->SetActive(false);

    const auto tutorial = GameTutorialManager::Instance();
    const bool isGuided = tutorial && tutorial->InSystemTutorial();
    const std::int32_t current = PlayerData::Instance().CurrentTankId();
    const auto columns = static_cast<std::size_t>(coutPerLine);
    // Rounded up: 9 tanks in 4 columns take (9 + 3) / 4 = 3 rows, and no tanks take 0.
    const std::size_t ownedRows = (owned.size() + columns - 1) / columns;
    // Starts one past the last owned row, which means that the equipped tank hasn't been found.
    std::size_t shownRow = ownedRows; // the row with the equipped tank
    Ref<Object> row;
    for (std::size_t i = 0; i < owned.size(); ++i) {
        if (i % columns == 0) row = RowAt(i / columns, i / columns + 1);
        const std::int32_t id = owned[i]->PrototypeId();
        CardAt(i, row, static_cast<int>(i % columns), id)->SetGarageData(owned[i], true);
        if (id == current) shownRow = i / columns;
    }
    objTitleLock->SetActive(!locked.empty());
    // With 3 owned rows at places 1 to 3, the title goes to place 4 and the locked rows start at
    // 5. Place 0 is left to what stands above the owned tanks.
    objTitleLock->SetSiblingIndex(static_cast<int>(ownedRows) + 1);
    for (std::size_t i = 0; i < locked.size(); ++i) {
        if (i % columns == 0) row = RowAt(ownedRows + i / columns, ownedRows + 2 + i / columns);
        CardAt(owned.size() + i, row, static_cast<int>(i % columns), locked[i]->Id)
            ->SetGarageLockData(locked[i], true);
    }
    // The list isn't moved during the system tutorial, nor when the equipped tank is not among the
    // owned ones.
    if (!isGuided && shownRow < ownedRows) ScrollTo(shownRow);
}

} // namespace Client::UI::Garage
