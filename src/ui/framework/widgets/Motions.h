#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tweens.h"

// Objects that move by themselves.

// Turns about the upright axis, 100 degrees a second.
class Rotate : public Engine::Component {
protected:
    void OnStart() override;
    void OnFrame() override;

private:
    Engine::Vector3 angle{0};
};

// Turns about one of its own axes for ever.
class RotateAnim : public Engine::Component {
public:
    enum class RotateDirec : std::int32_t { xDirec, yDirec, zDirec };
    enum class StartType : std::int32_t { Start, CallFunc };
    enum class RotateSequence : std::int32_t { clockwise, anticlockwise };

    // Begins to turn from this angle about the axis; the other angles become 0.
    void SetInitRotate(float startAngle, RotateDirec direction);

protected:
    void OnStart() override;

private:
    float time = 3; // seconds a turn
    RotateDirec direct = RotateDirec::yDirec;
    StartType startType = StartType::CallFunc;
    RotateSequence sequence = RotateSequence::clockwise; // counts only for turns about z
};

// Moves an image sideways to a target and lets it disappear there for a second, over and over.
class MoveAnim : public Engine::Component {
protected:
    void OnStart() override;
    void OnDestroy() override { tween.Stop(); }

private:
    Engine::Routine Loop();

    Engine::Ref<Engine::Object> targetTran, moveTran;
    float moveTime = 1;
    Engine::TweenHandle tween;
};

// Flies slowly ahead and is gone after two seconds.
class Bullet : public Engine::Component {
protected:
    void OnStart() override;
    void OnFrame() override;

private:
    double startTime = 0;
};

// A tap stops the flight of its object along its path or lets it go on; the secondary button starts it again.
class SimplePathControl : public Engine::Component {
protected:
    void OnFrame() override;
};
