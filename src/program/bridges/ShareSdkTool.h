#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

// Takes a picture of the screen, and offers it to social platforms. Its first instance stays for the whole
// run of the program.
class ShareSdkTool : public Engine::Component {
public:
    static Engine::Ref<ShareSdkTool> Instance;

    // Which text goes with the picture.
    enum class ShareType : std::int32_t {
        Summarize = 0,  // the best player after a battle
        Summarize1 = 1, // the battle's result
        Archive = 2,    // a profile
        Rank = 3,
        ChestTank = 4,
        ChestSkill = 5,
        ChestCrew = 6,
        ChestDecorate = 7
    };

    // The settings of the vendor's kit.
    struct DevInfoSet {
        std::vector<std::string> EnabledPlatforms;
    };

    void OnBtnChangeShare(std::int32_t shareType);
    void SetConfig();              // enables every platform that the menu knows
    DevInfoSet GetDevInfo() const; // fresh settings, in which no platform is enabled

    // The content as the vendor's kit takes it, for a platform with a form of its own or for all others.
    std::string ShareContent(const std::string& platform) const;

protected:
    void OnCreate() override;

private:
    Engine::Routine CaptureScreen();
    void ShowShareMenu();
    void ShareResultHandler(const std::string& state, const std::vector<std::string>& result);

    ShareType currentType = ShareType::Summarize;
    Engine::Ref<Engine::Object> shareUi; // while the picture is taken
};
