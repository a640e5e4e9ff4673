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

    Engine::Ref<Engine::Image> killBgImg; // all of it stands on this one
    Engine::Ref<Engine::Text> playerNameTxt, levelNumTxt, tankNameTxt;
    Engine::Ref<Engine::Object> tankObj; // its picture and level
    Engine::Ref<Client::UI::ImageScale> tankIconImg, playerHeadImg;
};
