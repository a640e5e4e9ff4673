/*
 * Puts together the world, its battles and the web side, and drives them. Work on the world after
 * its construction goes through world.service.Run, also when the accounts hand over a player's new
 * token. Tick takes the world first, then the timers, then the battles.
 */
#include "localworld/Services.h"

#include "foundation/timing/TimerManager.h"
#include "localworld/web/Gate.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/Topics.h"
#include "rules/SkillManager.h"
#include "rules/hits/BattleCalculator.h"
#include "rules/skills/EffctHandler.h"

namespace LocalWorld {

// The folder is used for the patch's path before it is moved into the resources. That holds
// because members are initialised in the order of their declaration.
Services::Services(const Ptr<const Protocol>& protocol, std::filesystem::path folder, Ports ports,
                   const std::filesystem::path& kept)
    : world(protocol, ports.game, {.kept = kept, .tablePatch = folder / "patch.json"}),
      battles(world),
      web(ports.web),
      resources(web, std::move(folder)),
      accounts(web, world.service.Port(), kept, [this](const std::string& token, std::int64_t player) {
          world.service.Run([&] { world.service.tokens.Add(token, player); });
      }) {
    AddGate(web, resources);
    world.service.Run([this] {
        SetWebHost(world, web.Host());
        PostNotice(world, 2, "Local_Steppe", "Local_SteppeText", resources.PictureUrl("AmberSteppe"));
    });
}

void Services::TakeOverRules() {
    world.service.Run([] {
        SkillManager::RegistAllHandlers(MakePtr<EffctHandler>());
        BattleCalculator::Get().Init();
    });
}

void Services::Tick() {
    world.service.Run([this] {
        world.Attempt([this] { world.Tick(); });
        TimerManager::Instance().Check();
        world.Attempt([this] { battles.Tick(); });
    });
}

} // namespace LocalWorld
