#include "ui/framework/widgets/GameImageLocalize.h"

#include "engine/core/Preferences.h"
#include "engine/ui/Image.h"
#include "foundation/prefs/PreferenceKey.h"

void GameImageLocalize::OnCreate() {
    const std::string language = Engine::Preferences::Current().GetText(PreferenceKey::Language, "zh_CN");
    const std::size_t place = language == "zh_TW" ? 1 : language == "en_US" ? 2 : 0;
    if (place < localSpArr.size()) Get<Engine::Image>()->SetSprite(localSpArr[place]);
}
