#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "engine/tween/TweenPlayer.h"
#include "foundation/util/Numbers.h"
#include "proto/item.pb.h"
#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

// Base of the cards for items of which the player has an amount.
class ChestCountPresenter : public ChestCardPresenter {
protected:
    // The player's amounts before and after this item. The inventory already holds everything that was
    // granted, so what later results bring is subtracted. They are never below 0, even while the inventory is
    // out of date.
    struct Count {
        Count(std::int32_t owned, const Pb::PlayerItem& received, std::int32_t later)
            : before(
                  std::max(SaturatingSum(owned, -std::int64_t{received.value()}, -std::int64_t{later}), 0)),
              after(std::max(SaturatingSum(owned, -std::int64_t{later}), 0)) {}
        std::int32_t before, after;
    };

    // The explanation is only shown for an item given in place of what was rolled.
    void ShowTitle(Engine::Text& title, const std::string& text, const char* explanationKey,
                   bool isTranslated) const;

    Engine::Ref<Engine::Object> objTransTip;
    Engine::Ref<Engine::Text> txtTrans;
};

// Base of the cards of parts and files: the owned amount fills a bar on the way to the next level.
class ChestPartPresenter : public ChestCountPresenter {
protected:
    struct Bar {
        Engine::Ref<Engine::Image> fill;
        Engine::Ref<Engine::Text> count; // "12/40"
        Engine::Ref<Engine::Object> canLevelUp;
        Engine::Vector2 full;
    };
    virtual Bar ProgressBar() const = 0;

    void StopProgress() const;
    void ShowProgress(std::int32_t have, std::int32_t need) const;
    void RunProgress(const Count& count, std::int32_t need) const;
    void EndProgress() const; // the mark for a new level replaces a full bar

    Engine::Ref<Engine::NumberTween> tween1; // counts the number up
    Engine::Ref<Engine::SizeTween> tween2;   // lengthens the bar
    Pb::PlayerItem myPlyerItem;
    std::int32_t myTempCount = 0; // how much later results bring
};

} // namespace Client::UI::BattleBox
