/*
 * Puts the interface helpers to work on the game's own tables, layouts and atlases and compares
 * what they return with the table rows it was asked about. The fixture loads the tables first and
 * builds the stage after them, and the stage's log is where failed lookups are read back. Most
 * failures are expected to give a null picture or object, a zero or -1, so tests check the return
 * value and often the log line with it. The tests at the end need no tables: they build a small
 * world of their own to try number conversion, levels of detail, component references and the
 * pairing of a presenter with its controller.
 */
#include "data/inventory/TankEntity.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/tanks/SubTankPrototype.h"
#include "engine/core/Files.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/Pictures.h"
#include "session/player/PlayerData.h"
#include "ui/framework/widgets/AutoQualitySetter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/helpers/ComponentReferenceManager.h"
#include "ui/helpers/PlakTools.h"
#include "ui/helpers/RefComonent.h"
#include "ui/helpers/TemplateController.h"

using Client::ClientUtil;
using Client::UI::PlakTools;
using Engine::Object;
using Engine::Ref;

namespace {

// A null picture becomes "none", so a failed lookup ends as a readable mismatch of names and not
// as a null dereference.
std::string NameOf(const Ptr<Engine::Sprite>& sprite) { return sprite ? sprite->name : "none"; }

// The game's own tables, layouts and atlases.
class ClientHelpers : public testing::Test {
protected:
    // A destructor's body runs before the members are destroyed, so the player's data go while the
    // tables and the stage still stand. PlayerData is shared by the whole program; what stays in
    // it would reach the next test.
    ~ClientHelpers() override { PlayerData::Clear(); }

    // Returns the first match in table order. It throws when there is none, so callers can
    // dereference the result without a check.
    static Ptr<ItemPrototype> First(const std::function<bool(const ItemPrototype&)>& matches) {
        for (const Ptr<ItemPrototype>& item : ConfigManager::Instance()->ItemConfigMgr->Items)
            if (matches(*item)) return item;
        throw std::runtime_error("the tables have no such item");
    }
    // Fills in the type and the numeric parameters only; everything else in the effect keeps its
    // default.
    static Ptr<EffectPrototype> Effect(EffectType type, std::vector<double> parameters) {
        const auto effect = MakePtr<EffectPrototype>();
        effect->Type = type;
        effect->Parameters.DParams = std::move(parameters);
        return effect;
    }

    // The order of these three matters: members are built as declared, and the tables are loaded
    // through files. They are destroyed in reverse, the stage first.
    GameTables files;
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
};

// Remembers only the last command, followed by the number of its arguments: "command" without
// arguments is heard as "command/0".
class Listener : public Client::UI::IController {
public:
    void ProcessUserInput(const std::string& command, Client::UI::Arguments& args) override {
        heard = command + "/" + std::to_string(args.size());
    }
    std::string heard;
};

} // namespace

TEST_F(ClientHelpers, FindThePictureOfEveryKindOfItem) {
    const Ptr<TankPrototype> tank = tables.ItemConfigMgr->Tanks.front();
    // The player owns no tank yet, so the helpers are expected to fall back to the picture of
    // level 1.
    const std::string firstPicture = tank->GetSubTank(1)->TankIcon;
    EXPECT_EQ(NameOf(ClientUtil::GetItemProtSprite(tank->Id)), firstPicture);
    EXPECT_EQ(NameOf(ClientUtil::GetItemProtSprite(tank->UpgradeMaterial)), firstPicture);
    // The two helpers differ on purpose here: ClientUtil follows the material to its crew and
    // gives that crew's icon, while ClientExtensions gives one common picture.
    const Ptr<ItemPrototype> crew = First([](const ItemPrototype& item) { return item.IsCrewMaterial(); });
    EXPECT_EQ(NameOf(ClientUtil::GetItemProtSprite(crew->Id)),
              tables.GetCrew(crew.As<CrewMaterialPrototype>()->CrewId())->Icon);
    EXPECT_EQ(NameOf(ClientExtensions::GetSprite(*crew)), "crew_material");
    const Ptr<ItemPrototype> skill = First([](const ItemPrototype& item) { return item.IsSkillMaterial(); });
    EXPECT_EQ(NameOf(ClientUtil::GetItemProtSprite(skill->Id)), skill->Icon);
    EXPECT_EQ(NameOf(ClientUtil::GetCurrencySprite(1)), tables.GetItem(1)->Icon + "_coin");

    // Level 99 is answered with the last sub tank and not with null.
    EXPECT_EQ(NameOf(ClientExtensions::GetTankSprite(*tank, 99)), tank->UpgradeableTanks.back()->TankIcon);
    EXPECT_FALSE(ClientUtil::GetItemProtSprite(-7));
    EXPECT_TRUE(stage.log.Contains("道具数据获取失败：-7"));

    // The player's own tank shows its level.
    const std::int32_t top = static_cast<std::int32_t>(tank->UpgradeableTanks.size());
    const auto own = MakePtr<ItemEntityData>();
    Pb::PlayerTanks owned;
    Pb::PlayerTank& one = *owned.add_tanks();
    // The id of the player's own piece is 1, the id in the tables is another. The lookup below is
    // given the table's id, so it has to match on prototype_id. The level is the number of sub
    // tanks, which is the highest one because levels count from 1.
    one.set_id(1);
    one.set_prototype_id(tank->Id);
    one.set_level(top);
    own->InitTanks(owned);
    PlayerData::Instance().ItemEntities = own;
    EXPECT_EQ(NameOf(ClientUtil::GetItemProtSprite(tank->Id)), tank->GetSubTank(top)->TankIcon);
}

TEST_F(ClientHelpers, LookForAnAtlasOnceAndFrameByQuality) {
    // Qualities on both sides of the known ones, here -1 and 7, get the frame of quality 1.
    for (const auto& [quality, frame] : std::map<int, const char*>{{-1, "kuangbai_01"},
                                                                   {1, "kuangbai_01"},
                                                                   {2, "kuanglv_01"},
                                                                   {6, "kuangcai_01"},
                                                                   {7, "kuangbai_01"}})
        EXPECT_EQ(NameOf(ClientUtil::GetQualitySprite(quality)), frame) << quality;
    MissingPictures::Expect("nothing");
    // One missing picture leaves two log lines: one with its name alone, one that names the atlas
    // too.
    EXPECT_FALSE(ClientUtil::GetSprite("shopiconbg", "nothing"));
    EXPECT_TRUE(stage.log.Contains("查找不到：nothing"));
    EXPECT_TRUE(stage.log.Contains("找不到shopiconbg图集中的nothing图片"));

    // The atlas has to be forgotten first; if it were still held from earlier, the lookup would
    // succeed without touching the folder. Only the first folder is then led astray, the other two
    // stay as they were.
    ClientUtil::UnloadBattleUsedAtlases();
    const auto assets = Engine::Folders::Current();
    Engine::Folders::Install({stage.folder / "none", assets.data, assets.scratch});
    MissingPictures::Expect("buff");
    EXPECT_FALSE(ClientUtil::GetSprite("buff", "x"));
    EXPECT_TRUE(stage.log.Contains("找不到图集 buff"));
    // EXPECT lets a test run on after a failure, so this line is reached either way. An ASSERT
    // above it could leave the wrong folder installed.
    Engine::Folders::Install(assets);
    // The folder is right again, yet the load still fails: the earlier failure is remembered, and
    // only unloading clears it so that the next line can succeed.
    EXPECT_FALSE(ClientUtil::LoadAtlas("buff"));
    ClientUtil::UnloadBattleUsedAtlases();
    EXPECT_TRUE(ClientUtil::LoadAtlas("buff"));
}

TEST_F(ClientHelpers, FindPicturesInTheEntriesOfTheirAtlas) {
    const auto sprites = MakePtr<Engine::Atlas>();
    for (const char* const name : {"coin", "chest"})
        sprites->Add(Engine::Sprite::Of(MakePtr<Engine::Texture>(1, 1), name));
    PlakAtlas atlas(sprites);
    // ASSERT, because the next line indexes the second entry. Entries keep the order in which the
    // pictures were added.
    ASSERT_EQ(atlas.SpriteData.size(), 2u);
    EXPECT_EQ(atlas.SpriteData[1].SpriteName, "chest");
    // Two entries are now called "chest", and the new one in front holds the picture "coin". The
    // answer "coin" shows that the first entry wins and that its SpriteName is compared, not the
    // name of the picture.
    atlas.SpriteData.insert(atlas.SpriteData.begin(), {"chest", sprites->Find("coin")}); // as a patch may
    EXPECT_EQ(NameOf(atlas.GetSprite("chest")), "coin");
}

TEST_F(ClientHelpers, CreatePanelsOnTheirCanvas) {
    const Ref<Object> panel = ClientUtil::CreateUIPanel("UI/Demo/Widgets");
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->Name(), "Widgets");
    EXPECT_EQ(panel->Parent(), stage.canvas);
    const Ref<Object> top = ClientUtil::CreateTopUI("UI/Demo/Widgets");
    // The same layout is now pinned to the upper edge: the lower anchor is at height 1 and the
    // rectangle itself has height 0.
    EXPECT_EQ(Engine::Rectangle::Of(*top)->AnchorMin(), Engine::Vector2(0, 1));
    EXPECT_EQ(Engine::Rectangle::Of(*top)->Height(), 0);

    // The two functions word their failure differently. The texts are compared literally, so they
    // must change together with the logging code.
    EXPECT_FALSE(ClientUtil::CreateUIPanel("UI/Nothing"));
    EXPECT_TRUE(stage.log.Contains("Path: UI/Nothing is not vaild"));
    EXPECT_FALSE(ClientUtil::Create("UI/Nothing"));
    EXPECT_TRUE(stage.log.Contains("path is null:UI/Nothing"));

    // The layer is set before the child is added, since the child takes it over from its parent at
    // that time. Added children are named after their type, and UIRebuildChecker loses its "UI" on
    // the way.
    panel->SetLayer(5);
    const Ref<Engine::Text> text = PlakTools::AddWidget<Engine::Text>(panel);
    EXPECT_EQ(text->GetObject()->Path(), panel->Path() + "/Text");
    EXPECT_EQ(text->GetObject()->Layer(), 5);
    EXPECT_EQ(PlakTools::AddChild<UIRebuildChecker>(panel)->GetObject()->Path(),
              panel->Path() + "/RebuildChecker");
    EXPECT_EQ(PlakTools::GetTypeName(typeid(ClientUtil)), "Client::ClientUtil");
}

TEST_F(ClientHelpers, AnswerWhatASkillDoes) {
    // Any skill of the tables will do, as its effects are replaced before each question.
    Skill skill(1, tables.BattleConfigMgr->SkillDict->begin()->first, 1, 0);
    // The buff's 7 must not be taken for a weapon. The smoke bomb's 3.9 is cut to 3, and the
    // weapon change without parameters still counts as a switch but has no id to give, hence -1.
    skill.Effects = {Effect(EffectType::AddBuff, {7}), Effect(EffectType::LaunchSmokeBomb, {3.9}),
                     Effect(EffectType::ChangeMainWeapon, {})};
    EXPECT_EQ(ClientExtensions::GetSkillWeaponId(skill), 3);
    EXPECT_TRUE(ClientExtensions::IsSwitchWeaponSkill(skill));
    EXPECT_EQ(ClientExtensions::GetSwitchWeaponId(skill), -1);
    EXPECT_FALSE(ClientExtensions::IsSummonNpcSkill(skill));
    skill.Effects.clear();
    EXPECT_FALSE(ClientExtensions::IsWeaponSkill(skill));

    const Ptr<BattleRobot> robot = tables.RobotConfig->Robots.front();
    // The first parameter is the robot's id and the second the level of its tank, so the expected
    // hull value below is read from sub tank 2.
    skill.Effects = {Effect(EffectType::SummonNpc, {static_cast<double>(robot->Id), 2})};
    EXPECT_EQ(ClientExtensions::GetSummonType(skill), robot->RobotTank->TankType);
    const Ptr<SubTankPrototype> tank = tables.GetTank(robot->RobotTank->TankId)->GetSubTank(2);
    const auto& [property, value] = *tank->GetComponent(ComponentType::Hull)->Properties().begin();
    EXPECT_EQ(ClientExtensions::GetSummonObjectProperty(skill, ComponentType::Hull, property), value);
    // Nothing is compared here; the call only has to get through.
    ClientUtil::PreLoadSummonTemplate(skill);
}

TEST_F(ClientHelpers, WriteTheGainsOfADecoration) {
    std::vector<std::int32_t> shown;
    std::int32_t hidden = -1;
    // Collects the visible properties and keeps the last hidden one, or -1 if there is none. The
    // cast to void gives both branches the same type, as push_back returns nothing.
    for (const auto& [id, property] : tables.BattleConfigMgr->TankPropertyDict)
        property->Hide ? void(hidden = id) : shown.push_back(id);
    DecorationPrototype decoration;
    decoration.Modifiers = {{30, shown.at(0), ValueType::Ratio, 0.05f},
                            {30, shown.at(1), ValueType::Ratio, -0.1f}};
    // The hidden property goes in front: if it were written, or only its separator were, the text
    // would no longer begin with the first visible name.
    if (hidden >= 0)
        decoration.Modifiers.insert(decoration.Modifiers.begin(), {30, hidden, ValueType::Ratio, 1});
    EXPECT_EQ(ClientExtensions::GetDecorationProperty(decoration),
              tables.GetModelPropertyName(30, shown[0]) + " +5%, " +
                  tables.GetModelPropertyName(30, shown[1]) + " -10%");
}

TEST(ClientExtensions, ReadBoxedNumbers) {
    const Engine::LogCapture log;
    // The lowest 32 bits of this number are 1, so ToInt32 returns 1 and, as the empty log shows,
    // does so without complaint.
    const std::int64_t large = (std::int64_t{1} << 32) + 1;
    EXPECT_EQ(ClientExtensions::ToInt32(large), 1);
    EXPECT_EQ(ClientExtensions::ToInt64(large), large);
    EXPECT_EQ(ClientExtensions::ToInt64(std::int16_t{-5}), -5);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(ClientExtensions::ToInt32("five"), 0);
    EXPECT_TRUE(log.Contains("object five is not a integer type"));
    // An empty value and an unsigned one give 0 as well, even though 5 would fit. With "five" that
    // makes three complaints, one each.
    EXPECT_EQ(ClientExtensions::ToInt32(Value()), 0);
    EXPECT_EQ(ClientExtensions::ToInt32(std::uint32_t{5}), 0);
    EXPECT_EQ(log.Lines().size(), 3u);
}

TEST(ClientExtensions, ChooseTheLevelOfDetailByHeight) {
    const std::vector<float> heights{0.5f, 0.2f, 0.05f};
    EXPECT_EQ(ClientExtensions::GetCurrentLOD(heights, 2, 0.6f), 0);
    // A height equal to a threshold belongs to its level: 0.2 gives 1. Below all three, 0.01 still
    // gives the last level, 2.
    EXPECT_EQ(ClientExtensions::GetCurrentLOD(heights, 2, 0.2f), 1);
    EXPECT_EQ(ClientExtensions::GetCurrentLOD(heights, 2, 0.01f), 2);

    Engine::World world;
    const auto group = world.Create("model")->Add<Engine::LodGroup>();
    group->levels.resize(3);
    group->heights = heights;
    group->size = 2;
    // The largest scale counts without its sign: 2 * 3 = 6. From 30 away, a view of 90 degrees is
    // 2 * 30 * tan(45°) = 60 high, so the relative height is 6 / 60 = 0.1, which lies between 0.2
    // and 0.05 and gives level 2.
    group->GetObject()->SetLocalScale({1, -3, 1});
    // There is no camera yet, and the answer is then level 0.
    EXPECT_EQ(ClientExtensions::GetCurrentLOD(*group), 0);
    const Ref<Object> eye = world.Create("eye");
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 0, -30});
    const auto camera = eye->Add<Engine::Camera>();
    camera->fieldOfView = 90;
    EXPECT_NEAR(ClientExtensions::GetRelativeHeight(*group, *camera), 0.1f, 1e-5);
    EXPECT_EQ(ClientExtensions::GetCurrentLOD(*group), 2);
}

TEST(LeftComponents, AreListedWhileSomebodyHoldsThem) {
    Engine::LogCapture log;
    Engine::World world;
    const Ref<Object> panel = world.Create("Panel");
    // This reference outlives the panel, while the one to "free" ends with its statement. The test
    // never registers "held" itself, yet expects it in the list, so adding the component must
    // register it.
    const Ref<RefComonent> held = world.Create("held", panel)->Add<RefComonent>();
    ComponentReferenceManager::Instance().AddRef(world.Create("free", panel)->Add<RefComonent>()); // twice
    ComponentReferenceManager::Instance().PrintLog();
    EXPECT_FALSE(log.Contains("Component is null"));
    panel->Destroy();
    world.Step();
    ComponentReferenceManager::Instance().PrintLog();
    // The path is still told although the object has been destroyed.
    EXPECT_TRUE(log.Contains("/Panel/held"));
    EXPECT_FALSE(log.Contains("/Panel/free"));
}

TEST(TemplatePanel, JoinsItsTwoHalves) {
    Engine::World world;
    const Ref<Object> panel = world.Create("panel");
    const auto presenter = panel->Add<Client::UI::TemplatePresenter>();
    const auto controller = panel->Add<Client::UI::TemplateController>();
    EXPECT_EQ(&controller->Presenter(), presenter.Get());
    presenter->OnButtonClick(); // the panel's own controller hears it and does nothing
    Listener listener;
    presenter->RegisterIController(&listener);
    presenter->OnButtonClick();
    EXPECT_EQ(listener.heard, "command/0");
}
