#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include <gmock/gmock.h>

#include "data/config/ConfigReader.h"
#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "data/records/shops/Good.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "fixtures/BattleField.h"
#include "fixtures/GameTables.h"
#include "fixtures/Paths.h"
#include "fixtures/ScriptRunner.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/patch/LuaString.h"
#include "foundation/patch/QuillManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/cheats/UTSCheatPanel.h"
#include "ui/framework/HideUiPresenter.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/helpers/TemplateController.h"
#include "ui/helpers/TemplatePresenter.h"

// What scripts can do with the game's own classes.
namespace {

using namespace Client::UI;
using testing::ElementsAre;
using testing::HasSubstr;

class GamePatches : public testing::Test, public ScriptRunner {
protected:
    // What scripts have printed since the last time.
    std::vector<std::string> Printed() {
        std::vector<std::string> lines = log.Lines(Engine::LogChannel::Normal);
        log.Clear();
        return lines;
    }

    Engine::LogCapture log;
};

TEST_F(GamePatches, ReachThePanelThatTheyNameAndNoOther) {
    Execute(R"(
        patch("Client.UI.TemplateController", "HotfixHook", function(self) print("controller", self) end)
        patch("Client.UI.TemplatePresenter", "HotfixHook", function(self) print("presenter", self) end)
        patch("Client.UI.TemplatePresenter", "Initialize", function() print("set up") end)
        patch("Client.UI.TemplateController", "ProcessUserInput", function(self, command) print(command) end)
    )");
    Engine::World world;
    const Engine::Ref<Engine::Object> panel = world.Create("panel");
    const auto presenter = panel->Add<TemplatePresenter>();
    const auto controller = panel->Add<TemplateController>();
    world.Create("other")->Add<PanelPresenter>();
    world.Step();
    presenter->OnButtonClick();
    EXPECT_THAT(Printed(), ElementsAre("set up", "presenter\tClient.UI.TemplatePresenter",
                                       "controller\tClient.UI.TemplateController", "command"));

    Execute("patch('Client.UI.TemplatePresenter', 'HotfixHook', nil)");
    presenter->HotfixHook();
    controller->HotfixHook();
    EXPECT_THAT(Printed(), ElementsAre("controller\tClient.UI.TemplateController"));
}

TEST_F(GamePatches, OfAClassAndItsBasesActLikeOverrides) {
    Execute(R"(for _, name in ipairs({"PanelPresenter", "TemplatePresenter", "PanelScript"}) do
        local inherited = original("Client.UI." .. name, "HotfixHook")
        patch("Client.UI." .. name, "HotfixHook", function(self) print(name) inherited(self) end)
    end)");
    TemplatePresenter().HotfixHook();
    EXPECT_THAT(Printed(), ElementsAre("TemplatePresenter", "PanelPresenter", "PanelScript"));
    HideUi::HideUiPresenter().HotfixHook();
    EXPECT_THAT(Printed(), ElementsAre("PanelPresenter", "PanelScript"));
    TemplateController().HotfixHook();
    EXPECT_THAT(Printed(), ElementsAre("PanelScript"));
    scripts.reset();
    TemplatePresenter().HotfixHook();
    EXPECT_THAT(Printed(), ElementsAre());
}

TEST_F(GamePatches, FindMethodsUnderTheNamesThatTheGameUses) {
    GameTables tables;
    ConfigManager& config = tables.Load();
    DbQuery query = DB::Get()->Read("SELECT 1 AS one");
    Corvane::Ironvale::Common::Prototype::Row row(query);
    const struct {
        const char *type, *method, *result;
        std::function<bool()> isPatched;
    } cases[] = {
        {"Client.ClientUtil", "GetEndSecond", "77", [] { return Client::ClientUtil::GetEndSecond(0) == 77; }},
        {"Corvane.Ironvale.Common.BaseConfigManager", "GetOption", "77",
         [&] { return config.GetOption("none", 1) == 77 && ConfigSettings().GetOption("none", 1) == 1; }},
        {"Corvane.Ironvale.Common.Prototype.ConfigReader", "GetInt", "77",
         [&] { return ConfigReader::GetInt(row, "one") == 77; }},
        {"Corvane.Ironvale.Common.Prototype.ConfigReader", "LoadRobotNames", "{'Rob'}",
         [] { return ConfigReader::LoadRobotNames() == std::vector<std::string>{"Rob"}; }},
        {"Corvane.Common.SqlFile", "Item", "'text'", [] { return Sql::Client().Item("none", {}) == "text"; }},
        {"UTSCheatPanel", "CloseUI", "print('closed')",
         [&] {
             UTSCheatPanel().CloseUI();
             return log.Contains("closed");
         }},
        {"DbQuery", "GetInt", "77", [&] { return query.GetInt(0) == 77; }},
    };
    for (const auto& [type, method, result, isPatched] : cases) {
        const std::string patch = std::string("patch('") + type + "', '" + method + "', ";
        const std::string error = Answer(patch + "function() return " + result + " end)");
        EXPECT_EQ(error, "");
        if (error.empty()) EXPECT_TRUE(isPatched()) << method;
        Answer(patch + "nil)");
    }
}

// Operators know the classes by these names only.
TEST_F(GamePatches, FindMethodsInTheirClasses) {
    const std::pair<const char*, std::vector<const char*>> cases[] = {
        {"Tank.AI.Actions.AITankGetTarget", {"CaculateHatredValue", "ForcedGetTarget", "OnUpdate"}},
        {"Tank.AI.Actions.WaitUntilGameStart", {"OnUpdate"}},
        {"Tank.AI.Conditionals.CheckNearByHaveResource", {"OnStart", "OnUpdate"}},
        {"Client.Battle.BattleManager",
         {"OnSceneStateChanged", "UpdateNPCPlayerState", "OnPlayerStateChanged", "OnPlayerTankChanged",
          "OnPlayerPointChanged", "InitModelData", "SetPlayerController"}},
        {"DriveControlInput", {"Drive_Input"}},
        {"TankTrackDisconnect", {"Disconnect"}},
        {"SniperUIController", {"OnSinperModeChanged"}},
        {"PlayerBeKillTipsController", {"PlayerDead"}},
        {"TankRotate", {"RegistClickEvent"}},
        {"BattleFieldData", {}},
        {"HUDCanvas", {"Instance"}},
        {"Client.UI.Battle.DropBloodPresenter",
         {"SetIncrAlpha", "SetReduceAlpha", "InitHurtData", "SetHurtPositon"}},
        {"Client.UI.Battle.PlayerInfoPresenter", {"SetIncrAlpha", "SetReduceAlpha", "SetHurtAlpha"}},
        {"Client.Tank.TankTemplateController", {"Initialize", "OnFrame"}},
        {"Client.UI.Hall.HallIconController", {"Initialize", "HotfixHook"}},
        {"Client.UI.Battle.IconTextTipsController", {"Initialize", "HotfixHook"}},
    };
    for (const auto& [name, methods] : cases) {
        const Engine::Reflect::Class* const type = Engine::Reflect::FindClass(name);
        EXPECT_TRUE(type && type->isPatchable) << name;
        if (!type) continue;
        for (const char* each : methods) {
            const Engine::Reflect::Method* const method = type->FindMethod(each);
            EXPECT_TRUE(method && method->FindSlot()) << name << '.' << each;
        }
    }
}

TEST_F(GamePatches, GetAsManyArgumentsAsTheGameGives) {
    const std::tuple<const char*, const char*, int, std::size_t> cases[] = {
        {"Client.UI.ConfirmUI", "Confirm", 0, 2},
        {"Client.UI.ConfirmUI", "Confirm", 1, 3},
        {"Client.UI.ConfirmUI", "Confirm", 3, 6},
        {"Client.UI.Mail.MailPresenter", "CreateMailList", 0, 2},
        {"Client.UI.Battle.DropBloodPresenter", "SetHurtAlpha", 0, 3},
        {"Client.UI.Battle.DropBloodController", "SetHurtBlood", 0, 3},
        {"Client.Tank.TankRoadWheel", "ApplyLocalPositionToVisulas", 0, 2},
    };
    for (const auto& [type, name, overload, count] : cases) {
        const Engine::Reflect::Method* const method =
            Engine::Reflect::FindClass(type)->FindMethod(name, overload);
        EXPECT_TRUE(method && method->FindSlot() && method->parameters.size() == count)
            << name << '#' << overload;
    }
}

TEST_F(GamePatches, ReachSomethingByEachLineOfTheirList) {
    std::ifstream lines(ProjectDir() / "tools/reflect/patchable.txt");
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string kind, name;
        if (!(words >> kind >> name)) continue;
        ++count;
        const auto isMeant = [&](const Engine::Reflect::Class* type) {
            return type->isPatchable &&
                   (kind == "class" ? type->name == name : type->name.starts_with(name + "."));
        };
        EXPECT_TRUE(std::ranges::any_of(Engine::Reflect::Classes(), isMeant)) << line;
    }
    EXPECT_GT(count, 100);
}

TEST_F(GamePatches, FindTheHookOfEachPartOfAPanelOnce) {
    Execute("patch('Client.UI.PanelScript', 'HotfixHook', function(self) print(self) end)");
    GameTables tables;
    tables.Load();
    BattleField field({{1, 1}, {3, 2}});
    PlayerData::Instance().BattleId = 101;
    for (const char* panel :
         {"UI/GameScene/KillTips", "UI/GameScene/HitSigns", "UI/GameScene/Tips", "UI/Shop/ShopIcon"})
        Engine::Instantiate(Engine::Template::Load(panel));
    field.Frame();
    NotificationCenter::DefaultCenter().PostNotification("FlushPlayerData"); // shows the second one
    field.Frame();
    const std::vector<std::string> ran = Printed();
    for (const char* name : {"Client.UI.Battle.KillTipsPresenter", "Client.UI.Battle.HitFeedbackController",
                             "Client.UI.Battle.BattleTipsController", "Client.UI.Shop.ShopIconController"})
        EXPECT_EQ(std::ranges::count(ran, name), 1) << name;
}

TEST_F(GamePatches, SeeTheNoticeOfEachKindOfHit) {
    using Battle::BattleTipsManager;
    Execute(R"(local Tips = "Client.UI.Battle.BattleTipsController"
        patch(Tips, "OnFrame", function(self)
            original(Tips, "OnFrame")(self)
            for kind, notice in pairs(self.breakDownTypeDic) do print(kind, notice:Tip().describe) end
        end))");
    GameTables tables;
    ConfigManager& config = tables.Load();
    BattleField field({{1, 1}, {3, 2}});
    Engine::Instantiate(Engine::Template::Load("UI/GameScene/Tips"));
    field.Frame();
    BattleTipsManager::Instance().AddBattleTipsInQuene(BattleTipsManager::TipType::WeaponType,
                                                       {Pb::JumpBomb, std::int32_t{1}});
    field.Frame();
    EXPECT_THAT(Printed(), testing::Contains("2\t" + config.GetLocalization("L195-tiaodan")));
    BattleTipsManager::Instance().ClearQuene();
}

// "Spoted()" asks and "Spoted(value)" tells; a missing value isn't "no".
TEST_F(GamePatches, AskATankWithoutChangingIt) {
    GameTables tables;
    tables.Load();
    BattleField field({{1, 1}, {3, 2}});
    const auto tank = field.Place(3, {300, 0, 300});
    tank->Spoted(true);
    Execute(R"(patch("Client.Tank.GameTank", "Spoted", function(self, ...)
        enemy = self
        return original("Client.Tank.GameTank", "Spoted")(self, ...)
    end))");
    EXPECT_TRUE(tank->Spoted());
    EXPECT_EQ(Answer("return enemy:Spoted()"), "true");
    EXPECT_TRUE(tank->Spoted());
    Execute("enemy:Spoted(false)");
    EXPECT_FALSE(tank->Spoted());
}

TEST_F(GamePatches, CorrectTheEndOfASale) {
    Good good;
    good.SaleTimeType = SaleTimeType::NaturalDays;
    good.SaleTime = 1000;
    good.SaleDuration = 500;
    EXPECT_FALSE(good.OnSale(0, 1700));
    Execute(R"(local Good = "Corvane.Ironvale.Common.Prototype.Good"
        patch(Good, "GetSaleTime", function(self, registered, now)
            local times = original(Good, "GetSaleTime")(self, registered, now)
            return {times[1], times[2] + 500}
        end))");
    EXPECT_TRUE(good.OnSale(0, 1700));
    EXPECT_FALSE(good.OnSale(0, 2100));
}

TEST_F(GamePatches, ReadTablesAndRunStatements) {
    GameTables tables;
    tables.Change("DELETE FROM combat_zones WHERE rowid > 1");
    ConfigManager& config = tables.Load();
    (*config.I18NTranslations)["Greeting"] = "Hello";
    config.GrowthFundPrice->Clear();
    config.GrowthFundPrice->Add()->set_value(30);
    Execute(R"(config = class("Corvane.Ironvale.Common.BaseConfigManager").Instance()
        reader = class("Corvane.Ironvale.Common.Prototype.ConfigReader")
        db = class("Corvane.Db.DB").Get("PlayerDataDB")
        function With(values) return new("Corvane.Db.DbParams", values) end)");
    const std::pair<const char*, const char*> cases[] = {
        {"return config.I18NTranslations.Greeting, config.GrowthFundPrice[1].Value", "Hello 30"},
        {"for _, zones in pairs(reader.GetCombatZones()) do return #zones, zones[1].Location end",
         "1 Pb.PbPoint"},
        {"return #reader.GetAiSearchLocations() > 0", "true"},
        {"return type(class('Corvane.Ironvale.Common.Entity.CrewEntity').GetSkill)", "function"},
        {"return db:Run('CREATE TABLE t (n)', With({}))", "nil"},
        {"db:Run('INSERT INTO t VALUES (?)', With({5})) "
         "return db:ReadOne('SELECT n + @more AS sum FROM t', With({more = 2})):Item('sum')",
         "7"},
    };
    for (const auto& [code, expected] : cases)
        EXPECT_EQ(Answer(code), expected) << code;
}

TEST_F(GamePatches, HaveNoWayToFiles) {
    const GameTables tables;
    const TemporaryFolder outside;
    Execute("File = '" + (outside / "file").string() + R"('
        DB, Util = class("Corvane.Db.DB"), class("Corvane.Tidewire.Common.Util")
        function Ask(name, sql)
            local rows = DB.Get(name):Read(sql, new("Corvane.Db.DbParams"))
            rows:Read()
        end)");
    const std::pair<const char*, const char*> cases[] = {
        {"Ask('ferrow', 'PRAGMA cipher_profile=\"' .. File .. '\"')", "not authorized"},
        {"Ask('PlayerDataDB', 'PRAGMA cipher_profile=\"' .. File .. '\"')", "not authorized"},
        {"Ask('PlayerDataDB', \"ATTACH '\" .. File .. \"' AS other\")", "not authorized"},
        {"Ask('ferrow', \"ATTACH '\" .. File .. \"' || '' AS other\")", "not authorized"},
        {"new(DB)", "can't be made by scripts"},
        {"new('Corvane.Db.DB.DbConfig')", "there is no class"},
        {"return DB.DbConfigs", "has no member"},
        {"return DB.Get('ferrow').config", "has no member"},
        {"return Util.FileMD5", "has no member"},
        {"return Util.LoadXmlFile", "has no member"},
        {"return class('Engine.Folders')", "there is no class"},
    };
    for (const auto& [code, text] : cases)
        EXPECT_THAT(Answer(code), HasSubstr(text)) << code;

    // Nor by replacing the methods that tell where the tables lie.
    std::filesystem::remove(tables.File());
    DB::ReleaseAllDb();
    Execute(R"(patch(DB, "FERROW_SQLITE3_PATH", function() return File end)
        patch(DB, "RESOURCE_FILE_PATH", function() return File end))");
    Engine::World world;
    const auto copying = world.Create()->Add<PanelScript>()->StartRoutine(DB::CopyDBFile());
    while (!copying.IsDone())
        world.Step();
    EXPECT_TRUE(DB::Get()->ReadOne("SELECT * FROM tanks"));
    EXPECT_TRUE(std::filesystem::is_empty(outside.Path()));
}

TEST_F(GamePatches, LoseWhatANewLoginReplaces) {
    Execute("player, online = class('PlayerData').Instance(), class('OnlineManager').ShareManager()");
    PlayerData::Instance().BattleId = 3;
    EXPECT_EQ(Answer("return player.BattleId"), "3");
    OnlineManager::Clear();
    EXPECT_THAT(Answer("return player.BattleId"), HasSubstr("the object is gone"));
    EXPECT_THAT(Answer("return online:Connection()"), HasSubstr("the object is gone"));
    EXPECT_EQ(Answer("return class('PlayerData').Instance().BattleId"), "0");
    PlayerData::Clear();
}

TEST_F(GamePatches, OfOneTextFunctionLeaveAllOthersAlone) {
    using namespace Engine::Reflect;
    const Class& type = *FindClass("Client.LuaString");
    for (const Method& method : type.methods) {
        if (method.name == "new") continue;
        Execute(Engine::Format("patch('Client.LuaString', '{0}', function() error('{0}#{1} ran') end, {1})",
                               method.name, method.overload));
    }
    for (const Method& method : type.methods) {
        if (method.name == "new") continue;
        std::string arguments;
        for (const Parameter& parameter : method.parameters) {
            const Kind kind = parameter.type->kind;
            arguments += arguments.empty() ? "" : ", ";
            arguments += kind == Kind::Text   ? "'abc'"
                         : kind == Kind::List ? "{}"
                         : kind == Kind::Bool ? "true"
                                              : "1";
        }
        EXPECT_EQ(Answer(Engine::Format("original('Client.LuaString', '{0}', {1})({2})", method.name,
                                        method.overload, arguments)),
                  "")
            << method.name << "#" << method.overload;
    }
}

TEST_F(GamePatches, GetTheOverloadThatATablesElementsFit) {
    const std::pair<const char*, const char*> cases[] = {
        {"{'--'}, 1", "a|b-c"},       {"{'--'}, 'None'", "a|b-c|"},
        {"{'--'}, 1, 0", "a--b-c--"}, {"{45}, 'RemoveEmptyEntries'", "a|b|c"},
        {"{45}, 2", "a|-b-c--"},
    };
    for (const auto& [arguments, pieces] : cases)
        EXPECT_EQ(Answer(std::string("return table.concat(class('Client.LuaString').Split('a--b-c--', ") +
                         arguments + "), '|')"),
                  pieces)
            << arguments;
}

TEST_F(GamePatches, TheSampleNamesTheHallsPresenter) {
    Execute(R"(patch("Client.Manager.QuillManager", "LoadHotFixLuaScript", function(self, code)
        load(code, "sample", "t", {patch = function(name) Named = class(name) end})()
    end))");
    Client::Manager::QuillManager::Instance().LoadLuaStringForDebug();
    EXPECT_EQ(Answer("return Named"), "Client.UI.MainScene.MainPresenter");
}

} // namespace
