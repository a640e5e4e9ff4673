#pragma once

#include "rules/buffs/Buff.h"

namespace Client::Battle {

// Shows what the tables say of a buff: the effects on the tank, and the announcer's line about a broken part.
class ClientBuffPresenter : public BuffPresenter {
public:
    void OnPlayFX(Buff& buff) override;
    void OnEndFX(Buff& buff) override;
    void OnPlayVoice(Buff& buff) override;
};

} // namespace Client::Battle
