#pragma once

#include <set>
#include <string>

#include "engine/core/Math.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Common {

class CommonItemTipPresenter : public PanelPresenter {
public:
    struct Words {
        std::string name, description;
    };
    // Opens the tip offsetY canvas units above the world position, or below it where the screen ends. A
    // second call for the same position hides it again. Without a colour the name keeps the one that it has.
    void Show(const Words& words, const Engine::Color* nameColor, const Engine::Vector3& position,
              float offsetY);
    void CloseTip();
    void RevertRecordPos();

protected:
    void OnFrame() override;

private:
    void Place(const Engine::Vector2& tapped, float offsetY);
    Engine::Vector2 IconPlace() const;

    Engine::Ref<Engine::Text> tipName;
    Engine::Ref<Engine::Text> tipDes;
    Engine::Ref<Engine::Rectangle> tipLayout;
    Engine::Ref<Engine::Rectangle> tipBg;
    // Where the tip was opened last. The first tip at the origin therefore hides at once.
    Engine::Vector3 oldPos{0};
    Engine::Vector2 placedFor{0};     // size of the canvas
    Engine::Ref<Engine::Object> icon; // the icon that was tapped, if any
    Engine::Vector2 iconPlace{0};     // where it was then
    // Fingers that came down with the tip or after it. The first of them to lift closes it; a thumb that was
    // down before, to drive, doesn't.
    std::set<int> fingers;
};

} // namespace Client::UI::Common
