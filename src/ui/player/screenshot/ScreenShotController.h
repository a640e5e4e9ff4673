#pragma once

#include <cstdint>
#include <string>

#include "data/records/tanks/TankPrototype.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"
#include "ui/framework/PanelController.h"
#include "ui/player/screenshot/ScreenShotPresenter.h"

namespace Client::UI::ScreenShot {

// A tool, no part of the game: shows any tank at any of its levels and in any paint, and takes its picture.
class ScreenShotController : public PanelController<ScreenShotPresenter> {
public:
    void Initialize() override;
    // Saves a picture in the folder "Screenshots" of the working folder, named by the time of day.
    static void SnapShot(Engine::Component& host);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Routine Start();
    void CreateModelTank(NotificationArgs& args);
    void SetModelTankDecoration(NotificationArgs& args);
    void ShowTank(const Ptr<TankPrototype>& tank, std::int32_t index); // index of the level, from 0
    static Engine::Routine TakePicture();

    Engine::Ref<Engine::Object> tankObject;
    Ptr<TankPrototype> tankPrototype;

    static inline const std::string folderBaseName = "Screenshots";
    static constexpr int width = 2048, height = 1024;
};

} // namespace Client::UI::ScreenShot
