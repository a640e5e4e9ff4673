#pragma once

#include <map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Value.h"
#include "engine/scene/Object.h"
#include "rules/buffs/Buff.h"

namespace Client::UI::Battle {
class BuffIconController;
}

// A row of the buffs that act on a tank, the good ones first. For the own tank it also announces when a buff
// begins and ends, each once.
class BuffGather : public Engine::Component {
public:
    static Engine::Ref<BuffGather> ShowBuffGather(const Engine::Ref<Engine::Object>& parent,
                                                  const Engine::Vector2& pivot, const Engine::Vector3& scale);

    void SetBuff(const std::vector<Ptr<Buff>>& buffs, bool self);
    void SetAddBuffData(const std::vector<Ptr<Buff>>& buffs);
    void OnBuffHide(const Ptr<Buff>& buff);

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    void TellGone(const std::vector<Ptr<Buff>>& left);
    void PlayerDead(std::vector<Value>& args);
    void PlayerRebirth() { isDead = false; }

    bool isDead = false; // the own tank
    std::vector<Engine::Ref<Client::UI::Battle::BuffIconController>> buffIconList;
    bool isSelf = false;
    std::map<std::int32_t, Ptr<Buff>> curBuffList; // that the player was told of, by id
    // When the buffs expire whose countdown has ended, by id. They still act for the rest of their last
    // second.
    std::map<std::int32_t, std::int64_t> countedDown;
};
