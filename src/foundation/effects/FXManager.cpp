/*
 * Turns an effect's kind and name into a template path, loads the template and places an instance
 * below a parent. The makers for single kinds go through CreateFX and then fetch the ParticleFX
 * from the root of the result; tank effects add an error in the log, interface effects are stopped
 * first. The manager has no fields, so nothing is carried from one call to the next.
 */
#include "foundation/effects/FXManager.h"

#include <array>

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"

namespace Client {

using Engine::Object;
using Engine::Ref;

namespace {

// Indexed by the value of FXType, so the order must stay that of the enum: SceneFX is 2 and picks
// the third folder.
constexpr std::array kFolders{"TankFX", "ProjectileFX", "SceneFX", "UIFX"};

bool IsEffect(const std::string& name) { return !name.empty() && name != "None"; }

Ref<ParticleFX> Particles(const Ref<Object>& effect) { return effect ? effect->Get<ParticleFX>() : nullptr; }

} // namespace

FXManager& FXManager::Instance() {
    static FXManager instance;
    return instance;
}

Ptr<Engine::Template> FXManager::LoadFX(const std::string& path) const {
    return path.empty() ? nullptr : Engine::Template::Load(path);
}

Ptr<Engine::Template> FXManager::LoadFX(FXType kind, const std::string& name) const {
    if (!IsEffect(name)) return nullptr;
    // TankFX with the name "Smoke" gives "FX/TankFX/Smoke". A kind outside the table makes at()
    // throw.
    return LoadFX(Engine::Format("FX/{0}/{1}", kFolders.at(static_cast<std::size_t>(kind)), name));
}

Ref<Object> FXManager::CreateFX(const std::string& name, FXType kind, const Ref<Object>& parent) const {
    const Ptr<Engine::Template> original = LoadFX(kind, name);
    const Ref<Object> effect = original ? Engine::Instantiate(original, parent) : nullptr;
    if (effect) effect->SetLocalPosition({0, 0, 0});
    return effect;
}

Ref<ParticleFX> FXManager::CreateTankFX(const std::string& name, const Ref<Object>& parent) const {
    const Ref<Object> effect = CreateFX(name, FXType::TankFX, parent);
    // An empty name and "None" give no effect on purpose, so only a real name is reported.
    if (!effect && IsEffect(name)) Engine::EngineLog::Error("FX {0} Not Found!", name);
    return Particles(effect);
}

Ref<ParticleFX> FXManager::CreateProjectileFX(const std::string& name, const Ref<Object>& parent) const {
    return Particles(CreateFX(name, FXType::ProjectileFX, parent));
}

Ref<ParticleFX> FXManager::CreateSceneFX(const std::string& name, const Ref<Object>& parent) const {
    return Particles(CreateFX(name, FXType::SceneFX, parent));
}

Ref<ParticleFX> FXManager::CreateUIFX(const std::string& name, const Ref<Object>& parent) const {
    const Ref<Object> effect = CreateFX(name, FXType::UIFX, parent);
    // Works on the object rather than on its ParticleFX, and lets a missing effect pass.
    SetParticleSystemActive(effect, false);
    return Particles(effect);
}

void FXManager::SetParticleSystemActive(const Ref<Object>& effect, bool active) const {
    if (!effect) return;
    if (active) effect->SetActive(true);
    for (const auto& system : effect->GetAllInChildren<Engine::ParticleSystem>(true))
        active ? system->Play() : system->Stop();
}

} // namespace Client
