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
    // Creates the place below the parent, with its light beside it, and sets the scene's ambient light to its
    // colours. None, and an error in the log, for an unknown key.
    static Engine::Ref<MainStage> Create3DStage(std::string_view key,
                                                const Engine::Ref<Engine::Object>& parent);
    void DestroySelf(); // with its light

    const std::string& Keyname() const { return keyname; }
    const Ptr<Engine::Sprite>& BackgroundBg() const { return backgroundBg; }

private:
    Ptr<Engine::Sprite> backgroundBg; // the picture behind this place
    Engine::Color ambientGroundColor{0}, ambientEquatorColor{0}, ambientSkyColor{1};
    Engine::Ref<Engine::Object> lightNode;
    std::string keyname;
};

} // namespace Client::UI
