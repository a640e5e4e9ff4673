/*
 * Rules of four battles between side 1 and side 2: bases, stars, a boss and circles. Begin or the
 * constructor sets the mode up, then hits, deaths and circle reports update the fighters' merits
 * and the mode's own score. An event that settles the battle writes winner at once; otherwise
 * Decide compares what each side has reached. Situation serializes the current score, and
 * CaptureMode also advances its score by the clock in Tick.
 */
#include "localworld/battle/TeamModes.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "foundation/util/Protobuf.h"
#include "rules/PlayerTimerKind.h"

namespace LocalWorld {

namespace {

// Sides are numbered 1 and 2, so 3 - 1 = 2 and 3 - 2 = 1. Any other number gives no valid side.
constexpr std::int32_t OtherSide(std::int32_t side) { return 3 - side; }

bool AreEnemies(const Fighter& one, const Fighter& other) { return one.Side() != other.Side(); }

// Counts players only and rounds down: levels 10 and 13 give 23 / 2 = 11. With no players it is 0
// / 1, raised to 1, so a level is never below 1.
std::int32_t MeanLevel(const std::deque<Fighter>& fighters) {
    std::int32_t sum = 0, count = 0;
    for (const Fighter& fighter : fighters) {
        if (fighter.npc) continue;
        sum += fighter.player->Tank->Tank->level();
        ++count;
    }
    return std::max(1, sum / std::max(count, 1));
}

} // namespace

// --- bases

void BaseMode::Begin() {
    for (const Ptr<BaseConfig>& config : field.prototype->BaseConfigs) {
        Fighter* const base =
            field.Add({.robotId = config->BossId,
                       .level = MeanLevel(field.fighters),
                       .side = config->SceneRespawnOrder,
                       .place = config->CenterPoint ? *config->CenterPoint : Pb::PbLocation()});
        // A base that couldn't be added leaves its side without an entry, and HealthOf then
        // reports 0 for it.
        if (base) bases[base->Side()] = base;
    }
}

void BaseMode::OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) {
    if (victim.player->IsBuilder()) attacker.Merit() += result.damage();
}

void BaseMode::OnDeath(Fighter& victim, Fighter&) {
    if (victim.player->IsBuilder()) winner = OtherSide(victim.Side());
    // The dead fighter is taken out without waiting for an exit report. erase returns 0 where he
    // wasn't inside, so only circles that changed are sent.
    for (const auto& [side, base] : bases)
        if (circles[base->Id()].erase(victim.Id()) > 0) TellCircle(*base);
}

// Entries are checked, exits aren't, so that a fighter who has died or gone can still be removed.
// Exits come second: an id in both lists ends up outside.
void BaseMode::OnBaseCircle(Fighter& base, const Pb::PbEnterExitBuilder& change) {
    std::set<std::int64_t>& inside = circles[base.Id()];
    for (const std::int64_t id : change.enter_player_ids())
        if (const Fighter* fighter = field.Find(id); fighter && fighter->IsAlive() && !fighter->npc)
            inside.insert(id);
    for (const std::int64_t id : change.exit_player_ids())
        inside.erase(id);
    TellCircle(base);
}

// Sends the whole list of those inside, not the change, so a client can replace what it knew.
void BaseMode::TellCircle(const Fighter& base) const {
    Pb::PbBaseApertureSwitch report;
    report.set_npc_id(base.Id());
    for (const std::int64_t id : InBaseCircle(base))
        report.add_player_ids(id);
    field.SendAll(BattleField::Packet::EnterExitBuilderReport, report);
}

std::vector<std::int64_t> BaseMode::InBaseCircle(const Fighter& base) const {
    const auto circle = circles.find(base.Id());
    if (circle == circles.end()) return {};
    return {circle->second.begin(), circle->second.end()};
}

std::int64_t BaseMode::RespawnDelay(const Fighter&) const { return PlayerTimeout::RebirthTimeout; }

std::int32_t BaseMode::HealthOf(std::int32_t side) const {
    const auto base = bases.find(side);
    return base == bases.end() ? 0 : base->second->player->Tank->Health;
}

std::string BaseMode::Situation() const {
    Pb::PbSituation situation;
    if (!bases.empty()) // each side reads the other's number
        for (const std::int32_t side : {2, 1})
            situation.add_scores(HealthOf(side));
    return Protobuf::Serialize(situation);
}

void BaseMode::Decide() { DecideBy(HealthOf(1), HealthOf(2)); }

// --- stars

HuntMode::HuntMode(BattleField& field) : BattleMode(field) {
    for (const Fighter& fighter : field.fighters)
        fighter.player->Point = InitialStars();
}

void HuntMode::OnDeath(Fighter& victim, Fighter& killer) {
    // The second merit counts deaths here, while BossMode and CaptureMode count kills in it. It
    // grows even when the death brings nobody stars.
    ++victim.SecondMerit();
    if (victim.npc || !AreEnemies(victim, killer)) return;
    // The victim's stars go in full to both the side and the killer's merit, but the killer
    // himself carries just one more. A victim with 3 and a killer with 2 give +3, +3 and a killer
    // with 3, if mostStars allows it.
    stars[killer.Side() == 1 ? 0 : 1] += victim.player->Point;
    killer.Merit() += victim.player->Point;
    killer.player->Point = std::min(killer.player->Point + 1, field.numbers.mostStars);
}

std::int64_t HuntMode::RespawnDelay(const Fighter&) const { return PlayerTimeout::RebirthTimeout; }

std::string HuntMode::Situation() const {
    Pb::PbHunterSituation situation;
    for (const std::int32_t won : stars)
        situation.add_team_honor_stars(won);
    for (const Fighter& fighter : field.fighters) {
        if (fighter.npc) continue;
        Pb::PbPlayerPoint& point = *situation.add_player_points();
        point.set_player_id(fighter.Id());
        point.set_point(fighter.player->Point);
    }
    return Protobuf::Serialize(situation);
}

// --- the boss

BossMode::BossMode(BattleField& field) : BattleMode(field), config(field.prototype->GetBossConfig()) {
    // The other methods use config without a check, so a mode without one must not come into
    // being.
    if (!config) throw std::invalid_argument("the battle has no boss");
}

void BossMode::Begin() {
    for (const BossRobotRefresh& wave : config->RobotRefreshs) {
        if (wave.RefreshAt == 0)
            Send(wave);
        else
            field.After(field.startAt + wave.RefreshAt - BattleField::Now(), [this, &wave] { Send(wave); });
    }
}

// Turrets serve the boss; tanks fight for themselves.
void BossMode::Send(const BossRobotRefresh& wave) {
    // A timer can fire after the battle has been decided, and no more robots should come then.
    if (IsDecided()) return;
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    for (const BossRobot& robot : wave.Robots) {
        const Ptr<BattleRobot> record = tables.RobotConfig->GetRobot(robot.BossId);
        const Ptr<TankPrototype> tank = record ? tables.GetTank(record->RobotTank->TankId) : nullptr;
        // A robot without a record has no tank and so doesn't count as a turret.
        const bool isTurret = tank && tank->Type() == TankType::SummonTurret;
        // A turret's master is the boss known at this moment, so the main boss has to be listed
        // before its turrets or come in an earlier wave. Otherwise they get none.
        Fighter* const added = field.Add({.robotId = robot.BossId,
                                          .level = robot.Level,
                                          .side = 2,
                                          .place = robot.Location,
                                          .master = isTurret ? boss : nullptr});
        if (robot.IsMainBoss) boss = added;
    }
}

void BossMode::OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) {
    if (victim.player->IsBoss() && AreEnemies(attacker, victim)) attacker.Merit() += result.damage();
}

void BossMode::OnDeath(Fighter& victim, Fighter& killer) {
    if (AreEnemies(victim, killer) && victim.IsTank()) ++killer.SecondMerit();
    // Compared by address: other robots of side 2 may die without ending the battle. Until the
    // main boss has been added the pointer is null and matches nobody.
    if (&victim == boss) winner = 1;
}

std::int64_t BossMode::RespawnDelay(const Fighter&) const { return config->rebirthTime; }

std::string BossMode::Situation() const { return Protobuf::Serialize(Pb::PbSituation()); }

// --- circles

CaptureMode::CaptureMode(BattleField& field) : BattleMode(field) {
    const Ptr<CaptureConfig>& config = field.prototype->CaptureConfig;
    // An interval below 1 would keep the loop in Gain from ever moving past the present time.
    if (!config || config->Interval < 1) throw std::invalid_argument("the battle has no circles");
    for (const CaptureCircle& circle : config->Circles)
        circles.push_back({.number = circle.Number});
}

// A report of entering also ends in erase when the fighter is dead or an npc, so the set holds
// only living players. Unknown circle numbers are ignored.
void CaptureMode::OnCircle(Fighter& fighter, std::int32_t number, bool isInside) {
    const auto circle = std::ranges::find(circles, number, &Circle::number);
    if (circle == circles.end()) return;
    if (isInside && fighter.IsAlive() && !fighter.npc)
        circle->inside.insert(&fighter);
    else
        circle->inside.erase(&fighter);
}

void CaptureMode::OnDeath(Fighter& victim, Fighter& killer) {
    if (AreEnemies(victim, killer) && victim.IsTank()) ++killer.SecondMerit();
    for (Circle& circle : circles)
        circle.inside.erase(&victim);
}

void CaptureMode::Tick() {
    CountSeconds();
    // The clients count on by themselves, and one that has slept falls behind.
    bool isNews = BattleField::Now() - toldAt >= field.numbers.circleNews;
    for (Circle& circle : circles) {
        // Gain must come before Settle: it pays the old owner for the time up to now, and Settle
        // then restarts the clock for the new one.
        Gain(circle);
        isNews |= Settle(circle);
    }
    if (isNews) {
        toldAt = BattleField::Now();
        field.SendAll(BattleField::Packet::CaptureNotify, State());
    }
    for (const std::int32_t side : {1, 2})
        if (std::ranges::all_of(circles, [&](Circle& circle) {
                return circle.PointsOf(side) >= field.prototype->CaptureConfig->TotalPoint;
            }))
            winner = side;
}

// Gives a merit for each full second to those inside. The rest of a second is carried over: from
// 5000 to 7400 it counts two and leaves countedAt at 7000. Time before startAt earns nothing.
void CaptureMode::CountSeconds() {
    constexpr std::int64_t kSecond = 1000;
    for (countedAt = std::max(countedAt, field.startAt); countedAt + kSecond <= BattleField::Now();
         countedAt += kSecond)
        for (const Circle& circle : circles)
            for (const Fighter* fighter : circle.inside)
                ++fighter->Merit();
}

// Pays all intervals that have passed since circle.at. With Interval 500, Point 2, at 1000 and the
// time 2100 it adds 4 and moves at to 2000, so the remaining 100 count next time. The sum stops at
// TotalPoint.
void CaptureMode::Gain(Circle& circle) {
    const CaptureConfig& config = *field.prototype->CaptureConfig;
    if (circle.owner == 0) return;
    std::int32_t& points = circle.PointsOf(circle.owner);
    for (; circle.at + config.Interval <= BattleField::Now(); circle.at += config.Interval)
        points = std::min(points + config.Point, config.TotalPoint);
}

bool CaptureMode::Settle(Circle& circle) {
    std::set<std::int32_t> sides;
    for (const Fighter* fighter : circle.inside)
        sides.insert(fighter->Side());
    // An empty circle has no side in the set and a contested one has two, so both belong to
    // nobody.
    std::int32_t owner = sides.size() == 1 ? *sides.begin() : 0;
    // Nobody owns a full circle: the clients would go on adding points to it.
    if (owner != 0 && circle.PointsOf(owner) >= field.prototype->CaptureConfig->TotalPoint) owner = 0;
    if (owner == circle.owner) return false;
    circle.owner = owner;
    // The first points come a full interval after the change. With the old time the new owner
    // would be paid for a period in which he didn't hold the circle.
    circle.at = BattleField::Now();
    return true;
}

std::int64_t CaptureMode::RespawnDelay(const Fighter&) const {
    return field.prototype->CaptureConfig->RebirthTime;
}

Pb::PbCaptureSituation CaptureMode::State() const {
    const CaptureConfig& config = *field.prototype->CaptureConfig;
    Pb::PbCaptureSituation situation;
    for (const Circle& circle : circles) {
        Pb::CaptureArea& area = *situation.add_area();
        area.set_number(circle.number);
        area.set_alliance(circle.owner);
        area.set_point1(circle.points[0]);
        area.set_point2(circle.points[1]);
        area.set_total_point(config.TotalPoint);
        area.set_interval(config.Interval);
        area.set_increment(config.Point);
        area.set_at(circle.at);
    }
    return situation;
}

std::string CaptureMode::Situation() const { return Protobuf::Serialize(State()); }

// Points stay with a side after it loses a circle, so all of them count: 10, 40 and 0 against 20,
// 20 and 20 is 50 to 60.
void CaptureMode::Decide() {
    std::int64_t sums[2] = {};
    for (const Circle& circle : circles)
        for (const int side : {0, 1})
            sums[side] += circle.points[side];
    DecideBy(sums[0], sums[1]);
}

} // namespace LocalWorld
