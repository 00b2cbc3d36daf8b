#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/net/Json.h"

namespace App {

// Where the parts of a car belong, from the middle of its body, in units of its pictures.
struct CarSetting {
    int paint = 0;
    std::vector<std::vector<float>> wheels;
    float wheelSize = 1;
    std::vector<float> driver;
    float driverSize = 1;
    std::vector<float> sticker;
    float stickerSize = 1;
    float magnet = 0;
};
JSON_RECORD(CarSetting, paint, wheels, wheelSize, driver, driverSize, sticker, stickerSize, magnet)

// The cars and their colours, as they stand beside the pictures.
struct CarCatalogue {
    std::vector<std::string> paints;
    std::map<std::string, CarSetting> cars;

    // Empty when the file is missing or damaged.
    static CarCatalogue Read();
};
JSON_RECORD(CarCatalogue, paints, cars)

}  // namespace App
