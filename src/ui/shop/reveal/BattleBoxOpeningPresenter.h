#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/items/ItemList.h"
#include "data/records/items/ItemPrototype.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/shop/reveal/ChestResult.h"

namespace Client::UI::BattleBox {

class ChestCrewController;
class ChestCurrencyInfoController;
class ChestExpressionController;
class ChestHallController;
class ChestNewCrewController;
class ChestNewTankInfoController;
class ChestPortraitController;
class ChestSkillInfoController;
class ChestTankPartInfoController;

// Plays one result: the chest, its cards one by one, and a summary of them. What isn't shown as a chest has
// only the cards. These are nine panels inside, which also make the small copies for the summary.
class BattleBoxOpeningPresenter : public PanelPresenter {
public:
    void Initialize() override;

    // "later" has the amounts of the results that are still to come. Without a chest's id (0) the index tells
    // which of the hall's two chests it was.
    void SetData(const ItemList& basic, const ItemList& translated, std::int32_t chestId, std::int32_t index,
                 const ItemAmounts& later);
    void SetSingleData(const ItemList& kept, const ItemList& translated, const ItemAmounts& later);
    void SetLockModeData(const BattleModeSlotPrototype& slot);

    void OnNextClick();  // a tap anywhere
    void Jump();         // to the summary
    void OnClickShare(); // the card that is shown
    void ShowExtraEffect();
    // Hides the button while a picture is taken. Whether there is one at all is up to the card.
    void ShowShareButton(bool on) { objShare->SetLocalScale(Engine::Vector3(on ? 1 : 0)); }

private:
    std::int32_t CardCount() const { return basicRewards.size() + extraRewards.size(); }
    const Pb::PlayerItem* ItemAt(std::int32_t index) const; // none beyond the last
    std::int32_t Later(std::int32_t itemId) const;

    // A card (BattleBoxCards.cpp).
    void ShowItem(std::int32_t index, bool showRemain);
    void SetInfoByType(const ItemPrototype& prototype, const Pb::PlayerItem& item, bool isTranslated);
    void SetMaterialInfo(const ItemPrototype& prototype, const Pb::PlayerItem& item, bool isTranslated);
    void ShowTip(bool withPortrait);
    void PlayAnimation();
    void OnRotateHalf();
    void OnCardShow();
    void Show(const ItemPrototype& prototype);
    void PlayCommonEffect();
    void CollectCards(std::int32_t index);

    // The course of a presentation.
    void Recover();
    void ShowAll();
    void FitSecondRow();
    void EndPresentation();
    void ShowChest(bool visible);
    void ShowSummaryAreas(bool visible);
    void CloseAllInfoUi();
    void CloseEffects();
    static void SortList(ItemList& items);
    static void ClearStage();

    Engine::Ref<Engine::Object> itemContainer, itemContainer1;
    Engine::Ref<Engine::Object> extraItemContainer, extraItemContainer1;
    Engine::Ref<Engine::Text> leftRewardsCount;
    Engine::Ref<Engine::Object> chestView; // the large picture with its light
    Engine::Ref<Engine::Image> spriteBox, spriteLittleBox;
    Engine::Ref<Engine::Image> spritePoint;
    Engine::Ref<Engine::Object> cardAnimationTrans, cardAnimationTrans1; // the card's back and its face
    Engine::Ref<Engine::Object> objRedCount, objRemain;
    Engine::Ref<Engine::Object> objTitle, objExtraTitle;
    Engine::Ref<Engine::Object> infoPanel;
    Engine::Ref<Engine::Object> tankInfo, tankPartInfo, newCrewInfo, currencyInfo;
    Engine::Ref<Engine::Object> skillInfo, lockModeInfo, crewMatInfo, crewInfo;
    Engine::Ref<Engine::Object> crewMatEffect;
    Engine::Ref<Engine::TweenPlayer> myTweeners;
    Engine::Ref<ChestTankPartInfoController> chestTankPartInfoCtl;
    Engine::Ref<ChestCrewController> chestCrewInfoCtl;
    Engine::Ref<ChestCurrencyInfoController> chestCurrencyInfoCtl;
    Engine::Ref<ChestNewTankInfoController> chestNewTankInfoCtl;
    Engine::Ref<ChestSkillInfoController> chestSkillInfoCtl;
    Engine::Ref<ChestNewCrewController> chestNewCrewCtl;
    Engine::Ref<ChestHallController> chestHallCtl;
    Engine::Ref<ChestPortraitController> chestPortraitCtl;
    Engine::Ref<ChestExpressionController> chestExpressionCtl;
    Engine::Ref<Engine::Object> objJump, objShare;
    Engine::Ref<Engine::Object> effectCommonParent;
    std::string effectCommonName;
    Engine::Ref<ParticleFX> effectCommon;
    Engine::Ref<Engine::Text> infoLockName, infoLockNum, infoLockDes;
    Engine::Ref<Engine::Image> infoLockModeIcon;
    Engine::Ref<Engine::Object> objDesTip;
    Engine::Ref<Engine::Text> objDesTipDes;
    Engine::Ref<Engine::Image> objDesTipPotrit;

    ItemList basicRewards, extraRewards;
    ItemAmounts addRewards;
    std::int32_t currentIndex = 0;
    Pb::PlayerItem myItemTemp;
    bool showChest = false; // the chest waits for the tap that opens it
    bool playingAnimation = false;
    bool isShowAll = false; // the next tap ends the presentation
    bool isSingle = false;
    std::int32_t myCurrentQuality = 0;
    std::vector<Engine::Ref<Engine::Object>> TransformList;
    std::vector<Engine::Ref<Engine::TweenPlayer>> animaTween, animaTween1;
};

} // namespace Client::UI::BattleBox
