/*
 * Builds tank cards, skill cells, tips, item icons and the rename panel on a test canvas, feeds
 * them records from the loaded game tables, and reads back the texts, sizes and active parts they
 * show. The controllers take the player's data from the PlayerData singleton, which the fixture
 * fills before each test and clears after it. Several widgets keep static state, such as the open
 * tip or the place of the last tap, so the order of calls within a test is part of what it checks.
 * Pictures are saved along the way and decide no result.
 */
#include "data/inventory/ItemEntityData.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "fixtures/EmptyHall.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/OnePanel.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceList.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ChangeNameController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonIconController.h"
#include "ui/items/CommonItemTipController.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/skills/SkillTipController.h"
#include "ui/skills/UnlockTipController.h"
#include "ui/tanks/TankCardItemController.h"

using namespace Client::UI;
using Client::ClientUtil;
using Engine::Object;
using Engine::Ref;
using Engine::Vector3;
using testing::ElementsAre;

namespace {

// A player who owns a tank.
class Cards : public testing::Test, protected OnePanel {
protected:
    // Puts one tank of level 2 into the singleton. The body may use record because all members are
    // initialised before it runs. The entity is looked up by its prototype id, not by the id 1 it
    // carries as an owned item.
    Cards() {
        PlayerData& player = PlayerData::Instance();
        player.Data = MakePtr<Pb::PbPlayerData>();
        player.Data->mutable_info()->set_id(7);
        player.Data->mutable_equiped_tank()->set_tank_id(record->Id);
        player.ItemEntities = MakePtr<ItemEntityData>();
        Pb::PlayerTanks tanks;
        Pb::PlayerTank& own = *tanks.add_tanks();
        own.set_id(1);
        own.set_prototype_id(record->Id);
        own.set_level(2);
        own.set_cups(120);
        player.ItemEntities->InitTanks(tanks);
        tank = player.ItemEntities->GetTank(record->Id);
    }
    // Observers are registered under this fixture and their handlers hold references to locals of
    // a test body. They have to go before anything else posts an event, or a handler would write
    // to a vector that no longer exists.
    ~Cards() override {
        NotificationCenter::DefaultCenter().RemoveObserver(this);
        PlayerData::Clear();
    }

    // The stock a card compares with the price of the next level. Each call describes the same
    // entity, id 50, with another count.
    void GiveMaterial(std::int32_t count) {
        Pb::PbItemEntities items;
        Pb::PbItemEntity& material = *items.add_items();
        material.set_id(50);
        material.set_prototype_id(record->UpgradeMaterial);
        material.set_count(count);
        PlayerData::Instance().ItemEntities->InitItems(items);
    }
    static Ref<Object> Part(const Ref<Object>& object, const char* name) { return object->Descendant(name); }
    // Saves a picture for those who want to see how it looks.
    void Draw(const char* name) {
        const Ref<Object> ground = stage.Show("<image anchor='fill' color='#46564f'/>");
        // The first sibling is drawn first, so the ground lies behind the panel under test.
        ground->SetSiblingIndex(0);
        Engine::Screen& screen = stage.world.Part<Engine::Screen>();
        // The picture is taken at about half the size, 1218 by 685 against 2435 by 1370. The step
        // lets the layout follow the new size before the picture is saved.
        screen.SetSize(1218, 685);
        stage.Step();
        screen.SavePicture(PanelPicture(name));
        screen.SetSize(2435, 1370);
        // Removed at once, so that later taps and pictures of the same test don't meet it.
        ground->DestroyNow();
    }

    // The order of these members matters: tables is loaded from files, and record is fetched from
    // tables. The tank stays empty until the constructor has filled the player's data.
    GameTables files;
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
    Ptr<TankPrototype> record = tables.GetTank(2502);
    Ptr<TankEntity> tank;
};

} // namespace

TEST_F(Cards, TankShowsTheWayToItsNextLevel) {
    const Ref<Garage::TankCardItemController> card = ClientUtil::CreateTankCard(stage.canvas);
    const Ref<Object> shown = card->GetObject();
    // The tank is at level 2, so the price of its next step stands in the configuration of level
    // 3.
    const std::int32_t need = record->UpgradedConfig->GetConfig(3)->ItemCount;
    // With a need of 1 the stock below would be 0 and the bar empty, which would prove little; a
    // need of 0 would divide by zero.
    ASSERT_GT(need, 1);
    GiveMaterial(need - 1);
    card->SetGarageData(tank, true);
    const auto bar = [&] { return Engine::Rectangle::Of(*Part(shown, "material"))->Width(); };
    // A full bar is 490.62 wide and shrinks with the share that is owned. If 10 were needed, 9
    // would give 490.62 * 9 / 10 = 441.56.
    EXPECT_NEAR(bar(), 490.62f * static_cast<float>(need - 1) / static_cast<float>(need), 0.01);
    EXPECT_EQ(TextOf(shown, "have") + "/" + TextOf(shown, "need"),
              std::to_string(need - 1) + "/" + std::to_string(need));
    EXPECT_EQ(TextOf(shown, "level"), "Level 2");
    EXPECT_TRUE(Shows(shown, "select"));
    EXPECT_FALSE(Shows(shown, "full"));
    EXPECT_FALSE(Shows(shown, "new"));
    Draw("Garage-TankCard-owned");

    // A stock that just equals the need already counts as full.
    GiveMaterial(need);
    // The key starts with 7, the player id set by the fixture, and the value is the id of the tank
    // to be marked as new. The card reads it when its data is set, hence the second SetGarageData.
    PreferenceList::Add("7NewTank", 2502);
    card->SetGarageData(tank, true);
    EXPECT_TRUE(Shows(shown, "full"));
    EXPECT_TRUE(Shows(shown, "new"));

    // At the last level there is no next price, so the bar is full and a text replaces the
    // figures.
    tank->Level(record->MaxLevel);
    card->SetGarageData(tank, true);
    EXPECT_EQ(TextOf(shown, "count"), "Top level");
    EXPECT_FALSE(Shows(shown, "have"));
    EXPECT_NEAR(bar(), 490.62f, 0.01);
    Draw("Garage-TankCard-top");
}

// One card serves both cases in turn, so data of a locked tank must make it a button again after
// data of another player's tank has made it none.
TEST_F(Cards, TankOfSomebodyElseIsNoButtonAndALockedOneLeadsToItsScreen) {
    const EmptyHall hall(stage);
    hall.main->SetActive(false);
    const MainUIMenuManager& menus = MainUIMenuManager::Instance();
    const Ref<Garage::TankCardItemController> card = ClientUtil::CreateTankCard(stage.canvas);
    card->SetPlayerInfoTankData(record, true, 5, 300);
    EXPECT_EQ(TextOf(card->GetObject(), "boxLevel"), "5");
    EXPECT_TRUE(Shows(card->GetObject(), "levelBox"));
    Draw("Garage-TankCard-played");
    stage.Tap(card->GetObject());
    // Menu types are compared by address. That the menu is still Main here also gives the check
    // after the second tap its meaning.
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Main);

    card->SetGarageLockData(record, true);
    EXPECT_EQ(TextOf(card->GetObject(), "source"),
              ClientUtil::GetOriginDescription(record->Origin, record->OriginValue));
    Draw("Garage-TankCard-locked");
    stage.Tap(card->GetObject());
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GarageInfo);
}

TEST_F(Cards, OneSkillIsSelectedAtATime) {
    std::vector<std::string> posts;
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    // Notes each selection as skill id and level, for example "12/4" for skill 12. The level is
    // the 4 handed to SetData.
    events.AddObserver(this, "ClickSkill", NotificatonHandlerN([&](NotificationArgs& args) {
                           posts.push_back(std::to_string(args[0].As<UnlockableSkillInfo>().SkillId) + "/" +
                                           std::to_string(args[1].As<std::int32_t>()));
                       }));
    events.AddObserver(this, "CloseAllGarageInfoTip",
                       NotificationHandler0([&] { posts.push_back("close"); }));
    Ref<Object> cells[2];
    for (int i = 0; i < 2; ++i) {
        cells[i] = ClientUtil::Create("UI/Garage/SkillItem", stage.canvas);
        // The cells stand 200 apart, so that a tap in the middle of one can't hit the other.
        Engine::Rectangle::Of(*cells[i])->SetAnchoredPosition({200.0f * static_cast<float>(i), 0});
        cells[i]->Get<SkillItem::SkillItemController>()->SetData(record->UnlockableSkills.at(i), 4, i == 0);
    }
    stage.Step();
    EXPECT_FALSE(Shows(cells[0], "lock"));
    EXPECT_TRUE(Shows(cells[1], "lock"));
    // The first two taps move the selection from one cell to the other. The third hits the cell
    // that is already selected: it stays selected, but posts "close" instead of another selection.
    // ElementsAre below also rules out a "close" between the first two.
    for (const int tapped : {0, 1, 1}) {
        stage.Tap(cells[tapped]);
        EXPECT_EQ(Shows(cells[0], "select"), tapped == 0);
        EXPECT_EQ(Shows(cells[1], "select"), tapped == 1);
    }
    const auto post = [&](int i) { return std::to_string(record->UnlockableSkills[i].SkillId) + "/4"; };
    EXPECT_THAT(posts, ElementsAre(post(0), post(1), "close"));
}

TEST_F(Cards, SkillTipGrowsWithItsTextAndTellsWhatIsMissing) {
    const Ref<Garage::SkillTipController> tip = Garage::SkillTipController::ShowSkillTipInfo(stage.canvas);
    EXPECT_EQ(tip, Garage::SkillTipController::skillTipInfo);
    const Ref<Object> shown = tip->GetObject();
    const UnlockableSkillInfo& locked = record->UnlockableSkills.back();
    // The test needs a skill the tank lacks. Should the tables change so that the last one is
    // unlocked, it stops here rather than at a misleading text.
    ASSERT_FALSE(tank->SkillIsUnlock(locked.SkillId));
    tip->SetSkillTip(locked, 2, tank, false);
    EXPECT_EQ(TextOf(shown, "unlock"), "In chests from tank level " + std::to_string(locked.TankLevel));
    const auto box = [&] { return Engine::Rectangle::Of(*Part(shown, "box"))->Size(); };
    // The size of the box around a short text, from which the growth below starts.
    EXPECT_EQ(box(), Engine::Vector2(998, 187));
    Draw("Garage-SkillTip-locked");

    const UnlockableSkillInfo& own = record->UnlockableSkills.front();
    tank->UnlockSkill(own.SkillId);
    // The description is looked up by this key, so changing the translation before SetSkillTip is
    // enough to lengthen it: "It" and 40 times 15 characters make 602.
    const std::string key = SkillManager::GetSkillPrototype(own.SkillId)->I18NDes();
    std::string longText = "It";
    for (int i = 0; i < 40; ++i)
        longText += " goes on and on";
    (*tables.I18NTranslations)[key] = longText;
    tip->SetSkillTip(own, 2, tank, true);
    EXPECT_FALSE(Shows(shown, "unlockRow"));
    EXPECT_GT(box().y, 300);
    // The box adds 90 to the height of the text, so a box above 300 means a text above 210.
    EXPECT_NEAR(box().y, Part(shown, "description")->Get<Engine::Text>()->PreferredHeight() + 90, 0.01);
    // The tank's next level says something about this skill.
    EXPECT_TRUE(Shows(shown, "1"));
    Draw("Garage-SkillTip-chest");

    (*tables.I18NTranslations)[record->GetSubTank(2)->I18NUpgrade] = "{}";
    // The same call as before, now with an upgrade text that mentions no skill, so the row about
    // the next level must disappear.
    tip->SetSkillTip(own, 2, tank, true);
    EXPECT_FALSE(Shows(shown, "1"));
}

TEST_F(Cards, NewSkillsAreAnnounced) {
    Garage::UnlockTipController::ShowSkillTips(record->UnlockableSkills.front(), tank);
    const Ref<Object> panel = stage.canvas->ChildByName("UnlockSkillTip");
    EXPECT_EQ(TextOf(panel, "title"), "New skill in chests");
    EXPECT_FALSE(Shows(panel, "crew"));
    Draw("Garage-UnlockSkillTip-tank");
    stage.Tap(Part(panel, "close"));
    // The reference turns false because closing destroys the panel rather than hiding it. The
    // crew's panel must therefore be looked up anew, though it has the same name.
    EXPECT_FALSE(panel);

    const Ptr<CrewPrototype> crew = tables.ItemConfigMgr->Crews.front();
    Garage::UnlockTipController::ShowCrewTip(*crew, 2);
    const Ref<Object> crewPanel = stage.canvas->ChildByName("UnlockSkillTip");
    EXPECT_EQ(TextOf(crewPanel, "title"), "New crew skill");
    EXPECT_TRUE(Shows(crewPanel, "crew"));
    // The description is that of the skill's own level, as the figures below it say.
    EXPECT_THAT(TextOf(crewPanel, "description"),
                testing::HasSubstr(" " + TextOf(crewPanel, "propertyValue")));
    EXPECT_FALSE(Shows(crewPanel, "typeBg"));
    Draw("Garage-UnlockSkillTip-crew");
}

TEST_F(Cards, IconsOfItemsTellHowMany) {
    const Ref<Object> cell = ClientUtil::CreateCommonIcon(stage.canvas, tables.GetItem(3), 25);
    EXPECT_EQ(TextOf(cell, "count"), "+25");
    EXPECT_TRUE(Shows(cell, "frame"));
    Draw("CommonIcon-gold");
    const Ref<Common::CommonIconController> icon = cell->Get<Common::CommonIconController>();
    // A count of -1 stands for no count. The cell is the one that showed the gold, so its figure
    // and frame must be cleared, not merely left unset.
    icon->SetInfo(record, -1, false);
    EXPECT_FALSE(Shows(cell, "count"));
    EXPECT_FALSE(Shows(cell, "frame"));
    EXPECT_EQ(Part(cell, "icon")->LocalScale(), Vector3(1));
    // The picture is that of sub tank 2, which is also the level of the player's own tank.
    EXPECT_EQ(Part(cell, "icon")->Get<Engine::Image>()->GetSprite()->name, record->GetSubTank(2)->TankIcon);
}

TEST_F(Cards, ItemTipComesAndGoesWithTaps) {
    const Ref<Object> icon = stage.Show("<icon at='-300 -200' size='160 160'/>");
    const Vector3 place = icon->Position();
    const auto isShown = [&] {
        const Ref<Object> tip = stage.canvas->ChildByName("CommonItemTip");
        return tip && tip->IsActive();
    };
    Common::CommonItemTipUi::ShowCommonItemTip(3, {0, 0, 0}, 0);
    EXPECT_FALSE(isShown()); // as if it had been there already
    // A call with the place of the previous one counts as a second tap on the same icon and closes
    // the tip, so three equal calls show, hide and show it.
    for (const bool shows : {true, false, true}) {
        Common::CommonItemTipUi::ShowCommonItemTip(3, place, 1);
        EXPECT_EQ(isShown(), shows);
    }
    Draw("Confirm-CommonItemTip-gold");
    // Forgets the recorded place. The tip was shown last, so without this the next call from the
    // same place would hide it.
    Common::CommonItemTipUi::RevertRecordPos();
    Common::CommonItemTipUi::ShowCommonItemTip(3, place, 1);
    EXPECT_TRUE(isShown());
    // A touch away from the icon closes the tip. Press and release fall into separate frames, as
    // with a real finger.
    stage.Send(0, Engine::TouchPhase::Began, {5, 5});
    stage.Step();
    stage.Send(0, Engine::TouchPhase::Ended, {5, 5});
    stage.Step();
    EXPECT_FALSE(isShown());
}

// The detail text has numbered gaps. For a chest without odds, gaps 0 and 16 become "0%" and gap
// 17 a plain "0", so no braces reach the player.
TEST_F(Cards, ChestsWithoutOddsSayNothingOfThem) {
    const auto chest = MakePtr<VantaroChestPrototype>();
    chest->Id = 1;
    chest->SubFamily = tables.GetSubFamily(ItemSubFamilyId::VantaroChest);
    chest->I18NDetail = "odds";
    (*tables.I18NTranslations)["odds"] = "{0} {16} luck {17}";
    // Any place but the origin will do, since a first call from there is taken for a repeated tap
    // and shows nothing.
    Common::CommonItemTipUi::ShowCommonItemTip(chest, {1, 2, 3}, 0);
    EXPECT_EQ(TextOf(stage.canvas->ChildByName("CommonItemTip"), "description"), "0% 0% luck 0");
}

TEST_F(Cards, NewNameGoesToWhoAskedLast) {
    // Closing before anything was opened still creates the panel, inactive, so it can be found
    // before the first request.
    Common::ChangeNameCtr::CloseChangeNamePanel();
    const Ref<Object> panel = stage.canvas->ChildByName("ChangeNamePanel");
    EXPECT_FALSE(panel->IsActive());
    std::vector<std::string> names;
    const auto ask = [&](const char* who) {
        // The callback runs long after this lambda has returned, so it copies who, while names
        // outlives all the calls and is held by reference.
        Common::ChangeNameCtr::ShowChangeNamePanel(
            "Old Fox", "Change name", "At most 20 letters.", 1, 100,
            [&, who](const std::string& name) { names.push_back(who + name); });
    };
    ask("first ");
    stage.Step();
    stage.Type(Part(panel, "input"), "Badger");
    // A second request while the panel is open replaces the callback but keeps what was typed,
    // hence "second Badger", and the first callback never runs. Closing empties the input, so the
    // third request gets an empty name.
    ask("second ");
    Draw("Confirm-ChangeNamePanel-typed");
    stage.Tap(Part(panel, "sure"));
    Common::ChangeNameCtr::CloseChangeNamePanel();
    ask("third ");
    stage.Tap(Part(panel, "sure"));
    EXPECT_THAT(names, ElementsAre("second Badger", "third "));
    EXPECT_EQ(TextOf(panel, "cost"), "100");
}
