#pragma once

#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

// Shows pictures one after the other on the image of its object, over and over, in real time.
class ImageAnimation : public Engine::Component {
public:
    // Starts an animation on the image's object, or changes the one that is there.
    static Engine::Ref<ImageAnimation> Begin(const Engine::Ref<Engine::Image>& image,
                                             const std::vector<Ptr<Engine::Sprite>>& sprites, float frameGap,
                                             bool autoNativeSize = false);
    // The first missing picture ends the frames.
    void SetSprites(const std::vector<Ptr<Engine::Sprite>>& sprites, float frameGap, bool autoNativeSize);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void CountFrames();
    void ShowFrame(int number);

    float m_frameGap = 0.1f; // seconds
    bool m_autoNativeSize = false;
    std::vector<Ptr<Engine::Sprite>> m_sprites;
    Engine::Ref<Engine::Image> image;
    int m_curFrame = 0;
    int m_spriteCount = 0;
    double m_lastTime = 0;
};
