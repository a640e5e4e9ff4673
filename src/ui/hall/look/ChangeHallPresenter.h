#pragma once

#include "data/records/items/ItemPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Hall {

class ChangeHallPresenter : public PanelPresenter {
public:
    void ShowHall(const Ptr<ItemPrototype>& hall, bool owned, bool inUse);
    // Shows nothing but the stage, until it is tapped.
    void ShowFullScene(bool full);

    void OnFullSceneClick() { ShowFullScene(true); }
    void OnUseHallIcon();
    void OnGetAwardClick();

protected:
    void OnFrame() override;

private:
    Engine::Ref<Engine::Object> listViewObj, fullceneObj, icondesObj; // what a full view hides
    Engine::Ref<Engine::Text> sceneName, timeTxt, desTxt, useTxt, getPathTxt;
    Engine::Ref<Engine::Object> useObj, getAwardObj;
    Engine::Ref<Engine::Image> useImg;
    Ptr<ItemPrototype> itemPrototype; // the hall that is described
    bool showFullScene = false;
    bool click = false; // a finger is on the stage,
    float time = 0;     // for so many seconds
};

} // namespace Client::UI::Hall
