#pragma once

#include "data/records/notices/NoticeRecords.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::PopUpBox {

// What all pop-ups for goods of the shop have: a picture behind them and a title.
class PopUpOfferPresenter : public PanelPresenter {
public:
    void SetTitle(const PopupPropertyPrototype& property);

    void OnCloseClick() { Send("close"); }

protected:
    Engine::Ref<Engine::Image> bgImg;
    Engine::Ref<Engine::Text> titleTxt;
    Engine::Ref<Engine::Text> desTxt; // none where the description is shown in another way
};

} // namespace Client::UI::PopUpBox
