#pragma once

#include <cstdint>
#include <functional>
#include <ranges>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/lists/IUListItemView.h"

namespace QRVListView {

enum class Layout { Vertical, Horizontal };
// Where MoveToCenter puts an item.
enum class MoveType {
    None,
    HorizontalLeft,
    HorizontalCenter,
    HorizontalRight,
    VerticalTop,
    VerticalCenter,
    VerticalBottom
};
enum class Alignment { Left, Mid, Right, Top, Bottom }; // of cells across the list

using ListData = Ptr<std::vector<Value>>;
using RefreshItemIcon = std::function<void(const Engine::Ref<IUListItemView>& item, const Value& data)>;
using RefreshIndexItemIcon =
    std::function<void(const Engine::Ref<IUListItemView>& item, const Value& data, std::int32_t index)>;

template <std::ranges::input_range Range>
ListData MakeListData(const Range& items) {
    auto data = MakePtr<std::vector<Value>>();
    for (const auto& item : items)
        data->emplace_back(item);
    return data;
}

// A list that has only as many cells as can be seen, and binds them to other items when it is scrolled. It
// stands on an object with a scroll view, whose size it follows from the first SetData on; before that it
// does nothing. The list of items stays the caller's: after a change in it, call SetData again.
//
// Places of cells are measured from the middle of the content, with y up.
class IUListView : public Engine::Component {
public:
    void SetData(const ListData& items, RefreshItemIcon refreshIcon);
    void SetData(const ListData& items, RefreshIndexItemIcon refreshIcon);
    void SetData(const ListData& items, bool moveTocenter, std::int32_t moveIndex,
                 RefreshItemIcon refreshIcon);
    void SetData(const ListData& items, bool moveTocenter, std::int32_t moveIndex,
                 RefreshIndexItemIcon refreshIcon);

    // Scrolls until the item stands where "moveType" says. A list whose cells have one size goes to its
    // first item instead.
    void MoveToCenter(std::int32_t index, float moveTime);
    std::int32_t GetCurrentShowItemNum();

    virtual void Init(); // once, at the first SetData
    virtual void OnClick(std::int32_t /*index*/) {}
    virtual void OnProgress(float /*progress*/) {}
    virtual std::int32_t GetDataCount();
    virtual std::int32_t GetMaxShowItemNum() = 0; // cells that can be needed at once
    virtual Engine::Vector2 GetContentSize() = 0;
    virtual void HideAllItem() {}
    // The size of the content up to the end of this item.
    virtual Engine::Vector2 GetContentIndexSize(std::int32_t /*index*/) { return Engine::Vector2(0); }
    virtual Engine::Vector2 GetItemAnchorPos(std::int32_t index) = 0;
    virtual std::int32_t GetStartIndex() = 0; // the first item in sight
    virtual Engine::Ref<Engine::Object> GetItemGameObject(std::int32_t cell) = 0;
    virtual void HideNonuseableItems() = 0;
    virtual Engine::Vector2 GetItemSize(std::int32_t index) = 0;
    // Where the item ends, as a share of the content.
    virtual float GetItemProcess(std::int32_t /*index*/) { return 0; }

protected:
    // How far the content was moved along the list; below 0 while it is pulled away from its start.
    float Scrolled() const;
    // The part of a vector that runs along the list.
    float Along(const Engine::Vector2& v) const { return layout == Layout::Horizontal ? v.x : v.y; }
    // The offset across the list that puts a cell of this size at the given side.
    float Aligned(Alignment side, const Engine::Vector2& size) const;
    void RefreshListView(bool moveToCenter = false, std::int32_t moveIndex = 0);

    Layout layout = Layout::Vertical;
    Engine::Vector2 spacing{0};
    bool needMask = false;
    Engine::Vector2 iconSize{0}; // if it isn't 0, replaces the cell's own size
    MoveType moveType = MoveType::None;

    Engine::Ref<Engine::ScrollView> scrollRect;
    bool initialized = false;
    Engine::Ref<Engine::Rectangle> content;
    Engine::Vector2 scrollRectSize{0};
    std::int32_t lastStartInex = 0;
    ListData lstData;
    std::uint32_t dataNumber = 0; // grows with every SetData

private:
    void Refresh(const ListData& items, bool moveToCenter, std::int32_t moveIndex);
    void OnValueChanged();
    void MoveToCenter(std::int32_t index, const Engine::Vector2& contentSize, float moveTime);

    RefreshItemIcon refreshItemIcon;
    RefreshIndexItemIcon refreshIndexIcon;
    Engine::TweenHandle moving;
};

} // namespace QRVListView
