#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/records/items/ItemKinds.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/lists/IUListItemView.h"

namespace Client::UI::Hall {

// A hall in the list to choose from.
class HallIconController : public QRVListView::IUListItemView {
public:
    using ClickFunc =
        std::function<void(const Ptr<SceneItemPrototype>& hall, const Engine::Ref<HallIconController>& icon)>;

    void FlushHallIcon(const Ptr<SceneItemPrototype>& hall, bool owned, bool selected, ClickFunc callback);
    void SetIconSelect(bool selected) { selectImg->SetSprite(selectArr.at(selected ? 1 : 0)); }
    void OnItemClick() { IconClickFunc(sceneProt, this); }

private:
    Engine::Ref<Engine::Image> bgImg;
    Engine::Ref<Engine::Object> selectObj; // marks the player's present hall
    Engine::Ref<Engine::Object> lockObj;
    Engine::Ref<Engine::Image> selectImg;
    std::vector<Ptr<Engine::Sprite>> selectArr; // frames: not selected, selected
    std::string atlas;                          // has the pictures of the halls
    ClickFunc IconClickFunc;
    Ptr<SceneItemPrototype> sceneProt;
};

} // namespace Client::UI::Hall
