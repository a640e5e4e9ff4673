/*
 * Helpers that put prices, labels and pictures of goods into widgets owned by the caller. Current
 * and former prices both end in ShowAmount, so coin and number look the same in either place.
 */
#include "ui/shop/ShopLooks.h"

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Shop {

namespace {

void ShowAmount(Engine::Image& coin, Engine::Text& number, const Pb::PlayerItem& price, std::int32_t count) {
    coin.SetSprite(ClientUtil::GetCurrencySprite(price.id()));
    coin.SetNativeSize();
    // Widened before the multiplication: 5,000,000 times 999 is 4,995,000,000, which doesn't fit
    // into 32 bits.
    number.SetText(std::to_string(std::int64_t{price.value()} * count));
}

} // namespace

void ShowLabel(Engine::Text& label, Engine::Rectangle& ground, const std::string& key) {
    label.SetText(ConfigManager::Instance()->GetLocalization(key));
    // The width is measured after the text is set, or the background would fit the previous text.
    ground.SetWidth(label.PreferredWidth() + 50);
}

Ptr<Engine::Sprite> PictureOf(const Good& good) {
    // Split at the first slash only: "a/b/c" gives "a" and "b/c". An icon without a slash has no
    // picture, so callers must expect null.
    const std::size_t slash = good.Icon.find('/');
    if (slash == std::string::npos) return nullptr;
    return ClientUtil::GetSprite(good.Icon.substr(0, slash), good.Icon.substr(slash + 1));
}

Ptr<Engine::Sprite> BackgroundOf(const Good& good, const char* part) {
    return ClientUtil::GetSprite("shopiconbg", good.Background + part);
}

void PriceTag::Show(const ItemList& cost, std::int32_t count) const {
    if (cost.empty()) return ShowWords("L435-Free");
    price.SetActive(true);
    other.SetActive(false);
    ShowAmount(coin, number, cost.Get(0), count);
}

void PriceTag::ShowWords(const char* key) const {
    price.SetActive(false);
    other.SetActive(true);
    words.SetText(Engine::Phrases::Get(key));
}

// The amount is for one piece, whatever count is being bought.
void ShowFormerPrice(Engine::Object& price, Engine::Image& coin, Engine::Text& number, const Good& good) {
    price.SetActive(!good.OriginalPriceShow.empty());
    if (!good.OriginalPriceShow.empty()) ShowAmount(coin, number, good.OriginalPriceShow.Get(0), 1);
}

} // namespace Client::UI::Shop
