/*
 * Drives the root of the battle screen: the movement control, the spotted light, the minimap
 * picture and the player's expressions. Initialize puts the light out, applies the stored control
 * choice, turns key simulation on and sets whether expressions are offered. The control choice is
 * kept in ctrlIndex, and every later call that shows or hides the controls goes by it. OnFrame
 * keeps the touch area of a dynamic stick fitted to the screen.
 */
#include "ui/battle/hud/GameScenePresenter.h"

#include "battle/cameras/CameraRotationInput.h"
#include "data/config/ConfigManager.h"
#include "data/inventory/TankEntity.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Rectangle.h"
#include "foundation/prefs/PreferenceKey.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/social/expression/ExpressionIconController.h"

using Engine::Joystick;
using Engine::Preferences;
using Engine::Ref;

namespace Client::UI::Battle {

// Shared by the whole class, so it can be read without a presenter. Only ForceSetCtrlType writes
// it in this code, together with ctrlIndex.
bool GameScenePresenter::crossType = false;

void GameScenePresenter::Initialize() {
    lightImg->GetObject()->SetActive(false);
    InitPlayerCtrlType();
    SetJoystickKeySimulation(true);
    CheckExpressionOpen();
}

void GameScenePresenter::Show(bool on) {
    for (const Ref<Engine::Canvas>& canvas : GetObject()->GetAllInChildren<Engine::Canvas>(true))
        canvas->SetEnabled(on);
}

// --- controls

void GameScenePresenter::InitPlayerCtrlType() {
    ForceSetCtrlType(Preferences::Current().GetInt(PreferenceKey::CtrlType));
}

// Sets ctrlIndex first because SetControlActive picks the control by it. Index 0 shows the stick
// and 1 the cross pad; with another index neither is shown. It passes true, so controls that were
// hidden come back.
void GameScenePresenter::ForceSetCtrlType(std::int32_t index) {
    ctrlIndex = index;
    crossType = index == 1;
    SetControlActive(true);
    SetDynamicJoystick();
}

void GameScenePresenter::SetControlActive(bool active) {
    joyStickObj->SetActive(active && ctrlIndex == 0);
    moveCtrlObj->SetActive(active && ctrlIndex == 1);
    playerInfoObj->SetActive(active);
    fireObj->SetActive(active);
}

// Only the stick can come to the thumb. The cross pad stays in place: if it came below the thumb, none of its
// arrows would be pressed.
void GameScenePresenter::SetDynamicJoystick() {
    // Only a stored value of 1 makes the stick dynamic. The "reach" object is switched along with
    // it, and OnFrame uses that object's state to decide whether there is anything to size.
    const bool dynamic = Preferences::Current().GetInt(PreferenceKey::DynamicEasyTouch) == 1;
    if (const auto stick = joyStickObj->GetInChildren<Joystick>(true)) stick->SetDynamic(dynamic);
    joyStickObj->ChildByName("reach")->SetActive(dynamic);
}

// A dynamic stick can appear anywhere in the part of the screen where a drag doesn't turn the view.
void GameScenePresenter::OnFrame() {
    const Ref<Object> reach = joyStickObj->ChildByName("reach");
    // Inactive when the stick is fixed and also when the stick itself is hidden, so no sizes are
    // worked out in either case.
    if (!reach->IsActiveInScene()) return;
    const Engine::Screen& screen = GetWorld().Part<Engine::Screen>();
    // The width is taken afresh each frame, so the area follows a change of screen size. With a
    // share of 0.5 and a screen 2000 wide, it covers 1000 across and the full height, converted to
    // the area's own units.
    const float share = CustomCamera::CameraRotationInput::Constants::ScreenWidthFactor;
    Engine::Rectangle& area = Engine::Rectangle::Need(*reach);
    area.SetSize(area.ScreenToLocal({share * static_cast<float>(screen.Width()), screen.Height()}));
}

void GameScenePresenter::SetJoystickKeySimulation(bool on) {
    // Both controls are set, not just the visible one, so a later change of control type needs no
    // second call. One without a Joystick is passed over.
    for (const Ref<Object>& control : {joyStickObj, moveCtrlObj})
        if (const auto stick = control->GetInChildren<Joystick>(true)) stick->SetKeySimulation(on);
}

// --- what the player is told

void GameScenePresenter::SetPlayerSpoted(bool spotted) {
    lightImg->GetObject()->SetActive(spotted);
    if (!spotted) return;
    // Only the alpha is replaced, so the light keeps its own tint. It starts at 0.2 and rises
    // evenly to 0.8 over two seconds.
    Engine::Color color = lightImg->GetColor();
    color.a = 0.2f;
    lightImg->SetColor(color);
    Engine::Tweens::Alpha(lightImg, 0.8f, {.seconds = 2, .ease = Engine::Ease::Linear, .unscaled = true});
}

void GameScenePresenter::SetMiniMapData(const std::string& map, float width, float fullWidth) {
    miniMap->SetPicture(Engine::Texture::Find("UI/MiniMapTextures/" + map));
    // The view is centred on the middle of the field: a fullWidth of 400 gives the centre (200, 0,
    // 200).
    miniMap->SetView({fullWidth / 2, 0, fullWidth / 2}, width);
}

// --- expressions

void GameScenePresenter::CheckExpressionOpen() {
    objExpression->SetActive(ConfigManager::Instance()->IsSystemModelOpen(SystemSwitch::BattleExpression));
}

// Toggles the panel, even if the player has no current tank. Icons are kept between calls and only
// the lacking ones are made: with 3 icons and 5 expressions, it adds those for indexes 3 and 4.
void GameScenePresenter::TestSendExpression() {
    objExpressionPanel->SetActive(!objExpressionPanel->IsActive());
    const PlayerData& player = PlayerData::Instance();
    const Ptr<TankEntity> tank = player.ItemEntities->GetTank(player.CurrentTankId());
    if (!tank) return;
    const auto& expressions = tank->BattleExpressions();
    for (std::size_t i = ListExpression.size(); i < static_cast<std::size_t>(expressions.size()); ++i) {
        const Ref<Object> icon = Engine::Instantiate(expressionIconPrefab, expressionIconPrefab->Parent());
        ListExpression.push_back(icon);
        icon->SetActive(true);
        icon->Get<Expression::ExpressionIconController>()->SetBattleData(expressions[static_cast<int>(i)]);
    }
}

// An id without an item leaves the picture as it was, but the cooldown still starts. It starts on
// every icon, whichever expression was sent.
void GameScenePresenter::StartCd(std::int32_t expressionId) {
    if (const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(expressionId)) {
        imgMyExpression->SetSprite(ClientExtensions::GetSprite(*item));
        imgMyExpression->SetNativeSize();
        imgMyExpression->GetObject()->SetActive(true);
    }
    CallLater("CloseExpression", 2, [this] { CloseExpression(); });
    for (const Ref<Object>& icon : ListExpression)
        icon->Get<Expression::ExpressionIconController>()->SetCd();
}

void GameScenePresenter::CloseExpression() { imgMyExpression->GetObject()->SetActive(false); }

} // namespace Client::UI::Battle
