/*
 * Holds the widgets of the purchase panel and turns its taps into the commands "buy" and "close".
 * BuyUIController looks these words up in its command table, so both sides have to spell them
 * alike. InitUI sets each widget, so nothing of an earlier offer stays.
 */
#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Buy {

class BuyUIPresenter : public PanelPresenter {
public:
    void InitUI(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp, const std::string& iconName,
                const std::string& iconDes, const Pb::PlayerItem& playerItem);

    void OnBuyClick() { Send("buy"); }
    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Text> uiNameTxt;
    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::Text> iconNameTxt;
    Engine::Ref<Engine::Text> iconDesTxt;
    Engine::Ref<Engine::Image> moneyIcon;
    Engine::Ref<Engine::Text> costTxt;
};

} // namespace Client::UI::Buy
