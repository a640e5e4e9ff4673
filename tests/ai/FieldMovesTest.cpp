#include "ai/fixture/TreeField.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/field/DropOutManager.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "foundation/timing/TimeoutHelper.h"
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
    // It is badly hit, no enemy sees it, and it thinks as it does in the game.
    void Retreat(const char* tree) {
        enemy->GetObject()->SetPosition({40, 0, 560});
        other->GetObject()->SetPosition({60, 0, 560});
        tank->TankObject()->Health = tank->TankObject()->MaxHealth() / 10;
        field.Run(GameTank::SpotedDuration + 1);
        driver->TargetPosition = Vector3(0);
        tank->Get<BehaviorTree>()->SetTree(TreeAsset::Find(tree));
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

TEST_F(ComputerOfCircles, FightsOnWhenNothingMendsIt) {
    field.world.Create("Drops")->Add<DropOutManager>();
    for (const char* const tree :
         {"AI/CaptureModelTankBehavior", "AI/BossModeTeammateBehavior", "AI/BossModeEenmyBehavior"}) {
        Retreat(tree);
        EXPECT_NE(Goal(), Vector3(0)) << tree;
    }
}

TEST_F(ComputerInStorm, FetchesWhatMendsItButNotFromTheStorm) {
    field.world.Create("timers")->Add<TimeoutHelper>();
    field.world.Create("Drops")->Add<DropOutManager>();
    const Vector3 outside(300, 0, 500), inside(300, 0, 420);
    const auto drops = MakePtr<Pb::PbItemObjects>();
    for (const Vector3& place : {outside, inside}) {
        Pb::PbItemObject& drop = *drops->add_objects();
        drop.set_object_id(static_cast<std::uint32_t>(drops->objects_size()));
        drop.set_item_id(150'001);
        drop.mutable_location()->mutable_location()->set_x(place.x);
        drop.mutable_location()->mutable_location()->set_z(place.z);
    }
    field.battle->CallLater("drops", 0, [&] {
        NotificationCenter::DefaultCenter().PostNotification("CreateItemObjects", drops);
    });
    Retreat("AI/SurvivalTankBehavior");
    DropOutManager::Instance->CurStromScale(0.5f);
    EXPECT_LT(glm::distance(Goal() * Vector3(1, 0, 1), inside), 1);
}
