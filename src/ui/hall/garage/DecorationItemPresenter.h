/*
 * Shows one decoration card: its icon, its frame and the marks for selected, locked and equipped,
 * which are switched independently of each other.
 */
#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::DecorationItem {

class DecorationItemPresenter : public PanelPresenter {
public:
    void Show(Ptr<Engine::Sprite> icon, Ptr<Engine::Sprite> frame) {
        imgIcon->SetSprite(std::move(icon));
        imgQuality->SetSprite(std::move(frame));
    }
    void ShowSelected(bool on) { selectGo->SetActive(on); }
    void ShowLocked(bool on) { lockGo->SetActive(on); }
    void ShowEquiped(bool on) { equipGo->SetActive(on); }

    // The word must stay the same as the one that DecorationItemController::ProcessUserInput
    // compares.
    void OnButtonClick() { Send("OnClick"); }

private:
    Engine::Ref<Engine::Image> imgIcon, imgQuality;
    Engine::Ref<Engine::Object> lockGo, selectGo, equipGo;
};

} // namespace Client::UI::DecorationItem
