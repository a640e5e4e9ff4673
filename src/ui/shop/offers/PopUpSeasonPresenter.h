/*
 * Gives a season's pop-up its texts and its main reward, and turns clicks on its two buttons into
 * the commands "close" and "jump".
 */
#pragma once

#include <string>
#include <vector>

#include "data/records/seasons/SeasonRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::PopUpBox {

class PopUpSeasonPresenter : public PanelPresenter {
public:
    void SetSeasonName(const std::string& number, const std::string& name, const std::string& dates);
    void SetSpecialAwardData(const BattlePassLevel& level); // the main reward
    const std::vector<Engine::Ref<Engine::Object>>& AwardPlaces() const { return awardTranArr; }

    void OnCloseClick() { Send("close"); }
    void OnJumpClick() { Send("jump"); }

protected:
    // PopUpWindowController switches old content off before it creates the next, so what is
    // released here is free again by then.
    void OnDisable() override;

private:
    Engine::Ref<Engine::Text> seasonTxt, seasonTimeTxt, bgNameTxt, lockDesTxt, tankNameTxt;
    // Handed out by reference through AwardPlaces, so callers see this list itself and no copy.
    std::vector<Engine::Ref<Engine::Object>> awardTranArr;
    Engine::Ref<Engine::Object> rawImage; // shows the small stage
    Engine::Ref<ImageScale> awardIconImg;
};

} // namespace Client::UI::PopUpBox
