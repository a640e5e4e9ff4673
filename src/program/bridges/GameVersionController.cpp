/*
 * Looks up vendors' ids and keys by the build's variant. Most getters hand Pick a list of words,
 * written here or in Settings, and get back the one at the variant's place. The tracking key and
 * the share picture don't depend on the variant.
 */
#include "program/bridges/GameVersionController.h"

#include <sstream>

#include "Settings.h"

namespace {

// Picks the variant's word. "words" has one for each variant, from 0.
std::string Pick(const char* words, std::int32_t variant) {
    std::istringstream list(words);
    std::string word;
    // Variant 1 reads two words and keeps the second. A list that is too short gives an empty
    // text. Gaps don't count as words, so a variant in the middle can't be left blank.
    for (std::int32_t i = 0; i <= variant; ++i)
        if (!(list >> word)) return "";
    return variant < 0 ? "" : word;
}

} // namespace

std::string GameVersionController::GetChannelId(std::int32_t variant) {
    return Pick("29336F333653311943 91778B349413817723", variant);
}

std::string GameVersionController::GetJpush(std::int32_t variant) {
    return Pick(Settings::NoticeKeys, variant);
}

std::string GameVersionController::GetGeTuiPushAppId(std::int32_t variant) {
    return Pick("Nf6gTr1QeY9bJx4MuV8zHa Hq3nZt8RvX2cLm5PdW7yKs", variant);
}

std::string GameVersionController::GetGeTuiPushAppKey(std::int32_t variant) {
    return Pick(Settings::PushKeys, variant);
}

std::string GameVersionController::GetGeTuiPushAppSecret(std::int32_t variant) {
    return Pick(Settings::PushSecrets, variant);
}

std::string GameVersionController::GetReYunTrackAppKey() { return Settings::TrackingKey; }

Ptr<Engine::Sprite> GameVersionController::GetShareCodeImg() {
    const Ptr<Engine::Texture> code = Engine::Texture::Find("Code/CodeImage_KPTW");
    return code ? Engine::Sprite::Of(code, "CodeImage_KPTW") : nullptr;
}
