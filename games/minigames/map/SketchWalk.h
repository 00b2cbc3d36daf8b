#pragma once

#include <algorithm>
#include <compare>
#include <set>
#include <utility>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Geometry.h"

namespace App {

// A walk along the lines of a square grid, from node to node, that is remembered as a drawing.
//
// Places are counted in steps of the grid, from (0, 0) at the lower left.
class SketchWalk {
public:
    static constexpr int GridWidth = 10;
    static constexpr float SecondsPerStep = 1.5f;

    struct Node {
        int Column = 0;
        int Row = 0;

        Vector2 Place() const { return {static_cast<float>(Column), static_cast<float>(Row)}; }
        auto operator<=>(const Node&) const = default;
    };
    // One line of the drawing, in the colour of the side that was brushed.
    struct Line {
        Node To;
        Direction Side;
    };

    explicit SketchWalk(Node start) : lastNode(start), place(start.Place()) {}

    // True when another node is reached. Turning back is possible anywhere, turning off only at a
    // node: who wants to do it on the way returns to the last one.
    bool Walk(Direction side, float seconds);

    // Whether there is another node on that side.
    bool LeadsOn(Direction side) const;

    Vector2 GetPlace() const { return place; }
    Node GetLastNode() const { return lastNode; }
    const std::vector<Line>& GetLines() const { return lines; }

    // The fields that the last line has closed in, each named by its lower left node.
    std::vector<Node> TakeClosedFields();

private:
    bool HasLine(Node from, Node to) const { return walked.contains(std::minmax(from, to)); }

    Node lastNode;
    Vector2 place;
    Direction heading = Direction::UP;
    std::vector<Line> lines;
    std::set<std::pair<Node, Node>> walked;
    std::set<Node> closed;
};

}  // namespace App
