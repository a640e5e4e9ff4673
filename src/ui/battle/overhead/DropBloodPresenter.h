#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_event.pb.h"
#include "ui/battle/overhead/HitPop.h"
#include "ui/battle/own/NumberBadge.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/helpers/ClientBattles.h"

namespace Client::UI::Battle {

// The numbers that pop up over a tank: healed, lost over time, and lost to the player's own hits.
class DropBloodPresenter : public PanelPresenter {
public:
    void SetIncrBlood(std::int32_t amount) { healed.Add(amount); }
    void HideIncrBlood() { healed.Hide(); }
    void SetReduceBlood(std::int32_t amount, const Ptr<Engine::Sprite>& background, bool fromBuff);
    void HideReduceBlood();
    void SetHurtSize(const Pb::DamagePacket& hit, bool ammunitionExplosion);
    void SetHurtBlood(const Pb::DamagePacket& hit, bool ammunitionExplosion);
    void HideHurtBlood();
    void SetIncrAlpha(float alpha, float seconds, std::function<void()> atEnd);
    void SetReduceAlpha(float alpha, float seconds, std::function<void()> atEnd);
    void SetHurtAlpha(float alpha, float seconds, std::function<void()> atEnd);
    void InitHurtData(AttackKillType attacker);
    void SetHurtPositon(const Engine::Vector3& screenPosition); // of the hits' number
    const Ptr<Engine::Sprite>& GetSprite(int index) const {
        return hurtBgImgArr.at(static_cast<std::size_t>(index));
    }
    // None when the player's hit on an enemy is of an unknown kind.
    Ptr<Engine::Sprite> GetHurtSprite(const Pb::DamagePacket& hit, std::int32_t mode, AttackKillType attacker,
                                      AttackKillType victim) const;

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Image> incrBloodImg, reduceBloodImg, hurtBloodImg;
    Engine::Ref<Engine::Text> incrHpTxt, reduceHpTxt, hurtHpTxt;
    Engine::Ref<Engine::Object> boumImg; // shown when the ammunition blew up
    // Ricochet, the player hit a friend, any other hit, penetration or collision, no penetration, others hit
    // an enemy.
    std::vector<Ptr<Engine::Sprite>> hurtBgImgArr;

    NumberBadge healed{incrBloodImg, incrHpTxt, '+'};
    NumberBadge drained{reduceBloodImg, reduceHpTxt, '-'};
    NumberBadge hurt{hurtBloodImg, hurtHpTxt, '-'};
    Engine::Vector3 flyTxtPos{0}, hpBgInitPos{0};
    AttackKillType curAttackType = AttackKillType::None; // for scripts
    bool isInBuff = false; // buffs drain the health; the number stays as long as they do
    std::int64_t reduceBuffTimer = 0, hurtTimer = 0;
    HitPop pop;
};

} // namespace Client::UI::Battle
