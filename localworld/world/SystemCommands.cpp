// The first steps, patches of the tables, feedback, and what game masters may do.

#include <sstream>
#include <stdexcept>

#include <google/protobuf/util/json_util.h>

#include "data/config/BaseConfigManager.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/hotfix.pb.h"
#include "proto/system.pb.h"

namespace LocalWorld {

namespace {

// Answers the system commands of a client and applies patches to the configuration tables. A
// beginner's finished steps are bits of one 64-bit number in his record: DoNewbieStep sets a bit
// when the client reports the step, FinishStep when the service sees it. PatchTables changes the
// tables, keeps the patch in the world and pushes it to the players, and GetHotfixConfig hands out
// that same kept patch on request. AddSystemCommands has to run before any of the commands can be
// reached.
constexpr std::int32_t kLastStep = static_cast<std::int32_t>(ClientNewbieStep::Max);

// Steps count from 1, so step 1 is bit 0 with the value 1, and step 4 has the value 8. A step
// below 1 would shift by a negative count, so callers must rule it out.
std::int64_t BitOf(std::int32_t step) { return std::int64_t{1} << (step - 1); }

Reply GetHotfixConfig(World& world, Player&) { return MakePtr<Pb::PbHotfixConfig>(world.tablePatch); }

Reply DoNewbieStep(World& world, Player& player, const Pb::DoNewbieStepRequest& request) {
    const std::int32_t step = request.step();
    if (step < 1 || step > kLastStep) throw Refusal{ErrorCode::ErrUnexpectedNewbieStep};
    // The new name is set before the step is marked. If Rename refuses it, the step stays open and
    // the client can try again.
    if (step == static_cast<std::int32_t>(ClientNewbieStep::PickNickName))
        Rename(world, player, Protobuf::Deserialize<Pb::NameNation>(request.data())->name());
    player.extra.set_newbie_step(player.extra.newbie_step() | BitOf(step));
    const auto response = MakePtr<Pb::DoNewbieStepResponse>();
    response->set_step(step);
    response->mutable_rewards();
    return response;
}

// Replaces the whole list, so after "ms" the tank has that one skill and no other.
void SetSkills(TankEntity& tank, const std::vector<std::int32_t>& skills, std::int32_t level) {
    tank.Skills().Clear();
    for (const std::int32_t id : skills) {
        Pb::TankSkill& skill = *tank.Skills().Add();
        skill.set_skill_id(id);
        skill.set_level(level);
    }
}

// "uts" with a tank gives it all its skills, "ms" with tank, skill and level that one.
Reply Cheat(World&, Player& player, const Pb::CheatRequest& request) {
    std::istringstream words(request.data());
    std::int32_t tankId = 0;
    std::int32_t skill = 0;
    std::int32_t level = 1;
    // Words that are missing at the end leave the defaults: "5 7" reads tank 5 and skill 7, and
    // the level stays 1.
    words >> tankId >> skill >> level;
    const Ptr<TankEntity> tank = player.items.GetTank(tankId);
    const auto response = MakePtr<Pb::CheatResponse>();
    const bool isSkill = BaseConfigManager::Instance()->BattleConfigMgr->GetSkill(skill) != nullptr;
    response->set_success(tank && (request.command() == "uts" || (request.command() == "ms" && isSkill)));
    if (!response->success()) {
        response->set_std_err("no such command, tank or skill");
    } else if (request.command() == "ms") {
        SetSkills(*tank, {skill}, level);
    } else {
        std::vector<std::int32_t> all;
        for (const UnlockableSkillInfo& each : tank->Prototype()->UnlockableSkills)
            all.push_back(each.SkillId);
        SetSkills(*tank, all, 1);
    }
    return response;
}

Reply Feedback(World&, Player&, const Pb::FeedbackInfo&) { return MakePtr<Pb::SimpleResponse>(); }

} // namespace

// The push replaces all the steps that his client knows of, also those that it hasn't reported. So it is sent
// only for news.
void FinishStep(World& world, Player& player, ClientNewbieStep step) {
    const std::int64_t steps = player.extra.newbie_step() | BitOf(static_cast<std::int32_t>(step));
    if (steps == player.extra.newbie_step()) return;
    player.extra.set_newbie_step(steps);
    world.Push(player.Id(), "Player.NotifyNewbie",
               Make<Pb::PbInt64>([&](auto& push) { push.set_value(steps); }));
}

void PatchTables(World& world, const std::string& json) {
    const auto patch = MakePtr<Pb::PbUpdatePrototypes>();
    const auto status = google::protobuf::util::JsonStringToMessage(json.empty() ? "{}" : json, patch.Get());
    // Nothing has been changed yet, so a broken patch leaves the tables and the kept patch as they
    // were.
    if (!status.ok()) throw std::invalid_argument(status.ToString());
    BaseConfigManager::Instance()->UpdateConfig(patch);
    world.tablePatch.set_prototypes(Protobuf::Serialize(*patch));
    // The version is derived from the serialized patch, not from the JSON text. An empty text gets
    // the fixed version "0".
    world.tablePatch.set_version(json.empty() ? "0" : Util::MD5(world.tablePatch.prototypes()));
    const auto push = MakePtr<Pb::PbHotfixConfig>(world.tablePatch);
    for (const auto& [id, player] : world.players)
        world.Push(id, "System.NotifyHotfixConfigChanged", push);
}

void AddSystemCommands(World& world) {
    world.On("System.GetHotfixConfig", GetHotfixConfig);
    world.On("System.DoNewbieStep", DoNewbieStep);
    world.On("System.Cheat", Cheat);
    world.On("System.Feedback", Feedback);
}

} // namespace LocalWorld
