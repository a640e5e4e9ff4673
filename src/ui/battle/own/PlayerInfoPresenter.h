#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_event.pb.h"
#include "ui/battle/own/NumberBadge.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// What the player sees of his own tank: its health and what changes it, its magazine, its speed.
class PlayerInfoPresenter : public PanelPresenter {
public:
    using Object = Engine::Object;

    void Initialize() override;

    const Engine::Ref<Object>& BuffParentTran() const { return buffParentTran; }
    const Engine::Ref<Object>& StarObj() const { return starObj; }
    const Engine::Ref<Object>& StarParentTran() const { return starParentTran; }

    // Numbers beside the bar: healed, lost over time, lost to hits.
    void InitHurt();
    void SetIncrBlood(std::int32_t amount) { healed.Add(amount); }
    void HideIncrBlood() { healed.Hide(); }
    void SetReduceBlood(std::int32_t amount, int background, bool hideNow);
    void HideReduceBlood() { drained.Hide(); }
    void SetHurtBlood(std::int32_t amount, int background);
    void HideHurtBlood() { hurt.Hide(); }
    void SetHurtData(int background, const Pb::DamagePacket& hit);
    void SetIncrAlpha(float alpha, float seconds, std::function<void()> atEnd);
    void SetReduceAlpha(float alpha, float seconds, std::function<void()> atEnd);
    void SetHurtAlpha(float alpha, float seconds, std::function<void()> atEnd);

    // Health. The bar turns red when it is low, and stays so until InitPlayerHp.
    void InitPlayerHp();
    void FlushPlayerHp();

    void SetPlayerActive(std::int32_t mode);
    void SetBuffIconImage(const std::string& icon); // flashes
    void SetBatteryNum(std::int32_t count);
    void SetVelocity(const std::string& text) { velocityTxt->SetText(text); }

    // The magazine
    void SetAmmunitionCount(std::int32_t current, std::int32_t capacity);
    void RefreshAmmunitionCount(std::int32_t current, std::int32_t capacity);
    // Fills the bar from one number of shells to another. The whole way takes "seconds", of which "passed"
    // are over.
    void SetAmmunitionReloadAnimation(std::int32_t from, std::int32_t to, std::int32_t capacity,
                                      float seconds, float passed = 0);
    void SetTimelyLoadAmmunitionReloadAnimation(std::int32_t from, std::int32_t to, std::int32_t capacity,
                                                float seconds, float passed);
    void StopAmmunitionReloadAnimation() { ammunitionAnimationTweener.Stop(); }
    void OnReloadTimeChanged(float seconds);
    void SetManulReloadButtonActive(bool active) { maualLoadButton->SetActive(active); }
    void OnManualReloadButtonClicked() { Send("manualReload"); }

private:
    bool ShowHealth(float& share); // false without a tank
    void SetBarColor(const Engine::Color& color);
    void Load(std::int32_t from, std::int32_t to, std::int32_t capacity, float start, float seconds);

    Engine::Ref<Engine::Image> bloodSld, bloodAnimSld; // the second shrinks slowly after the first
    Engine::Ref<Engine::Text> hpTxt;
    Engine::Ref<Object> buffParentTran, starObj, starParentTran;
    Engine::Ref<Engine::Image> buffIconImg;
    Engine::Ref<Object> batteryObj;
    Engine::Ref<Engine::Text> batteryNumTxt;
    Engine::Ref<Engine::Image> addBloodImg, debuffHurtImg, enemyHurtImg;
    Engine::Ref<Engine::Text> incrBloodTxt, debuffHurtTxt, enemyHurtTxt;
    std::vector<Ptr<Engine::Sprite>> hurtBgImgArr; // penetration or collision, ricochet, no penetration
    Engine::Ref<Engine::Text> velocityTxt;
    Engine::Ref<Object> ammunitionParent, ammunitionLine;
    Engine::Ref<Engine::Image> ammunitionProgress, ammunitionAnimationProgress;
    Engine::Ref<Engine::Text> ammunitionText;
    Engine::Ref<Object> maualLoadButton;
    Engine::Color lowBloodColor, normalBloodColor;

    NumberBadge healed{addBloodImg, incrBloodTxt, '+'};
    NumberBadge drained{debuffHurtImg, debuffHurtTxt, '-'};
    NumberBadge hurt{enemyHurtImg, enemyHurtTxt, '-'};
    std::int64_t hideTimer = 0;
    std::vector<Engine::Ref<Object>> ammunitionLines;
    Engine::TweenHandle ammunitionAnimationTweener;
    std::int32_t fromAmmunition = 0, targetAmmunition = 0, totalAmmunition = 0; // of the running reload
};

} // namespace Client::UI::Battle
