/*
 * Holds the images, texts and colours of a base's health bar and takes its data through three
 * calls: one for the first values with the side and the names, one for the position, and one that
 * brings the health together with its maximum and the amount lost.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/battle/overhead/HitPop.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The bar over a base.
class NPCHUDPresenter : public PanelPresenter {
public:
    void InitBuildHp(float health, bool isAllience, const std::string& baseName,
                     const std::string& tankTypeName);
    void SetPosition(const Engine::Vector3& point);
    void SetBuildHp(float health, float most, float reduced);

protected:
    void OnCreate() override;

private:
    void ShowReduced(float reduced);

    Engine::Ref<Engine::Image> hpFill, reduceFill, hpBgImg; // the second follows half a second later
    Engine::Ref<Engine::Text> curHpTxt, reduceHpTxt, baseNameTxt;
    Engine::Ref<Engine::Image> tankTypeImg;
    Engine::Color teamColor, enemyColor, alphaTeamColor, alphaEnemyColor;
    Engine::Ref<Engine::Rectangle> rect;
    Engine::Vector3 initPos{0}; // of the number
    float reduce = 0;
    HitPop pop;
    std::int64_t hurtTimer = 0;
};

} // namespace Client::UI::Battle
