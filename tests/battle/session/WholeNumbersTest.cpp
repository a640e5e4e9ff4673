// A battle server and other clients that send absurd numbers.

#include <ctime>
#include <functional>
#include <limits>
#include <map>
#include <set>

#include <google/protobuf/descriptor.h>

#include "battle/channel/VLObject.h"
#include "battle/channel/ValueFormat.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "fixtures/WholeBattle.h"
#include "localworld/battle/Battle.h"
#include "localworld/battle/BattleServer.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "proto/battle_state.pb.h"
#include "rules/packets/PbSyncDatas.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using Code = VolleyPacket::Packet;

namespace {

// Sends a whole client, in a battle of each listed kind, messages with absurd numbers and expects
// it to stay quick, quiet and in its place. For protobuf messages, Try lets Fill build a plausible
// one by reflection, and Vary then replaces one number after the other by its extremes and sends
// each variant. States, inputs and calls of another client are written byte by byte instead.
// Everything leaves through Send, which goes by the server's own link and runs one timed frame per
// packet; Rest then watches the log. Begin must come first, as the values rest on the players and
// tanks of the running battle.
constexpr float kNaN = std::numeric_limits<float>::quiet_NaN(),
                kInfinity = std::numeric_limits<float>::infinity(),
                kLargest = std::numeric_limits<float>::max();

// For an unsigned type -1 is the largest value and the minimum is 0, so both appear twice, which
// does no harm.
template <class Number>
std::vector<Number> Extremes() {
    // Has to be decided at compile time: for a whole number this list of floats would not compile.
    if constexpr (std::is_same_v<Number, float>) return {0, -1, kLargest, -kLargest, kInfinity, kNaN};
    return {0, static_cast<Number>(-1), std::numeric_limits<Number>::min(),
            std::numeric_limits<Number>::max()};
}

class Numbers : public testing::TestWithParam<std::int32_t> {
protected:
    // The own id is read after the hall is entered, and the players after the battle has begun. If
    // several people take part, other is the last one found; if none does, it stays 0.
    void Begin() {
        game.EnterHall();
        own = PlayerData::OwnId();
        WholeBattle::Begin(game, GetParam());
        for (const auto& [id, player] : BattleManager::Instance->Players())
            if (id != own && !player->IsNpc) other = id;
    }

    // Uses the link that the server's battle holds for the own player, so the packet takes the
    // same way as a real one. The frame behind it keeps packets apart, and a slow one can be told
    // from its neighbours.
    void Send(const std::string& packet) {
        WholeBattle::OnField(
            game, [&](LocalWorld::Battle& battle) { battle.Field().Find(own)->client->link->Send(packet); });
        Frame();
    }
    void Say(Code code, const Message& message) {
        std::string packet;
        BinaryWriter writer(packet);
        writer.Write<Volley::Packet>(Volley::Packet::Custom);
        VolleyPacket::Send(writer, code, message);
        Send(packet);
    }
    // Measures the processor time of this thread alone, so a busy machine doesn't fail the test. A
    // loop that runs as often as an absurd number says would take more than the allowed second.
    void Frame() {
        const auto now = [] {
            timespec time{};
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
            return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
        };
        const double before = now();
        game.Frames(1);
        EXPECT_LT(now() - before, 1);
    }
    // Lets some frames pass, in which no log line may come every time.
    void Rest() {
        std::map<std::string, int> lines;
        constexpr int kFrames = 10;
        for (int i = 0; i < kFrames; ++i) {
            const std::size_t known = game.log.Lines().size();
            Frame();
            // A line counts once per frame, however often it is written there. It fails only if it
            // comes in all ten frames with the same text, so a few late complaints are fine.
            std::set<std::string> inFrame;
            for (std::size_t line = known; line < game.log.Lines().size(); ++line)
                inFrame.insert(game.log.Lines()[line].text);
            for (const std::string& line : inFrame)
                EXPECT_LT(++lines[line], kFrames) << line;
        }
    }

    // --- what a message may say

    std::int64_t IdFor(const std::string& name) const {
        // The names are compared as they are spelled in the messages, "onwer_id" included. Any
        // other 64-bit field that isn't a time gets the own id.
        const bool isOther = name == "attack_player_id" || name == "controller_id" || name == "onwer_id";
        return isOther ? other : own;
    }
    // Gives each number a value the client can take seriously, so that a message isn't dropped
    // before the one absurd number matters. Lists get one element, and nested messages are filled
    // in turn, which would never end for a type that contains itself.
    void Fill(Message& message) const {
        const auto& content = *message.GetReflection();
        const auto& type = *message.GetDescriptor();
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor* const field = type.field(i);
            const bool isList = field->is_repeated();
            const std::string name(field->name());
            // Reflection has separate functions for single fields and lists; this picks the right
            // one of the two it is given.
            const auto set = [&](auto one, auto more, auto value) {
                if (isList)
                    (content.*more)(&message, field, value);
                else
                    (content.*one)(&message, field, value);
            };
            using Reflection = google::protobuf::Reflection;
            switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_MESSAGE:
                Fill(isList ? *content.AddMessage(&message, field)
                            : *content.MutableMessage(&message, field));
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                set(&Reflection::SetInt64, &Reflection::AddInt64,
                    name.ends_with("at") ? game.clock.UtcMilliseconds() + 5000 : IdFor(name));
                break;
            case FieldDescriptor::CPPTYPE_INT32:
                set(&Reflection::SetInt32, &Reflection::AddInt32,
                    name == "prototype_id" ? 2000
                    : name == "health"     ? 100
                                           : 1);
                break;
            case FieldDescriptor::CPPTYPE_UINT32:
                set(&Reflection::SetUInt32, &Reflection::AddUInt32, UidOf(own));
                break;
            case FieldDescriptor::CPPTYPE_FLOAT:
                set(&Reflection::SetFloat, &Reflection::AddFloat, 300.0f);
                break;
            default: break; // no flags: nobody is dead
            }
        }
        // This field holds another message in serialized form, which reflection sees as a string.
        // Vary leaves strings alone, so the numbers inside keep their usual values here.
        if (const FieldDescriptor* const nested = type.FindFieldByName("battle_situation"))
            content.SetString(&message, nested, Situation());
    }
    std::string Situation() const {
        const auto filled = [this](auto message) {
            Fill(message);
            return Protobuf::Serialize(message);
        };
        // The mode decides which message goes into those bytes. A new mode with a message of its
        // own needs a case here, or it gets the general one.
        switch (BattleManager::Instance->GetModeId()) {
        case BattleModeId::Hunt: return filled(Pb::PbHunterSituation());
        case BattleModeId::SurvivalSolo:
        case BattleModeId::Survival: return filled(Pb::PbSurvivorSituation());
        case BattleModeId::Capture: return filled(Pb::PbCaptureSituation());
        default: return filled(Pb::PbSituation());
        }
    }
    static std::uint32_t UidOf(std::int64_t id) { return BattleManager::Instance->GetTank(id)->tno()->uid(); }

    // Calls once for each extreme of each number, the others as they are.
    void Vary(Message& part, const std::function<void()>& say) {
        using Reflection = google::protobuf::Reflection;
        const Reflection& content = *part.GetReflection();
        std::vector<const FieldDescriptor*> fields;
        // Lists only fields that are set, so whatever Fill left out is not varied either. The list
        // is taken before the first change, and a field set to 0 on the way stays in it.
        content.ListFields(part, &fields);
        for (const FieldDescriptor* field : fields) {
            const bool isList = field->is_repeated();
            // The first argument is there only for its type, from which the extremes are chosen.
            // The four functions read and write a field, alone or in a list.
            const auto vary = [&]<class Number>(Number, auto get, auto getOne, auto set, auto setOne) {
                const auto put = [&](Number value) {
                    if (isList)
                        (content.*setOne)(&part, field, 0, value);
                    else
                        (content.*set)(&part, field, value);
                };
                // Kept and put back after the extremes, so only one number is absurd at a time. A
                // message with three whole numbers is thus sent 3 * 4 = 12 times.
                const Number usual = isList ? (content.*getOne)(part, field, 0) : (content.*get)(part, field);
                for (const Number extreme : Extremes<Number>()) {
                    put(extreme);
                    say();
                }
                put(usual);
            };
            switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_MESSAGE:
                // Changes the nested message in place, while say still sends the whole one around
                // it.
                Vary(isList ? *content.MutableRepeatedMessage(&part, field, 0)
                            : *content.MutableMessage(&part, field),
                     say);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                vary(std::int64_t{}, &Reflection::GetInt64, &Reflection::GetRepeatedInt64,
                     &Reflection::SetInt64, &Reflection::SetRepeatedInt64);
                break;
            case FieldDescriptor::CPPTYPE_INT32:
                vary(std::int32_t{}, &Reflection::GetInt32, &Reflection::GetRepeatedInt32,
                     &Reflection::SetInt32, &Reflection::SetRepeatedInt32);
                break;
            case FieldDescriptor::CPPTYPE_UINT32:
                vary(std::uint32_t{}, &Reflection::GetUInt32, &Reflection::GetRepeatedUInt32,
                     &Reflection::SetUInt32, &Reflection::SetRepeatedUInt32);
                break;
            case FieldDescriptor::CPPTYPE_FLOAT:
                vary(0.0f, &Reflection::GetFloat, &Reflection::GetRepeatedFloat, &Reflection::SetFloat,
                     &Reflection::SetRepeatedFloat);
                break;
            default: break;
            }
        }
    }
    template <class T>
    void Try(Code code) {
        SCOPED_TRACE(EnumText(code));
        T message;
        Fill(message);
        // Each call serializes the message as it is at that moment and runs a frame.
        Vary(message, [&] { Say(code, message); });
        Rest();
    }

    WholeClient game;
    std::int64_t own = 0, other = 0;
};

TEST_P(Numbers, OfAnySizeHarmNobody) {
    game.ExpectException("isn't finite");
    // All kinds of messages go to the same battle, so what one has left behind is there when the
    // next arrives.
    Begin();
    Try<Pb::PbSceneState>(Code::SceneStateNotify);
    Try<Pb::PbPlayerChangedList>(Code::PlayerStateChanged);
    Try<Pb::DamagePacket>(Code::DamagePacketNotify);
    Try<Pb::PbPlayerPoints>(Code::PlayerPointNotify);
    Try<Pb::UseSkillResponse>(Code::UseSkill);
    Try<Pb::PbItemObjects>(Code::CreateItemObjects);
    Try<Pb::Uints>(Code::DestroyItemObjects);
    Try<Pb::PbCaptureSituation>(Code::CaptureNotify);
    Try<Pb::PbBaseApertureSwitch>(Code::EnterExitBuilderReport);
    Try<Pb::SendBattleExpressionRequest>(Code::SendBattleExpression);
    Try<Pb::PbBaseInitialization>(Code::CreateNpc);
    Try<Pb::PlayerReadyStatus>(Code::Ready);
    Try<Pb::BattleReportChanged>(Code::BattleReportChanged);
    Try<Pb::PbGameObject>(Code::Respawn);
    Try<Pb::PbGameObjects>(Code::CreateObjects);
    Try<Pb::ChannelSchedule>(Code::Start);
    Try<Pb::ControlRobot>(Code::ControlRobot);
    // None of the messages may have thrown the client out of the battle.
    EXPECT_TRUE(Client::GameManager::IsInGameScene());
}

// Another client sends absurd numbers about its own tank.
TEST_P(Numbers, OfOtherClientsMoveNothingOutOfTheWorld) {
    Begin();
    Pb::ControlRobot change;
    change.set_player_id(other);
    change.set_controller_id(other);
    // Hands the tank to its own player. While this client simulated it, it would have no reason to
    // follow the records below, and the test would prove nothing.
    Say(Code::ControlRobot, change);
    Frame();
    const Engine::Ref<GameTank> tank = BattleManager::Instance->GetTank(other);
    ASSERT_FALSE(tank->tno()->isMine());
    const auto isThere = [&] {
        const Engine::Vector3 place = tank->GetObject()->Position();
        // A place that is not a number fails as well, since comparisons with NaN are false.
        return glm::length(place - Engine::Vector3(300, 0, 300)) < 600;
    };
    // The head of a packet whose body isn't protobuf: the kind of packet, then one byte for the
    // code.
    const auto begin = [](Code code) {
        std::string packet;
        BinaryWriter writer(packet);
        writer.Write<Volley::Packet>(Volley::Packet::Custom);
        writer.Write<std::uint8_t>(static_cast<std::uint8_t>(code));
        return packet;
    };
    for (const float number : {0.0f, -1.0f, 1e10f, kLargest, -kLargest, kInfinity, kNaN}) {
        SCOPED_TRACE(number);
        // Combines each number with absurd times and the present one, as a record might be taken
        // or dropped for its time alone.
        for (const std::int64_t time : {INT64_MIN, INT64_MAX, std::int64_t{0}, game.clock.UtcMilliseconds()})
            for (const PbDataType type : {PbDataType::Position, PbDataType::Rotation, PbDataType::Velocity,
                                          PbDataType::TargetPosition}) {
                // NaN is not caught by this comparison, so it is sent as a position too.
                if (type == PbDataType::Position && std::abs(number) <= 1) continue; // a place like any other
                PbSyncData record;
                record.Reset(UidOf(other), time);
                // Only x is absurd. The other two are ordinary, so a check of a single coordinate
                // would not do.
                record.AddSyncData(type, {number, 5, 300});
                PbSyncDatas batch;
                batch.Datas = {&record};
                std::string packet = begin(Code::SyncState);
                BinaryWriter writer(packet);
                batch.Write(writer);
                Send(packet);
                ASSERT_TRUE(isThere()) << EnumText(type);
            }
        std::string packet = begin(Code::SyncInput);
        BinaryWriter writer(packet);
        PbSyncInputs inputs;
        inputs.Inputs = {{UidOf(other), number, number}};
        inputs.Write(writer);
        Send(packet);

        // One place takes the absurd number, the other is just above the tank. The calls below
        // thus have either a bad place or a good one with other bad numbers.
        const Engine::Vector3 there(number, 5, 300),
            here = tank->GetObject()->Position() + Engine::kUp * 5.0f;
        const std::int32_t gun = tank->TankObject()->InitMainWeaponId;
        const Engine::Quaternion ahead = Engine::kNoRotation;
        for (const auto& [call, arguments] :
             std::initializer_list<std::pair<std::uint8_t, std::vector<Value>>>{
                 {65, {there, std::int64_t{INT64_MAX}}},
                 {66, {other, gun, here, ahead, number, other, 0, INT32_MAX}},
                 {66, {other, gun, there, ahead, 100.0f, other, INT32_MIN, 1}},
                 {70, {other, gun, here, ahead, number, other, 0, 1, there, own}},
                 {71, {there, ahead, other, gun}}}) {
            std::string shot;
            BinaryWriter out(shot);
            out.Write<Volley::Packet>(Volley::Packet::ForwardToOthers);
            // The low byte is the call, the bits above it the number of the object: object 2 and
            // call 66 give 2 * 256 + 66 = 578.
            out.Write<std::uint32_t>(UidOf(other) << 8 | call);
            Volley::WriteValues(out, arguments);
            Send(shot);
        }
        // Shots and movements may take effect only later, so the tank is checked once more after
        // ten quiet frames.
        Rest();
        ASSERT_TRUE(isThere());
    }
}

// Both tests run in each of the five battles. Situation follows the mode of the battle, so the
// list also decides which of its messages are tried.
INSTANTIATE_TEST_SUITE_P(Battles, Numbers, testing::Values(101, 201, 301, 601, 701));

} // namespace
