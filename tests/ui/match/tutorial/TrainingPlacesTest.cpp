// The training leads to its end from wherever its player comes to a mark.

#include <cstdlib>
#include <map>

#include "battle/objects/VLCreater.h"
#include "ui/match/tutorial/fixture/Training.h"

using Engine::Object;
using Engine::Ref;
using Engine::Vector3;

namespace {

// Directions around each mark; README.md says how to try more of them.
int Places() {
    const char* const given = std::getenv("TRAINING_PLACES");
    return given ? std::atoi(given) : 8;
}

class TrainingPlaces : public testing::TestWithParam<int> {};

TEST_P(TrainingPlaces, AllLeadToTheHall) {
    using Step = Training::Step;
    static const std::map<Step, Vector3> marks{{Step::MoveTraining, {341, 5, 146}},
                                               {Step::Bait, {315, 5, 300}},
                                               {Step::GoToEnergyPoint, {295, 5, 385}}};
    constexpr float kAway = 12; // beyond the circle
    const float bearing = 360.0f / static_cast<float>(Places()) * static_cast<float>(GetParam());
    const Vector3 way = Engine::AngleAxis(bearing, Engine::kUp) * Engine::kForward;

    WholeClient game({.player = PlayerKind::Fresh, .robotsFight = true});
    Training training(game);
    training.Begin();
    if (GetParam() % 2) game.Play("stick Joystick0 0,-1 15"); // the wrong way at first
    for (Step step = training.Now(); step < Step::EndAnimation; step = training.Now()) {
        if (const auto mark = marks.find(step); mark != marks.end()) {
            const Ref<Object> own = Training::Own()->GetObject();
            own->SetPosition(
                Client::Battle::VLCreater::CalculateBornPosition(own, mark->second + way * kAway));
            own->SetEuler({0, bearing + 90 * static_cast<float>(GetParam() % 4), 0});
        }
        training.Follow();
    }
    game.Play("wait log \"Scene MainUIScene\" within 60");
}

INSTANTIATE_TEST_SUITE_P(Around, TrainingPlaces, testing::Range(0, Places()));

} // namespace
