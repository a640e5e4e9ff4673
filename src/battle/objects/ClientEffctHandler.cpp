/*
 * Answers the effects of skills on the client. ClientHandle reports success; the others go through
 * NotYet, which logs the effect's name as a warning and returns false, so that their result tells
 * the two cases apart.
 */
#include "battle/objects/ClientEffctHandler.h"

#include "engine/core/EngineLog.h"

namespace Client::Battle {

namespace {

// The tanks of the battle's scene aren't there yet.
bool NotYet(const char* effect) {
    Engine::EngineLog::Warning("{0} of a skill does nothing yet", effect);
    return false;
}

} // namespace

bool ClientEffctHandler::LaunchSmokeBomb(BattlePlayer&, const EffectParams&) {
    return NotYet("LaunchSmokeBomb");
}

bool ClientEffctHandler::LaunchWeapon(BattlePlayer&, const EffectParams&) { return NotYet("LaunchWeapon"); }

bool ClientEffctHandler::ImmediateLoading(BattlePlayer&, const EffectParams&) {
    return NotYet("ImmediateLoading");
}

// Has nothing to do here, so it returns true without a line in the log.
bool ClientEffctHandler::ClientHandle(BattlePlayer&, const EffectParams&) { return true; }

bool ClientEffctHandler::Sniper(BattlePlayer&, const EffectParams&) { return NotYet("Sniper"); }

bool ClientEffctHandler::ChangeMainWeapon(BattlePlayer&, const EffectParams&) {
    return NotYet("ChangeMainWeapon");
}

} // namespace Client::Battle
