#pragma once

#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"

namespace Client::UI {

// What surrounds the hall's turntable: one of the places that players can choose.
class MainStage : public Engine::Component {
public:
    // Below the parent, with its light beside it and the scene's light in the shade set to its colours. None,
    // and an error in the log, for an unknown key.
    static Engine::Ref<MainStage> Create3DStage(std::string_view key,
                                                const Engine::Ref<Engine::Object>& parent);
    void DestroySelf(); // with its light

    const std::string& Keyname() const { return keyname; }
    const Ptr<Engine::Sprite>& BackgroundBg() const { return backgroundBg; }

private:
    Ptr<Engine::Sprite> backgroundBg; // to be shown behind it
    Engine::Color ambientGroundColor{0}, ambientEquatorColor{0}, ambientSkyColor{1};
    Engine::Ref<Engine::Object> lightNode;
    std::string keyname;
};

} // namespace Client::UI
