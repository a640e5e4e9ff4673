/*
 * Fills the versus board from one list of players. SetData stores the list, lets the presenter set
 * up and collect the places for the mode, and then deals the players out, either on two sides or
 * over the survival places. Both ways end in CreateIcon, which enters the card under its player's
 * id. Later calls, for readiness and for the MVP, find the card through that id, so they do
 * nothing for a player who got no place.
 */
#include "ui/match/versus/VSUIController.h"

#include <algorithm>
#include <array>
#include <utility>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/battle/flow/BattleFlowController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::VS {

namespace {

using Side = VSUIPresenter::Side;

bool IsOwn(const BattleData& player) { return player.playerId == PlayerData::OwnId(); }

Ptr<Engine::Sprite> PictureOf(const BattleData& player) {
    const Ptr<TankPrototype> tank = ConfigManager::Instance()->GetTank(player.tankId);
    return tank ? ClientExtensions::GetTankSprite(*tank, player.tankLv) : nullptr;
}

// The places of survival stand in two rows of five. A pair stands one above the other.
constexpr std::size_t kSurvivalPlaces = 10;
// The player stands third in the first row, and 2 + 5 = 7 is the same spot in the second.
constexpr std::int32_t kOwnPlace = 2, kPartnerPlace = 7;

} // namespace

Ref<VSUIController> VSUIController::CreateVSUI(const Ref<Object>& parent) {
    const Ref<Object> board = ClientUtil::Create("UI/Match/VSUI");
    // Without a parent, or when no canvas is found for it, the board keeps the order it was
    // created with.
    if (const Ref<Engine::Canvas> below = parent ? Engine::Canvas::Of(*parent) : nullptr)
        board->Get<Engine::Canvas>()->SetOrder(below->Order());
    return board->Get<VSUIController>();
}

void VSUIController::OnCreate() {
    PanelController::OnCreate();
    GetObject()->KeepAcrossScenes();
}

void VSUIController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FlushPlayerReady",
                                                    &VSUIController::FlushPlayerReady);
}

void VSUIController::SetData(std::int32_t mode, const std::vector<BattleData>& players, std::int64_t mvpId,
                             bool showProgress) {
    modeType = mode;
    playerDataList = players;
    Presenter().SetModelActive(mode);
    // Has to come before the first card: it collects active children at every depth, so a card
    // already standing there would be counted as a place.
    Presenter().AddPointToList();
    if (IsSurvival(mode))
        CreateSurvialModeData();
    else
        CreateHuntModelData(mvpId, showProgress);
    if (mode == BattleModeId::Boss) CreateBossModeIcon(showProgress);
}

std::int64_t VSUIController::PlayerAlliance() const {
    // A list without the player gives 0, and players whose allience is 0 then count as his side.
    const auto own = std::ranges::find_if(playerDataList, IsOwn);
    return own == playerDataList.end() ? 0 : own->allience;
}

void VSUIController::CreateIcon(const BattleData& player, const Ref<Object>& place,
                                const VSIconPresenter::Look& look) {
    const Ref<Object> card = ClientUtil::Create("UI/Match/VsIcon", place);
    const Ref<VSIconController> icon = card->Get<VSIconController>();
    vsIconList.push_back(icon);
    // A second card for the same id replaces the first here, so later calls reach the newer one.
    vsIconDic[player.playerId] = icon;
    icon->FlushTankInfoData(player, look);
}

// --- two sides

void VSUIController::CreateHuntModelData(std::int64_t mvpId, bool showProgress) {
    const std::int64_t alliance = PlayerAlliance();
    Players left, right;
    // The player heads his side wherever he is in the list. A (side 7), player (7), B (9) give
    // left = player, A and right = B.
    for (const BattleData& player : playerDataList)
        if (IsOwn(player))
            left.insert(left.begin(), player);
        else
            (player.allience == alliance ? left : right).push_back(player);
    CreateTankIcons(left, true, mvpId, showProgress);
    CreateTankIcons(right, false, mvpId, showProgress);
    // Needs both sides filled, as a place without a child counts as unused.
    Presenter().HideUnusedPlaces();
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::LoadingShowBattle);
}

void VSUIController::CreateTankIcons(const Players& side, bool isOwnSide, std::int64_t mvpId,
                                     bool showProgress) {
    const Side where = isOwnSide ? Side::Left : Side::Right;
    // A side of one or two players has places of its own.
    const std::size_t first = side.size() == 1 ? 5 : side.size() == 2 ? 3 : 0;
    // Three players take places 0 to 2, two take 3 and 4, one takes 5. The same index picks the
    // tank's picture, so places and pictures must be arranged in the same order.
    for (std::size_t i = 0; i < side.size(); ++i) {
        const BattleData& player = side[i];
        const Ref<Object> place = Presenter().Place(where, first + i);
        // With more players than places, the rest get neither a card nor a picture.
        if (!place) return;
        CreateIcon(player, place,
                   {.showMvp = mvpId != 0 && mvpId == player.playerId,
                    .showProgress = showProgress,
                    .isOwnSide = isOwnSide,
                    .playerAlliance = PlayerAlliance()});
        Presenter().ShowTank(where, first + i, PictureOf(player));
    }
}

// --- survival

void VSUIController::CreateSurvialModeData() {
    const std::vector<std::int32_t> places = SortSurvialModeData();
    for (std::size_t i = 0; i < places.size(); ++i) {
        if (places[i] < 0) continue;
        const auto place = static_cast<std::size_t>(places[i]);
        // isOwnSide keeps its default of true, so every survival card is made like one of the own
        // side. Progress is shown whatever SetData was given.
        CreateIcon(playerDataList[i], Presenter().Place(Side::Survival, place),
                   {.showProgress = true, .playerAlliance = PlayerAlliance()});
        Presenter().ShowTank(Side::Survival, place, PictureOf(playerDataList[i]));
    }
}

// In pairs, the player, his partner, B1, C1, B2, C2 and D1 get 2, 7, 0, 1, 5, 6 and 3. B2 goes to
// stateDic[0] = 5; D1 wants 2, finds it taken and moves on to 3.
std::vector<std::int32_t> VSUIController::SortSurvialModeData() const {
    std::array<bool, kSurvivalPlaces> taken{};
    // The wanted place, or the next free one.
    const auto take = [&](std::int32_t wanted) {
        for (std::size_t i = 0; i < kSurvivalPlaces; ++i) {
            // The search wraps round, so a wanted 10 starts at 0 again.
            const std::size_t place = (static_cast<std::size_t>(wanted) + i) % kSurvivalPlaces;
            // Takes the place and tells in one step whether it was free; a place already taken
            // stays taken.
            if (!std::exchange(taken[place], true)) return static_cast<std::int32_t>(place);
        }
        return -1;
    };

    const bool inPairs = modeType == BattleModeId::Survival;
    std::vector<std::int32_t> places(playerDataList.size(), -1);
    // The player's own side has its places before the others look for theirs.
    for (std::size_t i = 0; i < places.size(); ++i)
        if (IsOwn(playerDataList[i])) places[i] = take(kOwnPlace);
    if (inPairs)
        for (std::size_t i = 0; i < places.size(); ++i)
            if (places[i] < 0 && playerDataList[i].allience == PlayerAlliance())
                places[i] = take(kPartnerPlace);

    std::unordered_map<std::int64_t, std::int32_t> firstOf; // the place of each side's first player
    std::int32_t next = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
        if (places[i] >= 0) continue;
        const auto first = firstOf.find(playerDataList[i].allience);
        if (inPairs && first != firstOf.end()) {
            // stateDic knows only 0, 1, 3 and 4. If the first player landed elsewhere, the search
            // starts at his own place and finds the next free one after it.
            const auto partner = stateDic.find(first->second);
            places[i] = take(partner == stateDic.end() ? first->second : partner->second);
        } else {
            places[i] = take(next);
            firstOf[playerDataList[i].allience] = places[i];
            // Counts on from the place really given, not the wanted one, so places skipped as
            // taken aren't tried again.
            next = places[i] + 1;
        }
    }
    return places;
}

// --- what comes later

void VSUIController::CreateBossModeIcon(bool showProgress) {
    // The boss's tank is found step by step: battle, boss id, robot, tank. If one of them is
    // missing, the board stays without a boss.
    const Ptr<BattlePrototype> battle = ClientUtil::GetBossModeBattlePrototype();
    const std::int32_t boss = battle ? battle->GetMainBossId() : 0;
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattleRobot> robot = boss > 0 ? tables.RobotConfig->GetRobot(boss) : nullptr;
    const Ptr<TankPrototype> tank =
        robot && robot->RobotTank ? tables.GetTank(robot->RobotTank->TankId) : nullptr;
    if (!tank) return;
    if (!tankIcon)
        tankIcon =
            ClientUtil::Create("UI/Match/TankIcon", Presenter().BossParent())->Get<TankIconController>();
    tankIcon->ShowBoss(*tank, showProgress ? ClientUtil::GetBossModeTypeLocalization()
                                           : Battle::BattleFlowController::bossModeDes);
    // A boss has no tankLv of a player, so -1 is passed in its place.
    Presenter().ShowBoss(ClientExtensions::GetTankSprite(*tank, -1));
}

void VSUIController::FlushPlayerReady() {
    const Ref<Client::Battle::BattleManager>& battle = Client::Battle::BattleManager::Instance;
    if (!battle) return;
    // The notice is taken without a player's id, so every player is looked up again. Those missing
    // from the battle or without a card are passed over.
    for (const BattleData& entry : playerDataList)
        if (const Ptr<Corvane::Ironvale::Common::BattlePlayer> player = battle->GetPlayerData(entry.playerId))
            if (const auto card = vsIconDic.find(entry.playerId); card != vsIconDic.end())
                card->second->SetTankReady(player->Ready());
}

void VSUIController::SetIconMvpAnim(std::int64_t playerId) {
    const auto card = vsIconDic.find(playerId);
    if (card != vsIconDic.end()) Presenter().FlyMvpTo(card->second->MvpMark());
}

} // namespace Client::UI::VS
