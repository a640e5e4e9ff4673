/*
 * The view of one player's card, filled anew by each FlushUI. The sprite lists are read by fixed
 * index, so their order is part of the contract.
 */
#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_report.pb.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class WinerIconPresenter : public PanelPresenter {
public:
    // The position picks the rank's picture and isMvp only the badge, so the two are independent
    // of each other.
    void FlushUI(const Pb::PbBattleMember& member, bool isMvp, std::size_t position);

private:
    void ShowTank(std::int32_t tankId, std::int32_t level);

    Engine::Ref<Engine::Image> playerIcon;
    Engine::Ref<Engine::Object> mvpObj;
    Engine::Ref<Engine::Text> playerNameTxt;
    Engine::Ref<Engine::Image> tankTypeImg;
    Engine::Ref<Engine::Text> tankNameTxt, cupsTxt, tankLevelTxt;
    Engine::Ref<Engine::Image> rankImg;
    std::vector<Ptr<Engine::Sprite>> rankArr; // by position
    Engine::Ref<ImageScale> modelTypeImg;
    // Needs both entries: index 0 is read in hunt mode, index 1 otherwise.
    std::vector<Ptr<Engine::Sprite>> modelArr; // the hunt's points, those of every other mode
    Engine::Ref<Engine::Text> dataNumTxt;
};

} // namespace Client::UI::Battle
