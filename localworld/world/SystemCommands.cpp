// The first steps, feedback, and what game masters may do.

#include <sstream>

#include "foundation/util/Protobuf.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/hotfix.pb.h"
#include "proto/system.pb.h"

namespace LocalWorld {

namespace {

constexpr std::int32_t lastStep = static_cast<std::int32_t>(ClientNewbieStep::Max);

// The tables of the clients are those of this service: nothing to patch.
Reply GetHotfixConfig(World&, Player&) {
    const auto response = MakePtr<Pb::PbHotfixConfig>();
    response->set_version("0");
    return response;
}

Reply DoNewbieStep(World& world, Player& player, const Pb::DoNewbieStepRequest& request) {
    const std::int32_t step = request.step();
    if (step < 1 || step > lastStep) throw Refusal{ErrorCode::ErrUnexpectedNewbieStep};
    if (step == static_cast<std::int32_t>(ClientNewbieStep::PickNickName))
        Rename(world, player, Protobuf::Deserialize<Pb::NameNation>(request.data())->name());
    player.extra.set_newbie_step(player.extra.newbie_step() | std::int64_t{1} << (step - 1));
    const auto response = MakePtr<Pb::DoNewbieStepResponse>();
    response->set_step(step);
    response->mutable_rewards();
    return response;
}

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
    words >> tankId >> skill >> level;
    const Ptr<TankEntity> tank = player.items.GetTank(tankId);
    const auto response = MakePtr<Pb::CheatResponse>();
    response->set_success(tank && (request.command() == "uts" || (request.command() == "ms" && skill > 0)));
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

void AddSystemCommands(World& world) {
    world.On("System.GetHotfixConfig", GetHotfixConfig);
    world.On("System.DoNewbieStep", DoNewbieStep);
    world.On("System.Cheat", Cheat);
    world.On("System.Feedback", Feedback);
}

} // namespace LocalWorld
