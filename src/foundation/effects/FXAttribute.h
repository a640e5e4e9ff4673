#pragma once

#include <string>
#include <utility>

// Says of a text in layout data that it names an effect, and of which kind. For editors.
class FXAttribute {
public:
    explicit FXAttribute(std::string description) : Description(std::move(description)) {}

    std::string Description;
};

class UIFXAttribute : public FXAttribute {
    using FXAttribute::FXAttribute;
};

class SceneFXAttribute : public FXAttribute {
    using FXAttribute::FXAttribute;
};
