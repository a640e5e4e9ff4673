/*
 * Gives the service handlers a logged check for missing content, a test for the hall scene and the
 * way to the reward reveal.
 */
#include "session/service/callbacks/HandlerBase.h"

#include "engine/scene/World.h"
#include "foundation/logging/Log.h"
#include "session/player/MessageParts.h"
#include "ui/shop/reveal/BattleBoxOpeningController.h"

namespace Assets::Scripts::Service::Callbacks {

bool HandlerBase::Has(const Ptr<google::protobuf::Message>& content) const {
    // The caller has to return by itself on false; nothing is thrown.
    if (content) return true;
    logger->ErrorFormat("Nothing to handle in {0}", Packet->ToString());
    return false;
}

bool HandlerBase::IsInHall() { return Engine::World::Current().GetScenes().ActiveName() == "MainUIScene"; }

void HandlerBase::ShowRewards(const Ptr<Pb::ShowItems>& rewards) {
    // Without rewards the list stays empty, and the reveal is opened all the same.
    RecordList<Pb::ShowItem> items;
    if (rewards) items = PartsOf(rewards, rewards->mutable_items());
    Client::UI::BattleBox::BattleBoxOpeningController::Open({items});
}

} // namespace Assets::Scripts::Service::Callbacks
