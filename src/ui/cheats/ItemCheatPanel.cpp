/*
 * Opens a panel that blocks clicks on the hall's tank while it is up; going back calls SetClick on
 * the hall before the panel is destroyed.
 */
#include "ui/cheats/ItemCheatPanel.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "ui/helpers/ClientUtil.h"

void ItemCheatPanel::Show() { Client::ClientUtil::CreateUIPanel("UI/Cheat/ItemCheatPanel"); }

void ItemCheatPanel::OnCreate() {
    const Engine::Ref<Engine::Object> hall = GetWorld().Find("Main");
    // Without a hall the reference stays empty, so each use checks it.
    if (hall) mainPrefab = hall->Get<Client::UI::MainScene::MainPresenter>();
    if (mainPrefab) mainPrefab->CanClickTank = false;
}

void ItemCheatPanel::ClickBack() {
    if (mainPrefab) mainPrefab->SetClick();
    GetObject()->Destroy();
}

void ItemCheatPanel::OnBgCliked() { GetObject()->Destroy(); }
