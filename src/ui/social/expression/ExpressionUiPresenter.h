#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/social/expression/ExpressionIconController.h"

namespace Client::UI::Expression {

class ExpressionUiPresenter : public PanelPresenter {
public:
    void Show(const Ptr<TankEntity>& tank);
    std::vector<std::int32_t> Selected() const; // of the tank's expressions, in the order of their icons

    void OnCloseClick() { Send("Close"); }

private:
    // The tank's expressions, those first that the player owns.
    static std::vector<std::int32_t> Sorted(const TankEntity& tank);

    Engine::Ref<Engine::Text> txtDes;
    Engine::Ref<Engine::Object> iconPrefab;
    std::vector<Engine::Ref<ExpressionIconController>> ListExpression; // kept for the next tank
    Ptr<TankEntity> myTank;
};

} // namespace Client::UI::Expression
