/*
 * Lets the player choose a place for a summon, marked by a circle and an arc from his tank. The
 * "PrepareSummonSkill" notification opens or closes the display; on opening, FitTo takes the reach
 * and the look from the skill, and Place runs at once and then in each late frame. Place leaves
 * the position and angles in SummonCirclePosRot. CalculateTarget has to run before RenderArc,
 * which draws with the distance and the direction found there.
 */
#include "battle/field/SummonSkillCircle.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "battle/field/SummonCirclePosRot.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "battle/session/BattleScene.h"
#include "engine/draw/Camera.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::Battle {

using namespace Engine;

namespace {

constexpr float kMargin = 10;        // m between a summon and the end of the field
constexpr float kUsualFarthest = 40; // for skills that don't say
constexpr float kSteepest = 20;      // degrees that the camera looks down for the nearest place

Vector3 Flat(const Vector3& way) { return {way.x, 0, way.z}; }

} // namespace

void SummonSkillCircle::OnStart() {
    if (!lineRenderer) lineRenderer = Get<LineRenderer>();
    lineRenderer->startColor = lineRenderer->endColor = {0, 1, 0, 1};
    lineRenderer->startWidth = 0.02f;
    lineRenderer->endWidth = 0.08f;
    meshRenderer = circle->Get<MeshRenderer>();
    // FitTo changes the scale and the material for some skills and needs these to go back.
    usualScale = circle->LocalScale();
    usualMaterial = meshRenderer->material;
    if (const Ptr<BattleScenePrototype> scene = SceneOfBattle()) {
        mapRange = Vector2(scene->RangeX, scene->RangeZ) - kMargin;
        sceneRange = {scene->FullRangeX, scene->FullRangeZ};
        center = ClientExtensions::ToVector3(scene->Center);
    }
    NotificationCenter::DefaultCenter().AddObserver(this, "PrepareSummonSkill",
                                                    &SummonSkillCircle::ShowSummonCirle);
}

void SummonSkillCircle::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- for which skill

void SummonSkillCircle::ShowSummonCirle(NotificationArgs& args) {
    show = args.at(0).As<bool>();
    lineRenderer->SetEnabled(show);
    circle->SetActive(show);
    // Closing ends here, so that notification needs no skill as its second argument.
    if (!show) return;
    FitTo(*args.at(1).As<Ptr<Skill>>());
    Place(); // he may let go of the button before the next frame
}

void SummonSkillCircle::FitTo(const Skill& skill) {
    const auto summons = std::ranges::find(skill.Effects, EffectType::SummonNpc, &EffectPrototype::Type);
    // An effect with fewer than four parameters doesn't count as naming a reach: 40 is used then,
    // and the circle keeps its usual look even for a Dropmark.
    const bool saysHowFar = summons != skill.Effects.end() && (*summons)->Parameters.Params.size() >= 4;
    maxDistance = saysHowFar ? (*summons)->Parameters.S() : kUsualFarthest;
    if (saysHowFar && ClientExtensions::GetSummonType(skill) == TankType::Dropmark) {
        radius =
            ClientExtensions::GetSummonObjectProperty(skill, ComponentType::Gun, TankPropertyId::Accuracy);
        // An accuracy of 5 gives a scale of 30 in both level directions.
        circle->SetLocalScale({6 * radius, 100, 6 * radius});
        meshRenderer->material = Material::Find("FX/Materials/SummonCircleMaterial01");
    } else {
        // The same circle serves all skills, so what an earlier one changed has to be undone.
        circle->SetLocalScale(usualScale);
        meshRenderer->material = usualMaterial;
    }
}

// --- where

void SummonSkillCircle::OnLateFrame() {
    if (show) Place();
}

void SummonSkillCircle::OnPicture() {
    const auto tank = show && BattleManager::Instance ? BattleManager::Instance->PlayerGameTank() : nullptr;
    if (tank) GetObject()->ShowWith(*tank->GetObject());
}

void SummonSkillCircle::Place() {
    const Ref<Tank::GameTank> tank =
        BattleManager::Instance ? BattleManager::Instance->PlayerGameTank() : nullptr;
    // Without a tank or a camera the last place stays in SummonCirclePosRot.
    if (!tank || !Camera::Main(GetWorld())) return;
    const Vector3 origin = tank->GetObject()->Position();
    Vector3 forward;
    const Vector3 target = CalculateTarget(origin, forward);
    circle->SetPosition(target);
    SummonCirclePosRot::Pos = target;
    SummonCirclePosRot::Rot = CalculateRot(origin);
    RenderArc(origin, forward, target);
}

// The lower the camera looks, the nearer the place. In the view from above the player points right at it.
Vector3 SummonSkillCircle::CalculateTarget(const Vector3& origin, Vector3& forward) {
    const Ref<Object> eye = Camera::Main(GetWorld())->GetObject();
    forward = Normalized(Flat(eye->Forward()));
    // The angle is taken with its sign, so 350 is -10, a look upward, and is held at 0. Looking
    // down by 5 of the 20 degrees gives 0.25, which with a reach of 40 puts the place at 32.5.
    const float down = std::clamp(DeltaAngle(0, eye->Euler().x) / kSteepest, 0.0f, 1.0f);
    distance = Lerp(maxDistance, MinDistance, down);
    Vector3 target = origin + forward * distance;
    const bool isAbove = CameraManager::Instance && CameraManager::Instance->RocketAim();
    if (isAbove) {
        // The aim replaces the place ahead of the tank, so distance and direction are worked out
        // again for the arc.
        target = BattleManager::Instance->PlayerGameTank()->FireCtrl()->TargetPosition();
        distance = glm::length(Flat(target - origin));
        forward = Normalized(Flat(target - origin));
    }
    // A whole width of 500 and a mapRange of 390 give a border of 55, so x stays between 55 and
    // 445. The y of the border serves for z.
    const Vector2 border = (sceneRange - mapRange) * 0.5f;
    target.x = std::clamp(target.x, border.x, sceneRange.x - border.x);
    target.z = std::clamp(target.z, border.y, sceneRange.y - border.y);
    // On hills the tank's own height would be below the ground there, or above it.
    if (!isAbove) target.y = VLCreater::GroundHeight(target, Layers::kDrivable).value_or(target.y);
    return target;
}

// The summon looks away from the middle of the map.
Vector3 SummonSkillCircle::CalculateRot(const Vector3& origin) const {
    // The way runs from the center to the tank, not to the target: a tank at x 300 with the center
    // at x 200 gives a look along positive x.
    return ToEuler(LookRotation(Flat(origin - center)));
}

void SummonSkillCircle::RenderArc(const Vector3& origin, const Vector3& forward, const Vector3& target) {
    // The points go before the check, so that an old arc doesn't stay when there is none to draw.
    lineRenderer->points.clear();
    if (distance == 0) return; // the place is in the tank itself: no arc leads there
    arcArray.front() = origin;
    arcArray.back() = target;
    // The ends are set exactly above; the loop fills the 99 points between them.
    for (int i = 1; i < resolution; ++i) {
        const float share = static_cast<float>(i) / resolution, fromTop = 2 * share - 1;
        // A parabola on top of a straight slope to the target's height: at share 0.5 the rise is
        // the full 10, at 0.25 it is 7.5, and at both ends it is zero.
        arcArray[static_cast<std::size_t>(i)] =
            origin + forward * (distance * share) +
            kUp * (Height * (1 - fromTop * fromTop) + (target.y - origin.y) * share);
    }
    lineRenderer->points.assign(arcArray.begin(), arcArray.end());
}

} // namespace Client::Battle
