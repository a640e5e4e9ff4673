// The way back into a running battle, at each of its moments and after each way of being thrown out.

#include <gtest/gtest.h>

#include "battle/channel/VLManager.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "fixtures/ServersBattle.h"
#include "fixtures/WholeBattle.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Topics.h"
#include "program/GameManager.h"
#include "rules/SkillManager.h"
#include "session/player/BattleReportData.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/battle/fire/FireControlPresenter.h"
#include "ui/battle/flow/BattleFlowPresenter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/match/tutorial/fixture/Training.h"

namespace {

using Client::GameManager;
using Client::Battle::BattleManager;
using Client::UI::Battle::FireControlPresenter;
using Engine::Vector3;

// Battle ids as the queue takes them. The tests further down pass 101, 401 and 701 directly.
constexpr std::int32_t kAHunt = 201, kAStorm = 301, kABoss = 601;
constexpr std::int32_t kLantern = 2003; // a tank that can swap its gun

// The instance is looked up anew at each call, so a condition that is polled over a restart reads
// the manager that is current then.
BattleManager& Battle() { return *BattleManager::Instance; }

Engine::Ref<Client::Tank::GameTank> Own() { return Battle().PlayerGameTank(); }

// Sets the tank down directly instead of steering it. The y of the place is ignored: {530, 0, 530}
// with the tank at height 2 gives {530, 2.5, 530}, half a unit up, so that it does not start
// inside the ground.
void Drive(const Vector3& place) {
    Own()->GetObject()->SetPosition({place.x, Own()->GetObject()->Position().y + 0.5f, place.z});
}

// --- moments

void Queue(WholeClient& game, std::int32_t battle) {
    // The tank has to be owned and mounted on the server before the client enters the hall,
    // because the battle is queued for whatever is equipped then.
    game.OnServer([](LocalWorld::World& world) {
        LocalWorld::Player& player = world.Of(Training::player);
        TankEntity& tank = LocalWorld::OwnTank(world, player, kLantern, 10, 400);
        // SwapGun and the test with the gun mounted meanwhile need the skill that changes the gun,
        // so every skill of the tank that is still locked is opened.
        for (const UnlockableSkillInfo& skill : tank.Prototype()->UnlockableSkills)
            if (!tank.SkillIsUnlock(skill.SkillId)) tank.UnlockSkill(skill.SkillId);
        LocalWorld::Equip(world, player, kLantern);
    });
    game.EnterHall();
    PlayerData::Instance().BattleId = battle;
    ServiceUtil::Queue(1, battle);
    // Comes back as soon as the scene is there. The battle may still be loading, which Load,
    // CountDown and WholeDeadLine rely on; whoever needs a running battle takes Fight.
    game.Until([] { return GameManager::IsInGameScene(); }, 60s);
}

void Fight(WholeClient& game, std::int32_t battle) {
    Queue(game, battle);
    game.Until([] { return Battle().GameStart; }, 60s);
    game.Play("wait 3");
}

// Adds no wait of its own, so the trouble falls into the loading.
void Load(WholeClient& game) { Queue(game, kAHunt); }

void CountDown(WholeClient& game) {
    Queue(game, kAHunt);
    game.Play("wait Flow/start within 60");
}

// Leaves a place and a score that differ from those at the start, so a return that merely resets
// the battle shows up as a difference.
void DriveOff(WholeClient& game) {
    Fight(game, kAHunt);
    game.Play("stick Joystick0 0,1 3");
    WholeBattle::Destroy(game, *WholeBattle::AnyEnemy(), *Own()); // stars for his side, and one for himself
}

// The swap counts once the client itself reports another main weapon, not when the button is
// tapped.
void SwapGun(WholeClient& game) {
    Fight(game, kAHunt);
    const std::int32_t first = Own()->FireCtrl()->MainWeapon->WeaponId;
    game.Play("tap four");
    game.Until([&] { return Own()->FireCtrl()->MainWeapon->WeaponId != first; }, 5s);
}

// Breaks modules on the server and lets the news travel to the client as a normal state change.
// The player himself is named as the cause, even when the victim is his own tank; own and victim
// are then the same object. The list of parts must not be empty, since its first entry is awaited
// at the end.
void Break(WholeClient& game, const Client::Tank::GameTank& tank, const std::vector<ModuleType>& parts) {
    const std::int64_t id = PlayerData::OwnId(), victimId = tank.PlayerId();
    WholeBattle::OnField(game, [&](LocalWorld::Battle& battle) {
        BattlePlayer &own = *battle.Field().Find(id)->player,
                     &victim = *battle.Field().Find(victimId)->player;
        // Changes noted earlier would otherwise go out again with this message.
        own.CleanChangedInfo();
        for (const ModuleType part : parts) {
            const std::int64_t now = LocalWorld::BattleField::Now();
            const Pb::PbBuff buff = victim.CreateBreakdownDebuBuff(part, id, now, 1000);
            own.AddChangedBuff(&victim, &buff, 0, now);
        }
        // All parts go out in one list to everyone on the field, so waiting for the first buff
        // below is enough to know that the message has arrived.
        Pb::PbPlayerChangedList changed;
        *changed.add_players() = *own.GetChangedInfo();
        battle.Field().SendAll(VolleyPacket::Packet::PlayerStateChanged, changed);
    });
    game.Until([&] { return tank.HasBuff(SkillManager::GetBreandownDebuffId(parts.front())); }, 5s);
}

void BreakTracks(WholeClient& game) {
    Fight(game, kAHunt);
    Break(game, *Own(), {ModuleType::LeftSuspension, ModuleType::Gun});
}

// The player has to wait two minutes until he comes back to life.
void Die(WholeClient& game) {
    Fight(game, kAHunt);
    WholeBattle::Destroy(game, *Own(), *WholeBattle::AnyEnemy());
    WholeBattle::OnField(game, [id = PlayerData::OwnId()](LocalWorld::Battle& battle) {
        // In milliseconds, and written after the destruction so that it replaces the time set
        // there. It outlasts the 60 seconds that Sleep skips, so he is still dead when the checks
        // begin.
        battle.Field().Find(id)->player->RespawnAt = LocalWorld::BattleField::Now() + 120'000;
    });
}

// In this battle death leads to watching others, while Die leaves him waiting for his own return.
void Watch(WholeClient& game) {
    Fight(game, kAStorm);
    WholeBattle::Destroy(game, *Own(), *WholeBattle::AnyEnemy());
    game.Play("wait watch");
}

void StandInTheStorm(WholeClient& game) {
    Fight(game, kAStorm);
    game.Play("wait 45");
    Drive({530, 0, 530});
    // The buff has to reach the client before the trouble begins; standing at the place is not
    // enough.
    game.Until([] { return Own()->HasBuff(BuffId::DebuffBloodLoss); }, 60s);
}

// Leaves damage on both sides and a fallen ally, so the return has to restore the state of several
// tanks and not just his own.
void MeetTheBoss(WholeClient& game) {
    Fight(game, kABoss);
    const auto& tanks = Battle().AllTanks();
    // Both searches are dereferenced at once, so the battle needs a boss and at least one other
    // tank on the player's side.
    const auto enemy =
        *std::ranges::find_if(tanks, [](const auto& tank) { return tank->Player()->IsBoss(); });
    const auto ally = *std::ranges::find_if(
        tanks, [](const auto& tank) { return tank != Own() && tank->Alliance() == Own()->Alliance(); });
    WholeBattle::Hit(game, *enemy, *Own());
    WholeBattle::Hit(game, *Own(), *enemy);
    WholeBattle::Destroy(game, *ally, *enemy);
}

// A plain function pointer keeps the table constexpr. The name ends up in the test name and in the
// picture's file name, so it has to be unique and made of letters, digits or underscores.
struct Moment {
    const char* name;
    void (*reach)(WholeClient& game);
};
// GoogleTest finds this by the argument's namespace and prints the name in place of the raw bytes
// of the struct.
void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.name; }
constexpr Moment kMoments[] = {
    {"Loading", Load},       {"Countdown", CountDown},        {"Driving", DriveOff},
    {"GunSwapped", SwapGun}, {"TracksBroken", BreakTracks},   {"Dead", Die},
    {"Watching", Watch},     {"InTheStorm", StandInTheStorm}, {"BeforeTheBoss", MeetTheBoss}};

// --- and ways out of them

void Refuse(WholeClient& game, bool refuse) {
    game.GameService().Refuse(refuse);
    game.BattleServer().Refuse(refuse);
}

// The servers refuse before the lines are cut; the other way round the client could be back at
// once. They accept again after the wait, so 40s becomes the script "wait 40" with no way in until
// it is over.
void CutFor(WholeClient& game, std::chrono::seconds time) {
    Refuse(game, true);
    game.GameService().Cut();
    game.BattleServer().Cut();
    game.Play(Engine::Format("wait {0}", time.count()));
    Refuse(game, false);
}

void SignIn(WholeClient& game) { game.Play("wait accepted within 60 \n tap enter"); }

void CutShortly(WholeClient& game) { CutFor(game, 1s); }

// Unlike the cut of one second, this one needs a tap and a new sign-in before the client is back
// in the game.
void CutForLong(WholeClient& game) {
    CutFor(game, 40s);
    game.Play("tap action");
    SignIn(game);
}

// No line is cut here. The client stands still while 60 seconds pass, and then has to catch up
// with what happened in them.
void Sleep(WholeClient& game) {
    game.World().Pause(true);
    game.Skip(60s);
    game.World().Pause(false);
}

void BeginAnew(WholeClient& game) {
    game.Restart();
    SignIn(game);
}

// Some tests compare the cause with CutShortly, CutForLong or BeginAnew to treat that trouble
// differently, so these functions serve as identities as well as actions.
struct Trouble {
    const char* name;
    void (*cause)(WholeClient& game);
};
void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.name; }
constexpr Trouble kTroubles[] = {
    {"CutShortly", CutShortly}, {"CutForLong", CutForLong}, {"Asleep", Sleep}, {"Restarted", BeginAnew}};

// --- what he comes back to

void AwaitReturn(WholeClient& game) {
    // The scene is checked first, so the manager is not asked before there is a battle, and the
    // connection is checked before its channel. All four have to hold in the same poll.
    game.Until(
        [] {
            return GameManager::IsInBattle() && Battle().GameStart && VLManager::isConnected() &&
                   VLManager::client()->isInChannel();
        },
        60s);
    game.Play("wait 6"); // also for the camera
}

// Both ways are measured from the same starting place. If he gets 1 unit ahead before an obstacle,
// going back has to carry him 4 units to be more than 3 away on the other side.
bool CanDrive(WholeClient& game) {
    const Vector3 place = Own()->GetObject()->Position();
    for (const char* const way : {"0,1", "0,-1"}) { // something may stand there
        game.Play(Engine::Format("stick Joystick0 {0} 2", way));
        if (glm::distance(place, Own()->GetObject()->Position()) > 3) return true;
    }
    return false;
}

// A dead player has to see either the wait for his return or the view of others. A living one must
// be able to drive exactly when his left suspension is whole: with the buff CanDrive has to be
// false, without it true.
void ExpectWayOn(WholeClient& game) {
    if (Own()->IsDestroyed())
        EXPECT_TRUE(game.Sees("Flow/wait") || game.Sees("Flow/watch")) << "he waits for nothing";
    else
        EXPECT_NE(CanDrive(game), Own()->HasBuff(BuffId::DebuffLeftSuspensionBreakdown));
}

// Crosses nine moments with four troubles, which makes 36 battles. Each one reaches its moment,
// suffers the trouble, waits for the return, compares the client with the server and then tries
// whether the player can go on.
class WholeReturn : public testing::TestWithParam<std::tuple<Moment, Trouble>> {};

TEST_P(WholeReturn, FindsTheBattleAsItIs) {
    const auto& [moment, trouble] = GetParam();
    WholeClient game;
    moment.reach(game);
    trouble.cause(game);
    AwaitReturn(game);
    game.Play(Engine::Format("picture Return-{0}-{1}.png", moment.name, trouble.name));
    // The differences come as text, so a failure prints what is not alike and an empty string
    // means agreement.
    EXPECT_EQ(ServersBattle::Differences(game), "");
    ExpectWayOn(game);
}

INSTANTIATE_TEST_SUITE_P(Each, WholeReturn,
                         testing::Combine(testing::ValuesIn(kMoments), testing::ValuesIn(kTroubles)),
                         [](const auto& each) {
                             // Joins both names without a separator, as in DrivingCutShortly.
                             return std::string(std::get<0>(each.param).name) + std::get<1>(each.param).name;
                         });

// --- where there is no battle any more, or none that the server leads

class WholeLastSecond : public testing::TestWithParam<Trouble> {};
class WholeTrainingReturn : public testing::TestWithParam<Trouble> {};

// The battle ends during the trouble, and the player must still get its report and land on the end
// screen or in the hall.
TEST_P(WholeLastSecond, CostsNobodyHisResult) {
    WholeClient game;
    Fight(game, kAHunt);
    // Noted before the trouble, since a restart drops the data of the running session.
    const std::int64_t battle = PlayerData::Instance().GameGo->channel().battle_instance_id();
    WholeBattle::OnField(
        game, [](LocalWorld::Battle& each) { each.Field().endAt = LocalWorld::BattleField::Now() + 1000; });
    // The battle ends one second from now, so a cut of one second could be over first. Four
    // seconds put the end safely inside the cut.
    if (GetParam().cause == CutShortly)
        CutFor(game, 4s);
    else
        GetParam().cause(game);
    const auto isThere = [&] { return PlayerData::Instance().ReportData->BattleReportExist(battle); };
    game.Until(isThere, 60s);
    game.Until([&] { return game.Sees("Flow/end") || game.Sees("MainUICanvas/Main"); }, 60s);
}

// The battle ends while the client, started anew, is on its way back, at one of these steps.
struct Return {
    const char* name;
    bool (*isReached)(WholeClient& game);
};
void PrintTo(const Return& step, std::ostream* out) { *out << step.name; }
// The lambdas capture nothing, so they turn into function pointers. The scene is checked before
// the battle is asked, because a freshly started client has none yet.
constexpr Return kReturns[] = {
    {"LoggedIn", [](auto&) { return true; }},
    {"FieldLoads", [](auto&) { return GameManager::IsInGameScene(); }},
    {"TankIsThere", [](auto&) { return GameManager::IsInGameScene() && Own(); }},
    {"Fights", [](auto&) { return GameManager::IsInGameScene() && Battle().GameStart; }}};
class WholeLateReturn : public testing::TestWithParam<Return> {};

TEST_P(WholeLateReturn, LeadsToTheResultAndOn) {
    WholeClient game;
    Fight(game, kAHunt);
    const std::int64_t battle = PlayerData::Instance().GameGo->channel().battle_instance_id();
    BeginAnew(game);
    // From here on the client knows again which battle it belongs to; the step is awaited after
    // that.
    game.Until([] { return PlayerData::Instance().GameGo != nullptr; });
    game.Until([&] { return GetParam().isReached(game); }, 60s);
    WholeBattle::EndNow(game);
    game.Until([&] { return PlayerData::Instance().ReportData->BattleReportExist(battle); });
    const auto isHome = [&] { return game.Sees("MainUICanvas/Main"); };
    // Depending on the step, the client is led through the result screens or goes straight to the
    // hall. Both are fine, but just the first has anything more to check.
    game.Until([&] { return isHome() || game.Sees("continue"); }, 60s);
    game.Play(Engine::Format("wait 2 \n picture LateReturn-{0}.png", GetParam().name));
    if (isHome()) return;
    const auto& camera = Engine::Camera::Main(game.World())->GetObject();
    // Forward vectors that point exactly at each other give -1. Below -0.9 the tank faces the
    // camera to within about 26 degrees.
    EXPECT_LT(glm::dot(camera->Forward(), Own()->GetObject()->Forward()), -0.9f) << "his tank faces him";
    EXPECT_EQ(std::ranges::count_if(Battle().AllTanks(),
                                    [](const auto& tank) { return tank->GetObject()->IsActiveInScene(); }),
              3)
        << "the best three stand there";
    // Walks through the result screens in their order; the hall has to follow the last tap.
    game.Play("tap continue \n wait emblem \n tap continue \n tap exit");
    game.Until(isHome, 60s);
}

// At the fifth step of the training the player has to lock the second opponent.
TEST_P(WholeTrainingReturn, GoesOnOrBeginsAnew) {
    using Step = Training::Step;
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    training.MeetEnemy();
    // The training's opponents have fixed negative ids: this is the first, and -9'998 below is the
    // second.
    WholeBattle::Destroy(game, *Battle().GetTank(-9'999), *Own());
    game.Until([&] { return training.IsAt(Step::Lock); });
    game.Play("wait 5"); // the opponent drives up
    // The tanks are fetched at each call, so the comparison after the return reads those that
    // exist then.
    const auto places = [] {
        return std::array{Own()->GetObject()->Position(), Battle().GetTank(-9'998)->GetObject()->Position()};
    };
    const auto before = places();

    GetParam().cause(game);
    // A long cut and a restart both pass through the sign-in, which loses the progress: the
    // training starts over at its first step. After a short cut or a sleep it goes on where it
    // was.
    if (GetParam().cause == CutForLong || GetParam().cause == BeginAnew) {
        training.AwaitOpening();
        game.Play("tap start");
        game.Until([&] { return training.IsAt(Step::GoForward); });
        return;
    }
    AwaitReturn(game);
    EXPECT_TRUE(training.IsAt(Step::Lock));
    // Index 0 is the player's tank and 1 the opponent; the index is printed when one of them has
    // been moved by 3 units or more.
    for (std::size_t i = 0; i < before.size(); ++i)
        EXPECT_LT(glm::distance(before[i], places()[i]), 3) << i;
    // The step must not only be shown but still react: locking the opponent has to lead on to
    // firing.
    game.Play("tap AimButton");
    game.Until([&] { return training.IsAt(Step::Fire); });
}

// Serves Trouble and Return alike, since it needs nothing but a name in the parameter.
constexpr auto kNameOfTrouble = [](const auto& each) { return std::string(each.param.name); };
INSTANTIATE_TEST_SUITE_P(Each, WholeLastSecond, testing::ValuesIn(kTroubles), kNameOfTrouble);
INSTANTIATE_TEST_SUITE_P(Each, WholeLateReturn, testing::ValuesIn(kReturns), kNameOfTrouble);
INSTANTIATE_TEST_SUITE_P(Each, WholeTrainingReturn, testing::ValuesIn(kTroubles), kNameOfTrouble);

// --- while nobody notices that the line is dead, as when a phone changes its network

class WholeDeadLine : public testing::TestWithParam<std::tuple<bool, Return>> {};

// The line dies silently at a chosen step of the way in, either on the first entry or on the way
// back after a restart. What the server sends meanwhile is lost, and the return has to make up for
// it.
TEST_P(WholeDeadLine, KeepsNothingFromHim) {
    constexpr std::int32_t kBases = 101;
    const auto& [isStartedAnew, step] = GetParam();
    WholeClient game;
    Queue(game, kBases);
    // The restart needs a battle that has already started, so the step then falls on the way back
    // into a running battle.
    if (isStartedAnew) {
        game.Until([] { return Battle().GameStart; }, 60s);
        BeginAnew(game);
        game.Until([] { return GameManager::IsInGameScene(); }, 60s);
    }
    game.Until([&] { return step.isReached(game); }, 60s);
    // For two seconds neither side learns that the line is dead. The second cut is the one that
    // gets noticed and sets off the return.
    game.BattleServer().CutUnnoticed();
    game.Play("wait 2");
    game.BattleServer().Cut();
    AwaitReturn(game);
    // Two bases, neither missing nor doubled after being listed again.
    EXPECT_EQ(Battle().AllBuilder().size(), 2u);
    EXPECT_EQ(ServersBattle::Differences(game), "");
    ExpectWayOn(game);
}

// The last step accepts a battle already running as well, because after a restart the countdown is
// long over.
constexpr Return kSteps[] = {
    {"Connected", [](auto&) { return VLManager::isConnected(); }},
    {"Loading", [](auto&) { return Battle().AllTanks().size() == 5; }},
    {"Ready", [](auto&) { return Battle().HasReady; }},
    {"Started", [](auto& game) { return game.Sees("Flow/start") || Battle().GameStart; }}};
INSTANTIATE_TEST_SUITE_P(Each, WholeDeadLine, testing::Combine(testing::Bool(), testing::ValuesIn(kSteps)),
                         [](const auto& each) {
                             return std::string(std::get<0>(each.param) ? "Restarted" : "") +
                                    std::get<1>(each.param).name;
                         });

// --- what happened without him

// A death that the battle server decides by itself.
void Burn(WholeClient& game, std::int64_t victim, std::int64_t enemy) {
    // One point of health is left before the fire is laid, so its first damage kills. The enemy is
    // named as the one who lit it.
    WholeBattle::OnField(game, [=](LocalWorld::Battle& battle) {
        BattlePlayer& player = *battle.Field().Find(victim)->player;
        const std::int64_t now = LocalWorld::BattleField::Now();
        player.Tank->SetHealth(1, now);
        player.AddBuff(player.CreateFireDebuBuff(enemy, now));
    });
}

// The victim dies while the player is cut off, so no message about it reaches him. The enemy is
// picked before the cut, while the client still knows the field.
void MissDeath(WholeClient& game, std::int64_t victim, const char* seconds) {
    const std::int64_t enemy = WholeBattle::AnyEnemy()->PlayerId();
    Refuse(game, true);
    game.BattleServer().Cut();
    Burn(game, victim, enemy);
    game.Play(std::string("wait ") + seconds);
    Refuse(game, false);
    AwaitReturn(game);
    EXPECT_EQ(ServersBattle::Differences(game), "");
}

TEST(WholeReturnTest, FindsHimselfBackAtAStartWithHisFirstGun) {
    WholeClient game;
    SwapGun(game);
    game.Play("stick Joystick0 0,1 4 \n tap SniperButton");
    Break(game, *Own(), {ModuleType::TurretDevice});
    // Looked up at each call, so that it reads the image shown at that time. An alpha of 1 is the
    // broken turret device, 0 the cleared view.
    const auto blur = [&] { return game.Find("Flow/blur")->Get<Engine::Image>()->GetColor().a; };
    EXPECT_EQ(blur(), 1);
    MissDeath(game, PlayerData::OwnId(), "7");
    EXPECT_EQ(blur(), 0);
    const auto buttons = game.Find("MainGunFireButton")->Root();
    // The open sight belonged to the life that ended, so it must be closed again.
    EXPECT_FALSE(buttons->GetInChildren<FireControlPresenter>()->Sniper());
    ExpectWayOn(game);
}

TEST(WholeReturnTest, HasTheGunThatWasMountedMeanwhile) {
    WholeClient game;
    Fight(game, kAHunt);
    Refuse(game, true);
    game.BattleServer().Cut();
    WholeBattle::OnField(game, [id = PlayerData::OwnId()](LocalWorld::Battle& battle) {
        BattlePlayer& own = *battle.Field().Find(id)->player;
        for (const auto& [skillId, skill] : own.Skills->SkillById)
            if (const std::int32_t gun = ClientExtensions::GetSwitchWeaponId(*skill))
                SkillManager::PlayerReleaseSkill(own, skillId, LocalWorld::BattleField::Now(), {gun});
        // Without a real change the comparison after the return would prove nothing. A failure
        // here leaves just this lambda, and the test runs on.
        ASSERT_NE(own.Tank->MainWeapon()->WeaponId, own.Tank->InitMainWeaponId);
    });
    Refuse(game, false);
    AwaitReturn(game);
    EXPECT_EQ(ServersBattle::Differences(game), "");
}

// The player presses the exit button before his client notices that the connection is dead.
TEST(WholeReturnTest, LeavesAStormThoughTheLineHadDied) {
    WholeClient game;
    Watch(game);
    const auto flow = game.Find("Flow")->Get<Client::UI::Battle::BattleFlowPresenter>();
    game.BattleServer().Cut();
    // No frame is played between the cut and the click, so the client still believes in its
    // connection when it tries to leave.
    flow->OnExitClick();
    game.Until([] { return Battle().GameEnd; });
}

// Moves the player's tank there while he is cut off.
void DriveDuringCut(WholeClient& game, const Vector3& place) {
    // The client moves while nobody hears it, so the server learns the new place from the return
    // alone.
    Refuse(game, true);
    game.BattleServer().Cut();
    game.Play("wait 1");
    Drive(place);
    game.Play("wait 1");
    Refuse(game, false);
    AwaitReturn(game);
}

// Entering and leaving both happen during a cut. The circle has to belong to his side after the
// first return and to nobody, 0, after the second.
TEST(WholeReturnTest, HoldsACircleWhileHeIsInside) {
    WholeClient game;
    Fight(game, 701);
    const Vector3 start = Own()->GetObject()->Position();
    const auto owner = [] { return CaptureModeManager::Instance->GetCaptureAreaById(2)->alliance(); };
    DriveDuringCut(game, {300, 0, 300});
    EXPECT_EQ(owner(), Battle().PlayerAlliacne());
    DriveDuringCut(game, start);
    EXPECT_EQ(owner(), 0);
}

TEST(WholeReturnTest, OpensABaseWhileHeIsInside) {
    WholeClient game;
    Fight(game, 101);
    const Vector3 start = Own()->GetObject()->Position();
    const auto base = Battle().GetGameEnemyBuilderByAllience(Battle().PlayerAlliacne());
    // Twelve units beside the base keep the tank out of the building yet within its circle.
    DriveDuringCut(game, base->GetObject()->Position() + Vector3(12, 0, 0));
    // Compares the whole list, so a second entry for the same player would fail, too.
    EXPECT_EQ(base->CirclePlayers(), std::vector{PlayerData::OwnId()});
    DriveDuringCut(game, start);
    EXPECT_TRUE(base->CirclePlayers().empty());
}

// The server lists the computer's tanks again, too. The boss was repaired meanwhile.
TEST(WholeReturnTest, FindsABossThatDrivesAgainAndAlliesToWatch) {
    WholeClient game;
    Fight(game, kABoss);
    const auto& tanks = Battle().AllTanks();
    const auto boss = *std::ranges::find_if(tanks, [](const auto& tank) { return tank->Player()->IsBoss(); });
    Break(game, *boss, {ModuleType::LeftSuspension, ModuleType::Gun});
    WholeBattle::Destroy(game, *Own(), *boss);
    game.Play("wait watch");
    Refuse(game, true);
    game.BattleServer().Cut();
    // The repair happens on the server while he is away, so the client has to drop buffs that no
    // message has taken back.
    WholeBattle::OnField(game, [id = boss->PlayerId()](LocalWorld::Battle& battle) {
        battle.Field().Find(id)->player->ClearBuffers(LocalWorld::BattleField::Now(), false);
    });
    Refuse(game, false);
    AwaitReturn(game);
    EXPECT_EQ(ServersBattle::Differences(game), "");
    EXPECT_TRUE(game.Sees("watch"));
}

// The player opens the sight while the camera still flies to his tank.
TEST(WholeReturnTest, HasTheSightThatHeOpensAtOnce) {
    WholeClient game;
    Fight(game, kAHunt);
    BeginAnew(game);
    // AwaitReturn would let the flight of the camera pass, so the button is tapped as soon as it
    // can be.
    game.Play("tap SniperButton within 60 \n wait 6");
    const auto buttons = game.Find("MainGunFireButton")->Root();
    EXPECT_TRUE(buttons->GetInChildren<FireControlPresenter>()->Sniper());
    // A narrow field of view shows that the camera has really zoomed in, besides the presenter's
    // own state.
    EXPECT_LT(Engine::Camera::Main(game.World())->fieldOfView, 13);
}

TEST(WholeReturnTest, WatchesWhenHisPartnerHasFallenMeanwhile) {
    WholeClient game;
    Fight(game, 401);
    std::int64_t partner = 0;
    for (const auto& tank : Battle().AllTanks())
        if (tank != Own() && tank->Alliance() == Own()->Alliance()) partner = tank->PlayerId();
    WholeBattle::Destroy(game, *Own(), *WholeBattle::AnyEnemy());
    // While his partner lives he waits. Once the partner has burned during the cut, the return has
    // to switch him to watching.
    game.Play("wait Flow/wait");
    MissDeath(game, partner, "1");
    EXPECT_TRUE(game.Sees("Flow/watch"));
}

} // namespace
