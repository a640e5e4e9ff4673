#include "battle/objects/GameBuilder.h"

#include "battle/NotYet.h"

namespace Client::Battle {

void GameBuilder::ShowOutline(bool) { NotYet("GameBuilder.ShowOutline"); }

} // namespace Client::Battle
