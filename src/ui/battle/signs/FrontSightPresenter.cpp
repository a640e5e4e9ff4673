/*
 * Draws the sight, the lock frame and the missile lock signs. Points in the world go through
 * GetUIPosition, which projects them with the main camera into the space of the panel's parent,
 * where frame corners and signs are placed. Visibility flags, the last lock type and the last
 * missile target are remembered, so that repeated calls skip work or don't restart an animation.
 * Missile signs must be switched on with ShowMissileLockSigns before a refresh places them.
 */
#include "ui/battle/signs/FrontSightPresenter.h"

#include "battle/objects/GameBaseObject.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/draw/Camera.h"
#include "engine/templates/Template.h"
#include "foundation/util/EnumText.h"
#include "ui/helpers/ClientUtil.h"

using Corvane::Ironvale::Common::WeaponType;
using Engine::Ref;
using Engine::Vector2;

namespace Client::UI::Battle {

namespace {

// Several weapons share a sight.
WeaponType SightOf(WeaponType type) {
    switch (type) {
    case WeaponType::EMP:
    case WeaponType::Mortar:
    case WeaponType::BallisticMissile: return WeaponType::Rocket;
    case WeaponType::GunshotMissile: return WeaponType::Gun;
    default: return type;
    }
}

} // namespace

void FrontSightPresenter::Initialize() { ShowSniperMarks(false); }

void FrontSightPresenter::ShowSniperMarks(bool show) {
    for (const Ref<Object>& mark : {leftRuleObj, rightRuleObj, ruleObj})
        mark->SetActive(show);
}

void FrontSightPresenter::SetFrontSinghtImg(WeaponType type) {
    const WeaponType sight = SightOf(type);
    const Ptr<PlakAtlas> atlas = ClientUtil::LoadAtlas("gamescene");
    // The sprite is looked up by name in the atlas's list first, so that a sight without a picture
    // of its own falls back to the gun's.
    const auto known =
        std::ranges::find(atlas->SpriteData, "WeaponType" + EnumText(sight), &PlakSprite::SpriteName);
    animImg->SetSprite(known != atlas->SpriteData.end() ? known->Sprite_ : atlas->GetSprite("WeaponTypeGun"));
    animImg->SetNativeSize();
    // This compares the shared sight, not the weapon, so a weapon mapped to another sight in
    // SightOf also gets that sight's centre dot.
    centerDot->SetActive(sight != WeaponType::AntiTankMissile && sight != WeaponType::AntiTankMissileAllShot);
}

// --- the frame

void FrontSightPresenter::SetLockFrameVisible(bool visible) {
    // The flag starts as true, so a first call with false does reach the object.
    if (lockframeVisible == visible) return;
    lockframeVisible = visible;
    lockFrame->SetActive(visible);
}

Vector2 FrontSightPresenter::GetUIPosition(const Engine::Vector3& point) const {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // Without a main camera each point lands on zero; callers get no other sign of it.
    if (!camera) return Vector2(0);
    return Engine::Rectangle::Need(*GetObject()->Parent())
        .ScreenToLocal(Vector2(camera->WorldToScreen(point)));
}

void FrontSightPresenter::RefreshLockFrame(const std::array<Engine::Vector3, 8>& corners,
                                           LockFrameType type) {
    // The colour is written only when the type changes. As lockType starts as Auto, a first Auto
    // frame keeps the colour its images already have.
    if (lockType != type) {
        lockType = type;
        const Engine::Color& color = type == LockFrameType::Auto     ? lockFrameColor
                                     : type == LockFrameType::Manual ? manualLockFrameColor
                                                                     : missileLockFrameColor;
        for (const Ref<Engine::Rectangle>& corner : lockFrameImages)
            corner->Get<Engine::Image>()->SetColor(color);
    }
    // The frame is the smallest upright rectangle around the eight projected corners, however the
    // box is turned. Starting from the first corner avoids made-up limits that could widen it.
    Vector2 least = GetUIPosition(corners[0]), most = least;
    for (const Engine::Vector3& corner : corners) {
        const Vector2 place = GetUIPosition(corner);
        least = glm::min(least, place);
        most = glm::max(most, place);
    }
    // The order must match lockFrameImages. With x from 10 to 50 and y from 20 to 80 the places
    // are (10, 80), (50, 80), (10, 20) and (50, 20). Fewer than four images would make at() throw.
    const std::array places{Vector2(least.x, most.y), most, least, Vector2(most.x, least.y)};
    for (std::size_t i = 0; i < places.size(); ++i)
        lockFrameImages.at(i)->SetAnchoredPosition(places[i]);
}

// --- missiles

void FrontSightPresenter::ShowMissileLockSigns(bool show) {
    if (showMissileLockSigns == show) return;
    showMissileLockSigns = show;
    missileLockSignParent->SetActive(show);
}

void FrontSightPresenter::RefreshMissileLockSigns(const std::vector<std::int64_t>& ids) {
    // Forgetting the target comes before the early return, so that locking the same one again
    // later plays its animation anew.
    if (!showMissileLockSigns || ids.empty()) lastMissileLockTarget = -1;
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!showMissileLockSigns || !camera) return;
    // Signs are made when needed and kept. After three targets and then one, the second and third
    // signs are only switched off below and serve again later.
    while (missileLockSigns.size() < ids.size())
        missileLockSigns.push_back(
            Engine::Instantiate(missileLockSignProto, missileLockSignParent)->Get<Engine::Rectangle>());
    for (std::size_t i = 0; i < missileLockSigns.size(); ++i) {
        const Ref<Object> sign = missileLockSigns[i]->GetObject();
        if (i >= ids.size()) {
            sign->SetActive(false);
        } else if (const auto target = BattleManager::Instance->GetGameObject(ids[i])) {
            sign->SetActive(camera->WorldToScreen(target->Center()).z > 0); // not behind the camera
            missileLockSigns[i]->SetAnchoredPosition(GetUIPosition(target->Center()));
        } else {
            Engine::EngineLog::Error("Exception need count:{0} now count:{1}", ids.size(),
                                     missileLockSigns.size());
        }
    }
    missileAim->SetActive(ids.empty());
    // Only a change of the first target restarts the animation, not each refresh. Past this check
    // ids has an entry, so the loop above has made at least one sign and front() is valid.
    if (ids.empty() || ids.front() == lastMissileLockTarget) return;
    lastMissileLockTarget = ids.front();
    PlayMissileLockSignAnimation(missileLockSigns.front());
}

void FrontSightPresenter::PlayMissileLockSignAnimation(const Ref<Engine::Rectangle>& sign) {
    for (const auto& tween : sign->GetObject()->GetAllInChildren<Engine::TweenPlayer>(true))
        tween->Restart();
}

} // namespace Client::UI::Battle
