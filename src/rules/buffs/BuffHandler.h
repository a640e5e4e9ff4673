#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

class Buff;

// What a buff does. Times are milliseconds on the server's clock.
class IBuffHandler {
public:
    virtual ~IBuffHandler() = default;

    virtual void OnStart(Buff& buff, std::int64_t now) = 0;
    virtual void OnUpdate(Buff& buff, std::int64_t now) = 0; // every period
    virtual void OnEnd(Buff& buff, std::int64_t now) = 0;
    // Acts on the hit that is being worked out. True keeps the player's other buffs from acting on it.
    virtual bool OnEffect(Buff& buff, std::int64_t now) = 0;
};

// Shows buffs to whoever watches the battle.
class BuffPresenter {
public:
    virtual ~BuffPresenter() = default;

    virtual void OnPlayFX(Buff& buff) = 0;
    virtual void OnEndFX(Buff& buff) = 0;
    virtual void OnPlayVoice(Buff& buff) = 0;
};

// One handler serves all buffs of its ids, on all players, so it can't keep anything about a single buff.
class BuffHandler : public IBuffHandler {
public:
    virtual void OnPlayFX(Buff& buff);
    virtual void OnEndFX(Buff& buff);
    virtual void OnPlayVoice(Buff& buff);
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
    void OnUpdate(Buff& buff, std::int64_t now) override;
    bool OnEffect(Buff& buff, std::int64_t now) override;

    // Without a presenter, buffs act unseen. The caller keeps it alive.
    static void SetPresenter(BuffPresenter* presenter);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BuffHandler;
using Corvane::Ironvale::Common::BuffPresenter;
using Corvane::Ironvale::Common::IBuffHandler;
