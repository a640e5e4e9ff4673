/*
 * Runs a side's base: its bar overhead, its mark on the minimap, its shield and the circle around
 * it. SetBuilderData starts all of it. Later the health comes in through SetNpcReduceHp, and the
 * tanks in the circle through the notification OpenBaseProtectionCover. Both are passed on to the
 * widgets and effects, which may be absent, so most uses check for them first.
 */
#include "battle/objects/GameBuilder.h"

#include "battle/SideColors.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Object.h"
#include "program/GameManager.h"
#include "tank/effects/BuilderFXController.h"
#include "tank/hits/BuilderArmorController.h"
#include "tank/hud/NPCMiNiMapController.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/overhead/NPCHUDController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Battle {

namespace {

constexpr float kBarHeight = 13;

template <class T>
Engine::Ref<T> GetOrAdd(const Engine::Ref<Engine::Object>& object) {
    const Engine::Ref<T> found = object->Get<T>();
    return found ? found : object->Add<T>();
}

} // namespace

bool GameBuilder::isAlliance() const { return Alliance() == BattleManager::Instance->PlayerAlliacne(); }

void GameBuilder::ShowOutline(bool show) {
    if (fXController) fXController->ShowOutline(show);
}

// The order matters. The participant comes first, as the side and the health are read from him.
// Initialize sets Radius, which ShowCircle needs, and the bar has to exist before InitBuildHp
// fills it.
void GameBuilder::SetBuilderData(const Ptr<BattlePlayer>& participant) {
    player = participant;
    BattleManager::Instance->AddGameBuilder(participant, this);
    if (GameManager::IsInBattle()) Initialize();
    if (!npcHud) CreateHud();
    NotificationCenter::DefaultCenter().PostNotification("InitBaseMaxHp", isAlliance(),
                                                         static_cast<std::int32_t>(MaxDurability()));
    InitBuildHp(Durability());
    ShowCircle();
}

void GameBuilder::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OpenBaseProtectionCover",
                                                    &GameBuilder::OpenBaseProtectionCover);
    const auto& bases = BattleManager::Instance->BattlePrototype->BaseConfigs;
    // Without a record Radius keeps its value, at first 0.
    if (bases.empty())
        Engine::EngineLog::Error("The battle has a base, but its record knows none");
    else
        Radius = bases.front()->Radius;
    armorCtrl = GetOrAdd<Tank::BuilderArmorController>(GetObject());
    NPCMiNiMap();
    if (fXController) return; // its shield is there already
    fXController = Get<Tank::BuilderFXController>();
    if (fXController) fXController->CreateBaseEffect(Radius, isAlliance());
}

// Looks for the component on the object before it adds one, so a mark that VLCreater has added is
// used again.
const Engine::Ref<Tank::NPCMiNiMapController>& GameBuilder::NPCMiNiMap() {
    if (!npcMiNiMap) npcMiNiMap = GetOrAdd<Tank::NPCMiNiMapController>(GetObject());
    return npcMiNiMap;
}

void GameBuilder::CreateHud() {
    const Engine::Ref<UI::Battle::HUDCanvas> canvas = UI::Battle::HUDCanvas::root;
    // Without a canvas npcHud stays empty, and the next SetBuilderData tries again.
    if (!canvas) return;
    if (const auto bar = ClientUtil::Create("UI/Battle/NPCHUD", canvas->GetObject()))
        npcHud = bar->Get<UI::Battle::NPCHUDController>();
}

void GameBuilder::ShowCircle() {
    const Engine::Ref<Engine::Object> circle = GetObject()->Descendant("BuilderCircle");
    if (!circle) return;
    // Radius is half the width: a radius of 15 gives a scale of 30 along x and z.
    const auto width = static_cast<float>(2 * Radius);
    circle->SetLocalScale({width, 100, width});
    if (const auto renderer = circle->Get<Engine::Renderer>())
        renderer->OwnMaterial().SetColor("_Color", isAlliance() ? kFriendColor : kEnemyColor);
}

// Replaces the whole list; nothing of the old one is kept.
void GameBuilder::SetCirclePlayers(std::vector<std::int64_t> players) {
    circlePlayers = std::move(players);
    ShowCirclePlayers();
}

void GameBuilder::RemovePlayerId(std::int64_t id) {
    std::erase(circlePlayers, id);
    ShowCirclePlayers();
}

void GameBuilder::ShowCirclePlayers() {
    if (fXController) fXController->SetBaseEffectActive(circlePlayers);
    // The mark shows the base as open as soon as one player is in the list.
    NPCMiNiMap()->SetBuilderOpen(!circlePlayers.empty());
}

void GameBuilder::OpenBaseProtectionCover(NotificationArgs& args) {
    // A notification without arguments, with another type or with a null pointer is passed over,
    // and so is one for another base, since each observing base gets it.
    const auto* const change = args.empty() ? nullptr : args[0].Find<Ptr<Pb::PbBaseApertureSwitch>>();
    if (change && *change && (*change)->npc_id() == PlayerId())
        SetCirclePlayers({(*change)->player_ids().begin(), (*change)->player_ids().end()});
}

// The argument is ignored: the bar takes the health from the tank's data.
void GameBuilder::InitBuildHp(float /*health*/) {
    if (npcHud)
        npcHud->InitBuildHp(Durability(), isAlliance(), PlayerName(),
                            TankObject()->TankPrototype->SubFamily->Keyname);
}

void GameBuilder::SetNpcReduceHp(float current, float reduction) {
    if (npcHud) npcHud->SetBuildHp(current, MaxDurability(), reduction);
    // The fraction is cut off, so 99.7 is sent as 99.
    NotificationCenter::DefaultCenter().PostNotification("FlushBaseModeHp", isAlliance(),
                                                         static_cast<std::int32_t>(current));
}

void GameBuilder::Dead() {
    if (fXController) fXController->OnBoom();
}

void GameBuilder::OnPicture() {
    if (!npcHud) return;
    // Done anew for each picture, as the bar hangs on the canvas and not on the base.
    const Engine::Vector3 place = GetObject()->Position() + Engine::kUp * kBarHeight;
    npcHud->SetPosition(place.x, place.y, place.z);
}

// The centre holds a pointer to this object, which must not outlive it.
void GameBuilder::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

} // namespace Client::Battle
