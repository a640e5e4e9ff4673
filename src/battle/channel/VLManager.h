#pragma once

#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

// The client's end of the battle channel.
class GameClient {
public:
    std::int64_t TimeDifference() const { return mTimeDifference; }

    bool isConnected = false;
    std::int64_t mTimeDifference = 0; // ms, the battle server's clock minus this machine's
};

// Holds the one battle channel of the program. Stays for the whole run.
class VLManager : public Engine::Component {
public:
    static bool isConnected() { return mInstance && mInstance->mClient.isConnected; }
    static GameClient* client() { return mInstance ? &mInstance->mClient : nullptr; }

    static std::int64_t ping() { return 0; } // the last one, in ms

    static void Disconnect();
    static void StopUDP();

protected:
    void OnCreate() override;

private:
    static Engine::Ref<VLManager> mInstance;
    GameClient mClient;
};
