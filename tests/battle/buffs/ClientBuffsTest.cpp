// What buffs do to tanks on the battlefield, and to those who look at them.

#include <gmock/gmock.h>

#include "battle/cameras/CameraManager.h"
#include "battle/objects/BattleGraphicsManager.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/reflect/Registry.h"
#include "engine/sound/Sounds.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimerManager.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffIdAttribute.h"
#include "rules/hits/BuffDamagePacket.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankRadarController.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Battle {
namespace {

using namespace Engine;
using CustomCamera::CameraManager;
using Tank::GameTank;

// Everything of a tank that a buff can change.
std::map<std::string, float> StateOf(const GameTank& tank) {
    // The flags become 0 or 1, so that Changes can compare them like the other numbers. The glitch
    // belongs to the camera and not to this tank: it shows up here whichever tank is asked about.
    const auto fire = tank.FireCtrl();
    const auto gun = fire->CannonTransform()->Get<Cannon_Vertical_CS>();
    const auto launcher = fire->MainWeapon;
    const auto drive = tank.Engine().As<TankDriveEngineController>();
    const auto& record = *tank.TankObject();
    return {{"accuracy", gun->Accuracy},
            {"aim time", gun->AimTime},
            {"holds the cone", gun->IsHoldAccuracy},
            {"broken sights", gun->IsDeviceBreakdown},
            {"spread while driving", gun->MovementShotDispersion},
            {"reload", launcher->Reload_Time},
            {"fire rate", launcher->FireRate},
            {"shell speed", launcher->BulletVel},
            {"blast", launcher->ExplosionRadius},
            {"turret speed", fire->Turret()->Speed_Mag},
            {"jammed turret", fire->Turret()->IsBreakdown},
            {"speed", drive->MaxSpeed()},
            {"turns", drive->MaxAngularSpeed()},
            {"power", drive->enginePower},
            {"broken track", drive->IsSuspensionBreakdown},
            {"hidden", tank.Radar()->CurrentHideRate()},
            {"view", record.Turret->GetProperty(TankPropertyId::ViewRange)},
            {"shell damage", record.MainWeapon()->GetProperty(TankPropertyId::ShellDamage)},
            {"anger", record.MainWeapon()->GetProperty(TankPropertyId::AngerCoefficient)},
            {"track repair", record.LeftSuspension()->GetProperty(TankPropertyId::RepaireSpeed)},
            {"glitch", CameraManager::GlobalAnalogGlitch()},
            {"stunned", tank.IsStuned()}};
}

// Names the values that differ, in alphabetical order because the map is sorted. The tolerance is
// 0.0001 for values up to 1 and grows with larger ones: 500 may be off by 0.05. Both maps need the
// same names, since at() throws for one that is missing.
std::string Changes(const std::map<std::string, float>& before, const std::map<std::string, float>& after) {
    std::string changed;
    for (const auto& [name, value] : before)
        if (std::abs(after.at(name) - value) > 1e-4f * std::max(1.0f, std::abs(value)))
            changed += (changed.empty() ? "" : ", ") + name;
    return changed;
}

// A small battlefield on which buffs are put straight on the players' tanks. Give and Take add and
// remove them by the field's clock, and Run moves that clock on so that they tick and expire.
// Observe writes down notifications as text in one shared string, which Heard hands over and
// empties; a test therefore sees what happened since it last asked.
class ClientBuffs : public BattleFieldTest {
protected:
    // The player, an enemy and an ally.
    BattleField field{{{1, 1, 2000}, {2, 2, 2000}, {3, 1, 2000}}};
    // The field is declared before the tanks because members are initialised in that order and
    // Place needs it. The numbers in front are the players' ids, which the tests also use as
    // producers of buffs.
    const Ref<GameTank> own = field.Place(1, {300, 0, 300}), enemy = field.Place(2, {300, 0, 400}),
                        ally = field.Place(3, {350, 0, 300});

    ClientBuffs() {
        field.AddCamera();
        field.Run(0.2f);
        // Effects aren't shown on an enemy who isn't spotted, so the tests that look for them need
        // this.
        enemy->Spoted(true);
    }
    // The handlers made by Observe capture this object, so they mustn't outlive it.
    ~ClientBuffs() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    void Run(float seconds) { // buffs go by the client's timers
        // Time goes in steps of a tenth, with the timers checked after each one, so a tick or an
        // end is noticed close to when it is due. Rounding of the floats may add one more step.
        for (float left = seconds; left > 0; left -= 0.1f) {
            field.Run(0.1f);
            TimerManager::Instance().Check();
        }
    }
    // The times are milliseconds of the field's clock: with the default of 2 seconds the buff ends
    // 2000 after now. Without a period no time for a tick is set. The default producer is the
    // enemy's player.
    void Give(const GameTank& tank, int id, const std::vector<float>& data, float seconds = 2,
              std::int64_t producer = 2, int period = 0) {
        Pb::PbBuff buff;
        const std::int64_t now = field.clock.UtcMilliseconds();
        buff.set_id(id);
        buff.set_producer(producer);
        buff.set_created_at(now);
        buff.set_expired_at(now + static_cast<std::int64_t>(seconds * 1000));
        if (period) buff.set_update_at(now + period);
        buff.mutable_data()->Assign(data.begin(), data.end());
        EXPECT_TRUE(tank.Player()->AddBuff(buff));
    }
    void Take(const GameTank& tank, int id) {
        tank.Player()->RemoveBuff(static_cast<BuffId>(id), field.clock.UtcMilliseconds());
    }
    // Each text is followed by a space, which is why the expected strings end with one. The
    // description is copied into the handler, so a temporary lambda will do, but whatever that
    // lambda refers to must still live when the event comes.
    template <class Describe>
    void Observe(const char* event, const Describe& describe) {
        NotificationCenter::DefaultCenter().AddObserver(
            this, event,
            NotificatonHandlerN([this, describe](NotificationArgs& args) { heard += describe(args) + " "; }));
    }
    // Reading also empties the string, so what one call returned can't turn up in the next.
    std::string Heard() { return std::exchange(heard, {}); }
    // An effect that isn't there counts as not playing. One running particle system among its
    // children is enough, since the parts of an effect needn't all last equally long.
    static bool Plays(const Ref<GameTank>& tank, std::string_view effect) {
        const Ref<Object> object = tank->FXCtrl()->GetObject()->Descendant(effect);
        if (!object) return false;
        const auto systems = object->GetAllInChildren<ParticleSystem>();
        return std::ranges::any_of(systems, [](const auto& system) { return system->IsPlaying(); });
    }

    std::string heard;
};

// Each row gives one buff twice, to let it end once by time and once by death. The names must
// match exactly, so a buff that changes too much fails just like one that changes too little.
TEST_F(ClientBuffs, ReachTheControllersAndLeaveThemAsTheyWere) {
    struct Case {
        int id;
        std::vector<float> data;
        // This has to be written as Changes returns it, in alphabetical order with a comma and a
        // space between: "power, speed", not "speed, power".
        std::string changes;
    };
    const std::vector<float> hidden = {1, 0.1f, 1, 0.1f, 1, 0};
    for (const Case& c : {
             Case{1, {}, "broken track"},
             Case{2, {}, "broken track"},
             Case{4, {}, "power, speed"},
             Case{7, {}, "jammed turret"},
             Case{8, {}, "broken sights"},
             Case{9, {30, 4, 0, -0.5f}, "speed"},
             Case{23, {0, -0.5f, 0, 2}, "accuracy, view"},
             Case{24, {}, "glitch, stunned"},
             Case{25, {0, -0.5f, 0, -0.5f, 0, 0}, "hidden"},
             Case{1003, {}, "holds the cone"},
             Case{1004, {0.1f, 0.1f, 0.1f}, "shell damage, shell speed"},
             Case{1005, {0, 0.1f}, "shell damage"},
             Case{1006, {0.2f, 0.1f, 0.1f}, "power, speed, turns"},
             Case{1007, {-0.1f, -0.1f}, "accuracy, aim time"},
             Case{1009, {0, -0.5f}, "reload"},
             Case{1011, {1, 5}, "blast"},
             Case{1012, {0.1f, 0.1f}, "shell damage, shell speed"},
             Case{1013, hidden, "hidden"},
             Case{1014, {0, 0.1f}, "view"},
             Case{1015, hidden, "hidden"},
             Case{1017, {0, 0.1f}, "anger"},
             Case{1023, {30, 4, 0, 0.3f}, "speed"},
             Case{1500, {0.1f, -0.1f}, "accuracy, shell speed"},
             Case{1501, {0, -0.5f}, "spread while driving"},
             Case{1502, {-0.3f, 0}, "shell damage"},
             Case{1504, {33, 0, 0.3f}, "turret speed"},
             Case{1506, {0, 0.3f, 0, -0.1f}, "speed"},
             Case{1507, {0, -0.1f}, "accuracy"},
             Case{1508, {0, -0.3f, 0, 0.1f}, "fire rate, reload"},
             Case{1509, {0, -0.3f, 1, 0.1f}, "hidden, speed"},
             Case{1510, {0, -0.1f}, "accuracy"},
             Case{1511, {35, 36, 0, 0.3f}, "power"},
         }) {
        SCOPED_TRACE(c.id);
        const auto before = StateOf(*own);
        Give(*own, c.id, c.data);
        EXPECT_EQ(Changes(before, StateOf(*own)), c.changes);
        // Give lets the buff last 2 seconds by default, so 2.4 take it past its end.
        Run(2.4f); // it expires
        EXPECT_EQ(Changes(before, StateOf(*own)), "");
        Give(*own, c.id, c.data);
        own->Player()->Death(field.clock.UtcMilliseconds());
        EXPECT_EQ(Changes(before, StateOf(*own)), "") << "after a death";
        // The next row needs a living tank again.
        own->Player()->Rebirth(0);
    }
}

TEST_F(ClientBuffs, ABrokenEngineStaysWeakWhateverElseChanges) {
    const float power = StateOf(*own)["power"];
    Give(*own, 4, {});
    Give(*own, 1506, {0, 0.3f, 0, 0});
    // The second buff changes the speed, not the power. Half must stay half: going back to the
    // full power would mend the engine, and halving once more would leave a quarter. Taking that
    // buff away again mustn't touch the power either.
    EXPECT_FLOAT_EQ(StateOf(*own)["power"], power / 2);
    Take(*own, 1506);
    EXPECT_FLOAT_EQ(StateOf(*own)["power"], power / 2);
    Take(*own, 4);
    EXPECT_FLOAT_EQ(StateOf(*own)["power"], power);
}

TEST_F(ClientBuffs, ATankMovesOnceBothTracksAreWhole) {
    const auto isWhole = [&](const char* track) { return own->GetObject()->ChildByName(track)->IsActive(); };
    // Buff 1 breaks the left track and buff 2 the right one. Each track comes back with its own
    // buff's end, but the drive stays broken as long as one of the two is left.
    Give(*own, 1, {});
    Give(*own, 2, {});
    EXPECT_FALSE(isWhole("Scroll_Track_L") || isWhole("Scroll_Track_R"));
    Take(*own, 1);
    EXPECT_TRUE(isWhole("Scroll_Track_L"));
    EXPECT_EQ(StateOf(*own)["broken track"], 1);
    Take(*own, 2);
    EXPECT_EQ(StateOf(*own)["broken track"], 0);
}

TEST_F(ClientBuffs, EachTickIsShownWithWhatItTookOrGave) {
    const auto tick = [](NotificationArgs& args) {
        const auto& shown = *args.at(0).As<Ptr<BuffDamagePacket>>();
        // A tick reads as id and amount, such as "22:60", and the end of a buff as "end:22".
        return Format("{0}:{1}", static_cast<int>(shown.buff->Id()), shown.Damage);
    };
    Observe("FlushPlayerBuffData", tick);
    Observe("RemovePlayerBuffData", [](NotificationArgs& args) {
        return Format("end:{0}", static_cast<int>(args.at(0).As<Ptr<Buff>>()->Id()));
    });
    auto& record = *own->TankObject();
    // The share is chosen so that it comes to 123.9 of the initial health, a number that shows
    // whether the result is rounded or cut off.
    const float share = 123.9f / record.GetInitProperty(TankPropertyId::Health);
    record.Health = 500;
    const auto late = [&](int id, std::vector<float> data) { // the tick comes two periods late
        Give(*own, id, data, 20, 2, 2000);
        const Ptr<Buff> buff = own->Player()->GetBuff(static_cast<BuffId>(id));
        // The handler is called by hand with a time 4000 after the due one. With a period of 2000
        // that makes three ticks in one: the due one and the two missed. No time passes on the
        // field's clock, so the timers add none of their own.
        buff->Handler()->OnUpdate(*buff, buff->UpdateAt() + 4000);
        Take(*own, id);
        return Heard();
    };
    // Three ticks of 20 make 60. For buff 1001 three times 123.9 is 371.7, shown as 372, whereas
    // 1008 counts one period however late it is and shows 124.
    EXPECT_EQ(late(22, {20, 2000}), "22:60 end:22 ");
    EXPECT_EQ(late(21, {20, 2000}), "21:60 end:21 ");
    EXPECT_EQ(late(1001, {0, share, 2000}), "1001:372 end:1001 ") << "as the battle server counts it";
    EXPECT_EQ(late(1008, {0, share, 2000}), "1008:124 end:1008 ") << "rounded, and always one period";

    // A tick that takes nothing shows nothing, whatever the one before took.
    Give(*own, 22, {20, 1000}, 20, 2, 1000);
    // With a period of 1000 milliseconds, 1.4 seconds hold exactly one tick.
    Run(1.4f);
    EXPECT_EQ(Heard(), "22:20 ");
    Pb::PbBuff safe;
    safe.set_id(1503);
    safe.set_expired_at(-2);
    const Ptr<Buff> fire = own->Player()->GetBuff(BuffId::DebuffFire);
    own->Player()->AddBuff(safe);
    // Throws away what adding the other buff may have announced, so that the last check hears
    // nothing but the tick.
    Heard();
    fire->Handler()->OnUpdate(*fire, fire->UpdateAt());
    EXPECT_EQ(Heard(), "");
}

TEST_F(ClientBuffs, ThePlayerSeesAndHearsWhatHappensToHisOwnTankOnly) {
    for (const char* event : {"SetGameBlur", "PlayerLaserBlindingDebuffChanged"})
        Observe(event, [event](NotificationArgs& args) {
            // Six letters tell the two events apart: "SetGam" for the blur and "Player" for the
            // dazzling, with a plus when it starts and a minus when it ends.
            return std::string(event).substr(0, 6) + (args.at(0).As<bool>() ? "+" : "-");
        });
    const auto happens = [&](const Ref<GameTank>& tank, int id, std::vector<float> data) {
        Give(*tank, id, data);
        Take(*tank, id);
        return Heard();
    };
    EXPECT_EQ(happens(own, 8, {}), "SetGam+ SetGam- ");
    EXPECT_EQ(happens(own, 23, {0, 0, 0, 0}), "SetGam+ Player+ SetGam- Player- ");
    EXPECT_EQ(happens(ally, 8, {}) + happens(ally, 23, {0, 0, 0, 0}), "");

    // With two buffs that blur, the blur ends with the second one. After his death buffs don't change it any
    // more.
    Give(*own, 8, {});
    // The first "SetGam+" comes from buff 8, which was given just before and hadn't been read yet.
    // There is no "SetGam-" because buff 8 goes on after 23 is gone.
    EXPECT_EQ(happens(own, 23, {0, 0, 0, 0}), "SetGam+ SetGam+ Player+ Player- ");
    // The flag is set by hand, so the buffs themselves stay as they are: neither the end of the
    // old one nor a new one may be announced now. It is cleared afterwards for the checks that
    // follow.
    own->TankObject()->Destroyed = true;
    Take(*own, 8);
    EXPECT_EQ(happens(own, 8, {}), "");
    own->TankObject()->Destroyed = false;

    auto& sounds = field.world.Part<Sounds>();
    Give(*ally, 24, {});
    EXPECT_FALSE(CameraManager::GlobalAnalogGlitch() || sounds.IsPlaying("Stun"));
    Give(*own, 24, {});
    EXPECT_TRUE(CameraManager::GlobalAnalogGlitch() && sounds.IsPlaying("Stun"));
    // The stun is still on at this point. The glitch is a static value, so unless it were reset
    // with the camera it would be carried over into what comes next.
    CameraManager::Instance->GetObject()->DestroyNow(); // the battle ends meanwhile
    EXPECT_FALSE(CameraManager::GlobalAnalogGlitch());
}

TEST_F(ClientBuffs, AnnouncerTellsOfPartsThatBrokeHereOrByTheOwnPlayer) {
    const auto says = [&](const Ref<GameTank>& tank, int id, std::int64_t producer, const char* line) {
        // Each question gets its own voice manager, destroyed before the answer is returned, so
        // that no two of them listen at once.
        const auto voice = field.world.Create("voice")->Add<UI::Battle::BattleVoiceManager>();
        Give(*tank, id, {}, 2, producer);
        field.Frame();
        // The sound is asked for before the buff is taken away. This local flag hides the
        // fixture's string of the same name.
        const bool heard = field.world.Part<Sounds>().IsPlaying(line);
        Take(*tank, id);
        voice->GetObject()->DestroyNow();
        return heard;
    };
    EXPECT_TRUE(says(own, 3, 2, "Debuff3"));
    EXPECT_TRUE(says(enemy, 3, 1, "EnemyDebuff3"));
    // The same enemy part broken by the ally, player 3, stays unannounced, so it is the producer
    // that decides and not the side.
    EXPECT_FALSE(says(enemy, 3, 3, "EnemyDebuff3"));
    EXPECT_FALSE(says(own, 9, 2, "Debuff9"));
}

TEST_F(ClientBuffs, ShowOnEveryTankThatCanBeSeen) {
    for (const Ref<GameTank>& tank : {own, enemy}) {
        SCOPED_TRACE(tank->PlayerId());
        TankFXController& effects = *tank->FXCtrl();
        Give(*tank, 1023, {30, 4, 0, 0.3f});
        EXPECT_TRUE(Plays(tank, "Buff_Gain") && Plays(tank, "Buff_Boost"));
        EXPECT_TRUE(effects.GetObject()->Descendant("BoostExhaust"));
        Give(*tank, 1022, {34, 54, 0, 0.1f});
        EXPECT_EQ(effects.ReplaceHitTankFX, "HardHit");
        Take(*tank, 1023);
        Take(*tank, 1022);
        // When the buffs end, the lasting effect has to stop, the fading one has to play, and the
        // replaced hit effect goes back to an empty name.
        EXPECT_FALSE(Plays(tank, "Buff_Boost"));
        EXPECT_TRUE(Plays(tank, "Buff_Fade"));
        EXPECT_EQ(effects.ReplaceHitTankFX, "");
    }
    Run(1.5f); // what was played is over
    // The same kind of effect that played on the spotted enemy above must not show now, or it
    // would give away where he is.
    enemy->Spoted(false);
    Give(*enemy, 1013, {1, 0, 1, 0, 1, 0});
    field.Frame();
    EXPECT_FALSE(Plays(enemy, "Buff_Gain"));

    Give(*ally, 22, {0, 1000});
    EXPECT_TRUE(Plays(ally, "Fire"));
    Take(*ally, 22);
    EXPECT_FALSE(Plays(ally, "Fire"));

    // A laser reaches whom it dazzles, in the colour of the side that fires it.
    Give(*enemy, 23, {0, 0, 0, 0}, 2, 1);
    // The beam hangs on the tank of the buff's producer and not on the dazzled one. Here player 1
    // dazzles the enemy, so it is found at the own tank; in the next case player 2 is the
    // producer, and the enemy's tank gets the red one.
    EXPECT_TRUE(own->FXCtrl()->DevicePoint()->ChildByName("P_jiguang"));
    Give(*own, 23, {0, 0, 0, 0}, 2, 2);
    EXPECT_TRUE(enemy->FXCtrl()->DevicePoint()->ChildByName("P_jiguang_red"));
    Give(*ally, 23, {0, 0, 0, 0}, 2, 77); // an unknown player's: no beam, but it dazzles all the same
}

// A turret lacks some of the parts that buffs change.
TEST_F(ClientBuffs, ATurretBearsThemAll) {
    const auto turret = field.Summon(2701, 1, {310, 0, 310});
    for (const BuffIdAttribute& each : BuffIdAttribute::All()) {
        const int id = static_cast<int>(each.Id);
        SCOPED_TRACE(id);
        // One set of six numbers serves all the buffs, as the values don't matter here: adding and
        // removing them just has to work. BuffInvincible isn't given but is still taken away, so
        // removing a buff that isn't there has to work too.
        if (id != static_cast<int>(BuffId::BuffInvincible)) Give(*turret, id, {30, 4, 0, 0.3f, 0, 0});
        Take(*turret, id);
    }
}

// Keen eyes last for the battle, also when the tank doesn't.
TEST_F(ClientBuffs, KeenEyesSeeCoveredEnemiesAsAHeatCameraDoes) {
    const auto graphics = field.world.Create("graphics")->Add<BattleGraphicsManager>();
    const auto material = MakePtr<Material>();
    // The field is filled by way of the reflection registry, by its name, so that the test holds
    // the very material that the manager changes. If the field is renamed, this string has to
    // follow.
    const Reflect::Instance self = Reflect::Instance::Of(graphics.Get());
    const Reflect::Field* const place =
        Reflect::FindClass(typeid(BattleGraphicsManager))->FindField("enemyOcclusionMaterial");
    Reflect::FromValue(*place->type, place->In(self.As(*place->owner)), Value(material));
    const auto isHot = [&] { return material->Has("_Tex01"); };

    Give(*ally, 1014, {0, 0.1f});
    EXPECT_FALSE(isHot());
    Pb::PbBuff eyes;
    eyes.set_id(1014);
    // Give would set a time to end at. With -2 the buff outlasts the death below, whereas the
    // buffs in the table of cases are gone after one.
    eyes.set_expired_at(-2);
    eyes.add_data(0);
    eyes.add_data(0.1f);
    own->Player()->AddBuff(eyes);
    EXPECT_TRUE(isHot());
    own->Player()->Death(field.clock.UtcMilliseconds());
    // Both the player's record and the tank have to be told of the death, and likewise of the
    // return. The heat view then comes back without the buff being given again.
    own->Dead(Pb::Nomarl);
    EXPECT_FALSE(isHot());
    own->Player()->Rebirth(0);
    own->Rebirth();
    EXPECT_TRUE(isHot());
    Take(*own, 1014);
    EXPECT_FALSE(isHot());
}

// With a number missing in the tables, or a share of a property that is 0, a skill would do nothing.
TEST_F(BattleFieldTest, BuffsThatSkillsGiveChangeTheTanksThatHaveThem) {
    std::vector<BattleField::Seat> seats;
    // The tank's id serves as the player's id too, so that a tank can be looked up directly by the
    // number of its type.
    for (const std::int32_t tank : PlayersTankIds())
        seats.push_back({tank, 1, tank});
    BattleField field(seats);
    // The last three digits spread the tanks along x: 2000 stands at 50 and 2601 at 350.5.
    for (const BattleField::Seat& seat : seats)
        field.Place(seat.player, {static_cast<float>(seat.player % 1000) / 2 + 50, 0, 300});
    field.AddCamera();
    // These buffs change no property: they act at hits or at their ticks, or keep missiles away.
    const std::set<int> others = {26, 1001, 1008, 1010, 1016, 1018, 1024, 1503, 1512};

    std::set<int> given;
    const auto& battleTables = *ConfigManager::Instance()->BattleConfigMgr;
    for (const auto& [id, skill] : *battleTables.SkillDict)
        for (const std::int32_t effectId : skill->GetLevelEffect(1)->EffectIds) {
            const Ptr<EffectPrototype> effect = battleTables.GetEffect(effectId);
            if (effect->Type != EffectType::AddBuff) continue;
            SCOPED_TRACE(effectId);
            // This is a copy, because a number may be erased from it below and the tables have to
            // stay as they are.
            std::vector<float> numbers = effect->Parameters.Params;
            const EffectTarget target = effect->Parameters.BuffTarget;
            // Buffs for a range of tanks carry the distance as their fourth number. Left in, it
            // would push the numbers after it one place too far.
            if (target == EffectTarget::RangeEnemy || target == EffectTarget::RangeFriendly)
                numbers.erase(numbers.begin() + 3); // the distance
            // A skill's id without its last two digits is the tank's: 200301 belongs to 2003.
            // Skills that belong to none of the tanks here are tried on 2000.
            const Ref<GameTank> owner = field.battle->GetTank(id / 100);
            const GameTank& tank = owner ? *owner : *field.battle->GetTank(2000);
            const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(1, numbers);
            ASSERT_TRUE(buff);
            given.insert(buff->id());
            const auto before = StateOf(tank);
            const auto lostByDriving = [&] {
                // StateOf doesn't contain this property, so it is compared on its own. A buff that
                // a tank gives itself may lower it or leave it, but not raise it.
                return tank.TankObject()->GetProperty(TankPropertyId::MovingInvisibility);
            };
            const float lost = lostByDriving();
            EXPECT_TRUE(tank.Player()->AddBuff(*buff));
            if (!others.contains(buff->id())) {
                // More power alone doesn't make a tank drive better.
                EXPECT_THAT(Changes(before, StateOf(tank)), testing::Not(testing::AnyOf("", "power")))
                    << buff->id();
            }
            if (target == EffectTarget::Self) EXPECT_LE(lostByDriving(), lost) << "it should hide him";
            tank.Player()->RemoveBuff(static_cast<BuffId>(buff->id()), 0);
            // Besides checking the removal, this makes sure that the next effect on the same tank
            // starts from unchanged values.
            EXPECT_EQ(Changes(before, StateOf(tank)), "") << buff->id();
        }
    // Without this the test would also pass if the tables held no skills or hardly any buffs. The
    // set counts different ids, so a buff given by several skills counts once.
    EXPECT_GT(given.size(), 25u);
}

} // namespace
} // namespace Client::Battle
