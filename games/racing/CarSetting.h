#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/net/Json.h"

namespace App {

// Where the parts of a car belong, from the middle of its body, in units of its pictures; and what
// it costs.
struct CarSetting {
    int cost = 0;  // in coins; 0: free
    int paint = 0;
    std::vector<std::vector<float>> wheels;
    float wheelSize = 1;
    std::vector<float> driver;
    float driverSize = 1;
    std::vector<float> sticker;
    float stickerSize = 1;
    float magnet = 0;
};
JSON_RECORD(CarSetting, cost, paint, wheels, wheelSize, driver, driverSize, sticker, stickerSize, magnet)

struct PaintSetting {
    std::string colour;
    int cost = 0;
};
JSON_RECORD(PaintSetting, colour, cost)

// All that can be chosen in the garage, as it stands beside the pictures.
struct CarCatalogue {
    std::vector<PaintSetting> paints;
    std::vector<int> wheels;  // what each costs
    std::vector<int> stickers;
    std::map<std::string, CarSetting> cars;

    // Empty when the file is missing or damaged.
    static CarCatalogue Read();
};
JSON_RECORD(CarCatalogue, paints, wheels, stickers, cars)

}  // namespace App
