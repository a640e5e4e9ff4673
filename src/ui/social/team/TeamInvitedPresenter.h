/*
 * Declares the view of the invitation dialog, which holds the shield choice until an answer sends
 * it to the controller as the command's argument.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/team.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Team {

class TeamInvitedPresenter : public PanelPresenter {
public:
    void Show(const Pb::PbPlayerProfile& player, const std::string& title);

    // Switches the whole option through the parent, since SetShield switches selectObj itself.
    void OfferShield(bool on) { selectObj->Parent()->SetActive(on); }

    void OnAgreeClick() { Send("Agree", isShiled); }
    void OnRefuseClick() { Send("Cancle", isShiled); }
    void OnShieldClick() { SetShield(!isShiled); }

private:
    void SetShield(bool on);

    Engine::Ref<Engine::Image> headImg;
    Engine::Ref<Engine::Text> cupsTxt, playerNameTxt, titleTxt;
    Engine::Ref<Engine::Object> selectObj; // the check mark for "no more invitations from this player"
    bool isShiled = false;
};

} // namespace Client::UI::Team
