#pragma once

namespace LocalWorld {

// What a player has behind him when he comes for the first time.
enum class PlayerKind {
    Fresh,   // has done no step, not even the training
    Trained, // has done the training; has one tank, and the guide of the hall before him
    Veteran, // has something on every screen, and no guide in his way
};

} // namespace LocalWorld
