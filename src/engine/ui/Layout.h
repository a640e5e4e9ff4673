#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Something with a size that it would like to have: a text, a picture, a row of things. The height may depend
// on the present width.
class Preferring {
public:
    virtual ~Preferring() = default;
    virtual float PreferredWidth() const = 0;
    virtual float PreferredHeight() const = 0;
};

// Sizes its own rectangle or places and sizes what lies in it. It is called whenever a size that it may build
// on has changed, and must come to rest: the same sizes give the same result.
class Layout : public Component {
public:
    virtual void Apply() = 0;

protected:
    void OnEnable() override;
    // To be called after a change of a setting.
    void Changed();
};

} // namespace Engine
