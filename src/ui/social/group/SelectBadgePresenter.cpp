/*
 * Copies badge cells from a template under one parent and turns a press on a cell into a "badge"
 * command.
 */
#include "ui/social/group/SelectBadgePresenter.h"

#include "engine/core/NumberFromText.h"
#include "engine/templates/Template.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::ArmyGroup {

Engine::Ref<Engine::Object> SelectBadgePresenter::AddCell() {
    const Engine::Ref<Engine::Object> cell = Engine::Instantiate(badgeObj, badgeTran);
    ClientExtensions::ResetUI(cell);
    return cell;
}

void SelectBadgePresenter::OnBadgeClick(const Engine::Ref<Engine::Object>& cell) {
    // A name that isn't a number sends nothing.
    if (const auto badgeId = Engine::NumberFromText<std::int32_t>(cell->Name())) Send("badge", *badgeId);
}

} // namespace Client::UI::ArmyGroup
