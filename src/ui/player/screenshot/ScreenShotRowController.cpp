/*
 * Fills one tank's row and turns presses on its buttons into notifications. SetData keeps the tank
 * and has the presenter add buttons for its levels and decorations. A press comes back as a
 * command with a number, and the handler posts that number together with the tank, so the receiver
 * knows whose row it was.
 */
#include "ui/player/screenshot/ScreenShotRowController.h"

#include <array>

namespace Client::UI::ScreenShot {

namespace {

// What a level looks like, by the names of its parts' models.
std::array<std::string, 3> LookOf(const SubTankPrototype& level) {
    std::array<std::string, 3> look;
    std::size_t place = 0;
    for (const ComponentType type : {ComponentType::Hull, ComponentType::Gun, ComponentType::Turret}) {
        // A missing part counts as an empty name, so two levels that both lack a turret agree in
        // that place.
        const Ptr<TankComponentPrototype> part = level.GetComponent(type);
        look[place++] = part ? part->Keyname : "";
    }
    return look;
}

} // namespace

void ScreenShotRowController::SetData(const Ptr<TankPrototype>& tank) {
    data = tank;
    Presenter().SetName(tank->Keyname);
    std::array<std::string, 3> last;
    for (std::int32_t i = 0; i < std::ssize(tank->UpgradeableTanks); ++i) {
        const auto look = LookOf(*tank->UpgradeableTanks[static_cast<std::size_t>(i)]);
        // A level is compared only with the one before it: looks A, A, B, A give buttons for the
        // indexes 0, 2 and 3. The first has no predecessor and always gets one.
        if (i == 0 || look != last) Presenter().AddLevel(i);
        last = look;
    }
    for (std::size_t i = 0; i < tank->Decorations.size(); ++i)
        Presenter().AddDecoration(i, tank->Decorations[i]);
}

void ScreenShotRowController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = ScreenShotRowController;
    static const Commands<Self> commands{{"clickLevel", &Self::ClickLevel},
                                         {"decoration", &Self::ClickDecoration}};
    commands.Run(*this, command, args);
}

void ScreenShotRowController::ClickLevel(std::int32_t index) {
    NotificationCenter::DefaultCenter().PostNotification("CreateModelTank", data, index);
}

void ScreenShotRowController::ClickDecoration(std::int32_t itemId) {
    NotificationCenter::DefaultCenter().PostNotification("SetModelTankDecoration", data, itemId);
}

} // namespace Client::UI::ScreenShot
