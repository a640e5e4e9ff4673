#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Text.h"
#include "ui/framework/lists/IUListView.h"

namespace Client::UI::SeasonUI {

// Shows the honour that the player's tanks bring him when a season has ended. There is one, over every
// screen.
class SeasonHonorAwardController : public Engine::Component {
public:
    static void ShowSeasonHonorAward();

    void OnGetAwardClick();

protected:
    void OnDisable() override;

private:
    void FlushHonorAward();

    static Engine::Ref<SeasonHonorAwardController> honorCtrl;

    Engine::Ref<Engine::Text> titleTxt, honorTotleNumTxt;
    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::SeasonUI
