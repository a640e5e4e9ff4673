#pragma once

#include "ui/framework/lists/MeasuredListView.h"

namespace QRVListView {

// A list of items whose size depends on how the cell shows them, such as texts. A working cell far outside
// the screen measures them.
class IUContentSizeListView : public MeasuredListView {
public:
    void Init() override;
    std::int32_t GetMaxShowItemNum() override;
    Engine::Vector2 GetContentSize() override;
    Engine::Vector2 GetContentIndexSize(std::int32_t index) override;
    float GetMinIconSize() { return Measured().shortest; }
};

} // namespace QRVListView
