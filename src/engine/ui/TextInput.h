#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Control.h"

namespace Engine {

class Graphic;
class Text;
enum class Key;

// A line, or several, that the player types into while it is the selected control.
class TextInput : public Control, public ClickHandler {
public:
    Event changed;  // std::string: the new text
    Event finished; // std::string: Enter was pressed, or something else was selected
    // std::string: Enter was pressed. If this has handlers, the field stays selected for the next text.
    Event entered;

    const std::string& GetText() const { return text; }
    // Raises "changed" too. If a handler sets the text again, the event is raised once more with the new
    // text.
    void SetText(std::string_view value);

    enum class Content { Any, Digits, Name };
    void SetContent(Content kind) { content = kind; }
    void SetLimit(int characters) { limit = characters; } // 0: none
    void SetMasked(bool on);

    bool IsFocused() const;
    void Focus();
    void FinishEditing();

    // Takes what the keyboard sends.
    void Type(std::string_view typed);
    void Type(Key key, bool withShift);

    void OnPointerDown(const Pointer& pointer) override;

protected:
    void OnCopied() override { telling = false; }
    void OnCreate() override;
    void OnLateFrame() override;

private:
    struct Range {
        std::size_t from, to; // characters
    };
    Range Marked() const;
    bool Fits(char32_t letter) const;
    void Replace(const Range& old, std::string_view with);
    void MoveCaret(std::size_t to, bool marks);
    std::size_t OnOtherLine(int way) const;
    void CopyMarked() const;
    void GoToNextField(bool back);
    void Show();

    std::string text;
    Content content = Content::Any;
    int limit = 0;
    bool masked = false;
    bool multiline = false; // Enter begins a new line
    Ref<Text> label;
    Ref<Graphic> hint;       // shown while there is no text
    Ref<Graphic> caret;      // a child of the label
    std::size_t caretAt = 0; // characters before it
    std::size_t markAt = 0;  // the text between this and the caret is marked
    bool telling = false;
};

} // namespace Engine
