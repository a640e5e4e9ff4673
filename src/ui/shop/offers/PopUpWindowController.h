#pragma once

#include <cstdint>
#include <functional>

#include "data/records/notices/NoticeRecords.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpWindowPresenter.h"

namespace Client::UI::PopUpBox {

// The window that opens by itself in the hall, over all menus. There is one; it is hidden between pop-ups and
// goes with its scene.
class PopUpWindowController : public PanelController<PopUpWindowPresenter> {
public:
    // The action runs when the player closes the pop-up, not when he follows it. No pop-up shows nothing.
    static Engine::Ref<PopUpWindowController> ShowPopUpWindow(const Ptr<PopupPrototype>& popup,
                                                              std::function<void()> closed);
    static void SetPopUpUIActive(bool on); // does nothing before the first pop-up
    static bool PopupUIActive();

    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void OnIconClick(const Ptr<PopupPrototype>& popup); // goes to where the pop-up leads
    void CloseUI();

private:
    void FlushPopUpWindowUI(const Ptr<PopupPrototype>& popup, std::function<void()> closed);
    Engine::Ref<Engine::Object> CreatePopUpIcon(const Ptr<PopupPrototype>& popup);
    Engine::Ref<Engine::Object> CreateActivity(const PopupPropertyPrototype& property);
    static std::int32_t GetShopJumpId(const PopupPropertyPrototype& property);

    static Engine::Ref<PopUpWindowController> windowController;

    std::function<void()> closeBackFunc;
    Engine::Ref<Engine::Object> obj; // the content; none when it couldn't be made
    Ptr<PopupPrototype> popUpProt;
};

} // namespace Client::UI::PopUpBox
