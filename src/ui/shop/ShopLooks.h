#pragma once

#include <cstdint>
#include <string>

#include "data/records/shops/Good.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// How prices, amounts and labels look wherever something is sold.
namespace Client::UI::Shop {

// Shows the text on a background that is made as wide as the text.
void ShowLabel(Engine::Text& label, Engine::Rectangle& ground, const std::string& key);

Ptr<Engine::Sprite> PictureOf(const Good& good);
Ptr<Engine::Sprite> BackgroundOf(const Good& good, const char* part); // "_01", "_03", "_04"

// A currency's coin and a number, or words in their place.
struct PriceTag {
    // Shows the price of "count" pieces. Only the first currency is shown; without any the good is free.
    void Show(const ItemList& cost, std::int32_t count = 1) const;
    void ShowWords(const char* key) const;

    Engine::Object& price;
    Engine::Image& coin;
    Engine::Text& number;
    Engine::Object& other;
    Engine::Text& words;
};

// Shows the good's original price, if the tables have one.
void ShowFormerPrice(Engine::Object& price, Engine::Image& coin, Engine::Text& number, const Good& good);

} // namespace Client::UI::Shop
