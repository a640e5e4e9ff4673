/*
 * Draws the aiming ring and the aim circles on the ground from the turret's latest state.
 * OnRefresh stores that state and updates the circles at once; OnPicture then projects the aim
 * point, sizes the ring and places it, once for each new state. Reload, breakdown and weapon
 * events go a separate way and only colour the dots. The fill that shows loading is a tween, and
 * both SetColor methods stop it first, so the latest colour call wins.
 */
#include "battle/cameras/Crosshair.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/session/BattleManager.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tweens.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace {

constexpr int kDotCount = 36;
// A ring whose aim point is behind the camera is moved out here and not deactivated, so that
// OnPicture can bring it back.
constexpr Vector2 kOutside{-10000, -10000};
constexpr const char* kCrosshairTween = "TweenCrosshair";

Color FromBytes(int r, int g, int b) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255, 1};
}

} // namespace

void Crosshair::OnStart() {
    rectTransform = Get<Rectangle>();
    // The dots must exist before SetColor, which colours only those already in the list.
    CreateDots();
    SetColor("green");
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "RefreshCrosshairPosition", &Crosshair::OnRefresh);
    center.AddObserver(this, "OnTurretStartReload", &Crosshair::OnStartReload);
    center.AddObserver(this, "OnTurretStartShortReload", &Crosshair::OnStartReload);
    center.AddObserver(this, "OnTurretReloaded", &Crosshair::OnReloaded);
    center.AddObserver(this, "OnTurretShortReloaded", &Crosshair::OnReloaded);
    center.AddObserver(this, "OnGunBreakdown", &Crosshair::OnGunBreakdown);
    center.AddObserver(this, "RefreshMainWeapon", &Crosshair::OnRefreshMainWeapon);
    center.AddObserver(this, "OpenRocketAim", &Crosshair::OnOpenRocketAim);
    center.AddObserver(this, "OnSinperModeChanged",
                       [this](NotificationArgs& args) { sniper = args.at(0).As<bool>(); });
    center.AddObserver(this, "ManualLockTargetChanged", [this](NotificationArgs& args) {
        manualLock = static_cast<bool>(args.at(0).Or(Ref<Client::Battle::GameBaseObject>()));
    });
    center.AddObserver(this, "OnAimPointStateChanged",
                       [this](NotificationArgs& args) { centerDot->SetColor(args.at(0).As<Color>()); });
    center.AddObserver(this, "OnPlayerTankDead", [this] { ShowRocketCircle(false); });
    // Runs even while the ring itself is hidden.
    CallRepeatedly("HideGroundCircles", 0, 0.2f, [this] {
        // The circles are objects of their own, so hiding the ring doesn't hide them.
        if (BattleManager::Instance && BattleManager::Instance->GameEnd) HideGroundCircles();
    });
}

void Crosshair::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void Crosshair::CreateDots() {
    for (int i = 0; i < kDotCount; ++i) {
        const Ref<Object> dot = Instantiate(dotProtoGo, GetObject());
        dot->SetLocalScale(Vector3(0.6f));
        dot->SetActive(true);
        dots.push_back(dot->Get<Image>());
    }
}

// --- the colour of the ring

Color Crosshair::GetColor(std::string_view name) {
    if (name == "red") return FromBytes(254, 64, 82);
    if (name == "green") return FromBytes(0, 204, 255);
    if (name == "yellow") return FromBytes(255, 240, 134);
    // An unknown name gives pure red, which differs from the "red" above.
    return {1, 0, 0, 1};
}

void Crosshair::SetColor(std::string_view name) {
    GetWorld().Part<Tweens>().StopId(kCrosshairTween);
    for (const auto& dot : dots)
        dot->SetColor(GetColor(name));
}

void Crosshair::SetColor(std::string_view name, float time, float pass) {
    GetWorld().Part<Tweens>().StopId(kCrosshairTween);
    dotIndex = 0;
    const auto fill = [this, color = GetColor(name)](float progress) {
        const int reached = static_cast<int>(std::floor(kDotCount * progress));
        // Starts at the dot reached last time, so a long frame that passes several dots leaves no
        // gap. At a progress of 1 the floor gives 36, one past the last dot, hence the bound.
        for (int i = dotIndex; i <= std::min(reached, kDotCount - 1); ++i)
            dots[i]->SetColor(color);
        dotIndex = reached;
    };
    // With a time of 4 and a pass of 1 the fill starts at 0.25, colours dots 0 to 9 at once and
    // runs for 3 more seconds. A time of 0 fills the whole ring.
    const float done = time > 0 ? std::clamp(pass / time, 0.0f, 1.0f) : 1;
    fill(done);
    Tweens::Value(Ref<Tracked>(this), done, 1, fill,
                  {.seconds = std::max(time - pass, 0.0f), .ease = Ease::Linear, .id = kCrosshairTween});
}

void Crosshair::OnStartReload(NotificationArgs& args) {
    if (isBreakdown) return;
    // Red has to come first: it is the ground over which the yellow then grows.
    SetColor("red");
    SetColor("yellow", args.at(0).As<float>(), 0);
}

void Crosshair::OnReloaded() {
    // A broken gun keeps its red ring; ShowReadiness picks the colour when the breakdown ends.
    if (!isBreakdown) SetColor("green");
}

void Crosshair::OnGunBreakdown(NotificationArgs& args) {
    isBreakdown = args.at(0).As<bool>();
    ShowReadiness();
}

void Crosshair::OnRefreshMainWeapon(NotificationArgs& args) {
    gun = args.at(0).As<Ref<Client::Tank::Cannon_Fire_CS>>();
    ShowReadiness();
}

// A gun that has just been repaired may still be loading.
void Crosshair::ShowReadiness() {
    const bool isLoading = gun && gun->Ammunition() == 0;
    SetColor(isBreakdown || isLoading ? "red" : "green");
    // With a reload time of 8 and 2 seconds left, 6 have passed: the fill starts at 0.75 and the
    // yellow reaches dot 27.
    if (isLoading && !isBreakdown)
        SetColor("yellow", gun->Reload_Time, gun->Reload_Time - gun->RestReloadTime());
}

// --- its place and size

void Crosshair::OnRefresh(NotificationArgs& args) {
    data = args.at(0).As<Ptr<TurretStateData>>();
    isAimNew = true;
    // Done here and not in OnPicture, because the ring's own object is inactive during the rocket
    // aim.
    ShowGroundCircles();
}

void Crosshair::OnPicture() {
    const Ref<Camera> camera = Camera::Main(GetWorld());
    // The flag is cleared even when there is no camera, so that state is then passed over. As long
    // as no refresh has come, data isn't touched.
    if (!std::exchange(isAimNew, false) || !camera) return;
    const Vector3 point = camera->WorldToScreen(data->aimPosition);
    const bool inFront = point.z > 0;
    baseRadius = BaseRadius(*camera);
    targetPosition =
        inFront ? GetObject()->Parent()->Get<Rectangle>()->ScreenToLocal({point.x, point.y}) : Vector2(0);
    // With an accuracy of 5 the ring is half of baseRadius in the sniper view and one and a half
    // times it otherwise. Behind the camera the last size is kept.
    if (inFront) targetRadius = (sniper ? 1.0f : 3.0f) * data->currentAccuracy / 10 * baseRadius;
    PlaceDots();
    Place(inFront);
}

float Crosshair::BaseRadius(const Camera& camera) const {
    const Ref<Object> eye = camera.GetObject();
    const auto across = [&](float side) {
        const Vector3 point =
            camera.WorldToScreen(eye->Position() + eye->Forward() * 100.0f + eye->Right() * side);
        return GetObject()->Parent()->Get<Rectangle>()->ScreenToLocal({point.x, point.y}).x;
    };
    // Half the gap between points 10 to the left and right at a distance of 100. Taking the
    // difference cancels any offset of the view's middle. It is measured anew for each state, as a
    // zoom changes it.
    return (across(10) - across(-10)) / 2;
}

void Crosshair::PlaceDots() {
    // The radius closes a share of the gap in each step: a fifth of it in a frame of 0.02 seconds.
    radius = Lerp(radius, targetRadius, GetWorld().FrameSeconds() * 10);
    for (int i = 0; i < kDotCount; ++i) {
        const float angle = static_cast<float>(i) * 360 / kDotCount * kDegreesToRadians;
        // Sine goes to x and cosine to y, so dot 0 is at the top and dot 9, at 90 degrees, is on
        // the right. The fill in SetColor depends on this order.
        dots[i]->GetRectangle().SetAnchoredPosition({std::sin(angle) * radius, std::cos(angle) * radius});
    }
}

// The ring stays in the middle of the view as long as the gun points near it.
void Crosshair::Place(bool inFront) {
    // The manual lock comes before the test for a point behind the camera: targetPosition is then
    // 0, and the ring goes to the middle and not outside. In the third case an accuracy of 5 and a
    // baseRadius of 40 keep the ring centred within 60 units, in the sniper view too.
    if (manualLock)
        rectTransform->SetAnchoredPosition(targetPosition);
    else if (!inFront)
        rectTransform->SetAnchoredPosition(kOutside);
    else if (glm::length(targetPosition) < data->currentAccuracy / 10 * baseRadius * 3)
        rectTransform->SetAnchoredPosition(Vector2(0));
    else
        rectTransform->SetAnchoredPosition(glm::mix(rectTransform->AnchoredPosition(), targetPosition,
                                                    std::min(GetWorld().SmoothFrameSeconds() * 10, 1.0f)));
}

void Crosshair::OnOpenRocketAim(NotificationArgs& args) {
    rocketAim = args.at(0).As<bool>();
    GetObject()->SetActive(!rocketAim);
}

// --- the circles on the ground

void Crosshair::ShowGroundCircles() {
    const WeaponType weapon = data->weapon;
    // A mortar shows its circle at any time, rockets and EMP only during the rocket aim. For other
    // weapons the call hides a circle left from before.
    ShowRocketCircle(weapon == WeaponType::Mortar ||
                     (rocketAim && (weapon == WeaponType::Rocket || weapon == WeaponType::EMP)));
    ShowBallisticCircle(rocketAim && weapon == WeaponType::BallisticMissile);
}

void Crosshair::ShowRocketCircle(bool show) {
    if (show) {
        // The two are made in different sizes: neither can serve for the other.
        const bool mortar = data->weapon == WeaponType::Mortar;
        const std::string name = mortar ? "GeneralAimCircle" : "RocketCircle";
        // A change of weapon between mortar and rocket replaces the circle; the next line counts
        // on the reference being empty after Destroy.
        if (rocketAimCircle && rocketAimCircleName != name) rocketAimCircle->Destroy();
        if (!rocketAimCircle) rocketAimCircle = Client::ClientUtil::Create("Effect/" + name);
        rocketAimCircleName = name;
        // When nothing could be made, the next refresh tries again.
        if (!rocketAimCircle) return;
        const float across = 2 * data->aoeRadius;
        // For a radius of 5 the mortar's circle is scaled to 10 across, with a fixed height of
        // 100, and the rocket's to 0.1 on all axes.
        rocketAimCircle->SetLocalScale(mortar ? Vector3(across, 100, across) : Vector3(across / 100));
        rocketAimCircle->SetPosition(data->aimPosition);
    }
    if (rocketAimCircle) rocketAimCircle->SetActive(show);
}

void Crosshair::ShowBallisticCircle(bool show) {
    if (show) {
        if (!ballisticMissileAimCircle)
            if (const auto made = Client::ClientUtil::Create("Effect/BallisticMissileAimCircle"))
                ballisticMissileAimCircle =
                    made->GetInChildren<Client::UI::Battle::BallisticMissileAimCircle>(true);
        if (!ballisticMissileAimCircle) return;
        // The component may sit deep inside the effect, so the root is what gets scaled, moved and
        // hidden.
        const Ref<Object> circle = ballisticMissileAimCircle->GetObject()->Root();
        circle->SetLocalScale(Vector3(2 * data->aoeRadius / 100));
        circle->SetPosition(data->aimPosition);
        ballisticMissileAimCircle->SetState(data->isReady);
    }
    if (ballisticMissileAimCircle) ballisticMissileAimCircle->GetObject()->Root()->SetActive(show);
}

void Crosshair::HideGroundCircles() {
    // Hiding reads no turret data and skips circles that were never made, so this may run before
    // the first refresh.
    ShowRocketCircle(false);
    ShowBallisticCircle(false);
}
