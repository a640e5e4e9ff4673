#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "foundation/effects/ParticleFX.h"

namespace Client {

// Kinds of effects, named as the folders of their templates.
enum class FXType { TankFX, ProjectileFX, SceneFX, UIFX };

// Makes effects by their names. An empty name and "None" mean no effect; a name that doesn't exist gives none
// as well. Main thread only.
class FXManager {
public:
    static FXManager& Instance();

    Ptr<Engine::Template> LoadFX(const std::string& path) const;
    Ptr<Engine::Template> LoadFX(FXType kind, const std::string& name) const;

    // The effect stands at the parent's origin, or at that of the scene if there is no parent.
    Engine::Ref<Engine::Object> CreateFX(const std::string& name, FXType kind,
                                         const Engine::Ref<Engine::Object>& parent) const;
    Engine::Ref<ParticleFX> CreateTankFX(const std::string& name,
                                         const Engine::Ref<Engine::Object>& parent) const;
    Engine::Ref<ParticleFX> CreateProjectileFX(const std::string& name,
                                               const Engine::Ref<Engine::Object>& parent) const;
    Engine::Ref<ParticleFX> CreateSceneFX(const std::string& name,
                                          const Engine::Ref<Engine::Object>& parent) const;
    // The effect stands still until it is played.
    Engine::Ref<ParticleFX> CreateUIFX(const std::string& name,
                                       const Engine::Ref<Engine::Object>& parent) const;

    // Plays an effect, or stops its particles and leaves it switched on. None changes nothing.
    void SetParticleSystemActive(const Engine::Ref<Engine::Object>& effect, bool active) const;
};

} // namespace Client
