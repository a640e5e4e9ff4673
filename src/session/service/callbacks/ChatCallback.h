#pragma once

#include "proto/chat.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Chat".
class ChatCallback : public HandlerBase {
public:
    void GetMessages(const Ptr<Pb::TextMessages>& messages);
    void SendMessage(const Ptr<Pb::TextMessages>& messages); // the lines that were sent
    void NotifyMessageAdded(const Ptr<Pb::TextMessages>& messages);
};

} // namespace Assets::Scripts::Service::Callbacks
