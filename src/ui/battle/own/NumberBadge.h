#pragma once

#include <cstdint>
#include <functional>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI::Battle {

// A number that grows while it can be seen, and begins anew after it has faded.
class NumberBadge {
public:
    NumberBadge(Engine::Ref<Engine::Image>& image, Engine::Ref<Engine::Text>& text, char sign)
        : image(image),
          text(text),
          sign(sign) {}

    std::int32_t Sum() const { return sum; }
    void Add(std::int32_t amount);
    void Restart() { sum = 0; }
    void SetAlpha(float alpha, float seconds,
                  std::function<void()> atEnd = nullptr); // after an alpha of 0, the next Add shows it again
    void Hide();                                          // fades
    void HideNow();

private:
    void Fade(float alpha, float seconds, std::function<void()> atEnd = nullptr);

    Engine::Ref<Engine::Image>& image;
    Engine::Ref<Engine::Text>& text;
    char sign;
    std::int32_t sum = 0;
    bool fading = false;
};

} // namespace Client::UI::Battle
