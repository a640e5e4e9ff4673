#pragma once

#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Garage {

class GarageModelPanelPresenter;

class GarageModelItemPresenter : public PanelPresenter {
public:
    void Show(Ptr<Engine::Sprite> icon, bool marked);
    void ShowMarked(bool marked); // a marked icon is larger, and the panel's arrows lead on from it
    bool IsMarked() const;
    void ClickIcon();

private:
    Engine::Ref<Engine::Image> tankIcon;
    Engine::Ref<GarageModelPanelPresenter> modelParent;
};

} // namespace Client::UI::Garage
