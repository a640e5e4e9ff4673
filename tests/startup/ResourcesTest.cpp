/*
 * Checks how downloaded resources become files on the disk and pictures on the screen. Archives
 * are unpacked both directly and through the reflection registry, and a list in XML is read into
 * typed entries. The picture tests share a fixture in which the loader asks a local HTTP server,
 * keeps a file and an entry in the preferences, and sets the sprite of an image. The server counts
 * its requests, which is how a test tells a download from a picture that was already there.
 * Loading goes on while the stage is stepped, so Show steps it until the sprite is set.
 */
#include <fstream>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Texture.h"
#include "engine/reflect/Registry.h"
#include "fixtures/Becomes.h"
#include "fixtures/HttpServer.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/Zip.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/GameImageLoaderManager.h"
#include "startup/GameResUpdateManager.h"
#include "startup/resources/Archive.h"
#include "startup/resources/ResourceList.h"

using namespace Client;
using Engine::Files::Read;

TEST(Archive, KeepsItsFilesBelowTheFolder) {
    const TemporaryFolder folder;
    // Two proper files, four names that lead out of the folder, one of them with a backslash, and
    // an entry for a folder, which isn't among the files returned.
    const std::string zip = Zip({{"ferrow.sqlite3", "tables"},
                                 {"deep/er/file", "deep"},
                                 {"../escaped", "no"},
                                 {"deep/../../escaped", "no"},
                                 {"..\\escaped", "no"},
                                 {"/escaped", "no"},
                                 {"deep/", ""}});
    const Engine::LogCapture log;
    // Unpacks one level below the temporary folder, so that "../escaped" and "deep/../../escaped"
    // would both land at folder / "escaped", where the test can look for them.
    const auto files = Archive::Unpack(zip, folder / "res");
    EXPECT_EQ(files, (std::vector<std::filesystem::path>{"ferrow.sqlite3", "deep/er/file"}));
    EXPECT_EQ(Read(folder / "res/deep/er/file"), "deep");
    EXPECT_FALSE(std::filesystem::exists(folder / "escaped"));
    EXPECT_TRUE(log.Contains("'../escaped' is refused"));
}

TEST(Archive, DamagedBytesAreAnErrorAndNeverACrash) {
    const std::string whole = Zip({{"file", std::string(3000, 'a')}, {"other", "b"}});
    const TemporaryFolder folder;
    const Engine::LogCapture log;
    // A zip has its directory at the end, so every shorter piece must be refused. A flipped byte
    // may be one that doesn't matter, so there both success and a runtime_error will do, but no
    // other exception.
    for (std::size_t i = 0; i < whole.size(); ++i) {
        EXPECT_THROW(Archive::Unpack(whole.substr(0, i), folder / "cut"), std::runtime_error) << i;
        std::string changed = whole;
        changed[i] = static_cast<char>(~changed[i]);
        try {
            Archive::Unpack(changed, folder / "changed");
        } catch (const std::runtime_error&) {
        }
    }
}

// Patches call these by name.
TEST(GameResUpdateManager, UnpacksBelowItsFolderAndNamesItsPreferences) {
    const InterfaceStage stage;
    // Goes through the registry with the names as strings, so renaming a class or method fails
    // here and not first in a patch.
    const auto call = [](const char* method, const Value& argument) {
        return Engine::Reflect::CallStatic(*Engine::Reflect::FindClass("Client.GameResUpdateManager"), method,
                                           {&argument, 1});
    };
    EXPECT_EQ(call("GetResourceUrlKey", Value(ResourceType::sqlite)).As<std::string>(), "sqlite_url");
    EXPECT_EQ(call("GetResourceContentKey", Value(ResourceType::code)).As<std::string>(), "code_content");

    const std::filesystem::path file = GameResUpdateManager::RESOURCE_FILE_PATH() / "deep/file";
    for (const char* const text : {"old", "new"})
        call("UnzipFileToPersistentDataPath", Value(Zip({{"deep/file", text}})));
    // The first 50 bytes hold the entry's header of 30 and its name of 9 but not the directory at
    // the end. The failure must leave the file as the second archive wrote it.
    EXPECT_ANY_THROW(call("UnzipFileToPersistentDataPath", Value(Zip({{"deep/file", "cut"}}).substr(0, 50))));
    EXPECT_EQ(Read(file), "new");
}

TEST(ResourceList, ReadsItsFilesAndRefusesOtherForms) {
    const ResourceList list = ResourceList::Read(R"(<res><!-- new --><doc min-version="12">
        <url type="sqlite" size="100">http://a/1.zip</url><url type="notice" size="5">http://a/2</url></doc></res>)");
    EXPECT_EQ(list.version, "12");
    ASSERT_EQ(list.files.size(), 2u);
    EXPECT_EQ(list.files[0].Url, "http://a/1.zip");
    EXPECT_EQ(list.files[1].Type, ResourceType::notice);
    // In turn: nothing, no XML, a wrong root, tags left open, an unknown type and a size that is
    // no number.
    for (const char* const broken :
         {"", "no xml", "<other/>", "<res><doc>", "<res><doc><url type='film' size='1'>a</url></doc></res>",
          "<res><doc><url type='code' size='big'>a</url></doc></res>"})
        EXPECT_THROW(ResourceList::Read(broken), std::runtime_error) << broken;
}

// --- pictures from the web

namespace {

class PictureCache : public testing::Test {
protected:
    PictureCache() {
        Engine::Preferences::Install(&preferences);
        Engine::Texture picture(4, 4);
        picture.Clear(0xff00ff00);
        png = picture.ToPng();
        loader = stage.world.Create("Loader")->Add<GameImageLoaderManager>();
        image = stage.Show("<image/>")->Get<Engine::Image>();
    }
    // The installed pointer refers to a member, so it is taken back before the members are
    // destroyed.
    ~PictureCache() override { Engine::Preferences::Install(nullptr); }

    void Show(const std::string& path) {
        // Cleared first, or the wait below would end at once with the sprite of the call before.
        image->SetSprite(nullptr);
        loader->LoaderSpriteByPath(image, 7, path, LoaderType::PopUp);
        Becomes([this] { return !!image->GetSprite(); }, [this] { stage.Step(); });
    }

    // png and requests stand before the server because its handler uses them: members are
    // destroyed in reverse, so the server goes first.
    std::string png;
    std::atomic<int> requests = 0;
    HttpServer server{[this](HttpServer::Connection& connection) {
        ++requests;
        connection.Reply(200, png);
    }};
    Engine::Preferences preferences;
    InterfaceStage stage;
    Engine::Ref<GameImageLoaderManager> loader;
    Engine::Ref<Engine::Image> image;
};

} // namespace

TEST_F(PictureCache, LoadsAnAddressOnceAndAgainWhenItsFileIsGoneOrBroken) {
    const auto file = GameImageLoaderManager::LoaderTexturePath() / "first.png";
    // The first round downloads the picture; the second must do without the server, so the count
    // stays at 1.
    for (int i = 0; i < 2; ++i) {
        Show(server.Url("/a/first.png"));
        EXPECT_TRUE(image->GetSprite());
        EXPECT_EQ(requests, 1);
    }
    // A file that exists but holds no picture must count as missing, which brings the second
    // request.
    std::ofstream(file) << "no picture";
    Show(server.Url("/a/first.png"));
    EXPECT_EQ(requests, 2);
    std::filesystem::remove(file);
    Show(server.Url("/a/first.png"));
    EXPECT_EQ(requests, 3);

    // The same type and id with a new address replaces the entry and removes the old file. An
    // entry is found only if both type and id match, as the two lookups that fail show.
    Show(server.Url("/a/second.png"));
    EXPECT_FALSE(std::filesystem::exists(file)) << "the old picture stays";
    EXPECT_EQ(GameImageLoaderManager::GetLoaderInfo(LoaderType::PopUp, 7)->url, server.Url("/a/second.png"));
    EXPECT_FALSE(GameImageLoaderManager::GetLoaderInfo(LoaderType::Shop, 7));
    EXPECT_FALSE(GameImageLoaderManager::GetLoaderInfo(LoaderType::PopUp, 8));
    EXPECT_EQ(preferences.GetText(PreferenceKey::URLLoadImg),
              R"([{"Id":7,"loaderType":2,"url":")" + server.Url("/a/second.png") + R"("}])");
}

TEST_F(PictureCache, RefusesNamesThatLeadElsewhere) {
    // In "/..?x=/b.png" the last slash belongs to the query: whoever took all that follows it
    // would get b.png, though the path ends in "..".
    for (const char* const name : {"/a/..", "/a/.", "/a/", "/..?x=/b.png", ""}) {
        loader->LoaderSpriteByPath(image, 1, server.Url(name), LoaderType::PopUp);
        EXPECT_TRUE(stage.log.Contains(server.Url(name) + " names no picture")) << name;
    }
    Show(server.Url("/a/good.png")); // whatever was asked for before it has had its time
    EXPECT_EQ(requests, 1);
}
