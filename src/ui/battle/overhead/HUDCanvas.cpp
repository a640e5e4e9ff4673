#include "ui/battle/overhead/HUDCanvas.h"

#include <algorithm>
#include <limits>
#include <span>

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

bool OverlapsAny(const Rect& area, std::span<const Rect> others) {
    return std::ranges::any_of(others, [&](const Rect& other) { return Overlap(area, other); });
}

// Hidden details need some more room before they come back, or they would flicker.
Rect RoomFor(const HUD& hud) {
    const Rect area = hud.Details().ScreenArea();
    const float more = hud.DetailsObject()->IsActive() ? 0 : area.height / 4;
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

void HUDCanvas::OnPicture() {
    std::vector<Ref<HUD>> huds;
    std::vector<Ref<Engine::Object>> places; // of bases and circles, which get their room after the tanks
    for (const Ref<Engine::Object>& child : GetObject()->Children()) {
        if (!child->IsActive()) continue;
        if (const auto hud = child->Get<HUD>(); hud && !hud->IsOutside()) huds.push_back(hud);
        if (child->Get<Client::UI::Battle::NPCHUDController>() ||
            child->Get<Client::UI::Battle::CircleHUDController>())
            places.push_back(child);
    }
    std::ranges::stable_sort(huds, [](const Ref<HUD>& one, const Ref<HUD>& other) {
        return one->IsLocked() != other->IsLocked() ? one->IsLocked() : one->Depth() < other->Depth();
    });

    const Areas panels = AreasOfPanels();
    Areas taken = panels;
    for (const Ref<HUD>& hud : huds) {
        auto& place = *hud->Get<Engine::Rectangle>();
        // The tip of the sign's arrow is at "place", which has to stay in sight together with the sign.
        if (hud->IsFollowed())
            PushAside(
                place,
                Around(Around(hud->Panel().ScreenArea(), hud->Details().ScreenArea()), place.ScreenArea()),
                panels);
        const Rect sign = hud->Sign().ScreenArea();
        Switch(hud->Panel().GetObject(), hud->IsFollowed() || !OverlapsAny(sign, panels));
        // A followed sign may touch the panels: it may just have been moved to the edge of one.
        const auto others = std::span(taken).subspan(hud->IsFollowed() ? panels.size() : 0);
        Switch(hud->DetailsObject(), hud->IsLocked() || !OverlapsAny(RoomFor(*hud), others));
        taken.push_back(sign);
        if (hud->DetailsObject()->IsActive() && hud->HasDetails())
            taken.push_back(hud->Details().ScreenArea());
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
        if (details) Switch(details, !OverlapsAny(Engine::Rectangle::Need(*details).ScreenArea(), taken));
    }
}

// Switches a part only once in a while: signs that pass each other, or the edge of a panel, would flicker.
void HUDCanvas::Switch(const Ref<Engine::Object>& part, bool on) {
    constexpr double kShortest = 0.3; // seconds
    if (part->IsActive() == on) return;
    const double now = GetWorld().Time();
    std::erase_if(switchedAt, [&](const auto& each) { return now - each.second >= kShortest; });
    if (switchedAt.try_emplace(part.Get(), now).second) part->SetActive(on);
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

bool HUDCanvas::IsCovered(const Vector2& place, float margin) const {
    return OverlapsAny({place.x - margin, place.y - margin, 2 * margin, 2 * margin}, AreasOfPanels());
}

// Moves the whole area onto the screen, to the nearest place that no panel covers. There it touches the edges
// of a panel, so only such places are tried.
void HUDCanvas::PushAside(Engine::Rectangle& place, Rect area, const Areas& panels) const {
    const auto& screen = GetWorld().Part<Engine::Screen>();
    const Vector2 most = glm::max(Vector2(screen.Width(), screen.Height()) - area.Size(), Vector2(0)),
                  before = area.Corner(), wanted = glm::clamp(before, Vector2(0), most);
    std::vector<float> columns{wanted.x}, rows{wanted.y};
    if (OverlapsAny({wanted.x, wanted.y, area.width, area.height}, panels))
        for (const Rect& panel : panels) {
            columns.insert(columns.end(), {panel.Right(), panel.x - area.width});
            rows.insert(rows.end(), {panel.Top(), panel.y - area.height});
        }
    Vector2 nearest = wanted;
    float least = std::numeric_limits<float>::infinity();
    for (const float x : columns)
        for (const float y : rows) {
            const Vector2 corner(x, y);
            const float way = glm::distance(corner, wanted);
            if (way >= least || corner != glm::clamp(corner, Vector2(0), most)) continue;
            if (OverlapsAny({x, y, area.width, area.height}, panels)) continue;
            nearest = corner;
            least = way;
        }
    if (nearest != before)
        place.SetAnchoredPosition(place.AnchoredPosition() +
                                  (nearest - before) / Get<Engine::Canvas>()->Scale());
}

void HUDCanvas::PutOnTop(const std::vector<Ref<HUD>>& nearestFirst) {
    int above = -1; // sibling index of the sign before, which has to lie on top of the next one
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
