#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/play/PlayStep.h"
#include "engine/reflect/Marks.h"

namespace Engine {

class Object;
class World;

// Where the target of a step is on the screen now, or why it isn't.
struct REFL(hidden) Spot {
    Ref<Object> widget; // none for a place on the screen
    Vector2 pixel{0};
    std::string trouble; // empty when it was found

    explicit operator bool() const { return trouble.empty(); }

    // Finds the target even if something lies over it.
    static Spot Seen(World& world, const PlayTarget& target);
    // Finds a place where a finger reaches the target.
    static Spot Touchable(World& world, const PlayTarget& target);
    // What takes a finger at this pixel in place of the widget; none when nothing does.
    static Ref<Object> Cover(const Object& widget, const Vector2& pixel);

    // The text of the object, or the first one below it, as the player reads it: without tags.
    static std::string TextOf(const Object& object);
};

} // namespace Engine
