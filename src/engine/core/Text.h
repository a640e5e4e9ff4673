#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <typeinfo>

namespace Engine {

// "Client::UI::Buy::BuyUIPresenter" for a type, as a person writes it.
std::string TypeName(const std::type_info& type);

// The text without the blanks and line breaks around it.
std::string_view Trimmed(std::string_view text);

// The length in characters, or in the 16-bit units of UTF-16. Broken bytes count as one character each.
std::size_t CountCharacters(std::string_view utf8);
std::size_t CountUtf16(std::string_view utf8);

// Reads the character at the place and moves on behind it. A broken byte gives U+FFFD and is passed alone.
char32_t NextCharacter(std::string_view utf8, std::size_t& at);

std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);

// Shortest decimal that reads back as the same number: "5", "4.5".
std::string NumberText(double value);
std::string NumberText(float value);
// The number for people to read: rounded to seven digits, as calculating leaves noise behind them.
std::string ReadableNumber(float value);

} // namespace Engine
