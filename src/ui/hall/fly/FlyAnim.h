#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"

namespace Client::UI::MainScene {

// Icons that burst out of one place and then fly to another. The layout's animation brings them out and calls
// OnAnimPlayEnd with its last mark.
class FlyAnim : public Engine::Component {
public:
    void OnAnimPlayEnd();

protected:
    void OnDisable() override;

    // Shows the sprite on so many icons, chosen at random.
    void Burst(std::string_view state, int count, const Ptr<Engine::Sprite>& sprite);
    const std::vector<Engine::Ref<Engine::Object>>& Icons();
    // The burst is over and the icons leave for their target.
    virtual void OnLeave() {}
    virtual void OnArrive() = 0; // the first icon is there

    Engine::Ref<Engine::Object> targetTran; // none: the icons stay where the burst has brought them
    std::function<void()> AnimPlayEnd;      // runs once, when the icons leave
    std::function<void()> OnBackFunc;       // runs once, when the first of them arrives
    float moveSpeed = 1200;                 // canvas units a second

private:
    Engine::Ref<Engine::Animator> anim;
    std::vector<Engine::Ref<Engine::Object>> tranList;
};

// Runs the action and clears it before, so that it runs only once and may set a new one.
void RunOnce(std::function<void()>& action);

} // namespace Client::UI::MainScene
