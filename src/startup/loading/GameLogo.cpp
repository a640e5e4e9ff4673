/*
 * Sets the logo's sprite on the Image of the component's own object at creation.
 */
#include "startup/loading/GameLogo.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Loading {

void GameLogo::OnCreate() { Get<Engine::Image>()->SetSprite(ClientUtil::GetSprite("Logo", "logo-sorel")); }

} // namespace Client::UI::Loading
