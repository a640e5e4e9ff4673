#pragma once

#include <cstdint>
#include <functional>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/buffs/Buff.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// One buff of a tank. For the own tank it counts the seconds down and tells when they are over.
class BuffIconPresenter : public PanelPresenter {
public:
    enum class eColor { gray = 0, red = 1, blue = 2 };
    using BuffHide = std::function<void(const Ptr<Buff>&)>;

    void FlushBuffIcon(const Ptr<Buff>& newBuff, bool self, BuffHide onHide);
    void SetBuffIcon();
    void SetAnim(bool self);
    void DownTime();
    void Hide(); // without calling OnBuffHide
    void DoOnBuffHideFunction();
    static Engine::Color GetBuffColor(eColor color);

private:
    Engine::Ref<Engine::Image> buffIconImg, blackImg;
    Engine::Ref<Engine::Text> timeTxt;
    std::int32_t totleSecond = 0;
    BuffHide OnBuffHide;
    bool isSelf = false;
    Ptr<Buff> buff;
};

} // namespace Client::UI::Battle
