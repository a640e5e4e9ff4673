/*
 * Fills one row of a tank's list of figures and reports taps on it. SetData shows a group's value
 * along with the icon, name and grade of the tank's current level, and SetNextData sets it against
 * the next one. A tap sends the type that SetData stored, so SetData has to come first.
 */
#include "ui/hall/garage/GarageInfoItemController.h"

#include "engine/core/NumberFromText.h"
#include "engine/ui/Phrases.h"
#include "ui/hall/garage/GarageGroups.h"

namespace Client::UI::Garage {

void GarageInfoItemController::SetData(const UIGarageInfo& group, std::int32_t index, bool animated,
                                       const Ptr<TankEntity>& tank) {
    myCurrentType = group.TypeName;
    if (animated)
        Presenter().CountTo(group.KeyValue, index);
    else
        Presenter().ShowValue(group.KeyValue);

    GarageInfoItemPresenter::Look look;
    // For a type without a group the look stays empty: ShowLook then keeps the icon and name and
    // draws no filled stars.
    if (const GarageGroup* const kind = GarageGroup::Find(group.TypeName)) {
        const Ptr<SubTankPrototype> level = tank->CurrentSubTankPrototype();
        if (const Ptr<TankComponentPrototype> part = level->GetComponent(kind->part)) look.icon = part->Icon;
        look.name = Engine::Phrases::Get(kind->nameKey);
        // Types count from 1, so type 1 reads Grades[0]. A type of 0 wraps round to a huge index,
        // which the range check below turns away.
        const auto grade = static_cast<std::size_t>(group.TypeName) - 1;
        if (grade < level->Grades.size()) look.grade = level->Grades[grade];
    }
    Presenter().ShowLook(look);
}

void GarageInfoItemController::SetNextData(const UIGarageInfo& now, const UIGarageInfo& next,
                                           std::int32_t delayIndex) {
    currentDescripe = now;
    nextDescripe = next;
    Presenter().ShowNext(now, next, delayIndex);
}

void GarageInfoItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GarageInfoItemController> commands{{"Click", &GarageInfoItemController::OnClick}};
    commands.Run(*this, command, args);
}

// A tap selects the row or deselects it. Its tip is opened by those who observe "ClickProperty".
void GarageInfoItemController::OnClick() {
    const bool wasSelected = Presenter().IsSelected();
    // The frame goes before the notification and comes back after it, so an observer that resets
    // the rows can't take it off the row just tapped. A name that is no number is sent as place 0.
    Presenter().SetSelected(false);
    NotificationCenter::DefaultCenter().PostNotification(
        "ClickProperty", myCurrentType,
        Engine::NumberFromText<std::int32_t>(GetObject()->Name()).value_or(0));
    if (!wasSelected) Presenter().SetSelected(true);
}

} // namespace Client::UI::Garage
