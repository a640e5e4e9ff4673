#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "data/records/seasons/SeasonRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/season.pb.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/season/pass/AwardType.h"
#include "ui/tanks/TankRotate.h"

namespace Client::UI::SeasonUI {

// The widgets of the season block: which season it is, the pass level, and in one place either the awards
// that the season shows off or a single reward in detail.
class SeasonInfoPresenter : public PanelPresenter {
public:
    void Initialize() override;

    // Without a record the last season is shown, without experience and the offer of levels. An id of 0 means
    // no season.
    void SetSeasonName(const Pb::Season* season, std::int32_t seasonId);
    void SetSeasonLevel(std::int32_t level, bool canBuyPremium);
    std::int32_t ShownLevel() const { return oldLevel; }
    // Moves the bar to the share within "time" seconds. For a new level it fills up first.
    void SetSeasonExp(const std::string& text, float share, float time, bool levelUp);
    void ShowLevelUpEffect(bool on);

    void ShowAwards(bool on);                                // or the detail of a reward
    void FlushMaxAwardInfo(const Ptr<BattlePassLevel>& row); // none empties the place
    void ShowItemDetailedInfo(const Pb::PlayerItem& item, std::int32_t level, bool premium);
    void ShowItemState(); // whether the reward in detail can be claimed
    // The small stage is one for all screens: it is given back when the block is hidden.
    void ShowStage();

    void SetSeasonReviewBackActive(bool review, bool back);

    const Engine::Ref<Engine::Object>& AwardParent() const { return awardParent; }
    const Engine::Ref<Engine::Object>& Target() const { return targetTran; }
    const Ptr<Engine::Sprite>& ExpPicture() const { return taskSp; }

    void OnBuyClick() { Send("buy"); }
    void OnLevelUpClick() { Send("levelUp"); }
    void OnDisplayClick() { Send("display", disPlayItem); }
    void OnCloseInfoClick();
    void OnSeasonReviewClick();
    void OnSeasonBackClick();
    void OnAboutClick() { ShowAbout(!aboutObj->IsActive()); }

protected:
    void OnFrame() override;

private:
    void ShowSeasonTime(const Pb::Season& season);
    void ShowCountdown();
    void ShowAbout(bool on);
    void ShowBigAwardState(std::int32_t level);

    // The detail of a reward (SeasonInfoDetail.cpp).
    std::string GetStateTitle(std::int32_t level, bool premium) const;
    void ShowPicture(const ItemPrototype& item);
    static AwardType GetAwardActive(std::int32_t level, bool premium);
    void SetItemFlag(std::int32_t level, bool premium);
    void FlushChipData(const ItemPrototype& item, std::int32_t count);

    std::int64_t endTime = 0; // of the countdown
    Pb::PlayerItem disPlayItem;
    std::int32_t disPlayLevel = 0; // its level of the pass
    bool isDisPlayPremium = false;
    std::int32_t bigAwardLevel = 0;
    Pb::PlayerItem bigAwardItem;
    Ptr<BattlePassLevel> battlePassLevel;
    std::int32_t oldLevel = 0; // the one shown
    Ptr<ItemPrototype> staged; // on the small stage; none for a flat picture

    // The season
    Engine::Ref<Engine::Text> seasonTitleTxt, seasonNameTxt, seasonDownTime, dayTxt;
    Engine::Ref<Engine::Object> dayObj, aboutObj, jiaoObj;
    // Level and experience
    Engine::Ref<Engine::Text> seasonNumTxt, awardNumTxt;
    Engine::Ref<Engine::Object> sldObj, seasonExpObj, buyLevelObj, buyBtnObj, targetTran, seasonTran;
    Engine::Ref<Engine::Image> fillImg;
    Ptr<Engine::Sprite> taskSp;
    std::string uifxName;
    Engine::Ref<ParticleFX> particleFX;
    // Awards
    Engine::Ref<Engine::Object> awardObj, awardParent, rawImage;
    Engine::Ref<::TankRotate> TankRotate;
    Engine::Ref<ImageScale> bigAwardIcon;
    Engine::Ref<Engine::Text> lockTxt;
    Engine::Ref<Engine::Image> lockImg;
    std::vector<Ptr<Engine::Sprite>> lockSpArr; // claimed, to be claimed, locked
    // Detail
    Engine::Ref<Engine::Object> awardDisplayObj, tank3DImg, displayObj, canGetObj, notFinishObj,
        AllReadGetObj, chipObj;
    Engine::Ref<Engine::Text> lvOpenTxt, iconNameTxt, iconDesTxt, decorationPropertyTxt, disPlayAwardNumTxt,
        lockDesTxt, chipNumText, chipAddNumTxt;
    Engine::Ref<Engine::Image> itemQualityImg, tankChipImg;
    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Slider> chipSld;
    // Between this season and the last one
    Engine::Ref<Engine::Object> seasonReviewObj, seasonBackObj, reviewRedDotObj;
    Engine::Ref<Engine::Text> reviewTxt;
};

} // namespace Client::UI::SeasonUI
