/*
 * Puts pictures into widgets, from an atlas or from the web. A web picture is first looked for on
 * disk: an index in the preferences tells which address each place, a type with an id, has shown
 * last. If that doesn't help, a routine downloads the picture, writes the file, updates the index
 * and shows it. Each request gets a number, so a download that ends late can't replace what its
 * widget was asked to show since.
 */
#include "program/GameImageLoaderManager.h"

#include <algorithm>
#include <optional>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/scene/KeepFirst.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/Json.h"
#include "startup/GameResUpdateManager.h"
#include "startup/resources/Download.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client {

namespace {

// None for an address that names no file.
std::optional<std::filesystem::path> CacheFile(const std::string& address) {
    const std::string path = address.substr(0, address.find_first_of("?#"));
    const std::string name = path.substr(path.rfind('/') + 1);
    if (name.empty() || name == "." || name == ".." || path.find('/', 7) == std::string::npos)
        return std::nullopt;
    return GameImageLoaderManager::LoaderTexturePath() / name;
}

// The address isn't compared: it is what the index stores for a place, not part of the key.
bool IsPlace(const LoaderInfo& record, const LoaderInfo& wanted) {
    return record.Id == wanted.Id && record.loaderType == wanted.loaderType;
}

} // namespace

Ref<GameImageLoaderManager> GameImageLoaderManager::instance;

void GameImageLoaderManager::OnCreate() { KeepFirst(instance, *this); }

std::filesystem::path GameImageLoaderManager::LoaderTexturePath() {
    return GameResUpdateManager::RESOURCE_FILE_PATH() / "Texture";
}

void GameImageLoaderManager::LoaderSpriteByPath(const Ref<Image>& image, std::int32_t id,
                                                const std::string& path, LoaderType type) {
    if (!image || path.empty()) return;
    // Taken before the branches, so that a request for an atlas sprite also outdates a download
    // that is still running for this widget.
    const std::uint64_t number = wishes[image.Get()] = ++lastNumber;
    if (!path.starts_with("http://")) {
        LoadAtlasSprite(*image, path, type);
        return;
    }
    const auto file = CacheFile(path);
    if (!file) {
        EngineLog::Error("{0} names no picture", path);
        return;
    }
    const Ptr<LoaderInfo> record = GetLoaderInfo(type, id);
    // A file that is gone or no longer decodes gives false, and the picture is downloaded again.
    if (record && record->url == path && LoadLocalSpriteByPath(*image, *file)) return;
    // The place is about to show another address, so the file of its former one goes. A failure to
    // remove it, as when it is already gone, mustn't stop the new picture.
    if (record && record->url != path)
        if (const auto old = CacheFile(record->url)) {
            std::error_code ignored;
            std::filesystem::remove(*old, ignored);
        }
    StartRoutine(LoadURL2Local(image, {id, type, path}, number));
}

void GameImageLoaderManager::LoadAtlasSprite(Image& image, const std::string& path, LoaderType type) {
    // Each type has its own source for the atlas. For a shop, the path is split at the first
    // slash: "icons/tank" means "tank" in "icons". None and Other have no atlas and leave the
    // widget alone.
    std::string atlas, name = path;
    if (type == LoaderType::Activity || type == LoaderType::PopUp) atlas = "ActivityBg";
    if (type == LoaderType::ShopBg) atlas = "shopiconbg";
    if (type == LoaderType::Shop) {
        const std::size_t slash = path.find('/');
        if (slash == std::string::npos) return;
        atlas = path.substr(0, slash);
        name = path.substr(slash + 1);
    }
    if (atlas.empty()) return;
    if (const Ptr<Sprite> sprite = ClientUtil::GetSprite(atlas, name)) image.SetSprite(sprite);
}

bool GameImageLoaderManager::LoadLocalSpriteByPath(Image& image, const std::filesystem::path& file) {
    // An unreadable file counts as empty bytes. The answer tells the caller whether a picture was
    // shown.
    const Ptr<Texture> picture = Texture::Decode(Files::Read(file).value_or(""));
    if (picture) image.SetSprite(Sprite::Of(picture));
    return picture != nullptr;
}

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could dangle after the first co_await.
Routine GameImageLoaderManager::LoadURL2Local(Ref<Image> image, LoaderInfo wanted, std::uint64_t number) {
    const Download download(wanted.url);
    while (!download.IsDone())
        co_await NextFrame();
    // Decoding is tried before anything is written, so an answer that is no picture, such as an
    // error page, reaches neither the disk nor the index.
    if (!download.Error().empty() || !Texture::Decode(download.Bytes())) {
        EngineLog::Error("The picture {0} can't be loaded: {1}", wanted.url, download.Error());
        co_return;
    }
    // Dereferenced without a test, since LoaderSpriteByPath starts this routine only for addresses
    // that gave a file. Another caller must check that too.
    const std::filesystem::path file = *CacheFile(wanted.url);
    std::filesystem::create_directories(file.parent_path());
    Files::Write(file, download.Bytes());
    SaveLoaderData(wanted);
    // The widget may show something else by now.
    if (image && wishes[image.Get()] == number) LoadLocalSpriteByPath(*image, file);
}

std::vector<LoaderInfo> GameImageLoaderManager::ReadIndex() {
    std::vector<LoaderInfo> index;
    // With exceptions turned off, broken JSON gives a discarded value. That is no array, so the
    // index counts as empty, and pictures are downloaded anew.
    const Json stored =
        Json::parse(Preferences::Current().GetText(PreferenceKey::URLLoadImg), nullptr, false);
    if (!stored.is_array()) return index;
    for (const Json& record : stored) {
        // A damaged record is skipped without losing the others.
        if (!record.is_object() || !record.contains("url") || !record["url"].is_string()) continue;
        index.push_back({static_cast<std::int32_t>(JsonInteger(record.value("Id", Json()))),
                         static_cast<LoaderType>(JsonInteger(record.value("loaderType", Json()))),
                         record["url"].get<std::string>()});
    }
    return index;
}

Ptr<LoaderInfo> GameImageLoaderManager::GetLoaderInfo(LoaderType type, std::int32_t id) {
    // The list lives only as long as this loop, so the answer is a copy. Changing it doesn't
    // change the index.
    for (const LoaderInfo& record : ReadIndex())
        if (IsPlace(record, {id, type, ""})) return MakePtr<LoaderInfo>(record);
    return nullptr;
}

// Rewrites the whole index. The place's former record is dropped before the new one is appended,
// which keeps one record per place: after addresses a and then b, only b is left.
void GameImageLoaderManager::SaveLoaderData(const LoaderInfo& info) {
    std::vector<LoaderInfo> index = ReadIndex();
    std::erase_if(index, [&](const LoaderInfo& record) { return IsPlace(record, info); });
    index.push_back(info);
    Json stored = Json::array();
    for (const LoaderInfo& record : index)
        stored.push_back({{"Id", record.Id},
                          {"loaderType", static_cast<std::int32_t>(record.loaderType)},
                          {"url", record.url}});
    Preferences::Current().SetText(PreferenceKey::URLLoadImg, stored.dump());
}

} // namespace Client
