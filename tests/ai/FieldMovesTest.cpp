#include "ai/fixture/TreeField.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/field/DropOutManager.h"
#include "session/player/PlayerData.h"
#include "ui/battle/overhead/HUDCanvas.h"

using namespace Engine;

namespace {

// Where the tank wants to be while the circles and the storm are as they are.
template <std::int32_t battle>
class ComputerOnField : public TreeField {
protected:
    ComputerOnField() : TreeField(battle) { PlayerData::Instance().BattleId = battle; }
    Vector3 Goal() {
        Tick();
        return driver->TargetPosition;
    }
};

class ComputerOfCircles : public ComputerOnField<701> {
protected:
    ComputerOfCircles() {
        field.world.Create("hud")->Add<Engine::Canvas>()->GetObject()->Add<HUDCanvas>();
        circles = field.world.Create("Circles")->Add<CaptureModeManager>();
        field.Frame();
    }
    // So many of them give the tank's side nothing more: the middle one, where it stands, first.
    void Fill(std::size_t count) {
        const auto situation = MakePtr<Pb::PbCaptureSituation>();
        for (const std::int32_t number : {2, 1, 3}) {
            Pb::CaptureArea& area = *situation->add_area();
            area.set_number(number);
            area.set_total_point(120);
            area.set_point1(static_cast<std::size_t>(situation->area_size()) <= count ? 120 : 119);
        }
        NotificationCenter::DefaultCenter().PostNotification("UI_FlushCaptureSituation", situation);
    }
    Ref<CaptureModeManager> circles;
};

using ComputerInStorm = ComputerOnField<301>;

} // namespace

TEST_F(ComputerOfCircles, TakesTheNearestThatIsOpenAndStaysWhenAllAreFull) {
    const auto isIn = [this](std::int32_t number) {
        const Vector3 center = circles->GetCapturePoint().At(number)->GetObject()->Position();
        return glm::distance(Goal() * Vector3(1, 0, 1), center * Vector3(1, 0, 1)) < circles->GetRadius() + 3;
    };
    for (const auto& [full, number, isInOne] : {std::tuple(0, 2, true), std::tuple(1, 1, false)}) {
        Fill(static_cast<std::size_t>(full));
        EXPECT_EQ(Holds(Task("CheckInCaptureCircle")), isInOne) << full;
        driver->Astern = false;
        Plant(Task("AITankMoveToCaptureCircle"));
        EXPECT_TRUE(isIn(number)) << full;
    }
    Fill(3);
    const Vector3 last = driver->TargetPosition;
    Plant(Task("AITankMoveToCaptureCircle"));
    EXPECT_EQ(Goal(), last);
}

TEST_F(ComputerInStorm, KeepsItsWayWhenTheBattleNamesNoPlace) {
    BattlePrototype& battle = *BattleManager::Instance->BattlePrototype;
    const auto zones = std::exchange(battle.CombatZones, {});
    const auto places = std::exchange(battle.AiSearchLocations, {});
    const Vector3 way(200, 0, 240);
    driver->TargetPosition = way;
    for (const char* const task : {"AITankMoveToBattleZone", "AITankMoveToSearchPoint"}) {
        Plant(Task(task));
        EXPECT_EQ(Goal(), way) << task;
    }
    battle.CombatZones = zones;
    battle.AiSearchLocations = places;
}

TEST_F(ComputerInStorm, SearchesOnWhereItsDriverStops) {
    ListedRandom random{0, 0.9};
    const RandomScope scope(random);
    Plant(Task("AITankMoveToSearchPoint"));
    const Vector3 first = Goal();
    tank->GetObject()->SetPosition(first + Vector3(4.7f, 0, 0));
    EXPECT_NE(Goal(), first);
}

TEST_F(ComputerInStorm, KeepsItsWayWhenNoPlaceIsOutOfTheStorm) {
    ListedRandom random{0, 0.9}; // never the same place twice in a row
    const RandomScope scope(random);
    Plant(Task("AITankMoveToSearchPoint"));
    const Vector3 first = Goal();
    EXPECT_NE(first, Vector3(0));
    field.world.Create("Drops")->Add<DropOutManager>();
    DropOutManager::Instance->CurStromScale(0);
    tank->GetObject()->SetPosition(first);
    EXPECT_EQ(Goal(), first);
    DropOutManager::Instance->CurStromScale(9);
    EXPECT_NE(Goal(), first);
}
