/*
 * Finds the objects a target means and a pixel on one of them. Seen and Touchable share Find,
 * which collects candidates from the active objects of the world, tries points on each in turn,
 * and takes the first that is in sight and, for a touch, that nothing hinders. When none will do,
 * the Spot carries a reason instead. Nothing is kept between calls, so a caller asks again in each
 * frame.
 */
#include "engine/play/Spot.h"

#include <algorithm>
#include <vector>

#include <pango/pango.h>

#include "engine/draw/TextLayout.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace Engine {

namespace {

bool Matches(std::string_view pattern, std::string_view text) {
    const std::size_t star = pattern.find('*');
    if (star == std::string_view::npos) return pattern == text;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    // The star may stand for nothing or for all that is left, hence the end of the text is tried
    // too. "Tank*" fits "Tank 12" only at index 7, where the empty rest of the pattern meets the
    // empty rest of the text.
    for (std::size_t rest = star; rest <= text.size(); ++rest)
        if (Matches(pattern.substr(star + 1), text.substr(rest))) return true;
    return false;
}

std::string Read(const Text& label) {
    constexpr std::string_view kFixedBlank = "\u00a0";
    std::string text = label.GetText();
    // Only a text with a "<" can have tags, and then the layout has it without them. Fixed blanks
    // become plain ones, so that a script can be written with the space bar.
    if (text.find('<') != std::string::npos) text = pango_layout_get_text(label.Lines().Native());
    for (std::size_t at = 0; (at = text.find(kFixedBlank, at)) != std::string::npos;)
        text.replace(at, kFixedBlank.size(), " ");
    return text;
}

bool IsMeant(const Object& object, const PlayTarget& target) {
    if (target.kind == PlayTarget::Kind::Text) {
        const Ref<Text> label = object.Get<Text>();
        return label && label->IsRunning() && Matches(target.name, Read(*label));
    }
    // The last name is compared first, which spares most objects the building of their path. The
    // slashes in front make a match begin at a whole name: Menu/Play fits Root/Menu/Play and
    // Menu/Play itself, but not BigMenu/Play.
    const std::string_view last = std::string_view(target.name).substr(target.name.rfind('/') + 1);
    return Matches(last, object.Name()) && Rectangle::Of(object) &&
           Matches("*/" + target.name, "/" + object.Path());
}

void Collect(const Ref<Object>& object, const PlayTarget& target, std::vector<Ref<Object>>& found) {
    // Leaves out all that is below as well, as does a canvas that is switched off.
    if (!object->IsActive()) return;
    if (const Ref<Canvas> canvas = object->Get<Canvas>(); canvas && !canvas->IsEnabled()) return;
    if (IsMeant(*object, target)) found.push_back(object);
    for (int i = 0; i < object->ChildCount(); ++i)
        Collect(object->Child(i), target, found);
}

std::vector<Ref<Object>> Candidates(const World& world, const PlayTarget& target) {
    std::vector<Ref<Object>> found;
    for (const Ref<Object>& root : world.Roots())
        Collect(root, target, found);
    // The number counts in the order of the tree, parents before their children, and before
    // buttons are moved to the front. It counts widgets out of sight too. [2] is found[1], and a
    // number beyond the last finds nothing.
    if (const auto number = static_cast<std::size_t>(target.number))
        return number <= found.size() ? std::vector{found[number - 1]} : std::vector<Ref<Object>>();
    // A menu often has the name of the button that leads to it, so buttons come first.
    std::ranges::stable_partition(found, [](const Ref<Object>& one) { return !!one->Get<Control>(); });
    return found;
}

// The middle comes first; other points may reach a widget that is partly hidden.
std::vector<Vector2> PixelsOn(const Object& widget, const PlayTarget& target) {
    const Ref<Joystick> stick = widget.Get<Joystick>();
    const Rectangle* const place = stick && !target.at ? &stick->Base() : Rectangle::Of(widget);
    if (!place) return {};
    const Rect area = place->Area();
    // From shares to a place in the rectangle, then to the screen. With a corner at 10,20 and a
    // size of 100,50, the shares 0.5,0.5 give 60,45 before LocalToScreen.
    const auto pixel = [&](const Vector2& at) {
        return place->LocalToScreen(area.Corner() + area.Size() * at);
    };
    // A place that was asked for is the only one tried; otherwise there are 25.
    if (target.at) return {pixel(*target.at)};
    std::vector<Vector2> pixels;
    for (const float y : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
        for (const float x : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
            pixels.push_back(pixel({x, y}));
    return pixels;
}

bool IsInSight(const Object& widget, const Vector2& pixel) {
    const Vector2 screen = widget.GetWorld().Part<Interface>().ScreenSize();
    if (!Rect{0, 0, screen.x, screen.y}.Contains(pixel)) return false;
    if (widget.Scale().x == 0 || widget.Scale().y == 0) return false;
    // Starts at the parent, as only masks above the widget count here. The pixel has to lie within
    // each one that runs.
    for (Ref<Object> above = widget.Parent(); above; above = above->Parent()) {
        const Ref<Mask> mask = above->Get<Mask>();
        if (mask && mask->IsRunning() && !Rectangle::Need(*above).ContainsPixel(pixel)) return false;
    }
    return true;
}

// Why a finger can't reach the widget there; empty when it can.
std::string Hindrance(const Object& widget, const Vector2& pixel) {
    if (const Ref<Object> cover = Spot::Cover(widget, pixel)) return "lies under " + cover->Path();
    // Cover also finds nothing when no graphic was hit, or one of a parent. A control needs a hit
    // on itself or on something below it; a plain label or image doesn't.
    const Ref<Graphic> hit = widget.GetWorld().Part<Interface>().Hit(pixel);
    const bool isOwn = hit && hit->GetObject()->IsChildOf(widget);
    if (widget.Get<Control>() && !isOwn) return "takes no touches";
    const Ref<Control> control = widget.GetInParents<Control>();
    return control && !control->IsUsable() ? "is switched off" : "";
}

Spot Find(World& world, const PlayTarget& target, bool toTouch) {
    Interface& interface = world.Part<Interface>();
    // A target of this kind needs its place, which PlayTarget::Read always gives it. Half of both
    // shares on a screen of 800 by 600 is the pixel 400,300.
    if (target.kind == PlayTarget::Kind::Screen) return {.pixel = *target.at * interface.ScreenSize()};
    interface.Settle();
    std::string first; // what is wrong with the first one in sight
    const std::vector<Ref<Object>> candidates = Candidates(world, target);
    for (const Ref<Object>& widget : candidates)
        for (const Vector2& pixel : PixelsOn(*widget, target)) {
            if (!IsInSight(*widget, pixel)) continue;
            const std::string hindrance = toTouch ? Hindrance(*widget, pixel) : "";
            if (hindrance.empty()) return {.widget = widget, .pixel = pixel};
            // The first hindrance is kept while other points and widgets are still tried, since
            // one of them may do. It says more than "out of sight", which is used only if no point
            // was in sight.
            if (first.empty()) first = widget->Path() + " " + hindrance;
        }
    if (!first.empty()) return {.trouble = first};
    if (!candidates.empty()) return {.trouble = candidates.front()->Path() + " is out of sight"};
    return {.trouble =
                target.kind == PlayTarget::Kind::Text ? "no such text is shown" : "no such widget is shown"};
}

} // namespace

Spot Spot::Seen(World& world, const PlayTarget& target) { return Find(world, target, false); }

Spot Spot::Touchable(World& world, const PlayTarget& target) { return Find(world, target, true); }

Ref<Object> Spot::Cover(const Object& widget, const Vector2& pixel) {
    const Ref<Graphic> hit = widget.GetWorld().Part<Interface>().Hit(pixel);
    if (!hit) return nullptr;
    const Ref<Object> top = hit->GetObject();
    // A hit on a part of the widget, or on something it is a part of, such as the panel behind a
    // label, isn't a cover.
    if (top->IsChildOf(widget) || widget.IsChildOf(*top)) return nullptr;
    // Parts of one control, such as a button and its label, don't cover each other.
    const Ref<Control> control = widget.GetInParents<Control>();
    // Without the test for a control, two widgets that have none would pass as parts of the same
    // one.
    return control && control == top->GetInParents<Control>() ? nullptr : top;
}

std::string Spot::TextOf(const Object& object) {
    const Ref<Text> label = object.GetInChildren<Text>();
    return label ? Read(*label) : "";
}

} // namespace Engine
