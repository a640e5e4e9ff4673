#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Image.h"
#include "proto/group.pb.h"
#include "ui/social/group/GroupFormPresenter.h"

namespace Client::UI::ArmyGroup {

class GroupSettingPresenter : public GroupFormPresenter {
public:
    void ShowGroup(const Pb::PbGroupInfo& group);
    void ShowName(const std::string& name) { groupNameTxt->SetText(name); }
    void ShowBadge(std::int32_t badge);
    std::int32_t Badge() const { return badgeId; }
    // The chosen number, or the present one if that isn't among the choices and no other was chosen.
    std::int64_t CupsRequired(std::int64_t present) const;

    void OnSaveClick() { Send("save"); }
    void OnChangeNameClick() { Send("changename"); }

protected:
    void ShowCups(std::int32_t cups) override { groupCupsTxt->SetText(std::to_string(cups)); }

private:
    Engine::Ref<Engine::Object> changeNameObj;
    Engine::Ref<Engine::Object> filedObj; // an input in place of the name, for scripts to use
    Engine::Ref<Engine::Text> groupNameTxt, groupCupsTxt;
    Engine::Ref<Engine::Image> groupIcon;
    std::int32_t badgeId = 0;
};

} // namespace Client::UI::ArmyGroup
