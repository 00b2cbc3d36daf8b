#pragma once

#include <string>

namespace Sim {

// A text that nobody can guess: for whatever lets somebody in.
std::string NewSecret();

}  // namespace Sim
