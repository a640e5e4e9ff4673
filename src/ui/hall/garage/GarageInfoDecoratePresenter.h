#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/DecorationItemController.h"

namespace Client::UI::Garage {

class GarageInfoController;

// The tank's decorations in a strip. A tap on one opens its details, for which skills and crew make room;
// until their movement ends the details are neither open nor closed.
class GarageInfoDecoratePresenter : public PanelPresenter {
public:
    void Initialize() override;
    void RefreshDecorationItems(const Ptr<TankEntity>& tank);
    void ShowDetail(const Ptr<DecorationPrototype>& decoration);
    std::int32_t SelectedId() const { return currentSelectDecoration ? currentSelectDecoration->Id : 0; }
    void OnDecorationEquiped();

    void HideSkillAndCrew(bool details);
    void OnHideSkillAndCrewAnimationEnd();
    bool GetHideSkillAndCrew() const { return hideSkillAndCrew; }
    bool GetHideSkillAndCrewFlag() const { return hideSkillAndCrewFlag; }

    void OnGetDecorationBtnClick();
    void OnEquipDecorationBtnClick() { Send("EquipDecoration", SelectedId()); }

private:
    using Item = Engine::Ref<DecorationItem::DecorationItemController>;

    const Item& ItemAt(std::size_t place);
    void ShowTexts();
    void FitDescription();
    void ShowButtons();

    Engine::Ref<Engine::Object> objDecorationItem; // to copy
    std::vector<Engine::Ref<Engine::TweenPlayer>> decorationTweeners;
    Engine::Ref<GarageInfoController> garageInfoCtr;
    Engine::Ref<Engine::Text> decorationCountText, decorationTotalText;
    Engine::Ref<Engine::Object> getDecorationBtn, decroationInuseBtn, equipDecorationBtn;
    Engine::Ref<Engine::Object> objPropety; // makes room for objDecorateProperty
    Engine::Ref<Engine::Object> objDecorateProperty;
    Engine::Ref<Engine::Object> btnBattle; // of the tank's screen
    Engine::Ref<Engine::Rectangle> Rectgrid;
    Item decorationItemCtl; // the large icon in the details
    Engine::Ref<Engine::Text> getSourceDesText, decorateName, decorateDescripe, decorateProperty;
    Engine::Ref<Engine::Rectangle> rectDescripe;

    Ptr<TankEntity> myTankEntity;
    std::vector<Engine::Ref<Engine::Object>> ListDecoration; // the objects of decorationItems
    bool hideSkillAndCrew = false;                           // the details were open when last at rest
    bool hideSkillAndCrewFlag = false;                       // they will be open when the movement ends
    std::vector<Item> decorationItems;
    Ptr<DecorationPrototype> currentSelectDecoration; // none for the tank's own look
};

} // namespace Client::UI::Garage
