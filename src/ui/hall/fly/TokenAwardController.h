#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/scene/Object.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/fly/ChestBar.h"
#include "ui/hall/fly/TokenAwardPresenter.h"

namespace Client::UI::MainScene {

class TokenAnimController;

// The bar of the blue chest, in which the tokens' flights end. One a scene, made at its first use.
class TokenAwardController : public PanelController<TokenAwardPresenter> {
public:
    enum class AwardType : std::int32_t { None = -1, DoubleToken, WinToken, Cups };

    static Engine::Ref<TokenAwardController> CreateCupsAward();
    static void SetCupsAwardBackFunc(const std::function<void()>& callback); // runs at a tap on the chest
    static void HideCupsAward();
    static void SetClickActive(bool blocked); // a blocker over the whole screen

    // Times are in milliseconds. Each callback runs once; but that of PlayTokenFlyAnim is dropped when
    // another such flight lands within half a second.
    static void PlayTokenFlyAnim(const Engine::Vector3& origin, std::int32_t count, std::int32_t showTime,
                                 bool hideAfterwards, std::int32_t hideTime,
                                 const std::function<void()>& callback = nullptr);
    static void PlayStarTokenFlyAnim(const Engine::Vector3& origin, const Engine::Ref<Engine::Object>& target,
                                     std::int32_t count, AwardType type,
                                     const std::function<void()>& callback = nullptr);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    static Engine::Ref<TokenAwardController> Widget(); // made at its first use

    void RefreshMainChestIcon(NotificationArgs& args);
    void Show(); // fully opaque
    Engine::Ref<TokenAnimController> TakeFlight(const Engine::Vector3& origin);
    // False when the flight had been put back already.
    bool PutBack(const Engine::Ref<TokenAnimController>& flight);
    void OnTokensLanded(const Engine::Ref<TokenAnimController>& flight, std::function<void()> afterwards);
    void AfterFlights(bool hideAfterwards, std::int32_t hideTime);
    void OnBoxClick();

    static Engine::Ref<TokenAwardController> awardCtrl;
    static std::int64_t hideWaitTime; // the timer of what follows the last landing

    std::int32_t maxTokenCnt = MainScene::ChestBar::blueTokens;                 // tokens that open a chest
    std::vector<Engine::Ref<TokenAnimController>> hideCtrlList, activeCtrlList; // idle and flying ones
    std::function<void()> func;
};

} // namespace Client::UI::MainScene
