/*
 * Declares one panel for two kinds of result, with a shared tank part and a separate set of
 * widgets for decorations. SetNewTankInfo chooses between them on each call.
 */
#pragma once

#include <vector>

#include "data/records/crews/DecorationPrototype.h"
#include "data/records/tanks/TankPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

// A new tank, or a new look for one, on the hall's stage.
class ChestNewTankInfoPresenter : public ChestCardPresenter {
public:
    // isDecoration must match the item's type, or the call only logs an error.
    void SetNewTankInfo(const ItemPrototype& item, bool isDecoration);
    void CloseEffect();

private:
    void ShowTank(const TankPrototype& tank);
    void ShowDecoration(const DecorationPrototype& decoration);
    void ShowSmallTank(const TankPrototype& tank);

    Engine::Ref<Engine::Text> lockTitle;
    Engine::Ref<Engine::Text> infoNewName;
    Engine::Ref<Engine::Image> infoNewTankType;
    Engine::Ref<Engine::Object> objShare;
    // The first is picked from by the tank's quality, the second by the decoration's.
    std::vector<Ptr<Engine::Sprite>> bgSprite, decorationQuality; // white first

    // The small card, shared with skills.
    Engine::Ref<Engine::Object> showItem;
    Engine::Ref<Engine::Image> itemTankBg, itemTankIcon, itemTankType;
    // After SetNewTankInfo just one of this and decorationItem is active; after CloseEffect
    // neither is.
    Engine::Ref<Engine::Object> tankItem;
    Engine::Ref<Engine::Text> itemTankName;
    Engine::Ref<Engine::Object> decorationItem;
    Engine::Ref<Engine::Text> itemDecorationName;
    Engine::Ref<Engine::Image> itemDecorationIcon, itemDecorationIconQuality;
    Engine::Ref<Engine::Object> skillitem;
};

} // namespace Client::UI::BattleBox
