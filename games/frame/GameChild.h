#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Time.h"

namespace App {

using Engine::WallTime;

// What every child of a bigger game has. The game's own child adds what can be reached there, and
// names what is stored in its order:
//
//     struct Sky_BrusherProfile final : GameChild {
//         int Distance = 0;
//         std::vector<int> brushArray = std::vector<int>(100);
//
//         static void ForEachField(auto& child, const auto& visit) {
//             visit(Capitals(child.Alive));
//             visit(child.DeviceIDs);
//             visit(child.Name);
//             visit(child.Distance);
//             visit(child.brushArray);
//         }
//     };
//
// ProfileText.h tells which fields there are and how they read. A child stays where it is in memory
// as long as it is in the store, also when an answer of the backend fills it anew.
struct GameChild : Engine::Tracked {
    virtual ~GameChild() = default;

    bool Alive = false;
    std::string parseID;                 // of its record on the backend; empty until that exists
    std::vector<std::string> DeviceIDs;  // serial numbers of the brushes it has used
    std::string Name;                    // what its record is filed under; stays when it is renamed
    std::string m_displayName;
    int Age = 0;
    int Games = 0;  // that counted

    // What everybody sees, and the backend knows it by.
    const std::string& GetDisplayName() const;
    // Notes the brush that it uses. False when it was known, or is none.
    bool RegisterMolarix(const std::string& serial);

    // Where no date is known yet.
    static constexpr WallTime Never =
        std::chrono::local_days(std::chrono::October / 10 / 2014) + std::chrono::hours(14) + std::chrono::minutes(30);
};

}  // namespace App
