/*
 * Shows objects of a world as icons on its newest map. An item's icon is made only when it is
 * first needed and a map with an icon area exists, so the item's setters store their value and
 * pass it on only if there is an icon. After that OnLateFrame() keeps an active icon in place.
 */
#include "engine/ui/Minimap.h"

#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

namespace {

// The newest map of each world.
struct Maps : WorldPart {
    explicit Maps(World&) {}
    Ref<Minimap> current;
};

} // namespace

void Minimap::OnCreate() { GetWorld().Part<Maps>().current = this; }

Ref<Minimap> Minimap::Of(World& world) { return world.Part<Maps>().current; }

void Minimap::SetPicture(Ptr<Texture> texture) {
    if (picture) picture->SetTexture(std::move(texture));
}

void Minimap::SetView(const Vector3& newMiddle, float newWidth) {
    middle = newMiddle;
    width = newWidth;
}

Vector2 Minimap::PlaceOf(const Vector3& point) const {
    // Written this way, the test also turns away a width that is not a number.
    if (!icons || !(width > 0)) return {0, 0};
    // Seen from above, the world's z becomes the map's y. With icons 200 wide and a view of 50, a
    // point 10 to the side lands at 40.
    return Vector2(point.x - middle.x, point.z - middle.z) * (icons->Width() / width);
}

void MinimapItem::SetSize(const Vector2& value) {
    size = value;
    // A size of 0 leaves the icon as large as its template made it.
    if (icon && size != Vector2(0)) icon->GetRectangle().SetSize(size);
}

void MinimapItem::SetSprite(Ptr<Sprite> value) {
    sprite = std::move(value);
    if (icon) icon->SetSprite(sprite);
}

void MinimapItem::SetColor(const Color& value) {
    color = value;
    if (icon) icon->SetColor(color);
}

void MinimapItem::MakeReady() {
    // May be called again and again: it stops here once there is an icon, and otherwise tries
    // anew.
    if (icon || !iconTemplate) return;
    const Ref<Minimap> map = Minimap::Of(GetWorld());
    if (!map || !map->Icons()) return;
    const Ref<Object> made = Instantiate(iconTemplate, map->Icons()->GetObject());
    icon = made ? made->Get<Image>() : nullptr;
    if (!icon) return;
    if (sprite) icon->SetSprite(sprite);
    icon->SetColor(color);
    SetSize(size);
    // Calls MakeReady() in turn, which returns at once because the icon is already set.
    ShowCircle(false);
    Place();
    SetShown(true);
}

void MinimapItem::Show() {
    MakeReady();
    SetShown(true);
}

void MinimapItem::Hide() { SetShown(false); }

void MinimapItem::SetShown(bool on) {
    shown = on;
    // The wish is kept in shown, but the icon appears only while the item runs.
    if (icon) icon->GetObject()->SetActive(on && IsRunning());
}

void MinimapItem::DestroyIcon() {
    if (icon) icon->GetObject()->DestroyNow();
}

Ref<Image> MinimapItem::Circle() const {
    const Ref<Object> object = icon ? icon->GetObject()->ChildByName("Circle-Area") : nullptr;
    return object ? object->Get<Image>() : nullptr;
}

void MinimapItem::ShowCircle(bool on) {
    MakeReady();
    if (const Ref<Image> circle = Circle()) circle->GetObject()->SetActive(on);
}

void MinimapItem::ShowCircleOnly() {
    ShowCircle(true);
    // Disables just the image; deactivating its object would hide the circle below it too.
    if (icon) icon->SetEnabled(false);
}

void MinimapItem::OnLateFrame() {
    if (icon && icon->GetObject()->IsActive()) Place();
}

// Needs an icon; both callers make sure of it.
void MinimapItem::Place() {
    const Ref<Minimap> map = Minimap::Of(GetWorld());
    if (!map) return;
    const Ref<Object> object = GetObject();
    icon->GetRectangle().SetAnchoredPosition(map->PlaceOf(object->Position()));
    // Seen from above, a turn to the right goes clockwise.
    const Vector3 ahead = turning ? object->Forward() : kForward;
    icon->GetObject()->SetLocalEuler({0, 0, SignedAngle(Vector2(0, 1), Vector2(ahead.x, ahead.z))});
}

} // namespace Engine
