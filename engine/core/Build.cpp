/*
 * Holds one switch for the kind of build, which PRODUCTION sets and a PretendBuild replaces until
 * it is destroyed.
 */
#include "engine/core/Build.h"

#include <utility>

namespace Engine {

namespace {

#ifdef PRODUCTION
bool isProduction = true;
#else
bool isProduction = false;
#endif

}  // namespace

bool IsProductionBuild() {
    return isProduction;
}

PretendBuild::PretendBuild(bool pretend) : before(std::exchange(isProduction, pretend)) {}

PretendBuild::~PretendBuild() {
    isProduction = before;
}

}  // namespace Engine
