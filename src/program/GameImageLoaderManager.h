#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace Client {

// The kind of place that shows a picture.
enum class LoaderType : std::int32_t { None = 0, Activity = 1, PopUp = 2, Shop = 3, ShopBg = 4, Other = 5 };

// The address that a picture's place has shown last.
struct LoaderInfo {
    std::int32_t Id = 0; // of the activity, the pop-up, ...
    LoaderType loaderType = LoaderType::None;
    std::string url;
};

// Shows pictures in widgets. Tables name a picture as a sprite or by its web address. A download is kept
// until its place shows another address. The first instance stays for the whole run.
class GameImageLoaderManager : public Engine::Component {
public:
    static Engine::Ref<GameImageLoaderManager> instance;

    // An address begins with "http://"; everything else is a sprite: NAME, for a shop ATLAS/NAME. Until the
    // picture is there, and when there is none, the widget stays as it is.
    void LoaderSpriteByPath(const Engine::Ref<Engine::Image>& image, std::int32_t id, const std::string& path,
                            LoaderType type);

    static std::filesystem::path LoaderTexturePath();
    // None for a place that has shown no address yet.
    static Ptr<LoaderInfo> GetLoaderInfo(LoaderType type, std::int32_t id);

protected:
    void OnCreate() override;

private:
    static void LoadAtlasSprite(Engine::Image& image, const std::string& path, LoaderType type);
    static bool LoadLocalSpriteByPath(Engine::Image& image, const std::filesystem::path& file);
    Engine::Routine LoadURL2Local(Engine::Ref<Engine::Image> image, LoaderInfo wanted, std::uint64_t number);

    static std::vector<LoaderInfo> ReadIndex();
    static void SaveLoaderData(const LoaderInfo& info);

    std::uint64_t lastNumber = 0;
    // The number of each widget's last request.
    std::unordered_map<const Engine::Image*, std::uint64_t> wishes;
};

} // namespace Client
