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
    // For messages that hold nothing but lists: empty ones travel as nothing.
    template <class T>
    static Ptr<T> OrEmpty(const Ptr<T>& content) {
        return content ? content : MakePtr<T>();
    }
    // What was asked for; none, with a line in the log, when this is no answer to such a request.
    template <class T>
    Ptr<T> Request() const {
        const Ptr<T> request = RequestPacket ? RequestPacket->Body.As<T>() : nullptr;
        return Has(request) ? request : nullptr;
    }

    template <class... Args>
    static void Post(std::string_view event, const Args&... args) {
        NotificationCenter::DefaultCenter().PostNotification(event, args...);
    }
    static bool IsInHall(); // not in a battle: only there the player is told at once

    // Opens the display of what the player got: a RecordList<Pb::ShowItem>, maybe empty.
    static void ShowRewards(const Ptr<Pb::ShowItems>& rewards);
    // Those of a reply that has some.
    template <class T>
    static void ShowRewardsOf(const Ptr<T>& reply) {
        ShowRewards(Ptr<Pb::ShowItems>(reply, reply->mutable_show_items()));
    }
};

} // namespace Assets::Scripts::Service::Callbacks
