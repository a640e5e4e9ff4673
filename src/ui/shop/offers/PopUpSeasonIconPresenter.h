#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::PopUpBox {

// Places 0 and 1 stand on the left of the main reward, 2 and 3 on its right, where the layout mirrors them.
class PopUpSeasonIconPresenter : public PanelPresenter {
public:
    void FlushIcon(std::int32_t index, const ItemPrototype& item, std::int32_t amount,
                   const std::string& lockText);

    void OnItemClick() { Send("click"); }

private:
    void SetIconData(const ItemPrototype& item, std::int32_t amount);
    void SetBgImage(std::int32_t index, std::int32_t quality);
    void SetMirror(std::int32_t index, const ItemPrototype& item);

    Engine::Ref<Engine::Object> topDesObj, bottomDesObj, tankChipTran;
    Engine::Ref<Engine::Image> bgImg, iconImg;
    Engine::Ref<Engine::Text> iconNameTxt, iconName2Txt, lockDesTxt, lockDes2Txt, awardNumTxt;
    std::vector<Ptr<Engine::Sprite>> leftBgArr, rightBgArr; // by quality
};

} // namespace Client::UI::PopUpBox
