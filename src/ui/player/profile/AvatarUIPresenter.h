/*
 * Declares the view of the avatar menu, which is told what to show and reports clicks as commands,
 * without choosing an avatar itself. The type buttons are rebuilt in a fixed order: ClearTypes,
 * one AddType for each type, then SetBtnsSelect.
 */
#pragma once

#include <cstddef>
#include <vector>

#include "data/records/items/ItemKinds.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::GrowthRoad {

class AvatarUIPresenter : public PanelPresenter {
public:
    void ClearTypes();
    // The counts become a text such as 3/5, for three usable avatars out of five.
    void AddType(AvatarType type, std::ptrdiff_t unlocked, std::ptrdiff_t all);
    void SetBtnsSelect(AvatarType type);
    // Compares the avatar with the one in use at the time of the call, and does not follow later
    // changes.
    void FlushSelectHeadData(const AvatarPrototype& avatar, bool unlocked);

    void OnTypeClick(const Engine::Ref<Engine::Object>& button);
    void OnUseClick() { Send("use"); }
    void OnGetAwardClick() { Send("getaward"); }
    void OnBackClick() { Send("back"); }

private:
    using Node = Engine::Ref<Engine::Object>;

    void SetAvatarTypeBtnData(const Node& button, AvatarType type, std::ptrdiff_t unlocked,
                              std::ptrdiff_t all) const;

    Engine::Ref<Engine::Image> headImg;
    Engine::Ref<Engine::Text> headNameTxt, headDesTxt, getPathTxt, useTxt;
    Node useObj, getAwardObj;
    Node maskObj; // over the avatar in use

    Node typeObj, typeBtnParentTran;
    std::vector<Node> btnTypeObjs; // all buttons that were made
    struct TypeButton {
        Node button;
        AvatarType type;
    };
    std::vector<TypeButton> typeDic; // the buttons that are shown
    Engine::Color grayColor, yellowColor, greenColor;
};

} // namespace Client::UI::GrowthRoad
