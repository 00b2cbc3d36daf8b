#pragma once

#include <string>

namespace Engine {

// Shows a message the way the desktop shows those of all programs. It waits for the desktop; one
// that shows none is left alone.
void ShowDesktopMessage(const std::string& title, const std::string& text);

}  // namespace Engine
