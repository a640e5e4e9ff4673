#include "ui/framework/widgets/AutoQualitySetter.h"

#include "engine/core/Preferences.h"
#include "engine/device/Device.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/GameManager.h"

namespace {

int QualityOf(const Engine::Device& device) {
    const int memory = device.MemoryMegabytes(), graphics = device.GraphicsMegabytes();
    if (device.Cores() < 5) return 0;
    if (graphics >= 6000 && memory >= 8000) return 2;
    return graphics >= 2000 && memory >= 4000 ? 1 : 0;
}

} // namespace

void AutoQualitySetter::OnStart() {
    Engine::Preferences& kept = Engine::Preferences::Current();
    int quality = kept.GetInt(PreferenceKey::FrameQuality, -1);
    if (quality == -1) {
        quality = QualityOf(Engine::Device::Current());
        kept.SetInt(PreferenceKey::FrameQuality, quality);
    }
    Client::GameManager::Instance()->SetQuality(static_cast<Client::GraphicsQuality>(quality));
}
