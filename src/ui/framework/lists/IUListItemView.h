#pragma once

#include "engine/core/Math.h"
#include "engine/core/Value.h"
#include "engine/ui/Rectangle.h"
#include "ui/framework/PanelScript.h"

namespace QRVListView {

// Base of the script on a list's cell. One cell shows many items, one after the other.
class IUListItemView : public Client::UI::PanelScript {
public:
    // Shows the item. Called whenever the cell is bound, also to the item that it has shown before.
    virtual void SetData(const Value& data);
    // The size that the item needs: the item itself when it is a size other than zero, else that of the cell.
    // Lists may ask the cell of their template, which was never switched on.
    virtual Engine::Vector2 GetItemSize(const Value& data);

protected:
    Engine::Rectangle& RectTransform();

    Engine::Ref<Engine::Rectangle> rectTransform;
};

} // namespace QRVListView
