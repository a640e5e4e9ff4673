/*
 * Shows one row of the crew's list as a title or as cards. Cards are reused between rows: the pool
 * grows to the longest row seen and surplus cards are hidden.
 */
#include "ui/hall/crew/CrewParentIconController.h"

namespace Client::UI::Crew {

Engine::Vector2 CrewParentIconController::GetItemSize(const Value& data) {
    return {2220, data.IsNone() ? 100 : 400};
}

void CrewParentIconController::SetIconData(const Value& data, const CrewIconController::Callback& callback) {
    Presenter().Show(GetItemSize(data), data.IsNone());
    OnIconClick = callback;
    if (data.IsNone()) return;
    const CrewRow& row = data.As<CrewRow>();
    while (crewIconList.size() < row.size())
        crewIconList.push_back(CrewIconController::CreateCrewIcon(Presenter().IconParent()));
    for (std::size_t i = 0; i < crewIconList.size(); ++i) {
        const Engine::Ref<Engine::Object> card = crewIconList[i]->GetObject();
        // With five cards made and a row of three, the cards at 3 and 4 are hidden and keep their
        // old data.
        card->SetActive(i < row.size());
        if (i >= row.size()) continue;
        card->SetName(std::to_string(row[i]->Id)); // the hall's guide finds it by this
        // The callback is looked up at the time of the click, so the card uses the row's current
        // one.
        crewIconList[i]->FlushIconData(row[i], [this](const auto& crew, const auto& icon) {
            if (OnIconClick) OnIconClick(crew, icon);
        });
    }
}

} // namespace Client::UI::Crew
