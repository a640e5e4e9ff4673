#include "ui/framework/widgets/Motions.h"

#include "engine/draw/PathFlight.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/TouchInput.h"

using Engine::Tweens;
using Engine::Vector3;

void Rotate::OnStart() { angle = GetObject()->Euler(); }

void Rotate::OnFrame() {
    angle.y += 100 * GetWorld().FrameSeconds();
    GetObject()->SetEuler(angle);
}

void RotateAnim::OnStart() {
    if (startType == StartType::Start) SetInitRotate(0, direct);
}

void RotateAnim::SetInitRotate(float startAngle, RotateDirec direction) {
    Tweens::Stop(GetObject());
    direct = direction;
    Vector3 axis(0);
    axis[static_cast<int>(direction)] = 1;
    GetObject()->SetLocalEuler(axis * startAngle);
    const bool back = direction == RotateDirec::zDirec && sequence == RotateSequence::anticlockwise;
    Tweens::Turn(GetObject(), axis * (back ? -360.0f : 360.0f),
                 {.seconds = time, .ease = Engine::Ease::Linear, .loop = Engine::Loop::Restart});
}

void MoveAnim::OnStart() { StartRoutine(Loop()); }

Engine::Routine MoveAnim::Loop() {
    const Engine::Ref<Engine::Image> image = moveTran->Get<Engine::Image>();
    const Vector3 start = moveTran->LocalPosition();
    const float end = targetTran->LocalPosition().x;
    const Engine::Until arrived{[this] { return !tween.IsRunning(); }};
    while (true) {
        moveTran->SetLocalPosition(start);
        image->SetAlpha(1);
        tween = Tweens::Move(moveTran, {end, start.y, start.z},
                             {.seconds = moveTime, .ease = Engine::Ease::Linear});
        co_await arrived;
        image->SetAlpha(0);
        co_await Engine::Seconds{1};
    }
}

void Bullet::OnStart() { startTime = GetWorld().RealTime(); }

void Bullet::OnFrame() {
    const Engine::Ref<Engine::Object> object = GetObject();
    object->SetPosition(object->Position() + object->Forward() * (0.8f * GetWorld().FrameSeconds()));
    if (GetWorld().RealTime() - startTime > 2) object->Destroy();
}

void SimplePathControl::OnFrame() {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    const Engine::Ref<Engine::PathFlight> flight = Get<Engine::PathFlight>();
    if (input.PointerWentUp()) flight->IsPlaying() ? flight->Pause() : flight->Play();
    if (input.WentUp(Engine::Key::SecondaryButton)) {
        flight->Seek(0);
        if (!flight->IsPlaying()) flight->Play();
    }
}
