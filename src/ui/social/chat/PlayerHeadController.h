/*
 * Declares a list cell that keeps the player it shows and a callback for clicks. SetPlayerHeadData
 * has to come first, as it supplies both.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Ptr.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/chat/PlayerHeadPresenter.h"

namespace Client::UI::Chat {

// A friend in the row above the conversation.
class PlayerHeadController : public PanelController<PlayerHeadPresenter, QRVListView::IUListItemView> {
public:
    using HeadClick =
        std::function<void(const Ptr<Pb::PlayerInfo>& player, const Engine::Ref<PlayerHeadController>& cell)>;

    void SetPlayerHeadData(const Ptr<Pb::PlayerInfo>& player, std::int32_t place, bool isSelected,
                           HeadClick callback);
    // Changes the highlight without reloading the player; deselecting leaves the unread number as
    // it is.
    void SetSelected(bool isSelected);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnHead();

    Ptr<Pb::PlayerInfo> info;
    std::int32_t index = 0;
    // May be empty, in which case a click does nothing.
    HeadClick OnbackFunc;
};

} // namespace Client::UI::Chat
