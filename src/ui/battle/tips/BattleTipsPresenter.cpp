/*
 * Maps the look of a notice to the scene object it is copied from; IconText reaches its object
 * through the image, and None gives null.
 */
#include "ui/battle/tips/BattleTipsPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI::Battle {

Engine::Ref<Engine::Object> BattleTipsPresenter::TemplateOf(BattleTipsManager::IconType look) const {
    using Look = BattleTipsManager::IconType;
    switch (look) {
    case Look::Text: return stowObj;
    case Look::TextIcon: return skillTipObj;
    case Look::IconText: return attackImg->GetObject();
    case Look::TextIconNum: return attackTypeObj;
    default: return nullptr;
    }
}

} // namespace Client::UI::Battle
