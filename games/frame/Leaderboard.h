#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// The best of this week: ten places, and the child itself below them.
//
//     page.Put<Leaderboard>(Fill(), Leaderboard::Sorted(rows, {"Mia", 340}), Key(…));
class Leaderboard final : public Widget {
public:
    struct Row {
        std::string Name;
        int Score = 0;

        bool operator==(const Row&) const = default;
    };
    struct Board {
        std::vector<Row> Places;
        Row Own;
    };
    static constexpr std::size_t PlaceCount = 10;

    // Brings the child to its place, if it has earned one.
    static Board Sorted(std::vector<Row> places, Row own);

    Leaderboard(Board board, Wording scoreName) : board(std::move(board)), scoreName(std::move(scoreName)) {}

    void OnCreated() override;

private:
    void PutRow(Ground sheet, int line, const std::string& place, const Row& row, bool isOwn);

    const Board board;
    const Wording scoreName;
};

}  // namespace App
