#pragma once

#include <cstdint>
#include <string>

#include "battle/channel/DataNode.h"
#include "battle/channel/Packet.h"
#include "engine/core/Ptr.h"
#include "engine/core/Value.h"

namespace Volley {

// Somebody who takes part in the channel.
struct Player {
    std::int64_t id = 1;
    std::string name = "Guest";
    Value data;        // whatever he carries with him
    std::string token; // a secret that lets the client's own player in

    // The player's data when it is a tree, else a node with the channel's version.
    Ptr<DataNode> dataNode() const {
        const auto* const node = data.Find<Ptr<DataNode>>();
        return node && *node ? *node : MakePtr<DataNode>("Version", kVersion);
    }
};

} // namespace Volley
