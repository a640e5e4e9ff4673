#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Minimap.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The root of what is seen and touched in a battle.
class GameScenePresenter : public PanelPresenter {
public:
    static bool crossType; // the cross pad drives, not the stick

    void Initialize() override;
    void Show(bool on); // all canvases below this object

    // The stick, the own tank's panel and the fire buttons; they are hidden while the tank is dead.
    void SetControlActive(bool active);
    void InitPlayerCtrlType(); // as the player has chosen
    void ForceSetCtrlType(std::int32_t index);
    void SetDynamicJoystick();
    void SetJoystickKeySimulation(bool on);

    void SetPlayerSpoted(bool spotted);
    void SetMiniMapData(const std::string& map, float width, float fullWidth);

    void StartCd(std::int32_t expressionId); // shows the own expression
    void CloseExpression();
    void CheckExpressionOpen();

    void OnSettingClick() { Send("setting"); }
    void OnBattleFieldClick() { Send("battlefield"); }
    void OnBattleFieldKey(bool held) { Send("glance", held); }
    void TestSendExpression();
    void OnMiniMapClicked() {}

protected:
    void OnFrame() override;

private:
    using Object = Engine::Object;

    Engine::Ref<Object> playerInfoObj, fireObj;
    Engine::Ref<Object> joyStickObj, moveCtrlObj;
    Engine::Ref<Object> objExpressionPanel, objExpression, expressionIconPrefab;
    std::vector<Engine::Ref<Object>> ListExpression;
    Engine::Ref<Engine::Image> lightImg; // lit while enemies see the own tank
    Engine::Ref<Engine::Image> imgMyExpression;
    Engine::Ref<Engine::Minimap> miniMap;
    std::int32_t ctrlIndex = 0; // 0 the stick, 1 the cross pad
};

} // namespace Client::UI::Battle
