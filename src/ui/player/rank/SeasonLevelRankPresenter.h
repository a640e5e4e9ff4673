/*
 * Gives SeasonLevelRankController a presenter type of its own, with nothing added to
 * RankBasePresenter.
 */
#pragma once

#include "ui/player/rank/RankBasePresenter.h"

namespace Client::UI::Rank {

class SeasonLevelRankPresenter : public RankBasePresenter {};

} // namespace Client::UI::Rank
