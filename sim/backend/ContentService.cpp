/*
 * Reads the file that the path names after the prefix, which the caller must have checked, and
 * answers 404 if reading fails.
 */
#include "sim/backend/ContentService.h"

namespace Sim {

Engine::HttpResponse ContentService::Answer(const Call& call) const try {
    return {.Status = 200, .Body = files.ReadText(call.Path.substr(Prefix.size()))};
} catch (const Engine::FileError&) {
    return {.Status = 404};
}

}  // namespace Sim
