#pragma once

#include <string>
#include <vector>

#include "data/records/tanks/TankPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::VS {

class TankIconPresenter : public PanelPresenter {
public:
    // Bosses have no cups and no level, and the board itself shows their picture.
    void ShowBoss(const TankPrototype& tank, const std::string& difficulty);

private:
    Engine::Ref<Engine::Image> tankQualityImg, tankIconImg, tankTypeImg;
    Engine::Ref<Engine::Text> tankNameTxt, tankCupTxt, tankLvTxt;
    Engine::Ref<Engine::Object> cupsObj, lvObj;
    Engine::Ref<Engine::Image> bossModeTypeImg;
    Engine::Ref<Engine::Text> bossModeTxt;
    std::vector<Ptr<Engine::Sprite>> tankQuality; // the first for quality 1
};

} // namespace Client::UI::VS
