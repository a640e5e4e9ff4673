#include "ui/framework/widgets/ImageAnimation.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"

using Engine::Image;
using Engine::Ref;
using Sprites = std::vector<Ptr<Engine::Sprite>>;

Ref<ImageAnimation> ImageAnimation::Begin(const Ref<Image>& image, const Sprites& sprites, float frameGap,
                                          bool autoNativeSize) {
    Ref<ImageAnimation> animation = image->Get<ImageAnimation>();
    if (!animation) animation = image->GetObject()->Add<ImageAnimation>();
    animation->SetSprites(sprites, frameGap, autoNativeSize);
    return animation;
}

void ImageAnimation::SetSprites(const Sprites& sprites, float frameGap, bool autoNativeSize) {
    m_sprites = sprites;
    m_frameGap = frameGap;
    m_autoNativeSize = autoNativeSize;
    CountFrames();
}

void ImageAnimation::OnCreate() {
    image = Get<Image>();
    CountFrames();
}

void ImageAnimation::CountFrames() {
    m_spriteCount = static_cast<int>(std::ranges::find_if(m_sprites, [](const auto& s) { return !s; }) -
                                     m_sprites.begin());
    ShowFrame(0);
}

void ImageAnimation::ShowFrame(int number) {
    m_curFrame = number;
    if (!image || number >= m_spriteCount) return;
    image->SetSprite(m_sprites[static_cast<std::size_t>(number)]);
    if (m_autoNativeSize) image->SetNativeSize();
}

void ImageAnimation::OnFrame() {
    const double now = GetWorld().RealTime();
    if (m_spriteCount == 0 || now - m_lastTime <= m_frameGap) return;
    m_lastTime = now;
    ShowFrame((m_curFrame + 1) % m_spriteCount);
}
