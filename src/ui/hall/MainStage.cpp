/*
 * Builds a hall's 3D stage from the template its key names, and takes it down again.
 */
#include "ui/hall/MainStage.h"

#include "engine/core/EngineLog.h"
#include "engine/draw/RenderWorld.h"
#include "engine/templates/Template.h"

namespace Client::UI {

using namespace Engine;

Ref<MainStage> MainStage::Create3DStage(std::string_view key, const Ref<Object>& parent) {
    const Ref<Object> made = Instantiate(Template::Load("MainStage/" + std::string(key)), parent);
    const Ref<MainStage> stage = made ? made->Get<MainStage>() : nullptr;
    if (!stage) {
        EngineLog::Error("There is no hall \"{0}\"", key);
        return nullptr;
    }
    // The world's ambient colours change only after the stage is found, so a wrong key leaves them
    // alone.
    RenderWorld& picture = made->GetWorld().Part<RenderWorld>();
    picture.ambientGround = stage->ambientGroundColor;
    picture.ambientEquator = stage->ambientEquatorColor;
    picture.ambientSky = stage->ambientSkyColor;
    // The light now hangs beside the stage, not below it, so DestroySelf() has to destroy it
    // separately.
    if (stage->lightNode) stage->lightNode->SetParent(parent);
    stage->keyname = key;
    return stage;
}

void MainStage::DestroySelf() {
    if (lightNode) lightNode->Destroy();
    GetObject()->Destroy();
}

} // namespace Client::UI
