#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/tanks/TankPrototype.h"
#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Team {

enum class TeamPost : std::int32_t { None, Leader, Member };

class TankTitlePresenter : public PanelPresenter {
public:
    struct Owner {
        std::string name;
        std::int32_t avatar = -1; // no head below 0
        TeamPost post = TeamPost::None;
    };
    // A tank that the tables lack leaves the title as it was.
    void ShowTank(std::int32_t tankId, std::int32_t cups, std::int32_t level, const Owner& owner);
    void ShowState(const std::string& text);
    void ShowCups(const std::string& text);
    void CountCupsTo(std::int32_t cups);

    void OnTitleClick() { Send("tanktitle"); }
    void OnHonorClick() { Send("tankhonor"); }
    void OnQualityClick() { Send("tankquality"); }

private:
    void ShowHonor(std::int32_t cups);
    void ShowPost(TeamPost post);
    void RaiseHonor(std::int32_t rank, float progress);

    Engine::Ref<Engine::Text> tankHonorLv, tankCups, tankNameTxt, tankLvTxt;
    Engine::Ref<Engine::Image> tankTypeImg, tankQualityImg;
    Engine::Ref<Engine::Image> honorFillMont; // the way to the next honour rank
    Engine::Ref<Engine::NumberTween> tankCupsTween;

    Engine::Ref<Engine::Text> playerNameTxt;
    Engine::Ref<Engine::Image> PostImg, headIcon;
    Engine::Ref<Engine::Object> headObj;
    Engine::Ref<Engine::Rectangle> contenFit; // as wide as the texts about the player
    Engine::Ref<Engine::Object> stateObj;
    Engine::Ref<Engine::Text> stateTxt;

    std::vector<Ptr<Engine::Sprite>> postArr;    // leader, member
    std::vector<Ptr<Engine::Sprite>> qualitySpr; // frames, the first for quality 1
    std::string tankLvUpFx;                      // the effect for a new honour rank
    Engine::Ref<Engine::Object> tankLvUpParent;
    Engine::Ref<ParticleFX> tankFx; // made at its first use
};

} // namespace Client::UI::Team
