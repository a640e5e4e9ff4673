#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/inventory/CrewEntity.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/crew/CrewInfoPresenter.h"

namespace Client::UI::Crew {

struct CrewLevel;

// What a crew member's card offers.
enum class CrewBtnType { None = 0, LevelUp = 1, Change = 2 };

using CrewCallback = std::function<void(const Ptr<CrewPrototype>& crew)>;

// All about one crew member, and the way to his next level: the first tap shows what it brings, each further
// one asks for it, unless it belongs to a double click. Whoever shows crew members makes one for himself and
// fills it again and again.
class CrewInfoController : public PanelController<CrewInfoPresenter> {
public:
    // The callback hears of a change, and of every request for a level.
    static Engine::Ref<CrewInfoController> ShowCrewInfo(const Ptr<CrewPrototype>& crew,
                                                        const Engine::Ref<Engine::Object>& parent,
                                                        CrewBtnType action, const CrewCallback& callback);
    static void HideCrewInfo(); // the one that was made last
    void FlushCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action, const CrewCallback& callback);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Redraw();
    void ShowModifiers(const CrewLevel& shown, bool withData);
    void ShowFigures(const CrewLevel& shown, bool withData);
    void ShowNextLevel();

    void Close();
    void ChangeCrew();
    void LevelUp();
    void UpgradeItemSuccess(NotificationArgs& args);

    std::int32_t Level() const { return player ? player->Level() : 1; }

    static Engine::Ref<CrewInfoController> crewInfo;

    bool isClickLevelUp = false; // the next level is shown
    double shownAt = 0;          // since then
    Ptr<CrewEntity> player;      // none when the player doesn't have him
    CrewBtnType curBtnType = CrewBtnType::None;
    CrewCallback ChangeBackFunc;
    Ptr<CrewPrototype> crewProt;
    std::vector<Engine::Ref<PropertyIconController>> propertyIcons; // one
    std::vector<Engine::Ref<PropertyIconController>> skillProtList;
};

} // namespace Client::UI::Crew
