#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Control.h"

namespace Engine {

class Text;

// A choice between texts. A tap opens the list of them; the next one chooses, or closes it again.
class DropDown : public Control, public ClickHandler {
public:
    Event changed; // int: the chosen option

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> texts);
    void AddOptions(const std::vector<std::string>& texts);

    // Kept among the options; -1 when there are none.
    int Chosen() const { return chosen; }
    const std::string& ChosenText() const;
    // Raises the event too, when that changes something.
    void Choose(int option);

    bool IsOpen() const;
    void Open(bool on);

    void OnPointerClick(const Pointer& pointer) override;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Show();

    std::vector<std::string> options; // keys of the interface's texts, or what is shown
    int chosen = 0;
    Ref<Text> caption;
    Ref<Object> list; // holds the row and its copies; shown while it is open
    Ref<Object> row;  // one option: a button with a text
    std::vector<Ref<Object>> rows;
};

} // namespace Engine
