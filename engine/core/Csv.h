#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The rows of a table as spreadsheets write it: cells between commas; a cell in quotation marks
// may hold commas, line ends and doubled quotation marks. Empty lines are left out.
std::vector<std::vector<std::string>> ReadCsv(std::string_view text);

}  // namespace Engine
