#pragma once

#include <functional>

#include "data/records/shops/ShopPrototype.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Ptr.h"
#include "proto/shop.pb.h"

namespace Client::UI::Shop {

// Shows what a good holds over the hall's stage.
class ShopChestDisPlayController {
public:
    static void ShowChestDisPlay(const Ptr<Pb::PbGood>& /*pbGood*/, const Ptr<Good>& /*good*/,
                                 const std::function<void()>& /*buyFunc*/) {
        Engine::EngineLog::Normal("ShowChestDisPlay: not yet");
    }
};

} // namespace Client::UI::Shop
