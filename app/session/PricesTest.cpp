/*
 * Checks the app's own price list line by line, then the lookups of Prices on a small list.
 */
#include "app/session/Prices.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/core/Csv.h"
#include "engine/core/Text.h"
#include "engine/storage/Resources.h"

namespace App {
namespace {

TEST(Prices, HaveALineForEachThing) {
    const Resources resources;
    std::set<std::string> things;
    int remarks = 0;
    for (const auto& row : ReadCsv(resources.ReadText("prices").value())) {
        if (row.size() != 3 || row[2] == "Price") {
            ++remarks;
            continue;
        }
        // A price that is no number becomes -1 and so fails like a negative one.
        EXPECT_GE(ToNumber<int>(row[2]).value_or(-1), 0) << row[0] << " " << row[1];
        // Prices itself would silently keep the later of two.
        EXPECT_TRUE(things.insert(row[0] + " " + row[1]).second) << row[0] << " " << row[1] << " has two prices";
    }
    EXPECT_EQ(remarks, 2) << "a line without a kind, a thing or a price";

    const Prices prices("Kind,Thing,Price\nHat,Crown,70\nHat,Cap,0\nCoat,Red,5\n");
    EXPECT_EQ(prices.Of("Hat", "Crown"), 70);
    // The crown is a hat, so asking for it among the coats finds nothing.
    EXPECT_EQ(prices.Of("Coat", "Crown"), 0);
    // The cap counts although it costs 0.
    EXPECT_EQ(prices.Count("Hat"), 2);
}

}  // namespace
}  // namespace App
