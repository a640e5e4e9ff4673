#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/shop/goods/ShopIconController.h"

namespace Client::UI::Shop {

// The strip of blocks, and the tabs that lead to them and follow it.
class ShopMainPresenter : public PanelPresenter {
public:
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParentTran; }
    float InvertSize() const { return invertSize; }

    void ScrollToStart();
    void CalculateBtnSizePos(const RecordList<ShopNavigationPrototype>& tabs);
    // "ends": where each block ends, with the space after it.
    void CalculateIconLeftPosition(const std::vector<float>& ends, const RecordList<ShopStructData>& blocks,
                                   const std::vector<Engine::Ref<ShopIconController>>& icons);
    void SetScrollRectProcess(std::int32_t index); // moves the strip to this block
    bool IsElsewhere() const;                      // whether the player has scrolled elsewhere since
    void ShowMarks();                              // refreshes "free" and "new" on the tabs

    void OnShopBtnClick(const Engine::Ref<Engine::Object>& button);
    void OnScrollRectChanged(const Engine::Vector2& position);

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    float GetProcess(std::int32_t index, float maxSize);
    std::int32_t GetProcessShopId(float position) const; // the nearest shop; 0 for none
    std::int32_t CalculateNavId(std::int32_t shopId) const;
    std::int32_t GetSelectIndex(std::int32_t tabId) const; // index of the tab's first block
    void ShowTab(Engine::Object& button, const ShopNavigationPrototype& tab) const;
    void SetBtnSelect(std::int32_t tabId);

    Engine::Ref<Engine::ScrollView> scrollRect;
    Engine::Ref<Engine::Rectangle> btnParentRect;
    Engine::Ref<Engine::Object> btnObj;         // the tab to copy
    Engine::Ref<Engine::Object> iconParentTran; // the parent of the blocks
    float invertSize = 40;                      // space after each block
    float interval = 2;                         // space between tabs
    float scrollRectSizeX = 0;
    float firstPos = 0;

    OrderedMap<std::int32_t, Engine::Ref<Engine::Object>> objDic; // tabs by their ids
    std::vector<Engine::Ref<Engine::Object>> btnObjList;
    RecordList<ShopNavigationPrototype> shopNavigations;
    OrderedMap<std::int32_t, float> scrollPosDic; // where each shop begins, by its id
    std::vector<float> processList;
    std::vector<Engine::Ref<ShopIconController>> shopIconList;
    RecordList<ShopStructData> shopStructs;
    std::int32_t curSelectNavId = -1;
    bool isCanCheck = true; // the tabs follow the strip
    Engine::TweenHandle moving;
    float broughtTo = 0; // where the strip was last moved to, from 0 to 1; below 0 after a tap on a tab
};

} // namespace Client::UI::Shop
