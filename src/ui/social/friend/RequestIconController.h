/*
 * Declares the controller of a list entry that serves both recommendations and invitations. The
 * owner of the list supplies the actions as callbacks, so the entry needn't know how requests are
 * sent or where the menu opens.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "proto/friend.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/friend/RequestIconPresenter.h"

namespace Client::UI::Friend {

// Somebody whom the player may ask for friendship, or who has asked him.
class RequestIconController : public PanelController<RequestIconPresenter, QRVListView::IUListItemView> {
public:
    // Both return whether the message was sent.
    using Ask =
        std::function<bool(const Pb::PlayerInfo& player, std::int32_t source)>; // InvitationSourceType
    using Answer = std::function<bool(const Pb::PlayerInfo& player, std::int32_t answer)>; // HandleType
    using ShowMenu = std::function<void(const Pb::PlayerInfo& player, const Engine::Vector3& position)>;

    void SetRecommendData(const Pb::PbRecommendFriend& recommended, const Ask& ask, const ShowMenu& showMenu);
    void SetInvitationData(const Pb::FriendInvitation& invitation, const Answer& answer,
                           const ShowMenu& showMenu);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnRequest();
    void OnAccept();
    void OnRefuse();
    void OnPlayerInfo(Engine::Ref<Engine::Object> clickPoint);

    // Null until one of the Set methods has run; the command handlers dereference it unchecked.
    Ptr<Pb::PlayerInfo> playerInfo;
    // Passed on to Ask; only SetInvitationData assigns it.
    std::int32_t sourceType = Pb::Combat;
    // Set for invitations only.
    Answer RequestFunc;
    // Set for recommendations only.
    Ask recommondFunc;
    ShowMenu playerInfoFunc;
};

} // namespace Client::UI::Friend
