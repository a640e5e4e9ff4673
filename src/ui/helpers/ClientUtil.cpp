/*
 * Creates interface objects from templates and hangs them into the scene. Panels go through
 * CreatePanel, which stretches them over a host found by tag or name; other objects go through
 * Create, which leaves them at their own size under a given parent. The card and icon makers call
 * Create with fixed paths and hand out the controller found on the new object. A template that
 * can't be loaded gives null, which each caller passes on, so users must check the result.
 */
#include "ui/helpers/ClientUtil.h"

#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/PlakTools.h"
#include "ui/items/CommonIconController.h"
#include "ui/tanks/TankCardItemController.h"

using namespace Engine;

namespace Client {

namespace {

Ref<Object> CreatePanel(const std::string& path, const Ref<Object>& host) {
    const Ptr<Template> original = Template::Load(path);
    if (!original) {
        EngineLog::Error("Path: {0} is not vaild", path);
        return nullptr;
    }
    const Ref<Object> panel = UI::PlakTools::AddChild(host, original);
    // The panel takes the template's name, so it can be found under that name.
    panel->SetName(original->Name());
    Rectangle::Need(*panel).Stretch();
    return panel;
}

} // namespace

// This really loads the template; it is no mere look at whether the path exists.
bool ClientUtil::HasTemplate(const std::string& path) { return Template::Load(path) != nullptr; }

Ref<Object> ClientUtil::CreateUIPanel(const std::string& path, std::string_view canvasTag) {
    return CreatePanel(path, World::Current().FindByTag(canvasTag));
}

Ref<Object> ClientUtil::CreateOverlayUIPanel(const std::string& path) {
    return CreateUIPanel(path, "OverlayCanvas");
}

Ref<Object> ClientUtil::CreateTopUIPanel(const std::string& path) {
    return CreatePanel(path, World::Current().Find("topmenue"));
}

Ref<Object> ClientUtil::CreateTopUI(const std::string& path) {
    const Ref<Object> panel = CreateUIPanel(path);
    // CreatePanel has stretched the panel both ways. These anchors keep the full width but tie
    // both its lower and upper side to the canvas's top edge.
    if (panel) Rectangle::Need(*panel).SetAnchors({0, 1}, {1, 1});
    return panel;
}

Ref<Object> ClientUtil::Create(const std::string& path, const Ref<Object>& parent) {
    const Ptr<Template> original = Template::Load(path);
    if (!original) {
        EngineLog::Error("path is null:{0}", path);
        return nullptr;
    }
    const Ref<Object> made = Instantiate(original, parent);
    // Without a parent there is no layout to fit into, so the object keeps the placement from its
    // template.
    if (!parent) return made;
    // The reset comes before the parent is told of new content; the other way round it could undo
    // the place that a row has given.
    ClientExtensions::ResetUI(made);
    // A parent that is a row or column decides about the place.
    if (Engine::Rectangle* const above = Engine::Rectangle::Of(*parent)) above->ContentChanged();
    return made;
}

void ClientUtil::SetCanvasScreenMatchMode(int matchMode, float widthOrHeight) {
    const Ref<Object> object = World::Current().FindByTag("MainUICanvas");
    // Every mode other than 0 counts as 1.
    object->Get<Canvas>()->SetScaler(matchMode == 0 ? Canvas::Match::Blend : Canvas::Match::Smaller,
                                     widthOrHeight);
}

Ref<UI::Garage::TankCardItemController> ClientUtil::CreateTankCard(const Ref<Object>& parent) {
    const Ref<Object> card = Create("UI/Garage/TankCard", parent);
    return card ? card->Get<UI::Garage::TankCardItemController>() : nullptr;
}

Ref<UI::Common::CommonIconController> ClientUtil::CreateCommonIcon(const Ref<Object>& parent) {
    const Ref<Object> cell = Create("UI/CommonIcon/CommonIcon", parent);
    return cell ? cell->Get<UI::Common::CommonIconController>() : nullptr;
}

// Gives the object instead of the controller, for callers that have nothing more to set on the
// icon.
Ref<Object> ClientUtil::CreateCommonIcon(const Ref<Object>& parent, const Ptr<ItemPrototype>& item,
                                         std::int32_t count) {
    const Ref<UI::Common::CommonIconController> cell = CreateCommonIcon(parent);
    if (!cell) return nullptr;
    cell->SetInfo(item, count, true);
    return cell->GetObject();
}

} // namespace Client
