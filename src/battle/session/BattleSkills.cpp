// Anger, skills and buffs of the participants, and who shows them.

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::Battle {

using UI::Battle::BattleTipsManager;
using UI::Battle::BattleVoiceManager;

namespace {

// The player is told of a skill's release only after so many ms without one: some act with every hit.
constexpr std::int64_t kNews = 10'000;

} // namespace

// Stores a new anger value and passes it on: the tank's fire control hears of full anger for any
// player, while the notification and the voice are for this client's own player alone. Snapshots,
// NPC updates and the release of an anger skill all end here.
void BattleManager::OnPlayerAngerChanged(const Ptr<BattlePlayer>& player, std::int32_t anger) {
    // A repeated value, which snapshots can bring, must stop here, or a player whose anger stays
    // full would hear the voice again each time.
    if (anger == player->Anger) return;
    player->SetAnger(anger);
    const bool isFull = player->AngerIsFull();
    if (const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(player->PlayerId()); tank && isFull)
        if (const auto fire = tank->FireCtrl()) fire->OnAngerFull();
    if (player->PlayerId() != PlayerData::OwnId()) return;
    NotificationCenter::DefaultCenter().PostNotification("OnPlayerAngerChanged", anger);
    if (const auto announcer = BattleVoiceManager::Instance; announcer && isFull)
        announcer->PlayBattleVoice(UI::Battle::BattleVoiceType::ChargeCompletion);
}

// Asks the server and changes nothing on this client yet. The use time, the effects and the spent
// anger follow in PlayerReleaseSkill, when the release is reported back.
void BattleManager::ReleaseSkillReq(std::int64_t playerId, std::int32_t skillId,
                                    const std::vector<std::int64_t>& parameters) {
    Pb::UseSkillRequest request;
    request.set_player_id(playerId);
    request.set_skill_id(skillId);
    request.mutable_parameters()->Add(parameters.begin(), parameters.end());
    SendCustomPacket(VolleyPacket::Packet::UseSkill, request);
}

void BattleManager::PlayerReleaseSkill(std::int64_t playerId, const Pb::ReleasedSkill& released) {
    const Ptr<BattlePlayer>* const found = players.Find(playerId);
    if (!found) {
        Engine::EngineLog::Error("PlayerReleaseSkill player not found {0}", playerId);
        return;
    }
    const Ptr<BattlePlayer> player = *found;
    if (!player->Skills) {
        Engine::EngineLog::Error("skills null {0}", playerId);
        return;
    }
    const Ptr<Skill> skill = player->Skills->GetSkill(released.skill_id());
    if (!skill) return;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // Has to be worked out before Use(), which is handed the new time. With a last use at 50,000
    // ms, a release at 60,000 is no news, as the gap must exceed 10,000; one at 60,001 is.
    const bool isNews = now - skill->LastUsedAt > kNews;
    skill->Use(now);
    const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(playerId);
    for (const Ptr<EffectPrototype>& effect : skill->Effects) {
        // A skill can hold several effects, and those that the release doesn't name are passed
        // over.
        if (std::ranges::find(released.effect_ids(), effect->Id) == released.effect_ids().end()) continue;
        if (!tank) continue; // this client is still building it, and hears later what lasts
        if (const OnEffectHandler& handle = SkillManager::GetEffectHandler(effect->Type))
            handle(*player, effect->Parameters);
        if (const auto effects = tank->FXCtrl()) effects->PlayEffectFX(*effect);
        if (tank->IsPlayerTank)
            Engine::EngineLog::Error("日志输出：触发技能 {0}",
                                     ConfigManager::Instance()->GetLocalization(skill->Prototype->I18NName));
    }
    // An anger skill uses up all anger. Going through OnPlayerAngerChanged also tells the screen,
    // and it happens even if no tank was there to show the effects.
    if (ClientExtensions::IsAngerSkill(*skill)) OnPlayerAngerChanged(player, 0);
    if (playerId != PlayerData::OwnId()) return;
    if (isNews)
        BattleTipsManager::Instance().AddBattleTipsInQuene(BattleTipsManager::TipType::ReleaseSkill,
                                                           {released.skill_id()});
    NotificationCenter::DefaultCenter().PostNotification("RefreshSkillIcon",
                                                         MakePtr<Pb::ReleasedSkill>(released));
}

void BattleManager::NotifyAddBuffs(BattlePlayer& player, const PbBuffs& added) { SetBuff(player, &added); }

// The ids go unused: the HUD is given HitBuffs() as it stands, so the buffs must be gone from the
// player's record before this call.
void BattleManager::NotifiyRemoveBuffs(BattlePlayer& player, const std::vector<std::int32_t>* /*removed*/) {
    SetBuff(player, nullptr);
}

// Additions, removals and a plain redraw share this path; added is null when there is nothing new
// to show. The icon notification doesn't depend on a tank being there.
void BattleManager::SetBuff(BattlePlayer& player, const PbBuffs* added) {
    if (player.PlayerId() == PlayerData::OwnId())
        NotificationCenter::DefaultCenter().PostNotification("RefreshPlayerBuffIcon");
    const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(player.PlayerId());
    if (tank && tank->Hud()) tank->Hud()->SetBuff(player.HitBuffs(), added);
}

void BattleManager::SetExpression(std::int64_t playerId, std::int32_t expressionId) {
    if (playerId == PlayerData::OwnId()) return;
    const Engine::Ref<Tank::GameTank> tank = GetTank(playerId);
    if (tank && tank->Hud()) tank->Hud()->SetExpression(expressionId);
}

} // namespace Client::Battle
