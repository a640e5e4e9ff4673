#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Control.h"

namespace Engine {

class Text;

// A choice between texts. A tap opens the list of them; the next tap chooses one, or closes the list again.
class DropDown : public Control, public ClickHandler {
public:
    Event changed; // int: the chosen option

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> texts);
    void AddOptions(const std::vector<std::string>& texts);

    // The index of the chosen option; -1 when there are no options.
    int Chosen() const { return chosen; }
    const std::string& ChosenText() const;
    // Raises "changed" when another option is chosen than before.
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

    std::vector<std::string> options; // keys of Phrases, or the texts themselves
    int chosen = 0;
    Ref<Text> caption;
    Ref<Object> list; // holds the row and its copies; shown while it is open
    Ref<Object> row;  // copied for each option: a button with a text
    std::vector<Ref<Object>> rows;
};

} // namespace Engine
