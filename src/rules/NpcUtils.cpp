/*
 * Makes battle participants out of robot records. One CrateNpc fills in a player record, with a
 * tank whose skills come from the tables. The other first checks that the tables know robot and
 * tank, then builds a BattlePlayer from such a record and marks it as a computer player.
 */
#include "rules/NpcUtils.h"

#include "data/config/BaseConfigManager.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common {

namespace {

// The cached record of the robot's tank stays as it is: skills are added to a copy.
void FillTank(const Pb::PbBattleTank& origin, Pb::PbBattleTank& tank) {
    const Pb::PlayerTank& source = origin.player_tank();
    Pb::PlayerTank& copy = *tank.mutable_player_tank();
    copy.set_prototype_id(source.prototype_id());
    copy.set_cups(source.cups());
    copy.set_decoration(source.decoration());
    copy.set_count(source.count());
    copy.set_id(source.id());
    copy.set_level(source.level());
    copy.set_losing_streak(source.losing_streak());
    // Tested so that missing properties stay missing instead of becoming an empty message.
    if (origin.has_properties()) tank.set_properties(origin.properties());

    const Ptr<TankPrototype> prototype = BaseConfigManager::Instance()->GetTank(source.prototype_id());
    // The tank must be known to the tables. The skills of the source aren't copied; the list is
    // built anew from the prototype.
    for (const UnlockableSkillInfo& skill : prototype->UnlockableSkills) {
        // A tank of level 5 gets the skills for levels up to and including 5, each at skill level
        // 1.
        if (skill.TankLevel > source.level()) continue;
        Pb::TankSkill& known = *copy.add_skills();
        known.set_skill_id(skill.SkillId);
        known.set_level(1);
    }
}

} // namespace

Ptr<Pb::PbBattlePlayer> NpcUtils::CrateNpc(const BattleRobot& robot, std::int64_t npcId,
                                           std::int32_t alliance, std::int32_t level, std::int32_t avatar) {
    const Ptr<Pb::PbBattleTank> robotTank = robot.RobotTank->GetBattleTank(level);
    const Ptr<Pb::PbBattlePlayer> record = MakePtr<Pb::PbBattlePlayer>();
    Pb::PlayerInfo& info = *record->mutable_info();
    info.set_id(npcId);
    info.set_name(robot.I18NName);
    info.set_cups(robot.Cups);
    info.set_avatar(avatar);
    FillTank(*robotTank, *record->mutable_tank());
    record->set_is_robot(true);
    // The BattlePlayer constructor takes the side from the seat.
    record->mutable_seat()->set_alliance(alliance);

    const Pb::PlayerTank& tank = robotTank->player_tank();
    logger->DebugFormat("CrateNpc npcId={0} robotId={1}/{2}，tank={3}/{4}/{5} ", npcId, robot.Id, level,
                        tank.prototype_id(), tank.level(), tank.skills_size());
    return record;
}

Ptr<BattlePlayer> NpcUtils::CrateNpc(const Pb::PbNpcPlayer& npc) {
    const Ptr<BattleRobot> robot = BaseConfigManager::Instance()->RobotConfig->GetRobot(npc.robot_id());
    // Checked up front, because the other CrateNpc and FillTank use the robot's tank and its
    // prototype without asking.
    if (!robot || !robot->RobotTank || !BaseConfigManager::Instance()->GetTank(robot->RobotTank->TankId)) {
        logger->ErrorFormat("No computer player {0}: robot {1} isn't known", npc.npc_id(), npc.robot_id());
        return nullptr;
    }
    const Ptr<Pb::PbBattlePlayer> record =
        CrateNpc(*robot, npc.npc_id(), npc.alliance(), npc.level(), npc.avatar());
    const Ptr<BattlePlayer> player = MakePtr<BattlePlayer>(*record);
    if (!player->Tank) return nullptr;
    // Without an object the tank would be left out of range searches and couldn't be set ready.
    player->Tank->Object(MakePtr<Pb::PbGameObject>(npc.object()));
    // Set only after construction, so InitSkills still sees IsNpc as false. The record's robot
    // flag alone doesn't tell a computer player from a robot in a seat.
    player->IsNpc = true;
    player->MasterPlayerId = npc.master_slave();
    return player;
}

} // namespace Corvane::Ironvale::Common
