/*
 * Checks what a tank shows in a battle of three: layers, paint, dust, buffs, lasers and its death,
 * and above all that an enemy who isn't spotted gives nothing away. The tests call the tank or its
 * effects controller, let frames pass and then look at renderers, particles and child objects by
 * name. Many effects depend on time or on the graphics quality, so the length of a run and the
 * quality set before it belong to the check.
 */
#include "tank/effects/TankFXController.h"

#include <functional>

#include <gmock/gmock.h>

#include "data/records/crews/DecorationPrototype.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Skidmarks.h"
#include "engine/physics/Layers.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {
namespace {

using namespace Engine;

std::string_view LayerOf(const Ref<Object>& object) {
    return Layers::kNames[static_cast<std::size_t>(object->Layer())];
}

class TankEffects : public BattleFieldTest {
protected:
    // The player, an ally and an enemy.
    BattleField field{{{1, 1, 2000}, {2, 2, 2000}, {3, 1, 2000}}};
    // The enemy stands 200 ahead of the player and the ally 50 beside him. The enemy starts
    // unspotted, so tests that need him seen call Spoted first.
    const Ref<GameTank> own = field.Place(1, {300, 0, 300}), enemy = field.Place(2, {300, 0, 500}),
                        ally = field.Place(3, {350, 0, 300});

    static TankFXController& Effects(const Ref<GameTank>& tank) { return *tank->FXCtrl(); }
    static Ref<MeshRenderer> Hull(const Ref<GameTank>& tank) {
        return tank->GetObject()->ChildByName("Body")->Get<MeshRenderer>();
    }
    // Looks below the effects object of the tank. The result is empty when there is no such
    // object, which the tests use to check that an effect was not even created.
    static Ref<Object> Place(const Ref<GameTank>& tank, std::string_view name) {
        return Effects(tank).GetObject()->Descendant(name);
    }
    // Whether any particles below this place are playing.
    static bool Plays(const Ref<GameTank>& tank, std::string_view name) {
        const auto particles = Place(tank, name)->GetAllInChildren<ParticleSystem>();
        return std::ranges::any_of(particles, [](const auto& system) { return system->IsPlaying(); });
    }
    // Read from the overrides of this one renderer, not from its material, which other tanks
    // share.
    static Ptr<Texture> PaintOf(const Ref<GameTank>& tank) {
        return Hull(tank)->overrides.GetTexture("_CMap");
    }
    // Tests set this before Dead and clear it before Rebirth.
    static void SetDestroyed(const Ref<GameTank>& tank, bool destroyed) {
        tank->TankObject()->Destroyed = destroyed;
    }
    // What cameras see of a tank now.
    static std::vector<std::string> Drawn(const Ref<GameTank>& tank) {
        std::vector<std::string> names;
        // Three things hide a renderer here: it isn't running, it is on the hidden layer, or it is
        // a particle system without a living particle. Paths are collected instead of a count, so
        // that a failed check names what was seen.
        for (const auto& renderer : tank->GetObject()->GetAllInChildren<Renderer>()) {
            const auto dots = renderer.As<ParticleSystem>();
            if (renderer->IsRunning() && LayerOf(renderer->GetObject()) != "HiddenLayer" &&
                (!dots || dots->IsAlive()))
                names.push_back(renderer->GetObject()->Path());
        }
        return names;
    }
    // A buff for the tank's player with a prototype of its own, so that the test and not the
    // game's data decides what it swaps. The effects are JSON from a slot such as "MuzzleFX" to
    // the name of the effect that goes there.
    Corvane::Ironvale::Common::Buff Swap(const Ref<GameTank>& tank, BuffId id, std::string effects) {
        Pb::PbBuff record;
        record.set_id(static_cast<std::int32_t>(id));
        Corvane::Ironvale::Common::Buff buff(record, tank->Player().Get());
        buff.Prototype = MakePtr<BuffPrototype>();
        buff.Prototype->SpecialEffect = std::move(effects);
        return buff;
    }
};

TEST_F(TankEffects, OnlySeenTanksShowAndOnTheLayerOfTheirSide) {
    field.Run(0.2f);
    EXPECT_EQ(LayerOf(Hull(own)->GetObject()), "PlayerTank");
    EXPECT_EQ(LayerOf(Hull(ally)->GetObject()), "Tank");
    const Ref<Object> dust =
        Place(enemy, "left-wheel-dust")->GetInChildren<ParticleSystem>(true)->GetObject();

    // An unspotted enemy's hull is on the same layer as the player's own, so the layer doesn't
    // hide it; its disabled renderer does. Particles are hidden the other way, by their layer.
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "PlayerTank");
    EXPECT_FALSE(Hull(enemy)->IsEnabled());
    EXPECT_EQ(LayerOf(dust), "HiddenLayer");
    enemy->Spoted(true);
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "EnemyTank");
    EXPECT_TRUE(Hull(enemy)->IsEnabled());
    EXPECT_EQ(LayerOf(dust), "TransparentFX");

    // Started while the tank is seen, the bubble has to change its layer together with the tank
    // when that is lost from sight.
    Effects(enemy).PlayGeneralFX("P_protect_00");
    const Ref<Object> bubble = Place(enemy, "P_protect_00")->GetInChildren<MeshRenderer>()->GetObject();
    EXPECT_EQ(LayerOf(bubble), "TransparentFX");
    enemy->Spoted(false);
    EXPECT_EQ(LayerOf(bubble), "HiddenLayer") << "it would tell where he hides";
    enemy->Spoted(true);

    enemy->ShowOutline(true);
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "TankEnemyOutline");
    enemy->PlayerCanAim(true);
    field.Frame();
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "TankEnemyOutline");
    // Losing the aim takes the outline away within a frame. From then on the repeated
    // ShowOutline(true) must not bring it back, or the outline would stay on a tank that can't be
    // hit.
    enemy->PlayerCanAim(false);
    field.Frame();
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "EnemyTank") << "the player can't aim at it any more";
    enemy->ShowOutline(true); // as in every frame while it is locked
    EXPECT_EQ(LayerOf(Hull(enemy)->GetObject()), "EnemyTank");
}

// Painting the tank takes longer than a frame.
TEST_F(TankEffects, ABurntTanksPaintIsReadyBeforeItBurns) {
    // Each call finds the texture anew and lets go of it at once, so two equal stamps mean that
    // something else keeps it in between.
    const auto stamp = [] { return Texture::Find("Camouflages/T_Camouflage_Damage")->Stamp(); };
    const std::uint64_t before = stamp();
    EXPECT_EQ(stamp(), before) << "nobody has kept it";
    Effects(enemy).ShowDeathDecal(true);
    // The same stamp shows that the death paint is the texture that was already there, not one
    // painted at the moment of death.
    EXPECT_EQ(PaintOf(enemy)->Stamp(), before);
}

TEST_F(TankEffects, NothingThatHappensToAHiddenTankGivesItAway) {
    // The packet is shared with the battle, so what is filled in below is what the effects find as
    // the last shot. The reactive armour goes off where that shot struck.
    const auto hit = field.battle->LastDamagePacket = MakePtr<Pb::DamagePacket>();
    hit->set_under_attack_player_id(2);
    hit->set_component(static_cast<std::int32_t>(ComponentType::Hull));
    hit->mutable_location()->set_x(300);
    // Face 0 exists, unlike those in ReactiveArmourGoesOffWhereTheLastShotStruck, so the armour
    // has a reason to go off and the check means something.
    hit->set_hit_armor_id(0);
    const auto skill = [&](EffectType type, const char* name) {
        EffectPrototype effect;
        effect.Type = type;
        effect.Effect = name;
        Effects(enemy).PlayEffectFX(effect);
    };
    const auto hotMuzzle = Swap(enemy, BuffId::BuffEnhanceEngine, R"({"MuzzleFX": "HotMuzzle"})");
    // Each event comes with the name that a failed check prints. Nothing is undone between them,
    // so later events happen to a tank that already burns or carries the hotter muzzle.
    const struct {
        const char* name;
        std::function<void()> happens;
    } events[] = {
        {"its fury is full", [&] { enemy->FireCtrl()->OnAngerFull(); }},
        {"it repairs itself", [&] { skill(EffectType::RepairModules, "Buff_Repair"); }},
        {"it welds", [&] { skill(EffectType::ModifyHealth, "Buff_Repair"); }},
        {"its armour goes off", [&] { skill(EffectType::ModifyMaxDamage, "Buff_Reactive armor_bomb"); }},
        {"it dazzles an ally", [&] { Effects(ally).ShowDeviceLaser(Effects(enemy).DevicePoint(), false); }},
        {"it fires", [&] { enemy->FireCtrl()->MainWeapon->PlayFireFX(0); }},
        {"it fires hotter",
         [&] {
             Effects(enemy).ReplaceTankFXsByBuff(hotMuzzle);
             enemy->FireCtrl()->MainWeapon->PlayFireFX(0);
         }},
        {"it burns", [&] { Effects(enemy).OnTankFire(true); }},
        {"it rams", [&] { Effects(enemy).OnCollisionTank({300, 1, 500}); }},
        {"the player looks through his sight",
         [] {
             // Leaving the sight switches the player's own hull on again; the same notification
             // must not switch on the hidden one.
             NotificationCenter::DefaultCenter().PostNotification("OnSinperModeChanged", true);
             NotificationCenter::DefaultCenter().PostNotification("OnSinperModeChanged", false);
         }},
        {"it drives", [&] {
             enemy->Rigid()->SetVelocity({0, 0, enemy->Engine()->MaxSpeed()});
             enemy->Engine()->SetValues(0, 1);
         }}};
    field.Run(0.3f);
    const auto marks = field.world.Find("[Skid_P2]")->Get<Skidmarks>();
    // Effects differ with the quality, so each event is repeated at each of the three.
    for (const auto quality : {GraphicsQuality::Low, GraphicsQuality::Medium, GraphicsQuality::High}) {
        GameManager::Instance()->SetQuality(quality);
        for (const auto& event : events) {
            // The index that AddMark returns serves as a counter. If this mark is 7, the one after
            // the event must be 8; a track left by the tank in between would make it more.
            const int before = marks->AddMark({}, kUp, 0, -1);
            event.happens();
            // The first look comes while a short effect would still be visible; the longer wait
            // gives late ones and tracks time to appear.
            field.Run(0.1f);
            EXPECT_THAT(Drawn(enemy), testing::IsEmpty()) << event.name << " " << static_cast<int>(quality);
            field.Run(0.3f);
            EXPECT_EQ(marks->AddMark({}, kUp, 0, -1), before + 1) << event.name << ": tracks";
        }
    }
    // The counter-check: the same tank, still driving from the last event, is drawn and leaves
    // tracks as soon as it is spotted. Without it the loop above would also pass for a tank that
    // has no effects at all.
    enemy->Spoted(true);
    EXPECT_GT(Drawn(enemy).size(), 5u);
    const int before = marks->AddMark({}, kUp, 0, -1);
    field.Run(0.5f);
    EXPECT_GT(marks->AddMark({}, kUp, 0, -1), before + 3) << "it still drives";
}

TEST_F(TankEffects, TheLaserOfAHiddenTankShowsToWhomItDazzles) {
    field.Run(0.1f);
    // Called on the tank that is dazzled, with the device point of the one that dazzles. The beam
    // belongs to the enemy, so Drawn finds it there although he isn't spotted; for an ally as the
    // target it stays hidden.
    Effects(own).ShowDeviceLaser(Effects(enemy).DevicePoint(), false);
    field.Frame();
    EXPECT_THAT(Drawn(enemy), testing::Not(testing::IsEmpty()));
}

TEST_F(TankEffects, AnEmptyBoxStaysAwayUntilItIsFilled) {
    field.Run(0.1f);
    const auto launcher = own->GetObject()->GetInChildren<SkillWeaponLauncher>();
    const auto box = launcher->GetObject()->Descendant("Box")->Get<MeshRenderer>();
    EXPECT_TRUE(box->IsEnabled());
    launcher->ShowMesh(false);
    // Going into the sight and out again and changing the layer both touch the renderers of the
    // tank. The hull has to come back from this, the emptied box must not; only full anger brings
    // it back.
    for (const bool sniper : {true, false})
        NotificationCenter::DefaultCenter().PostNotification("OnSinperModeChanged", sniper);
    Effects(own).ChangeTankMeshLayer();
    EXPECT_FALSE(box->IsEnabled());
    EXPECT_TRUE(Hull(own)->IsEnabled());
    own->FireCtrl()->OnAngerFull();
    EXPECT_TRUE(box->IsEnabled());
}

TEST_F(TankEffects, SniperLooksThroughHisOwnTankOnly) {
    field.Run(0.1f);
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    // The hull follows the notification itself: no frame passes before the checks.
    events.PostNotification("OnSinperModeChanged", true);
    EXPECT_FALSE(Hull(own)->IsEnabled());
    EXPECT_TRUE(Hull(ally)->IsEnabled());
    events.PostNotification("OnSinperModeChanged", false);
    EXPECT_TRUE(Hull(own)->IsEnabled());
}

TEST_F(TankEffects, ACameraInsideTheTankOrOnItsRoofDoesntSeeIt) {
    // As a child of the tank the camera is placed in the tank's own space, with z to the front and
    // y up.
    const Ref<Object> eye = field.world.Create("eye", own->GetObject());
    eye->SetTag("MainCamera");
    eye->Add<Camera>();
    // The last two places are almost equally far behind, and 1.5 in height decides between them.
    // The last one also checks that the hull comes back after it was hidden.
    for (const auto& [place, isSeen] : {std::pair{Vector3(0, 4, -12), true},
                                        {{0, 1.5f, -1}, false},
                                        {{0, 2.1f, -4.5f}, false}, // under a bridge
                                        {{0, 3.6f, -5}, true}}) {
        eye->SetLocalPosition(place);
        field.Run(0.1f);
        EXPECT_EQ(Hull(own)->IsEnabled(), isSeen);
        EXPECT_TRUE(Hull(ally)->IsEnabled());
    }
}

TEST_F(TankEffects, DrivingThrowsUpDustUnlessPicturesHaveToBeCheap) {
    GameManager::Instance()->SetQuality(GraphicsQuality::Medium);
    field.Run(0.3f);
    EXPECT_FALSE(Plays(own, "left-wheel-dust"));
    // The argument true also finds smoke that is switched off, so the last check sees them even
    // when the low quality has disabled them.
    const auto smokes = [&] { return Place(own, "exhaust-smoke")->GetAllInChildren<ParticleSystem>(true); };
    EXPECT_TRUE(std::ranges::any_of(smokes(), [](const auto& smoke) { return smoke->IsPlaying(); }))
        << "it idles";

    const auto drive = [&](float share) {
        own->Rigid()->SetVelocity({0, 0, share * own->Engine()->MaxSpeed()});
        own->Engine()->SetValues(0, share);
    };
    // At 0.08 of the top speed the tank moves but is too slow for dust.
    drive(0.08f);
    field.Run(0.1f);
    EXPECT_FALSE(Plays(own, "left-wheel-dust")) << "it creeps";
    // The speed is set again before each frame, or the physics could slow the tank below what
    // throws up dust.
    for (int i = 0; i < 12; ++i) {
        drive(0.6f);
        field.Frame();
    }
    EXPECT_TRUE(Plays(own, "left-wheel-dust"));
    EXPECT_TRUE(Plays(own, "right-track-slip"));

    // The engine is still told to drive, so it is the quality that ends the dust.
    GameManager::Instance()->SetQuality(GraphicsQuality::Low);
    field.Run(0.3f);
    EXPECT_FALSE(Plays(own, "left-wheel-dust"));
    EXPECT_TRUE(std::ranges::none_of(smokes(), [](const auto& smoke) { return smoke->IsRunning(); }));
}

TEST_F(TankEffects, WreckBurnsAndIsTakenAway) {
    field.Run(0.1f);
    const Ptr<Texture> paint = PaintOf(enemy);
    const Ref<Object> model = enemy->GetObject();
    SetDestroyed(enemy, true);
    // The reason of the death picks the explosion: this one shows "Boom", a hit in the ammunition
    // below shows "P_TankExplosion_00", and the other one isn't created.
    enemy->Dead(Pb::Nomarl);
    EXPECT_TRUE(Plays(enemy, "Boom"));
    EXPECT_FALSE(Place(enemy, "P_TankExplosion_00"));
    EXPECT_NE(PaintOf(enemy), paint);
    EXPECT_EQ(enemy->Rigid()->Held() & Axes::All, true);
    EXPECT_TRUE(model->ChildByName("Broken_Track_L")->IsActive());
    EXPECT_FALSE(model->ChildByName("Scroll_Track_R")->IsActive());
    // The wreck stays about 4.5 seconds: it is there after 4.4 and gone after 4.6. Its old paint
    // is put back by then, so that the model is clean when it is used again.
    field.Run(4.4f);
    EXPECT_TRUE(model->IsActive());
    field.Run(0.2f);
    EXPECT_FALSE(model->IsActive());
    EXPECT_EQ(PaintOf(enemy), paint);

    SetDestroyed(ally, true);
    ally->Dead(Pb::AmmobaysBreakdown);
    EXPECT_TRUE(Plays(ally, "P_TankExplosion_00"));
    EXPECT_FALSE(Place(ally, "Boom"));
}

TEST_F(TankEffects, RespawnEndsTheDeathAtOnce) {
    field.Run(0.1f);
    const Ptr<Texture> paint = PaintOf(enemy);
    SetDestroyed(enemy, true);
    enemy->Dead(Pb::Nomarl);
    field.Run(1);
    SetDestroyed(enemy, false);
    // Nothing has to run after Rebirth: paint, body and tracks are right at once, long before the
    // 4.5 seconds of the first death are over.
    enemy->Rebirth();
    EXPECT_EQ(PaintOf(enemy), paint);
    EXPECT_FALSE(enemy->Rigid()->Held() & Axes::Position);
    EXPECT_TRUE(enemy->GetObject()->ChildByName("Scroll_Track_L")->IsActive());
    // A second death has its full time.
    field.Run(1);
    SetDestroyed(enemy, true);
    enemy->Dead(Pb::Nomarl);
    // Now 5 seconds have passed since the first death and 3 since the second. A timer left over
    // from the first would have hidden the tank 2.5 seconds after the second.
    field.Run(3);
    EXPECT_TRUE(enemy->GetObject()->IsActive());
}

TEST_F(TankEffects, PaintLiesOnItsOwnPartsAndTracksStayBare) {
    field.Run(0.1f);
    const Ref<MeshRenderer> track =
        own->GetObject()->ChildByName("Scroll_Track_L")->GetInChildren<MeshRenderer>();
    const auto worn = [](const Ref<MeshRenderer>& mesh) { return mesh->overrides.GetTexture("_CMap"); };
    TankFXController& effects = Effects(own);

    const auto moss = MakePtr<DecorationPrototype>();
    moss->IsCommon = true;
    moss->Prefab = "Moss";
    effects.SetDecoration(moss);
    const Ptr<Texture> common = Texture::Find("Camouflages/Moss");
    // A common paint covers hull and tracks and is found by its name alone; the exclusive one
    // below comes from the textures of this hull and leaves the tracks in the common paint.
    EXPECT_EQ(worn(Hull(own)), common);
    EXPECT_EQ(worn(track), common);
    // The tiling comes from the material of the hull and is copied to the overrides along with the
    // paint.
    EXPECT_EQ(Hull(own)->overrides.GetVector("_Decal_Tile_Value"),
              Hull(own)->material->GetVector("Vector2_21452351"));
    EXPECT_NE(worn(Hull(ally)), common) << "the material is shared";

    const auto exclusive = MakePtr<DecorationPrototype>();
    exclusive->Prefab = "FirstLight";
    effects.SetDecoration(exclusive);
    EXPECT_EQ(worn(Hull(own)), Texture::Find("Mallet/Hulls/Hull/Textures/FirstLight"));
    EXPECT_EQ(worn(track), common);

    // A paint that can't be found must change nothing. This shows at the end, when both parts get
    // their earlier paint back.
    effects.SeGeneraltDecoration("NoSuchPaint");
    effects.ShowDeathDecal(true);
    EXPECT_EQ(worn(track), Texture::Find("Camouflages/T_Camouflage_Damage"));
    // The burnt look covers both parts, and taking it off has to give each its own paint back:
    // exclusive on the hull, common on the tracks.
    effects.ShowDeathDecal(false);
    EXPECT_EQ(worn(Hull(own)), Texture::Find("Mallet/Hulls/Hull/Textures/FirstLight"));
    EXPECT_EQ(worn(track), common);
}

TEST_F(TankEffects, BuffsShowOnSeenTanksAndSwapWhatTheySay) {
    field.Run(0.1f);
    enemy->Spoted(false);
    // For an unspotted tank the effect isn't created at all, rather than created and hidden.
    Effects(enemy).PlayGeneralFX("Buff_Boost");
    EXPECT_FALSE(Place(enemy, "Buff_Boost"));
    Effects(own).PlayGeneralFX("Buff_Boost");
    EXPECT_TRUE(Plays(own, "Buff_Boost"));
    Effects(own).StopGeneralFX("Buff_Boost");
    EXPECT_FALSE(Plays(own, "Buff_Boost"));

    // Three kinds of entry: "HitTankFX" is kept as a name, "EngineFX" becomes an object below the
    // exhaust, and a key such as "Other" that stands for no slot is passed over.
    const auto buff = Swap(own, BuffId::BuffEnhanceEngine,
                           R"({"HitTankFX": "Blast", "EngineFX": "Exhaust", "Other": "x"})");
    Effects(own).ReplaceTankFXsByBuff(buff);
    EXPECT_EQ(Effects(own).ReplaceHitTankFX, "Blast");
    EXPECT_TRUE(Place(own, "exhaust-smoke")->ChildByName("Exhaust"));
    Effects(own).RevertReplaceTankFXs(buff);
    EXPECT_EQ(Effects(own).ReplaceHitTankFX, "");
}

TEST_F(TankEffects, ABuffThatEndsLeavesTheOthersTheirEffects) {
    field.Run(0.1f);
    const auto shows = [&](const Ref<Object>& place, std::string_view effect) {
        return place->ChildByName(effect) != nullptr;
    };
    // Both buffs name the same exhaust but different hits, so ending one shows whether a shared
    // effect survives and whether the hit falls back from "Two" to "One".
    const auto tuned = Swap(own, BuffId::BuffEnhanceEngine,
                            R"({"EngineFX": "BoostExhaust", "HitTankFX": "One"})"),
               boost = Swap(own, BuffId::AirdropSpeed, R"({"EngineFX": "BoostExhaust", "HitTankFX": "Two"})");
    for (const auto* buff : {&tuned, &boost})
        Effects(own).ReplaceTankFXsByBuff(*buff);
    // Drives at full speed before it looks, since the exhaust is judged by particles that play and
    // not by the object being there.
    const auto smokes = [&] {
        own->Engine()->SetValues(0, 1);
        own->Rigid()->SetVelocity({0, 0, own->Engine()->MaxSpeed()});
        field.Run(0.3f);
        return Plays(own, "BoostExhaust");
    };
    GameManager::Instance()->SetQuality(GraphicsQuality::High);
    EXPECT_TRUE(smokes());
    Effects(own).RevertReplaceTankFXs(boost);
    EXPECT_TRUE(smokes());
    EXPECT_EQ(Effects(own).ReplaceHitTankFX, "One");
    Effects(own).RevertReplaceTankFXs(tuned);
    EXPECT_FALSE(smokes());

    const Ref<Cannon_Fire_CS> gun = own->FireCtrl()->MainWeapon;
    const auto hot = Swap(own, BuffId::BuffEnhanceEngine, R"({"MuzzleFX": "HotMuzzle"})");
    Effects(own).ReplaceTankFXsByBuff(hot);
    EXPECT_TRUE(shows(gun->GetObject(), "HotMuzzle"));
    // The revert can't ask the fire controller where the effect went, as no weapon is set now. It
    // has to find the gun that got it.
    own->FireCtrl()->MainWeapon = nullptr; // he has changed to another
    Effects(own).RevertReplaceTankFXs(hot);
    field.Frame();
    EXPECT_FALSE(shows(gun->GetObject(), "HotMuzzle"));
}

TEST_F(TankEffects, ReactiveArmourGoesOffWhereTheLastShotStruck) {
    field.Run(0.1f);
    EffectPrototype skill;
    skill.Type = EffectType::ModifyHitPentration;
    skill.Effect = "Buff_Reactive armor_bomb";
    // Looks for direct children of the effects object by the name of the effect, including those
    // that have finished and are inactive.
    const auto blasts = [&] {
        std::vector<Ref<Object>> found = Effects(own).GetObject()->Children();
        std::erase_if(found, [&](const auto& child) { return child->Name() != skill.Effect; });
        return found;
    };
    const auto hit = field.battle->LastDamagePacket = MakePtr<Pb::DamagePacket>();
    hit->set_under_attack_player_id(1);
    hit->set_component(static_cast<std::int32_t>(ComponentType::Hull));
    hit->mutable_location()->set_x(301);
    // Numbers before the first and behind the last face must neither blast nor read outside the
    // armour.
    for (const int face : {-1, 9999}) {
        hit->set_hit_armor_id(face);
        Effects(own).PlayEffectFX(skill);
        EXPECT_TRUE(blasts().empty()) << "the armour has no face " << face;
    }
    hit->set_hit_armor_id(0);
    // The second comes while the first still runs, so it needs an object of its own.
    Effects(own).PlayEffectFX(skill);
    Effects(own).PlayEffectFX(skill);
    ASSERT_EQ(blasts().size(), 2u);
    // Only x was set in the packet; y and z of a protobuf message default to 0.
    EXPECT_EQ(blasts()[0]->Position(), Vector3(301, 0, 0));
    // After 2.1 seconds a blast is switched off but kept, so the next one finds a free object and
    // the count stays at two.
    field.Run(2.1f);
    EXPECT_FALSE(blasts()[0]->IsActive());
    Effects(own).PlayEffectFX(skill);
    EXPECT_EQ(blasts().size(), 2u) << "the first one is used again";
    EXPECT_TRUE(blasts()[0]->IsActive());
}

TEST_F(TankEffects, RespawnedTankIsCoveredForAWhileAndLasersReachTheirTarget) {
    field.Run(0.1f);
    Effects(own).ShowProtectFX();
    EXPECT_TRUE(Place(own, "P_protect_00")->IsActive());
    field.Run(3.1f); // "rebirth_protect_time"
    EXPECT_FALSE(Place(own, "P_protect_00")->IsActive());

    const Ref<Object> from = Effects(ally).DevicePoint();
    EXPECT_EQ(from->Name(), "device_point");
    // The laser hangs on the device point of the tank that shines, although the call goes to its
    // target.
    Effects(own).ShowDeviceLaser(from, false);
    const Ref<Object> laser = from->ChildByName("P_jiguang_red");
    ASSERT_TRUE(laser);
    // The tanks stand 50 apart, so the length comes out near -50; it is negative, as for the laser
    // on a gun. The beam must also point along this way, within a tenth of a degree.
    const Vector3 way = Effects(own).DevicePoint()->Position() - from->Position();
    EXPECT_NEAR(laser->Descendant("line")->Get<ParticleSystem>()->lengthScale, -glm::length(way), 0.01f);
    EXPECT_LT(Angle(laser->Forward(), way), 0.1f);
    field.Run(0.6f);
    EXPECT_FALSE(laser->IsActive());
}

} // namespace
} // namespace Client::Tank
