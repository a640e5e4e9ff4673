#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

class GarageInfoItemPresenter : public PanelPresenter {
public:
    struct Look {
        std::string icon, name; // an empty one leaves what is there
        float grade = 0;        // stars, in halves
    };
    void ShowLook(const Look& look);

    // ShowValue shows the value at once, with nothing beside it. CountTo counts up to it as the index-th row
    // of the list.
    void ShowValue(const std::string& text);
    void CountTo(const std::string& text, std::int32_t index);
    // Shows what the next level adds.
    void ShowNext(const UIGarageInfo& now, const UIGarageInfo& next, std::int32_t index);

    void SetNormal();
    void OnPress();
    bool IsSelected() const { return objSelect->IsActive(); }
    void SetSelected(bool on) { objSelect->SetActive(on); }

    void OnClick() { Send("Click"); }

private:
    void EndCounting();
    float ShownAdded() const; // the number behind the plus; 0 without one

    Engine::Ref<ImageScale> icon;
    Engine::Ref<Engine::Text> nametxt, value, addValue;
    Engine::Ref<Engine::Object> canLevelUp, objSelect;
    Engine::Ref<Engine::Image> noramlTransform; // the ground of the row
    Ptr<Engine::Sprite> noraml, levelUp;
    std::vector<Engine::Ref<Engine::Image>> star;
    Ptr<Engine::Sprite> emptyStar, halfStar, fullStar;
    float duration = 0.3f;  // seconds that the value counts,
    float duration1 = 0.3f; // and that the next row waits
};

} // namespace Client::UI::Garage
