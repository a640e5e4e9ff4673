#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

// What founding an army group and changing it have in common: its name and description, who may join, and how
// many cups that takes.
class GroupFormPresenter : public PanelPresenter {
public:
    const std::string& Name() const { return groupNameFile->GetText(); }
    const std::string& Description() const { return groupDesFile->GetText(); }
    std::int32_t EnterRule() const { return curType; } // a StatusId

    void OnNameChanged();
    void OnDesChanged();
    virtual void OnClearNameClick() { groupNameFile->SetText(""); }
    void OnClearDesClick() { groupDesFile->SetText(""); }
    void OnTypeClick(std::int32_t step);
    void OnCupsClick(std::int32_t step);
    void OnBadgeClick() { Send("badge"); }

protected:
    void LoadCups(); // the choices that the tables offer
    void ShowType(std::int32_t rule);
    virtual void ShowCups(std::int32_t cups) = 0;

    Engine::Ref<Engine::TextInput> groupNameFile, groupDesFile;
    Engine::Ref<Engine::Text> groupTypeTxt;
    Engine::Ref<Engine::Object> clearDesObj;
    std::int32_t maxNameLength = 16, maxDesLenght = 100; // display lengths
    std::string desName, groupDes;                       // the last texts that fitted
    std::int32_t curType = 0;
    std::int32_t curCups = 0; // index into the choices; -1 for a value that isn't among them
    std::vector<std::int32_t> cupsList;
};

} // namespace Client::UI::ArmyGroup
