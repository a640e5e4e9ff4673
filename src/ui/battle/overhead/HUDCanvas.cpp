#include "ui/battle/overhead/HUDCanvas.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/battle/overhead/CircleHUDController.h"
#include "ui/battle/overhead/HUD.h"
#include "ui/battle/overhead/NPCHUDController.h"

using Engine::Rect;
using Engine::Ref;
using Engine::Vector2;

namespace {

Rect Around(const Rect& one, const Rect& other) {
    const Vector2 corner = glm::min(one.Corner(), other.Corner()),
                  size = glm::max(one.Corner() + one.Size(), other.Corner() + other.Size()) - corner;
    return {corner.x, corner.y, size.x, size.y};
}

bool Overlap(const Rect& one, const Rect& other) {
    return one.x < other.Right() && other.x < one.Right() && one.y < other.Top() && other.y < one.Top();
}

bool OverlapsAny(const Rect& area, const std::vector<Rect>& others) {
    return std::ranges::any_of(others, [&](const Rect& other) { return Overlap(area, other); });
}

// Some more for those that come back, or they would flicker.
Rect RoomFor(const HUD& hud) {
    const Rect area = hud.Details().ScreenArea();
    const float more = hud.ShowsDetails() ? 0 : area.height / 4;
    return {area.x - more, area.y - more, area.width + 2 * more, area.height + 2 * more};
}

} // namespace

Engine::Ref<HUDCanvas> HUDCanvas::root;

Engine::Ref<HUDCanvas> HUDCanvas::Instance() { return root; }

void HUDCanvas::OnStart() {
    Get<Engine::Canvas>()->SetEnabled(false);
    NotificationCenter::DefaultCenter().AddObserver(this, "ShowTankHUD", &HUDCanvas::ShowTankHUD);
}

void HUDCanvas::OnDestroy() {
    root = nullptr;
    NotificationCenter::DefaultCenter().RemoveObserver(this);
}

void HUDCanvas::ShowTankHUD() { Get<Engine::Canvas>()->SetEnabled(true); }

// --- room for each

void HUDCanvas::OnLateFrame() {
    std::vector<Ref<HUD>> huds;
    std::vector<Ref<Engine::Object>> places; // bases and circles, which come behind the tanks
    for (const Ref<Engine::Object>& child : GetObject()->Children()) {
        if (!child->IsActive()) continue;
        if (const auto hud = child->Get<HUD>(); hud && !hud->IsOutside()) huds.push_back(hud);
        if (child->Get<Client::UI::Battle::NPCHUDController>() ||
            child->Get<Client::UI::Battle::CircleHUDController>())
            places.push_back(child);
    }
    std::ranges::stable_sort(huds, [](const Ref<HUD>& one, const Ref<HUD>& other) {
        return one->IsFollowed() != other->IsFollowed() ? one->IsFollowed() : one->Depth() < other->Depth();
    });

    const Areas panels = AreasOfPanels();
    Areas taken = panels;
    for (const Ref<HUD>& hud : huds) {
        auto& place = *hud->Get<Engine::Rectangle>();
        // The place itself is where the arrow points to.
        if (hud->IsFollowed())
            PushAside(place, Around(hud->Panel().ScreenArea(), place.ScreenArea()), panels);
        const Rect sign = hud->Sign().ScreenArea();
        hud->ShowPanel(hud->IsFollowed() || !OverlapsAny(sign, panels));
        const bool whole = hud->IsFollowed() || !OverlapsAny(RoomFor(*hud), taken);
        hud->ShowDetails(whole);
        taken.push_back(sign);
        if (whole && hud->HasDetails()) taken.push_back(hud->Details().ScreenArea());
    }
    PutOnTop(huds);
    const auto& screen = GetWorld().Part<Engine::Screen>();
    const Rect view(0, 0, screen.Width(), screen.Height());
    for (const Ref<Engine::Object>& object : places) {
        auto& place = Engine::Rectangle::Need(*object);
        if (!Overlap(place.ScreenArea(), view)) continue; // behind the camera
        const Ref<Engine::Object> details = object->ChildByName("details");
        PushAside(
            place,
            Around(place.ScreenArea(), (details ? Engine::Rectangle::Need(*details) : place).ScreenArea()),
            panels);
        if (details) details->SetActive(!OverlapsAny(Engine::Rectangle::Need(*details).ScreenArea(), taken));
    }
}

HUDCanvas::Areas HUDCanvas::AreasOfPanels() const {
    Areas areas;
    for (const Ref<Engine::Rectangle>& panel : fixedPanels) {
        if (!panel || !panel->GetObject()->IsActiveInScene()) continue;
        const Ref<Engine::Canvas> canvas = Engine::Canvas::Of(*panel->GetObject());
        if (canvas && canvas->IsEnabled()) areas.push_back(panel->ScreenArea());
    }
    return areas;
}

// Onto the screen as a whole, and towards its middle by the shorter way.
void HUDCanvas::PushAside(Engine::Rectangle& place, Rect area, const Areas& panels) const {
    const auto& screen = GetWorld().Part<Engine::Screen>();
    const Vector2 size(screen.Width(), screen.Height()), middle = size / 2.0f, before = area.Corner();
    area.x = std::clamp(area.x, 0.0f, std::max(size.x - area.width, 0.0f));
    area.y = std::clamp(area.y, 0.0f, std::max(size.y - area.height, 0.0f));
    for (int rounds = 0; rounds < 3; ++rounds) // one panel may push it below the next
        for (const Rect& panel : panels) {
            if (!Overlap(area, panel)) continue;
            const Vector2 way(panel.Center().x < middle.x ? panel.Right() - area.x : panel.x - area.Right(),
                              panel.Center().y < middle.y ? panel.Top() - area.y : panel.y - area.Top());
            if (std::abs(way.x) < std::abs(way.y))
                area.x += way.x;
            else
                area.y += way.y;
        }
    if (area.Corner() != before)
        place.SetAnchoredPosition(place.AnchoredPosition() +
                                  (area.Corner() - before) / Get<Engine::Canvas>()->Scale());
}

void HUDCanvas::PutOnTop(const std::vector<Ref<HUD>>& nearestFirst) {
    int above = -1; // of the one before, which is nearer
    const bool isOrdered = std::ranges::all_of(nearestFirst, [&](const Ref<HUD>& hud) {
        const int index = hud->GetObject()->SiblingIndex();
        const bool isBelow = above < 0 || index < above;
        above = index;
        return isBelow;
    });
    if (isOrdered) return;
    for (auto hud = nearestFirst.rbegin(); hud != nearestFirst.rend(); ++hud)
        (*hud)->GetObject()->SetSiblingIndex((*hud)->GetObject()->Parent()->ChildCount() - 1);
}
