#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/ranks/RankRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/items/CommonIconController.h"

namespace Client::UI::GrowthRoad {

class GrowthRoadItemPresenter : public PanelPresenter {
public:
    void ShowInfo(std::int32_t index);  // a step of the table; it is drawn when it is another one than before
    void SetData();                     // draws the step again
    void Forget() { MyIndex = noStep; } // the next ShowInfo draws, whatever the step
    void SetAlpha(float alpha);         // the cell's size: 1 or 0
    void OnClickReward();

    std::int32_t Index() const { return MyIndex; }

private:
    using Node = Engine::Ref<Engine::Object>;
    using Picture = Engine::Ref<Engine::Image>;
    using Words = Engine::Ref<Engine::Text>;

    Ptr<GrowthPrototype> Step() const; // none beyond the table
    void ShowRank();
    void ShowContent(const GrowthPrototype& step);
    void SetLock(const GrowthPrototype& step);
    void SetItem(const Pb::PlayerItem& reward);
    void ShowCaption(const ItemPrototype& item, std::int32_t amount);
    void Tint(std::size_t quality); // a place of colorQuality
    void ShowBars(const GrowthPrototype& step);
    void ShowState(const GrowthPrototype& step, std::int32_t from, std::int32_t most);

    static constexpr std::int32_t noStep = -100;
    std::int32_t MyIndex = noStep;

    Words CupCount;
    Node FontObj, MiddleObj;                // the road up to the first step, and up to any other
    Picture FontSprite, MiddleSprite;       // filled by the player's present cups
    Picture fontAddSprite, middleAddSprite; // filled by the season's best
    Node fontTag, middleTag;                // where the player is now
    Words fontCount, middleCount;
    Node HaveReaward, CanReward, NextTarget, normalStatus;
    Picture imgCanReward; // pulses
    Picture Junxian;      // the rank that begins on this part of the road
    Picture Icon;         // of a mode
    Picture IconQuality;  // the frame, also the parent of an item's icon
    std::vector<Picture> qualityLine;
    std::vector<Engine::Color> colorQuality; // by quality, from 1
    Node objNewTank, objMaterail, objUnLock, objItem;
    Words tankName, materailNum, itemSingleNum, unLockName;
    Engine::Ref<Common::CommonIconController> commonIconCtr;
    Engine::Ref<ParticleFX> effectCanReward;
    std::string effectCanRewardName;
    Node effectCanRewardParent;
};

} // namespace Client::UI::GrowthRoad
