#pragma once

#include <string>

// The process's one context of OpenGL ES that needs no display. It stays to the end.
namespace Engine::Windowless {

// Makes it first, if need be. Throws std::runtime_error when the machine has no driver.
void MakeCurrent();

// To be called before another library makes a context of its own.
void MakeWay();

// The text of the error when there is no driver.
std::string NoDriver(const std::string& reason);

} // namespace Engine::Windowless
