#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Image.h"
#include "ui/social/group/GroupFormPresenter.h"

namespace Client::UI::ArmyGroup {

class CreateGroupPresenter : public GroupFormPresenter {
public:
    void Initialize() override;
    void Clear(std::int32_t badgeId); // who may join stays as it was chosen last
    void ShowBadge(std::int32_t badgeId);
    std::int32_t Badge() const { return slectBadgeId; }
    std::int32_t CupsRequired() const { return cupsList.at(static_cast<std::size_t>(curCups)); }
    static std::int32_t Cost(); // in gold

    void OnNameEndEdit();
    void OnClearNameClick() override;
    void OnCreateClick() { Send("create"); }
    void OnBackClick() { Send("back"); }

protected:
    void ShowCups(std::int32_t cups) override { cupsTxt->SetText(std::to_string(cups)); }

private:
    void ShowButton(); // grey while no group can be founded

    Engine::Ref<Engine::Text> cupsTxt, costText;
    Engine::Ref<Engine::Image> btnImg, groupIconImg;
    Engine::Ref<Engine::Object> clearNameObj;
    std::int32_t slectBadgeId = 0;
};

} // namespace Client::UI::ArmyGroup
