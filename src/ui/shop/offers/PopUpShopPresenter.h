/*
 * Declares the two rows of the shop pop-up and the rule that assigns icons to them.
 */
#pragma once

#include <cstddef>

#include "engine/scene/Object.h"
#include "ui/shop/offers/PopUpOfferPresenter.h"

namespace Client::UI::PopUpBox {

class PopUpShopPresenter : public PopUpOfferPresenter {
public:
    // Indices 0 to 2 go to the top row, 3 and above to the bottom one.
    const Engine::Ref<Engine::Object>& ParentOf(std::size_t index) const {
        return index < kTopCount ? topParent : bottomParent;
    }
    void SetCount(std::size_t count); // a single row gets larger

    void OnJumpClick() { Send("jump"); }

private:
    static constexpr std::size_t kTopCount = 3;

    Engine::Ref<Engine::Object> topParent, bottomParent;
};

} // namespace Client::UI::PopUpBox
