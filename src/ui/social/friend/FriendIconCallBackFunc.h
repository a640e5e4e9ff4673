#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "proto/player.pb.h"

namespace Client::UI::Friend {

// What the menu offers beside a player in a leaderboard. Each handler takes his id and where he was clicked.
class FriendIconCallBackFunc {
public:
    static FriendIconCallBackFunc& Instance();

    void OnFullServiceIconClick(std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint);
    void OnFriendIconClick(std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint);
    // For members of the player's army group: the menu has what his own role lets him do.
    void OnGroupIconClick(std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint);

    void RemoveFriend(std::int64_t playerId); // asks first

    // These three act on the member whose menu was opened last. Nothing happens when he has left since.
    void OnKickClick();
    void OnPromotionClick();
    void OnDemotionClick();

    // The actions on another member that the player's post allows; the others are empty.
    struct MemberActions {
        std::function<void()> demote, promote, kick;
    };
    static void ShowMemberMenu(const Engine::Vector3& place, std::int64_t playerId,
                               const MemberActions& actions);

    static std::function<void()> ShowCard(std::int64_t playerId); // for the menu's first button
    // Where the menu opens: a little above the point.
    static Engine::Vector3 MenuPlace(const Engine::Vector3& clickPoint);

private:
    Ptr<Pb::PlayerInfo> Target() const;

    std::int64_t operatePlayerId = 0;
};

} // namespace Client::UI::Friend
