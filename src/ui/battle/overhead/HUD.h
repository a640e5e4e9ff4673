#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"
#include "rules/hits/BuffDamagePacket.h"

class HUDBloodPresenter;

namespace Client::Tank {
class GameTank;
}
namespace Client::UI::Battle {
class DropBloodController;
class HUDModeInfoController;
} // namespace Client::UI::Battle

// The signs over a tank of somebody else. Those of a boss and of the locked tank stay at the screen's edge
// when the tank is outside.
class HUD : public Engine::Component {
public:
    void SetPlayerName(const Client::Tank::GameTank& tank, bool isRobot, bool isTeam, std::int64_t playerId);
    void SetAlliance(bool ownSide, const std::string& newTankTypeName);
    void InitTankBlood(float durability, float total);
    void SetHealth(float durability, float total) const; // the animation of the last hit goes on
    void SetBlood(float durability, float total, const Pb::DamagePacket& hit);
    void SetBuffBlood(float durability, float total, const BuffDamagePacket& tick);
    void RemoveBuff(const Buff& buff);
    void SetTankPoint(std::int32_t points);
    void SetBuff(const OrderedMap<BuffId, Ptr<Buff>>& buffs, const BattlePlayer::PbBuffs* changed);

    void SetHudInfoActive(bool active); // the player has locked the tank, or let it go
    void SetHudNameActive(bool active);
    void HideHUD(); // the tank is destroyed
    void ShowRevengeIcon(bool show) { revengeImg->GetObject()->SetActive(show); }
    void SetExpression(std::int32_t itemId);
    void SetBuffAimActive(bool active) { aimObj->SetActive(active); }
    void SetPosition(const Engine::Vector3& point); // each frame
    void TakeAway() { rt->SetAnchoredPosition(OUTSIDE_POSITION); }

    // For HUDCanvas, which makes room for every sign.
    bool IsOutside() const { return rt->AnchoredPosition() == OUTSIDE_POSITION; }
    bool IsFollowed() const { return isFollowed; }
    bool IsLocked() const { return isFollowed && isInLock; }
    float Depth() const { return screenPos.z; }
    bool HasDetails() const; // whether it shows more than the sign of the tank's kind
    const Engine::Rectangle& Panel() const { return *panelRt; }
    const Engine::Rectangle& Details() const;
    const Engine::Rectangle& Sign() const { return tankTypeImg->GetRectangle(); }
    const Engine::Ref<Engine::Object>& DetailsObject() const { return detailsObj; }

protected:
    void OnCreate() override;

private:
    void SethudTopInfoActive(bool active, bool dead);
    void ShowInfo(bool active, bool dead);
    void ShowTankType(const Engine::Color& color);
    void ShowDirectionImage(bool show);
    bool PlaceAtEdge(const Engine::Vector2& way);
    bool PlaceAtPanel();

    static constexpr Engine::Vector2 OUTSIDE_POSITION{-10000, -10000};

    Engine::Ref<Client::UI::Battle::DropBloodController> dropBloodCtrl;
    Engine::Ref<Client::UI::Battle::HUDModeInfoController> modelInfoCtrl;
    Engine::Ref<HUDBloodPresenter> bloodPresent;
    Engine::Ref<Engine::Image> tankTypeImg;
    Engine::Ref<Engine::Object> hudTopInfoObj, detailsObj; // the second holds the first and the name
    Engine::Ref<Engine::Rectangle> rt, directionRt, directionPivotRt, panelRt;
    Engine::Ref<Engine::Image> revengeImg, expressionImg;
    Engine::Ref<Engine::Object> aimObj;
    Engine::Vector3 screenPos{0}; // pixels, and the depth
    bool Ammobay = false;         // the last hit blew the ammunition up
    std::int64_t attackTypeTimer = 0, hideTimer = 0;
    bool isAlliance = false;
    std::string tankTypeName;
    bool isSurvivalTeam = false;
    bool isBoss = false;
    bool isInLock = false;
    bool isFollowed = false; // stays at the screen's edge when the tank is outside
};
