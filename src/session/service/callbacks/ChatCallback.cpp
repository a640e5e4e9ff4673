/*
 * Passes chat answers and pushes on to ChatData. For a history, BeginHistory first gets the
 * channel from the request, if there is one, and only then are the lines handed over.
 */
#include "session/service/callbacks/ChatCallback.h"

#include "session/player/chat/ChatData.h"

namespace Assets::Scripts::Service::Callbacks {

void ChatCallback::GetMessages(const Ptr<Pb::TextMessages>& messages) {
    if (const auto request = Request<Pb::GetMessagesRequest>())
        Player().ChatData->BeginHistory(request->channel());
    Player().ChatData->GetMessages(messages);
}

void ChatCallback::SendMessage(const Ptr<Pb::TextMessages>& messages) {
    Player().ChatData->SendMessageSuccess(messages);
}

void ChatCallback::NotifyMessageAdded(const Ptr<Pb::TextMessages>& messages) {
    Player().ChatData->AddMessages(messages);
}

} // namespace Assets::Scripts::Service::Callbacks
