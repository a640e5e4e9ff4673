/*
 * Turns the finished battlefield into a stage for the best players. FlushMVPUI drives it all: it
 * picks the members, fills their cards, finds their tanks and hides the others, then places tanks
 * and camera around the first location of the battle's scene. The order matters, since SelectTank
 * fills the gameTanks that SetTankData places, and battleScene must be looked up before either
 * tanks or camera are set. If the scene or its location is missing, tanks and camera stay where
 * they were.
 */
#include "ui/match/mvp/MVPUIController.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/field/DropOutManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/LodGroup.h"
#include "engine/physics/Physics.h"
#include "program/GameManager.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankAmmobayBreakdownController.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Client::Tank::GameTank;
using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Battle {

namespace {

// Both the number of cards and the number of angles in SetTankData.
constexpr std::size_t kCards = 3;

// A configured location made ready for calculation: its Euler angles become a rotation, and
// forward is the direction that this rotation faces.
struct Place {
    explicit Place(const Pb::PbLocation& location)
        : point(ClientExtensions::ToVector3(location.location())),
          rotation(Engine::FromEuler(ClientExtensions::ToVector3(location.rotation()))),
          forward(rotation * Engine::kForward) {}

    Vector3 point;
    Engine::Quaternion rotation;
    Vector3 forward;
};

} // namespace

// Returns null if the panel can't be created, so callers have to check before they flush it.
Ref<MVPUIController> MVPUIController::ShowMVPUI() {
    const Ref<Engine::Object> panel = ClientUtil::Create("UI/Account/MVPUI");
    return panel ? panel->Get<MVPUIController>() : nullptr;
}

void MVPUIController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    // Notifications are matched by their text, so this spelling must stay equal to the sender's.
    center.AddObserver(this, "OnChangeShareBigin", &MVPUIController::OnChangeShareBegin);
    center.AddObserver(this, "OnChangeShareEnd", &MVPUIController::OnChangeShareEnd);
}

void MVPUIController::FlushMVPUI(const Ptr<Pb::PbBattleReport>& report) {
    // Allows one more Continue, which locks itself after the first click.
    isCanClick = true;
    Presenter().SetShareActive();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.PostNotification("OnSnierButtonClicked", false);
    center.PostNotification("SetGameBlur", false, true);
    Presenter().FlushUI(report->personal().result());

    // Taken as mutable because choosing the best also reorders the members inside the report
    // itself.
    Pb::PbChannel& channel = *report->mutable_channel();
    const Members best = FindPbBattleMembers(channel);
    CreateMvpIcon(best, channel.mvp_player_id());
    for (const char* canvas : {"GameSceneCanvas", "HUDCanvas"})
        if (const Ref<Engine::Object> shown = GetWorld().Find(canvas)) shown->SetActive(false);

    const ConfigManager& tables = *ConfigManager::Instance();
    battleScene =
        tables.GetScene(ClientUtil::GetModeSeceneId(tables.GetBattle(PlayerData::Instance().BattleId)));
    SelectTank(best);
    SetTankData();
    SetCameraData();
}

// --- the cards

MVPUIController::Members MVPUIController::FindPbBattleMembers(Pb::PbChannel& channel) {
    const auto isBest = [&](const Pb::PbBattleMember& member) {
        return member.player_id() == channel.mvp_player_id();
    };
    auto& members = *channel.mutable_members();
    // Highest points first; being stable, it keeps members with equal points in their former
    // order.
    std::ranges::stable_sort(members, std::greater(), &Pb::PbBattleMember::devote_point);
    Members best;
    // The MVP goes first even if others have more points. With points of 50, 40, 30 and an MVP
    // with 20, the cards show 20, 50, 40. If nobody has the MVP's id, the top three by points are
    // taken; a battle with fewer members gives fewer cards.
    std::ranges::copy_if(members, std::back_inserter(best), isBest);
    for (const Pb::PbBattleMember& member : members)
        if (best.size() < kCards && !isBest(member)) best.push_back(member);
    return best;
}

void MVPUIController::CreateMvpIcon(const Members& best, std::int64_t mvpId) {
    for (std::size_t i = 0; i < best.size(); ++i) {
        // Cards are made only when they are first needed and are used again by later calls, so i
        // never runs past the end by more than one.
        if (i == winerIcons.size()) winerIcons.push_back(WinerIconController::CreateWinerIcon());
        winerIcons[i]->GetObject()->SetActive(true);
        Presenter().PlaceIcon(winerIcons[i]->GetObject(), i);
        winerIcons[i]->FlushWinerIcon(best[i], mvpId, i);
    }
    // Cards left over from an earlier, longer list are hidden, not destroyed.
    for (std::size_t i = best.size(); i < winerIcons.size(); ++i)
        winerIcons[i]->GetObject()->SetActive(false);
}

// --- their tanks

void MVPUIController::SelectTank(const Members& best) {
    const std::vector<Ref<GameTank>>& all = BattleManager::Instance->AllTanks();
    gameTanks.clear();
    for (const Pb::PbBattleMember& member : best) {
        const auto found = std::ranges::find_if(all, [&](const Ref<GameTank>& tank) {
            return tank && tank->Player() && tank->PlayerId() == member.player_id();
        });
        // A member whose tank isn't found is skipped, so gameTanks can be shorter than the list of
        // cards.
        if (found != all.end()) gameTanks.push_back(*found);
    }
    for (const Ref<GameTank>& tank : all) {
        if (!tank) continue;
        // Seen from so close, skid marks look like dark shards.
        if (const auto effects = tank->FXCtrl()) effects->HideSkidmarks();
        if (std::ranges::find(gameTanks, tank) != gameTanks.end())
            PrepareTank(*tank);
        else
            tank->GetObject()->SetActive(false);
    }
    // Hides bases, and what skills have put up.
    for (const Ref<GameBaseObject>& object : BattleManager::Instance->AllGameObjects())
        if (object && (object->IsBuilder() || object->IsSummonGameObject()))
            object->GetObject()->SetActive(false);
    if (CaptureModeManager::Instance)
        for (const auto& [number, circle] : CaptureModeManager::Instance->GetCapturePoint())
            if (circle) circle->GetObject()->SetActive(false);
    if (!DropOutManager::Instance) return;
    for (const auto& [id, drop] : DropOutManager::Instance->GetdropOutDic())
        if (drop) drop->GetObject()->SetActive(false);
}

// Makes a chosen tank presentable. It becomes visible and stops reacting to forces; if it was
// destroyed, the ammunition bay's breakdown, the destroyed mark and the death decal are undone as
// well.
void MVPUIController::PrepareTank(GameTank& tank) {
    tank.GetObject()->SetActive(true);
    tank.Rigid()->SetKinematic(true);
    if (!tank.IsDestroyed()) return;
    if (const auto ammunition = tank.Get<TankAmmobayBreakdownController>()) ammunition->Revert();
    tank.TankObject()->Destroyed = false;
    tank.FXCtrl()->ShowDeathDecal(false);
}

void MVPUIController::SetTankData() {
    if (!battleScene || !battleScene->First) return;
    // The first tank faces straight along the place's direction, the next two are turned by 30
    // degrees to either side of it.
    const float turns[kCards] = {0, angle, -angle};
    for (std::size_t i = 0; i < gameTanks.size(); ++i)
        SetTankPos(*battleScene->First, gameTanks[i], turns[i]);
}

// The tanks stand on a circle around a point behind the place; the front of the foremost one is at the place.
void MVPUIController::SetTankPos(const Pb::PbLocation& location, const Ref<GameTank>& tank,
                                 float turn) const {
    if (!tank) return;
    const Ref<Engine::Object> object = tank->GetObject();
    object->SetActive(true);
    const Place place(location);
    const Engine::Quaternion rotation = Engine::AngleAxis(turn, Engine::kUp) * place.rotation;
    const Vector3 forward = rotation * Engine::kForward;
    // Half the length is taken off so that fronts, not centres, lie on the circle. With a radius
    // of 12 and a length of 6, the first centre is 9 from the circle's centre, thus 3 behind the
    // place. At 30 degrees it is 4.5 to the side and about 4.2 behind.
    Vector3 point = place.point - place.forward * radius + forward * (radius - tank->Length() / 2);

    constexpr float kAbove = 200, kReach = 300;
    // Looks for ground from 200 above the point to 100 below it. Only terrain counts, so the ray
    // can't stop on another tank or a building.
    const auto ground = tank->GetWorld().Part<Engine::Physics>().Ray(
        point + Vector3(0, kAbove, 0), {0, -1, 0}, kReach, Engine::Layers::Mask({"Terrain"}),
        Engine::Triggers::Ignore);
    // Lifts the hull's centre half a height above the ground, less the hull's own offset within
    // the tank, because it is the tank's root that gets moved. Ground at 10, a height of 2 and an
    // offset of 0.8 give 10.2. Without a hit the height from the location stays.
    if (ground)
        point.y = ground->point.y + tank->Height() / 2 - tank->HullCollider()->GetObject()->LocalPosition().y;
    object->SetRotation(rotation);
    object->SetPosition(point);
    tank->Rigid()->Hold("result", Engine::Axes::All);
    if (const auto effects = tank->FXCtrl()) effects->ShowBattleEndTank();
    if (const auto gun = tank->FireCtrl()) gun->ResetTurretRotation();
    // Level 0 is by convention the most detailed model; forcing it keeps the choice from depending
    // on distance.
    for (const Ref<Engine::LodGroup>& model : object->GetAllInChildren<Engine::LodGroup>(true))
        model->ForceLevel(0);
}

void MVPUIController::SetCameraData() {
    const Ref<CameraManager>& rig = CameraManager::Instance;
    if (!rig || !battleScene || !battleScene->First) return;
    // The battle's camera scripts would otherwise go on moving the camera away from the pose set
    // below.
    rig->SetCameraScriptsEnable(false);
    const Ref<Engine::Object> holder = rig->GetObject();
    // Detached, so that whatever carried the holder can't drag it along.
    holder->SetParent(nullptr);
    const Place place(*battleScene->First);
    constexpr float kDistance = 10, kHeight = 1.53f, kPitch = 3.428f;
    // The camera stands 10 in front of the place and looks back at it, against the direction in
    // which the first tank faces.
    holder->SetPosition(place.point + place.forward * kDistance + Vector3(0, kHeight, 0));
    const Vector3 view = Engine::ToEuler(Engine::LookRotation(-place.forward));
    // Only the pitch is fixed; the other two angles come from the view back to the place.
    holder->SetEuler({kPitch, view.y, view.z});
    const Ref<Engine::Object> camera = rig->MainCamera()->GetObject();
    camera->SetLocalPosition(Vector3(0));
    camera->SetLocalRotation(Engine::kNoRotation); // the battle may have ended during the fly-in
    rig->HoldFieldOfView(static_cast<float>(battleScene->Angle));
    // The float divisor matters: as integers, 16 / 9 would be 1 instead of about 1.78.
    constexpr float kTanksWide = 16 / 9.0f;
    rig->MainCamera()->leastAspect = kTanksWide;
}

// --- the buttons

void MVPUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    // The keys must equal the strings that the presenter sends.
    static const Commands<MVPUIController> commands{{"continue", &MVPUIController::Continue},
                                                    {"share", &MVPUIController::Share}};
    commands.Run(*this, command, args);
}

void MVPUIController::Continue() {
    if (!isCanClick) return;
    // Locked before leaving, so a second click can't enter the end scene twice.
    isCanClick = false;
    GetObject()->SetActive(false);
    GameManager::Instance()->EnterBattleEndScene();
}

void MVPUIController::Share() {
    ChannelManager::Instance()->ShowShare(static_cast<std::int32_t>(ShareSdkTool::ShareType::Summarize));
}

} // namespace Client::UI::Battle
