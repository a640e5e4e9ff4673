#include "startup/ButtonPresser.h"

#include <cstdlib>

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"

using namespace Engine;

namespace Client {

namespace {

bool IsMeant(const Object& object, const std::string& name) {
    const std::string path = object.Path();
    return path.ends_with(name) && path.size() > name.size() && path[path.size() - name.size() - 1] == '/';
}

Ref<Object> FindControl(const World& world, const std::string& name) {
    for (const Ref<Object>& root : world.Roots())
        if (root->IsActiveInScene())
            for (const Ref<Control>& control : root->GetAllInChildren<Control>())
                if (IsMeant(*control->GetObject(), name)) return control->GetObject();
    return nullptr;
}

} // namespace

void ButtonPresser::Begin(std::vector<std::string> names) {
    const Ref<Object> object = World::Current().Create("ButtonPresser");
    object->KeepAcrossScenes();
    const Ref<ButtonPresser> presser = object->Add<ButtonPresser>();
    presser->names = std::move(names);
    presser->StartRoutine(presser->Press());
}

Routine ButtonPresser::Press() {
    TouchInput& touches = GetWorld().Part<TouchInput>();
    for (const std::string& name : names) {
        if (const float seconds = std::strtof(name.c_str(), nullptr); seconds > 0) {
            co_await Seconds(seconds);
            continue;
        }
        for (bool isPressed = false; !isPressed;) {
            co_await Seconds(0.1f);
            const Ref<Object> button = FindControl(GetWorld(), name);
            if (!button) continue;
            const Rectangle& place = Rectangle::Need(*button);
            const Vector2 pixel = place.LocalToScreen(place.Area().Center());
            touches.Select(nullptr);
            touches.Send({0, TouchPhase::Began, pixel});
            touches.Send({0, TouchPhase::Ended, pixel});
            co_await NextFrame();
            co_await NextFrame();
            co_await NextFrame();
            // Something that lies above it may have taken the touch.
            isPressed = !button || !button->IsActiveInScene() || touches.Selected() == button;
        }
        EngineLog::Normal("Pressed {0}", name);
    }
    EngineLog::Normal("Pressed all");
}

} // namespace Client
