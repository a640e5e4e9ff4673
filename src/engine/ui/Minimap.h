#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

namespace Engine {

class Image;
class RawImage;
class Rectangle;
class Template;

// The map of a battle seen from above: north, the z axis, is up. Items on objects of the scene stand on it.
class Minimap : public Component {
public:
    // The newest map of the world, or none.
    static Ref<Minimap> Of(World& world);

    void SetPicture(Ptr<Texture> texture);
    // The part of the scene that the picture shows: its middle and its width in the scene's units.
    void SetView(const Vector3& newMiddle, float newWidth);
    // Where the point lies on the map, measured from its middle.
    Vector2 PlaceOf(const Vector3& point) const;
    const Ref<Rectangle>& Icons() const { return icons; }

protected:
    void OnCreate() override;

private:
    Ref<RawImage> picture;
    Ref<Rectangle> icons; // as large as the picture; holds the items' icons
    Vector3 middle{0};
    float width = 426;
};

// Puts an object of the scene on the minimap. The icon follows its place and turns with it.
class MinimapItem : public Component {
public:
    // The template takes effect when the icon is made, all else at once.
    void SetTemplate(Ptr<Template> value) { iconTemplate = std::move(value); }
    void SetSize(const Vector2& value);
    void SetSprite(Ptr<Sprite> value);
    void SetColor(const Color& value);
    void SetTurning(bool on) { turning = on; } // off: the icon stays upright

    // Makes the icon if there is none. Show and ShowCircle do it too, also after DestroyIcon.
    void MakeReady();
    void Show();
    void Hide();
    void DestroyIcon(); // at once

    // Shows the image "Circle-Area" below the icon: together with the icon, or alone.
    void ShowCircle(bool on);
    void ShowCircleOnly();
    Ref<Image> Circle() const;
    Ref<Image> Icon() const { return icon; } // none before it is made

protected:
    void OnEnable() override { SetShown(shown); }
    void OnDisable() override { SetShown(shown); }
    void OnLateFrame() override;
    void OnDestroy() override { DestroyIcon(); }
    int StageOrder() const override { return StageOrders::kMinimap; }

private:
    void SetShown(bool on); // but only while this component runs
    void Place();

    Ptr<Template> iconTemplate;
    Ptr<Sprite> sprite;
    Color color;
    Vector2 size{0}; // the template's when zero
    bool turning = true;
    bool shown = true;
    Ref<Image> icon;
};

} // namespace Engine
