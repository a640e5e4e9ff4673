#pragma once

#include <string>
#include <utility>

// Marks a text in layout data as the name of an effect of one kind. For editors.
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
