#pragma once

#include <map>
#include <string>
#include <string_view>

#include "app/shell/Namespace.h"

namespace App {

// What the things cost that children buy, as resources/prices.csv has it: a line for each.
class Prices {
public:
    static Prices Read();
    explicit Prices(std::string_view csv);

    // 0: everybody has it, or there is no such thing.
    int Of(std::string_view kind, std::string_view thing) const;
    // How many things of that kind there are.
    int Count(std::string_view kind) const;

private:
    std::map<std::string, std::map<std::string, int, std::less<>>, std::less<>> kinds;
};

}  // namespace App
