/*
 * Declares the view of one reward icon. The public method takes the item with its count, and the
 * private overloads narrow it down to a sprite and a scale for the picture.
 */
#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Common {

class CommonIconPresenter : public PanelPresenter {
public:
    void SetCommonInfo(const ItemPrototype& item, std::int32_t number, bool show);

private:
    void SetIcon(const ItemPrototype& item);
    void SetIcon(Ptr<Engine::Sprite> sprite, float scale = 1);

    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Engine::Image> itemQuality;
    Engine::Ref<Engine::Text> count;
};

} // namespace Client::UI::Common
