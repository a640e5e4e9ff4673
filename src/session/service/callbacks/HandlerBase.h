#pragma once

#include <string_view>

#include "engine/core/Ptr.h"
#include "foundation/events/NotificationCenter.h"
#include "proto/item.pb.h"
#include "session/net/CallbackBase.h"
#include "session/player/PlayerData.h"

namespace Assets::Scripts::Service::Callbacks {

// What the handlers of all services share.
class HandlerBase : public CallbackBase {
protected:
    static PlayerData& Player() { return PlayerData::Instance(); }

    // False, with a line in the log, for a packet that came without the content that its handler needs.
    bool Has(const Ptr<google::protobuf::Message>& content) const;
    // For messages that hold nothing but lists: an empty one comes without a body.
    template <class T>
    static Ptr<T> OrEmpty(const Ptr<T>& content) {
        return content ? content : MakePtr<T>();
    }
    // The request that this packet answers; none, with a line in the log, if it isn't of this type.
    template <class T>
    Ptr<T> Request() const {
        const Ptr<T> request = RequestPacket ? RequestPacket->Body.As<T>() : nullptr;
        return Has(request) ? request : nullptr;
    }

    template <class... Args>
    static void Post(std::string_view event, const Args&... args) {
        NotificationCenter::DefaultCenter().PostNotification(event, args...);
    }
    static bool IsInHall(); // not in a battle: some messages are shown only in the hall

    // Opens the reveal of what the player got, which may be nothing.
    static void ShowRewards(const Ptr<Pb::ShowItems>& rewards);
    // Shows the rewards of a reply, if it has any.
    template <class T>
    static void ShowRewardsOf(const Ptr<T>& reply) {
        ShowRewards(Ptr<Pb::ShowItems>(reply, reply->mutable_show_items()));
    }
};

} // namespace Assets::Scripts::Service::Callbacks
