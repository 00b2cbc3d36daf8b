#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App {

// The binary file with all children that paint. What is written is version 7; versions 1 and 3 to 6
// are read as well.
struct Paint_SaveFile {
    static constexpr int Slots = 6;

    // What the game keeps beside its children.
    int currentPlayerNum = 0;
    int languageIndex = 0;
    bool isMuted = false;
    bool isTutorialOff = false;
    int appOpenedTimes = 0;
    std::string playerEmail;
    std::array<bool, 3> isAdShowed{};
    bool isParentAppShowed = false;

    std::vector<std::unique_ptr<Paint_PlayerInfo>> Children;  // that have been read

    // Nothing when it is damaged.
    static std::optional<Paint_SaveFile> Read(ByteView file);
    Bytes Write(const std::vector<const Paint_PlayerInfo*>& children) const;
};

}  // namespace App
