/*
 * Turns a layout name from the tables into pop-up content below iconParent. A bad name, a failed
 * creation and a layout without a PopUpBase all end in one log entry and null.
 */
#include "ui/shop/offers/PopUpWindowPresenter.h"

#include "engine/core/EngineLog.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/helpers/NamedTemplate.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::PopUpBox {

Ref<PopUpBase> PopUpWindowPresenter::CreateContent(const std::string& name) {
    const std::string path = TemplateIn("UI/PopUpBox/", name);
    const Ref<Object> made = path.empty() ? nullptr : ClientUtil::Create(path, iconParent);
    const Ref<PopUpBase> content = made ? made->Get<PopUpBase>() : nullptr;
    if (content) return content;
    Engine::EngineLog::Error("No pop-up has the content {0}", name);
    // A layout without a PopUpBase was created all the same, so it is removed.
    if (made) made->Destroy();
    return nullptr;
}

} // namespace Client::UI::PopUpBox
