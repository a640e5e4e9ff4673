/*
 * Builds the tip lines and the placed icons of the tank gift. Tip lines are pooled: missing ones
 * are copied from a template, and spare ones are hidden for later use.
 */
#include "ui/shop/offers/PopUpTankGiftPresenter.h"

#include "engine/templates/Template.h"
#include "engine/ui/Rectangle.h"
#include "foundation/util/Numbers.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::PopUpBox {

void PopUpTankGiftPresenter::CreateTankTips(const std::string& text) {
    tipsTran->SetActive(!text.empty());
    // The pieces are views into the text, which must outlive the loop. "a@b" gives two lines.
    const std::vector<std::string_view> pieces = Split(text, '@');
    while (tipsObjList.size() < pieces.size())
        tipsObjList.push_back(Engine::Instantiate(tipsObj, tipsTran));
    for (std::size_t i = 0; i < tipsObjList.size(); ++i) {
        tipsObjList[i]->SetActive(i < pieces.size());
        if (i >= pieces.size()) continue;
        ClientExtensions::GetChildByName<Engine::Text>(tipsObjList[i], "Text")
            ->SetText(std::string(pieces[i]));
        // Each line is laid out first, since the parent's layout below depends on the size of its
        // lines.
        Engine::Rectangle::Need(*tipsObjList[i]).RebuildLayout();
    }
    Engine::Rectangle::Need(*tipsTran).RebuildLayout();
}

Ref<ShopGiftIconController> PopUpTankGiftPresenter::AddIcon(const Engine::Vector3& place) {
    const Ref<Object> icon = ClientUtil::Create("UI/PopUpBox/ShopGiftIcon", iconParent);
    // The place is relative to iconParent.
    icon->SetLocalPosition(place);
    return icon->Get<ShopGiftIconController>();
}

} // namespace Client::UI::PopUpBox
