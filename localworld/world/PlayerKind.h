#pragma once

namespace LocalWorld {

// What somebody is who comes for the first time.
enum class PlayerKind {
    Fresh,   // has done no step, not even the training
    Trained, // is behind the training, with one tank and the guide of the hall before him
    Veteran, // has something on every screen, and no guide in his way
};

} // namespace LocalWorld
