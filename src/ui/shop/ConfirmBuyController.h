#pragma once

#include <cstdint>
#include <functional>

#include "data/records/shops/Good.h"
#include "proto/shop.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/ConfirmBuyPresenter.h"

namespace Client::UI::Shop {

// Shows a good and its price before it is bought. There is only one. Callers check if the player can pay.
class ConfirmBuyController : public PanelController<ConfirmBuyPresenter> {
public:
    using BuyFunc = std::function<void(const Ptr<Good>& good, std::int32_t count)>;

    // pbGood is what the server says of the good, and may be none.
    static Engine::Ref<ConfirmBuyController> ShowConfirmBuyUI(const Ptr<Good>& good,
                                                              const Ptr<Pb::PbGood>& pbGood, BuyFunc buy);
    void SetConfirmBuyData(const Ptr<Good>& good, const Ptr<Pb::PbGood>& offer, BuyFunc buy);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnDisable() override;

private:
    void OnBuy(Arguments& args);
    void OnDisplay();
    void OnIconTips(Arguments& args);
    void OnItemBuyClick(); // from the preview: one piece
    void Close();
    void OnMainMenuChanged(NotificationArgs& args);
    void OnTablesChanged();

    static Engine::Ref<ConfirmBuyController> confirmBuy;

    Ptr<Good> itemGood;
    Ptr<Pb::PbGood> pbGood;
    BuyFunc BuyBackFunc;
    double shownAt = 0;
};

} // namespace Client::UI::Shop
