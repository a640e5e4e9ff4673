#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Control.h"

namespace Engine {

class Graphic;
class Text;
enum class Key;

// A line that the player types into while it is the selected control.
class TextInput : public Control, public ClickHandler {
public:
    Event changed;  // std::string: the new text
    Event finished; // std::string: Enter was pressed, or something else was selected

    const std::string& GetText() const { return text; }
    // Raises "changed" too. A handler may write the text again: the event comes once more for the last text.
    void SetText(std::string_view value);

    enum class Content { Any, Digits, Name };
    void SetContent(Content kind) { content = kind; }
    void SetLimit(int characters) { limit = characters; } // 0: none
    void SetMasked(bool on);

    bool IsFocused() const;
    void Focus();
    void FinishEditing();

    // What the keyboard sends.
    void Type(std::string_view typed);
    void Type(Key key);

protected:
    void OnCopied() override { telling = false; }
    void OnCreate() override;
    void OnLateFrame() override;

private:
    bool Fits(char32_t letter) const;
    void Put(std::string newText, std::size_t newCaret);
    void Show();

    std::string text;
    Content content = Content::Any;
    int limit = 0;
    bool masked = false;
    Ref<Text> label;
    Ref<Graphic> hint;       // shown while there is no text
    Ref<Graphic> caret;      // a child of the label
    std::size_t caretAt = 0; // characters before it
    bool telling = false;
};

} // namespace Engine
