/*
 * Holds the parts of the kill notice and the state that lets one panel show kill after kill. A
 * caller gives the players and a handler to SetAttackTipsData and has nothing more to do: the
 * panel fades, hides itself and then calls the handler. The star rows, the timer key and the
 * handler are fields because the later stages need them after that call has returned.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_event.pb.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/helpers/ClientBattles.h"

namespace Engine {
class Layout;
}

namespace Client::UI::Battle {

// Shows for some seconds who destroyed whom.
class KillTipIconPresenter : public PanelPresenter {
public:
    using Player = Ptr<BattlePlayer>;

    // A death in the storm has no attacker.
    void SetAttackTipsData(const Player& attacker, const Player& victim, std::int32_t victimPoints,
                           Pb::DeadReason reason, std::function<void()> hidden);
    Ptr<Engine::Sprite> GetSpriteName(AttackKillType type) const;

protected:
    void OnCreate() override;

private:
    using Stars = std::vector<Engine::Ref<Engine::Object>>;

    void SetNames(const Player& attacker, const Player& victim);
    void SetPoints(const Player& attacker, std::int32_t victimPoints);
    void CreateStar(const Engine::Ref<Engine::Object>& row, Stars& stars, std::int32_t count);
    void FlyStars();
    void SetIconAlpha(float seconds, float alpha);
    void ShowDownTime();

    Engine::Ref<Engine::Image> killHead, underKillHead, killIconImg, killTipsIconBgImg, killTipsIcon2;
    Engine::Ref<ImageScale> killImgScale, underKillImgScale;
    Engine::Ref<Engine::Text> killNameTxt, underKillNameTxt;
    Engine::Ref<Engine::Object> star1Parent, star2Parent, starObj; // the killer's, the victim's
    Engine::Ref<Engine::Image> attackBatteryImg, underAttackBatteryImg;
    Engine::Ref<Engine::Text> attackBatteryNumTxt, underAttackBatteryNumTxt;
    std::vector<Ptr<Engine::Sprite>> frameArr; // own side, the other one
    // Taken from star2Parent in OnCreate, so it arranges the victim's row only.
    Engine::Ref<Engine::Layout> horizontalLayoutGroup;
    float initNamePos = 0;
    bool attackIsPlayer = false; // the killer is on the player's side
    // Handed to StarRow::Show for each kill; the fade reads the first list, the star flight the
    // second.
    Stars star1ObjList, star2ObjList;
    std::int64_t despawnTimeKey = 0;
    // May be empty; ShowDownTime tests it before the call.
    std::function<void()> backFunc;
};

} // namespace Client::UI::Battle
