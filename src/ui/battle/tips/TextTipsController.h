#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/tips/BaseBattleTips.h"

namespace Client::UI::Battle {

// A line of text; one about a kill shows who killed whom.
class TextTipsController : public BaseBattleTips {
public:
    void ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                  std::int32_t times) override;

private:
    Engine::Ref<Engine::Text> Text;
    Engine::Ref<Engine::Image> img;
    Engine::Ref<Engine::Object> headObj, underHeadObj; // of the killer and of the victim
    Engine::Ref<Engine::Image> headImg, underHeadImg;
};

// Tells that the player has destroyed somebody, and how.
class TextIconTipsController : public BaseBattleTips {
public:
    void ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                  std::int32_t times) override;

private:
    Engine::Ref<Engine::Image> attackImg;
    Engine::Ref<Engine::Text> attackTxt;
};

// What the player's shells did, with the number of such hits in a row.
class TextIconNumTipsController : public BaseBattleTips {
public:
    void ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                  std::int32_t times) override;

private:
    Engine::Ref<Engine::Image> bgImg, iconImg;
    Engine::Ref<Engine::Text> numTxt, nameTxt;
};

} // namespace Client::UI::Battle
