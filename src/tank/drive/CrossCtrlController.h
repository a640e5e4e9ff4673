#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

// The looks of the cross pad, which drives in place of the stick: lights the arrows of the one of eight
// directions that the thumb is on.
class CrossCtrlController : public Engine::Component,
                            public Engine::PressHandler,
                            public Engine::DragHandler {
public:
    void InitPlayerCtrl(); // as when nobody touches it

    void OnPointerDown(const Engine::Pointer& pointer) override;
    void OnPointerUp(const Engine::Pointer& pointer) override;
    bool DragsAtOnce() const override { return true; }
    void OnDrag(const Engine::Pointer& pointer) override;

    static bool touching; // a finger is on a cross pad, so it doesn't turn the camera

protected:
    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void Track(const Engine::Pointer& pointer);
    void Select(int sector);
    void Light(int sector, bool on);

    std::vector<Engine::Ref<Engine::Image>> imageArr; // the four arrows: up, right, down, left
    std::vector<Engine::Ref<Engine::Object>> lightObjArr;
    Engine::Ref<Engine::Object> moveTrans; // points to where the thumb is
    int selectIndex = -1;                  // clockwise from up, -1 for none
    int finger = -1;                       // the first one that touches the pad
};
