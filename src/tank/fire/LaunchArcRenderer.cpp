/*
 * Fills one line with the points of a flight path and decides when it is seen. Notifications set
 * the flags for rocket aim, sniper mode and the chosen skill weapon, and these gate the two arc
 * methods, which leave visibility alone. RenderBeeline ignores that gate and shows the line
 * itself. The arc methods share one point array, which is copied into the line on each call.
 */
#include "tank/fire/LaunchArcRenderer.h"

#include <cmath>

#include "battle/projectiles/BallisticMissile.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "tank/fire/Ballistics.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;
using Client::ClientUnits;
using Client::Tank::FlatDistance;

namespace {

constexpr Color kGreen{0, 1, 0, 1}, kRed{1, 0, 0, 1};

bool NeedsArc(WeaponType type) {
    return type == WeaponType::Rocket || type == WeaponType::BallisticMissile || type == WeaponType::EMP ||
           type == WeaponType::Mortar;
}

Vector3 FlatWay(const Vector3& from, const Vector3& to) {
    return Normalized(Vector3(to.x - from.x, 0, to.z - from.z));
}

} // namespace

Ref<LaunchArcRenderer> LaunchArcRenderer::Instance;

void LaunchArcRenderer::OnCreate() {
    Instance = this;
    if (!lineRenderer) lineRenderer = Get<LineRenderer>();
    auto& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OpenRocketAim", &LaunchArcRenderer::OnOpenRocketAim);
    events.AddObserver(this, "OnPlayerTankDead", &LaunchArcRenderer::OnPlayerTankDead);
    events.AddObserver(this, "BattleEnd", [this](NotificationArgs&) { OnPlayerTankDead(); });
    events.AddObserver(this, "OnSinperModeChanged", &LaunchArcRenderer::OnSinperModeChanged);
    events.AddObserver(this, "SwitchToSkillWeapon", &LaunchArcRenderer::OnSwitchToSkillWeapon);
    events.AddObserver(this, "ResetToMainWeapon", &LaunchArcRenderer::OnResetToMainWeapon);
}

void LaunchArcRenderer::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- when it is seen

void LaunchArcRenderer::Show(bool flag) {
    // The beeline asks for this on each draw, so an unchanged state returns early. The flag starts
    // as true, which lets a first Show(false) take effect.
    if (flag == show) return;
    show = flag;
    lineRenderer->SetEnabled(flag);
}

void LaunchArcRenderer::OnOpenRocketAim(NotificationArgs& args) {
    rocketAim = args.at(0).As<bool>();
    Show(rocketAim);
}

// The player comes back with his main weapon chosen.
void LaunchArcRenderer::OnPlayerTankDead() {
    isSkillWeapon = false;
    Show(false);
}

void LaunchArcRenderer::OnSinperModeChanged(NotificationArgs& args) { sniper = args.at(0).As<bool>(); }

void LaunchArcRenderer::OnSwitchToSkillWeapon(NotificationArgs& args) {
    skillWeaponType = args.at(1).As<WeaponType>();
    // A skill weapon without an arc hides the line even while rocket aim is open; a beeline can
    // bring it back.
    isSkillWeapon = NeedsArc(skillWeaponType);
    Show(isSkillWeapon);
}

void LaunchArcRenderer::OnResetToMainWeapon() {
    isSkillWeapon = false;
    // An open rocket aim still needs the line after the skill weapon is put away.
    if (!rocketAim) Show(false);
}

// --- lines

void LaunchArcRenderer::SetLine(float startWidth, float endWidth, const Color& color) {
    lineRenderer->startWidth = startWidth;
    lineRenderer->endWidth = endWidth;
    lineRenderer->startColor = lineRenderer->endColor = color;
}

void LaunchArcRenderer::RenderArc(const Vector3& start, const Vector3& end, float velocity, float gravity,
                                  float angle) {
    if (!rocketAim && !isSkillWeapon) return;
    const Vector3 way = FlatWay(start, end);
    const float distance = FlatDistance(start, end), elevation = -angle * kDegreesToRadians;
    const float up = std::sin(elevation) * velocity, forward = std::cos(elevation) * velocity;
    // Both ends are set exactly and the loop fills the 99 points between them, so the line meets
    // its end even if the computed curve would miss it.
    arcArray.front() = start;
    arcArray.back() = end;
    for (int i = 1; i < resolution; ++i) {
        // For a distance of 200, point 50 is 100 along the way. A level shot at speed 100 is there
        // after 1 second and, with gravity -10, has dropped by 5.
        const float flown = distance * static_cast<float>(i) / resolution, seconds = flown / forward;
        Vector3& point = arcArray[static_cast<std::size_t>(i)];
        point = start + way * flown;
        point.y += up * seconds + 0.5f * gravity * seconds * seconds;
    }
    lineRenderer->points.assign(arcArray.begin(), arcArray.end());

    const bool mortar = isSkillWeapon && skillWeaponType == WeaponType::Mortar;
    // The order matters: the rays of IsBlocked are cast only for an open rocket aim, and a
    // mortar's arc stays green whatever is in its way.
    const Color& color = !mortar && rocketAim && IsBlocked() ? kRed : kGreen;
    rocketAim ? SetLine(0.14f, 0.14f, color) : SetLine(0.02f, 0.08f, color);
}

// Checks the arc in eight straight pieces, which are near enough to it.
bool LaunchArcRenderer::IsBlocked() const {
    const auto point = [&](int piece) {
        // The pieces meet at points 0, 12, 25, 37, 50, 62, 75, 87 and 99. Capping the last at 99
        // leaves out the final stretch to the end point, where the target's own surface would
        // count as an obstacle.
        return arcArray[static_cast<std::size_t>(std::min(piece * resolution / 8, resolution - 1))];
    };
    for (int piece = 1; piece <= 8; ++piece) {
        const Vector3 from = point(piece - 1), way = point(piece) - from;
        if (GetWorld().Part<Physics>().Ray(from, way, glm::length(way), layerMask, Triggers::Ignore))
            return true;
    }
    return false;
}

void LaunchArcRenderer::RenderBallisticMissileArc(const Vector3& start, const Vector3& end, float velocity,
                                                  float angle) {
    // Unlike in RenderArc, a chosen skill weapon isn't enough here; rocket aim has to be open.
    if (!rocketAim) return;
    const float elevation = -angle * kDegreesToRadians;
    const float up = std::sin(elevation) * velocity, forward = std::cos(elevation) * velocity;
    // The flight has two parts: a straight one without gravity up to top, then a fall that begins
    // with the same velocity. Since one straight piece covers the first part, nearly all points
    // are left for the curve.
    const float fallsAfter =
        Client::Battle::BallisticMissile::CalculateNoGravityTime(start, end, angle, velocity);
    // A missile that can't fall onto its target flies straight all the way.
    const float straight = std::isfinite(fallsAfter) ? fallsAfter : FlatDistance(start, end) / forward;
    const Vector3 way = FlatWay(start, end);
    const Vector3 top = start + way * (forward * straight) + Vector3(0, up * straight, 0);
    const float rest = FlatDistance(top, end);
    arcArray.front() = start;
    arcArray[1] = top; // here it begins to fall
    arcArray.back() = end;
    for (int i = 2; i < resolution; ++i) {
        const float flown = rest * static_cast<float>(i) / resolution, seconds = flown / forward;
        Vector3& point = arcArray[static_cast<std::size_t>(i)];
        point = top + way * flown;
        point.y += up * seconds + 0.5f * ClientUnits::BallisticMissileGravity() * seconds * seconds;
    }
    lineRenderer->points.assign(arcArray.begin(), arcArray.end());
    SetLine(0.14f, 0.14f, kGreen);
}

void LaunchArcRenderer::RenderBeeline(const Vector3& start, const Vector3& end, const Color& color) {
    Show(true);
    lineRenderer->points = {start, end};
    // The line is much thinner in sniper mode, above all at the muzzle.
    sniper ? SetLine(0.0014f, 0.02f, color) : SetLine(0.02f, 0.08f, color);
}
