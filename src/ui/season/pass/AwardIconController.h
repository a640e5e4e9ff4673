/*
 * Declares the icon that the pass uses for each reward of a level. An owner fills it with
 * SetAwardIconData and gets the icon itself back in the callback, so item, level and pass are read
 * from the icon and needn't be captured. The same icon can be filled again for another reward, as
 * each call replaces the whole state.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/item.pb.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/pass/AwardType.h"

namespace Client::UI::SeasonUI {

// One reward: an item in the frame of its quality, with its amount and marks.
class AwardIconController : public QRVListView::IUListItemView {
public:
    using Callback = std::function<void(const Engine::Ref<AwardIconController>& icon)>;

    void SetAwardIconData(const Pb::PlayerItem& item, std::int32_t passLevel, AwardType type, bool premium,
                          Callback callback, bool isSelected, bool canGet);
    // Changes the mark alone, so a selection can move without the reward being drawn again.
    void SetIconSelectActive(bool on) { selectObj->SetActive(on); }

    const Pb::PlayerItem& PlayerItem() const { return playerItem; }
    bool IsPremium() const { return isPremium; }
    std::int32_t Level() const { return level; }

    void OnIconClick();

private:
    // Takes the item from playerItem, which must be up to date.
    void SetIconSize(AwardType type);
    void ShowEffect(bool on);

    Engine::Ref<ImageScale> itemImg;
    Engine::Ref<Engine::Image> qualityImg, chipIcon, canGetImg;
    Engine::Ref<Engine::Text> awardNumTxt;
    Engine::Ref<Engine::Object> reardObj, notRewardObj, selectObj, effectParent; // claimed, locked, selected
    Engine::Ref<Engine::Rectangle> awardRect;                                    // around the amount
    std::string effectName;

    Pb::PlayerItem playerItem;
    bool isPremium = false;
    std::int32_t level = 0;
    Callback OnItemClick;
    Engine::Ref<ParticleFX> freeFx; // made once
};

} // namespace Client::UI::SeasonUI
