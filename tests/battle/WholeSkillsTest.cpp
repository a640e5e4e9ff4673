// Every skill that a player can release, by touches, in a battle on the real battle server.

#include "battle/cameras/CameraManager.h"
#include "battle/field/SummonCirclePosRot.h"
#include "battle/fixture/FiringRange.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankRadarController.h"
#include "ui/battle/fire/ActiveSkillIcon.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;
using Client::Battle::BattleManager;
using Client::Tank::GameTank;
using Client::UI::Battle::ActiveSkillIcon;

namespace {

// The skills of crews are tried in two of the tanks.
std::vector<std::int32_t> CrewOf(const PlayersTank& tank) {
    if (tank.key == "Mallet") return {70301, 71401, 72101, 73101};
    if (tank.key == "Anvil") return {70201, 71101, 72201, 73201};
    return {};
}

// The mechanic's and the fireman's skills can be used although nothing is broken and nothing burns.
constexpr const char* kReady = "UPDATE effects SET conditions = '[]' WHERE id / 100 IN (221, 225, 231, 235);";

class WholeSkills : public testing::TestWithParam<PlayersTank> {
protected:
    WholeSkills() {
        NotificationCenter::DefaultCenter().AddObserver(
            this, "RefreshSkillIcon", NotificatonHandlerN([this](NotificationArgs& args) {
                released = args.at(0).As<Ptr<Pb::ReleasedSkill>>()->skill_id();
            }));
        AddBox(range.game.World(), "Terrain", {150, 0, 200}, {20, 4, 20}, {0, 0, 12}); // a side slope
        range.Place(range.own, 150, 200, 0);
        range.Place(range.enemy, 150, 250, 90);
        range.AimAtEnemy();
    }
    ~WholeSkills() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    // The buttons of all active skills, by skill.
    std::map<std::int32_t, std::string> Buttons() const {
        constexpr const char* kPlaces[] = {"InitiativeSkill1", "InitiativeSkill2", "three", "four"};
        std::map<std::int32_t, std::string> buttons;
        int crew = 0;
        for (const auto& [id, skill] : range.own->Player()->Skills->SkillById) {
            const std::string button =
                skill->Type == 2 ? "order" + std::to_string(++crew) : kPlaces[skill->Pos - 1];
            if (skill->Prototype->Type == SkillType::Active) buttons[id] = button;
        }
        return buttons;
    }
    // Whether a first tap only chooses the skill, and a second one releases it.
    static bool NeedsAim(const Skill& skill) {
        if (!ClientExtensions::IsSummonNpcSkill(skill)) return ClientExtensions::IsWeaponSkill(skill);
        const TankType type = ClientExtensions::GetSummonType(skill);
        return type == TankType::SummonTurret || type == TankType::Dropmark;
    }
    // Checks the buffs for the skill's owner, its summons, and that there is a launcher. WholeArsenal tries
    // what that fires.
    void ExpectEffects(const Skill& skill) const {
        constexpr float kOwner = 1;
        const auto& objects = BattleManager::Instance->AllGameObjects();
        for (const Ptr<EffectPrototype>& effect : skill.Effects) {
            const EffectParams& parameters = effect->Parameters;
            if (effect->Type == EffectType::AddBuff && parameters.X() == kOwner)
                EXPECT_TRUE(range.own->HasBuff(static_cast<BuffId>(parameters.Y()))) << parameters.Y();
            if (effect->Type == EffectType::LaunchWeapon || effect->Type == EffectType::LaunchSmokeBomb)
                EXPECT_GT(range.own->FireCtrl()->SkillWeaponCount(), 0) << "no launcher on the tank's model";
            if (effect->Type == EffectType::SummonNpc)
                EXPECT_TRUE(std::ranges::any_of(objects, [&](const auto& object) {
                    return BattleManager::Instance->GetNpcMasterId(object->PlayerId()) ==
                               range.own->PlayerId() &&
                           !object->IsDestroyed();
                }));
        }
    }
    void Picture(const Skill& skill, const char* moment) {
        range.game.Play("picture Skill-" + skill.Prototype->Icon + moment + ".png");
    }

    FiringRange range{GetParam().id, kReady, CrewOf(GetParam())};
    std::int32_t released = 0;
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Tanks, WholeSkills, testing::ValuesIn(PlayersTanks()),
                         [](const auto& info) { return info.param.key; });

// The player places the mark while he looks from above. Its shell falls from even higher onto open ground
// beside the enemy; some shells meet the mark itself on their way.
TEST(WholeBeacon, HitsWhoeverStandsInItsCircle) {
    FiringRange range(2000, "UPDATE skills SET cd = 0;", {70301});
    range.Place(range.own, 150, 200, 0);
    range.Place(range.enemy, 150, 300, 90);
    range.AimAtEnemy();
    Ptr<Pb::DamagePacket>& hit = BattleManager::Instance->LastDamagePacket;
    for (int i = 0; i < 4; ++i) {
        range.game.Play("tap order1\n wait 2");
        const Vector3 place = SummonCirclePosRot::Pos;
        range.Place(range.enemy, place.x + 8, place.z, 0);
        hit = nullptr;
        const float before = range.enemy->Durability();
        range.game.Play("tap order1\n wait 1");
        range.game.Until([&] { return hit != nullptr; }, 7s);
        range.game.Play("wait 0.1\n picture Skill-beacon-hit.png");
        EXPECT_EQ(hit->under_attack_player_id(), range.enemy->PlayerId());
        EXPECT_EQ(BattleManager::Instance->GetNpcMasterId(hit->attack_player_id()), range.own->PlayerId());
        EXPECT_LT(range.enemy->Durability(), before);
    }
}

// The flash of the shot gives the tank away before the shell arrives.
TEST(WholeAmbush, CountsWhetherTheShotWasFiredUnseen) {
    FiringRange range(2303,
                      "UPDATE tank_components SET properties = replace(properties, '[34,15.0]', '[34,0]');");
    range.Place(range.own, 150, 200, 0);
    range.Place(range.enemy, 150, 310, 90);
    const auto damage = [&] {
        range.AimAtEnemy();
        range.game.Play("wait 4"); // until nobody sees it any more
        return static_cast<float>(range.Fire().at(0).damage());
    };
    const float unseen = damage();
    Pb::PbBuff mark;
    mark.set_id(static_cast<std::int32_t>(BuffId::DebuffInvisibility));
    mark.set_expired_at(INT64_MAX);
    range.own->Player()->AddBuff(mark);
    EXPECT_NEAR(unseen / damage(), 1.116f, 0.01f);
}

// A weapon, a place for a beacon, the sight: each takes over from the one before.
TEST(WholeChoice, IsOneAtATime) {
    FiringRange range(2000, "", {70301});
    const auto chosen = [&] {
        std::vector<std::string> names;
        for (const auto& button :
             range.game.Find("MainGunFireButton")->Root()->GetAllInChildren<ActiveSkillIcon>())
            for (const PlakSprite& picture : button->SkillAtlas()->SpriteData)
                if (picture.SpriteName.ends_with("_selected") &&
                    picture.Sprite_ == button->GetObject()->Descendant("icon")->Get<Image>()->GetSprite())
                    names.push_back(picture.SpriteName);
        return names;
    };
    using Names = std::vector<std::string>;
    range.game.Play("tap InitiativeSkill1 \n wait 0.5");
    EXPECT_EQ(chosen(), Names{"javelin_selected"});
    range.game.Play("tap order1 \n wait 0.5 \n picture Skill-choice.png");
    EXPECT_EQ(chosen(), Names{"beacon_selected"});
    range.game.Play("tap InitiativeSkill1 \n wait 0.5");
    EXPECT_EQ(chosen(), Names{"javelin_selected"});
    range.game.Play("tap MainGunFireButton \n wait 0.5");
    EXPECT_EQ(chosen(), Names{});
    // The sight's button ends the beacon's view, too, and the next press on the beacon opens it again.
    for (int i = 0; i < 2; ++i) {
        range.game.Play("tap order1 \n wait 0.5");
        EXPECT_EQ(chosen(), Names{"beacon_selected"});
        EXPECT_TRUE(CameraManager::Instance->RocketAim());
        range.game.Play("tap SniperButton \n wait 0.5");
        EXPECT_EQ(chosen(), Names{});
        EXPECT_FALSE(CameraManager::Instance->RocketAim());
    }

    range.game.Play("tap SniperButton \n wait 0.5");
    EXPECT_TRUE(range.own->FXCtrl()->LooksThrough());
    range.game.Play(
        "tap order1 \n wait 0.5 \n tap MainGunFireButton \n wait 0.5 \n picture Skill-given-up.png");
    EXPECT_FALSE(range.own->FXCtrl()->LooksThrough());
}

TEST(WholeRefusal, SaysWhyASkillIsNotReleased) {
    FiringRange range(2000);
    // Nothing is broken, and nothing burns.
    for (const auto& [button, skill, picture] :
         {std::tuple("order3", 7210101, "refused"), {"order4", 7310101, "refused-fireman"}}) {
        range.game.Play(std::string("tap ") + button + "\n wait 0.5\n picture Skill-" + picture + ".png");
        const auto why = range.own->FireCtrl()->CanUseSkill(range.own->GetSkill(skill));
        EXPECT_NE(why, 0);
        const std::string reason =
            ConfigManager::Instance()->GetLocalization("ERROR_CODE_" + std::to_string(why));
        EXPECT_TRUE(range.game.Sees('"' + reason + '"')) << reason;
        range.game.Play("wait 5");
    }
}

// The player leaves while smoke lies there, a drone flies, a shell is on its way and he looks for the next
// place.
TEST(WholeSummons, LeaveNothingBehindInTheNextScene) {
    FiringRange range(2101, "UPDATE skills SET cd = 0;", {70301});
    range.Place(range.own, 150, 200, 0);
    range.game.Play("tap InitiativeSkill1\n wait 1\n"
                    "tap InitiativeSkill2\n wait 1\n tap InitiativeSkill2\n wait 1\n"
                    "tap order1\n wait 1\n tap order1\n wait 1.5\n tap order1\n wait 0.5\n"
                    "picture Skill-left.png");
    const auto has = [&](std::string_view name) {
        return std::ranges::any_of(range.game.World().Roots(), [&](const auto& root) {
            return root && root->Name().find(name) != std::string::npos;
        });
    };
    EXPECT_TRUE(has("SmokeGrenade") && has("Wasp") && has("Beacon"));
    Client::GameManager::Instance()->EnterMainScene();
    range.game.Play("wait log \"Scene MainUIScene\"\n wait 35"); // longer than all of them would have lived
    EXPECT_FALSE(has("SmokeGrenade") || has("Wasp") || has("Beacon"));
}

TEST_P(WholeSkills, AreReleasedByTheirButtons) {
    for (const auto& [id, button] : Buttons()) {
        const Ptr<Skill> skill = range.own->Player()->Skills->GetSkill(id);
        SCOPED_TRACE(skill->Prototype->Icon);
        range.AimAtEnemy();
        range.game.Play("tap MainGunFireButton\n wait 0.3"); // some skills need a gun that is being loaded
        released = 0;
        range.game.Play("tap " + button);
        if (NeedsAim(*skill)) {
            range.game.Play("wait 3");
            Picture(*skill, "-chosen");
            EXPECT_EQ(released, 0);
            range.game.Play("tap " + button);
        }
        range.game.Until([&, wanted = id] { return released == wanted; }, 5s);
        range.game.Play("wait 0.6");
        ExpectEffects(*skill);
        Picture(*skill, "");
        range.game.Play("wait 3");
        Picture(*skill, "-later");
    }
}
