/*
 * Fills the award panel with a picture, a name and the colour of its quality, and passes its two
 * clicks on as the commands "close" and "GetAward".
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::GrowthRoad {

class ObtainAwardPresenter : public PanelPresenter {
public:
    void SetAward(const Ptr<Engine::Sprite>& picture, const std::string& name, const Engine::Color& quality) {
        icon->SetImageScale(picture);
        iconName->SetText(name);
        // One colour goes to every image of the list, so a layout may have several tinted parts.
        for (const Engine::Ref<Engine::Image>& image : qualityArrImg)
            image->SetColor(quality);
    }
    void OnCloseClick() { Send("close"); }
    void OnGetAwardClick() { Send("GetAward"); }

private:
    Engine::Ref<ImageScale> icon;
    Engine::Ref<Engine::Text> iconName;
    Engine::Ref<Engine::Image> bg1Img; // pulses
    std::vector<Engine::Ref<Engine::Image>> qualityArrImg;
};

} // namespace Client::UI::GrowthRoad
