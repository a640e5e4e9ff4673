#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/goods/AwardDisplayController.h"
#include "ui/shop/goods/ShopAwardIconPresenter.h"

namespace Client::UI::Shop {

// Gets a good and what the server says of it, which may be none.
using GoodFunc = std::function<void(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood)>;

// A good in the shop, or one of the things that it gives.
class ShopAwardIconController : public PanelController<ShopAwardIconPresenter> {
public:
    static Engine::Ref<ShopAwardIconController>
    CreateShopAwardIcon(const Engine::Ref<Engine::Object>& parent);

    void SetAwardIconData(const Ptr<ShopStructData>& block, std::int32_t index, GoodFunc tapped,
                          const Engine::Vector2& iconSize);
    // Shows an item that the block's first good gives.
    void SetAwardIconData(const Pb::PlayerItem& item, const Ptr<ShopStructData>& block,
                          const Engine::Vector2& iconSize, GoodFunc tapped, std::int32_t index,
                          bool isSpecial);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ShowHonorItems(const Engine::Vector2& iconSize);
    Engine::Vector2 HonorPlace(std::int32_t index, std::int32_t count, float width) const;

    GoodFunc OnBackFunc;
    Ptr<Good> good;
    Ptr<Pb::PbGood> pbGood;
    std::vector<Engine::Ref<AwardDisplayController>> awardDisplays;
    float borderSize = 0, iconBorderSize = 0; // around and between the things that an honour good gives
    Engine::Vector2 cellIconSize{393, 396};
};

} // namespace Client::UI::Shop
