#pragma once

#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/social/group/BaseNotice.h"

namespace Client::UI::ArmyGroup {

// One line of text: what has happened in the group.
class NoticeTxtController : public BaseNotice {
public:
    void RefreshUI(const Ptr<GroupNotice>& notice, Accept accept, IconClick iconClick) override;

private:
    Engine::Ref<Engine::Text> txt;
    Engine::Ref<Engine::Image> img; // behind the text
    std::string atlas;              // of the pictures behind lines
};

} // namespace Client::UI::ArmyGroup
