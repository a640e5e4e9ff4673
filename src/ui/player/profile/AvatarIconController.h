#pragma once

#include <cstdint>
#include <functional>

#include "data/records/items/ItemKinds.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/lists/IUListItemView.h"

namespace Client::UI::GrowthRoad {

// A picture in the choice of avatars.
class AvatarIconController : public QRVListView::IUListItemView {
public:
    using ClickAvatar = std::function<void(const Ptr<AvatarPrototype>& avatar,
                                           const Engine::Ref<AvatarIconController>& icon)>;

    // When no avatar is selected (0), the one in use counts as selected.
    void SetAvatarData(const Ptr<AvatarPrototype>& avatar, bool unlocked, std::int32_t selectedId,
                       ClickAvatar callback);
    void HideIconSelectFrame() { selectImg->GetObject()->SetActive(false); }
    void OnFrameClick();

private:
    Engine::Ref<Engine::Image> headImg, selectImg;
    Engine::Ref<Engine::Object> curSelectObj; // marks the avatar in use
    Engine::Ref<Engine::Object> notOpenObj;
    Ptr<AvatarPrototype> avartPropt;
    bool isOwn = false; // the player may use it
    ClickAvatar OnAvatarClick;
};

} // namespace Client::UI::GrowthRoad
