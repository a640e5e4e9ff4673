#pragma once

#include "ui/framework/lists/MeasuredListView.h"

namespace QRVListView {

// A list of items whose size follows from the data alone: the cell of the template itself measures them.
class USimpleDiffSizeListView : public MeasuredListView {
public:
    void Init() override;
    std::int32_t GetMaxShowItemNum() override;
};

} // namespace QRVListView
