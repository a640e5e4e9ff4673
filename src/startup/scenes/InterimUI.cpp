/*
 * Unloads the battle's atlases and preloads others, loads the main scene 1.4 seconds after the
 * start, and forgets the templates when destroyed.
 */
#include "startup/scenes/InterimUI.h"

#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "ui/helpers/ClientUtil.h"

using Client::ClientUtil;

void InterimUI::OnCreate() {
    ClientUtil::UnloadBattleUsedAtlases();
    ClientUtil::PreLoadAtlases();
}

Engine::Routine InterimUI::LoadHall() {
    co_await Engine::Seconds(1.4f);
    GetWorld().GetScenes().Load("MainUIScene");
}

void InterimUI::OnDestroy() { Engine::Template::ForgetAll(); }
