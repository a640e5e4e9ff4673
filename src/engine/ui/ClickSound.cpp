/*
 * Plays the sound of a ClickSound on the control's own object, even an empty one, or else kUsual.
 */
#include "engine/ui/ClickSound.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"

namespace Engine {

void ClickSound::PlayFor(const Component& control) {
    const Ref<ClickSound> own = control.GetObject()->Get<ClickSound>();
    control.GetWorld().Part<Sounds>().Play(own ? own->sound : kUsual);
}

} // namespace Engine
