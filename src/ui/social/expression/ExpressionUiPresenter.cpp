/*
 * Lays out the icons for a tank's expressions and reports which are selected. Show reuses the
 * icons made for earlier tanks and adds more when they run out. The selection isn't stored here;
 * Selected collects it from the visible icons whenever it is asked.
 */
#include "ui/social/expression/ExpressionUiPresenter.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"

namespace Client::UI::Expression {

void ExpressionUiPresenter::Show(const Ptr<TankEntity>& tank) {
    myTank = tank;
    const ConfigManager& tables = *ConfigManager::Instance();
    txtDes->SetText(Engine::Format(Engine::Phrases::Get("L703-ExpressionDes"),
                                   tables.GetLocalization(tank->Prototype()->GetI18NName(tank->Level()))));
    // Serves only as the template for copies and is never an entry in the list.
    iconPrefab->SetActive(false);
    // All are hidden first, so a shorter list leaves no old icons behind: after six expressions, a
    // tank with four shows four, and the last two stay hidden.
    for (const auto& icon : ListExpression)
        icon->GetObject()->SetActive(false);
    std::size_t place = 0;
    for (const std::int32_t expression : Sorted(*tank)) {
        if (place == ListExpression.size())
            ListExpression.push_back(
                Engine::Instantiate(iconPrefab, iconPrefab->Parent())->Get<ExpressionIconController>());
        const auto& icon = ListExpression[place++];
        icon->GetObject()->SetActive(true);
        icon->SetData(expression, *tank);
    }
}

std::vector<std::int32_t> ExpressionUiPresenter::Sorted(const TankEntity& tank) {
    std::vector<std::int32_t> expressions = tank.Prototype()->BattleExpressions;
    // False sorts before true, so owned expressions lead and Order decides within each group: an
    // owned one with Order 5 comes before a locked one with Order 1. Equal keys keep the order of
    // the prototype's list.
    std::ranges::stable_sort(expressions, {}, [](std::int32_t id) {
        return std::pair(!PlayerData::Instance().ItemEntities->IsHasItem(id),
                         ConfigManager::Instance()->GetItem(id)->Order);
    });
    return expressions;
}

std::vector<std::int32_t> ExpressionUiPresenter::Selected() const {
    std::vector<std::int32_t> selected;
    // Hidden icons keep the id and status of an earlier tank, so they must be left out.
    for (const auto& icon : ListExpression)
        if (icon->GetObject()->IsActive() && icon->IsSelected()) selected.push_back(icon->ExpressionId());
    return selected;
}

} // namespace Client::UI::Expression
