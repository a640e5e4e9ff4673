/*
 * Builds interface panels from templates below a canvas that is found by its tag, sets how the
 * main canvas scales, and measures texts in columns. The panel makers end in one helper, which
 * loads the template, adds it to its host and stretches it.
 */
#include "foundation/client/ClientUtil.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "foundation/client/PlakTools.h"

using namespace Engine;

namespace Client {

namespace {

Ref<Object> CreatePanel(const std::string& path, const Ref<Object>& host) {
    const Ptr<Template> original = Template::Load(path);
    // Checked before anything is added, so a wrong path leaves the host as it was.
    if (!original) {
        EngineLog::Error("Path: {0} is not vaild", path);
        return nullptr;
    }
    const Ref<Object> panel = UI::PlakTools::AddChild(host, original);
    panel->SetName(original->Name());
    Rectangle::Need(*panel).Stretch();
    return panel;
}

} // namespace

bool ClientUtil::HasTemplate(const std::string& path) { return Template::Load(path) != nullptr; }

Ref<Object> ClientUtil::CreateUIPanel(const std::string& path, std::string_view canvasTag) {
    return CreatePanel(path, World::Current().FindByTag(canvasTag));
}

Ref<Object> ClientUtil::CreateOverlayUIPanel(const std::string& path) {
    return CreateUIPanel(path, "OverlayCanvas");
}

void ClientUtil::SetCanvasScreenMatchMode(int matchMode, float widthOrHeight) {
    const Ref<Object> object = World::Current().FindByTag("MainUICanvas");
    // Any mode but 0 ends up as Smaller, not just 1.
    object->Get<Canvas>()->SetScaler(matchMode == 0 ? Canvas::Match::Blend : Canvas::Match::Smaller,
                                     widthOrHeight);
}

int ClientUtil::GetCharacterLength(std::string_view text) {
    int length = 0;
    // NextCharacter moves the position on, so the loop has no step of its own.
    for (std::size_t at = 0; at < text.size();) {
        const char32_t letter = NextCharacter(text, at);
        // "Ab?" gives 1 + 1 + 2 = 4.
        length += letter < 128 && letter != '?' ? 1 : 2;
    }
    return length;
}

} // namespace Client
