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

// Everything about one crew member, and the button for his next level: the first tap shows what that level
// brings, each further tap asks the server for it, unless it belongs to a double click. Each panel that shows
// crew members makes one of these for itself, and refills it.
class CrewInfoController : public PanelController<CrewInfoPresenter> {
public:
    // The callback runs when the player wants this crew member on a seat, and when he asks for a new level.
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
    double shownAt = 0;          // since when it is shown
    Ptr<CrewEntity> player;      // none when the player doesn't have this crew member
    CrewBtnType curBtnType = CrewBtnType::None;
    CrewCallback ChangeBackFunc;
    Ptr<CrewPrototype> crewProt;
    std::vector<Engine::Ref<PropertyIconController>> propertyIcons; // one row at most
    std::vector<Engine::Ref<PropertyIconController>> skillProtList;
};

} // namespace Client::UI::Crew
