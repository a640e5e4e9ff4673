#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/BattlePlayer.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelScript.h"

// Tells a player for some seconds who has destroyed him.
class PlayerBeKillTipsController : public Client::UI::PanelScript {
public:
    void Initialize() override;

protected:
    void OnDestroy() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

private:
    void PlayerDead(NotificationArgs& args);
    void ShowKiller(const BattlePlayer& killer);
    void ShowStorm();

    Engine::Ref<Engine::Image> killBgImg; // the panel's background; all the rest stands on it
    Engine::Ref<Engine::Text> playerNameTxt, levelNumTxt, tankNameTxt;
    Engine::Ref<Engine::Object> tankObj; // the killer's tank: its picture and level
    Engine::Ref<Client::UI::ImageScale> tankIconImg, playerHeadImg;
};
