#pragma once

namespace Engine {

// Whether this is the build for the shops, as the build option PRODUCTION says.
bool IsProductionBuild();

// Lets a test see how the other kind of build behaves, as long as it lives.
class PretendBuild {
public:
    explicit PretendBuild(bool isProduction);
    PretendBuild(const PretendBuild&) = delete;
    PretendBuild& operator=(const PretendBuild&) = delete;
    ~PretendBuild();

private:
    bool before;
};

}  // namespace Engine
