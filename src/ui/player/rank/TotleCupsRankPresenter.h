#pragma once

#include "ui/player/rank/RankBasePresenter.h"

namespace Client::UI::Rank {

class TotleCupsRankPresenter : public RankBasePresenter {
public:
    void Initialize() override;
    void SetRankTogActive(bool shown); // the choice of players, or a title in its place
    void SetNotBattleActive(bool shown) { fullNotBattleObj->SetActive(shown); }

private:
    Engine::Ref<Engine::Object> fullNotBattleObj; // the player isn't in the ranking of all
    Engine::Ref<Engine::Image> noBattleImg;
    Engine::Ref<Engine::Object> togParentObj, globeTitleObj;
};

} // namespace Client::UI::Rank
