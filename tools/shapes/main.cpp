// Reads the shape, noise and terrain files that it is given, so that a slip in one stops the build.

#include <filesystem>
#include <iostream>
#include <span>
#include <stdexcept>

#include "engine/core/Files.h"
#include "engine/shapes/Landscape.h"
#include "engine/shapes/Noise.h"
#include "engine/shapes/Shape.h"

int main(int count, char** arguments) {
    int faults = 0;
    for (const std::filesystem::path file : std::span(arguments + 1, arguments + count)) {
        const std::string text = Engine::Files::Read(file).value_or("");
        try {
            if (file.extension() == ".shape") Engine::ReadShape(text);
            if (file.extension() == ".noise") const Engine::NoisePicture picture(text);
            if (file.extension() == ".terrain") const Engine::Landscape landscape(text);
        } catch (const std::runtime_error& error) {
            std::cerr << file.string() << ":" << error.what() << "\n";
            ++faults;
        }
    }
    return faults == 0 ? 0 : 1;
}
