/*
 * Holds one row of facts for each model, put together from shared sets of abilities, stroke
 * strengths and voltages. The rows must stand in the order of the enum Model, because the lookup
 * goes by position and doesn't compare the Model in the row.
 */
#include "sim/brush/BrushModel.h"

#include <cstddef>
#include <iterator>

#include "engine/core/EnumName.h"

namespace Sim {

namespace {

using namespace std::string_view_literals;

constexpr int SimpleOne = ModelFacts::Commands;
constexpr int KidsMotor = ModelFacts::Commands | ModelFacts::Electric | ModelFacts::Light;
constexpr int AdultsHand = ModelFacts::Commands | ModelFacts::Adults | ModelFacts::Light | ModelFacts::Magnetometer;
constexpr int AdultsMotor = KidsMotor | ModelFacts::Adults | ModelFacts::SectorLights;
// The sets build on each other: KidsMotor is 13, AdultsMotor adds 2 and 16 to make 31, and this
// one adds 32 to make 63.
constexpr int AdultsBest = AdultsMotor | ModelFacts::Magnetometer;

constexpr StrokeStrength Raw = {75, 75, 350, 900, 900};  // no more than the accelerometer tells
constexpr StrokeStrength Kids = {18, 18, 90, 250, 250};
constexpr StrokeStrength OfPlover = {17.5f, 17.5f, 100, 280, 280};
constexpr StrokeStrength OfAvocet = {6, 6, 100, 280, 280};
constexpr StrokeStrength Fine = {90, 122, 170, 218, 280};

constexpr VoltageRange Small = {103.5f, 121.8f};
constexpr VoltageRange Coin = {36.5f, 48};

// The suffix sv keeps the zero at the end of a model number; a view made from the plain literal
// would stop before it.
constexpr ModelFacts Models[] = {
    {Model::Petrel, 1, 0, "MXH1\0"sv, "1.0", "1.0", 2, {115, 140}, Raw, "Boot", ""},
    {Model::Egret, 1, 0, "MXH2\0"sv, "1.2.0", "1.1", 2, {128, 144}, Raw, "Boot", ""},
    {Model::Ibis, 1, SimpleOne, "MXH3\0"sv, "v1.3.5", "1.3", 2, {133, 145}, Raw, "Boot", "MXR07"},
    {Model::Kestrel, 2, KidsMotor, "MolarixElectric", "1.4.2.", "1.0.0", 5, {138, 166}, Kids, "Boot", "MXRT"},
    {Model::Plover, 2, AdultsMotor, "MolarixAdult", "1.2.3", "A.6.12", 6, Small, OfPlover, "Boot", "MXRW"},
    {Model::Curlew, 3, KidsMotor, "MXVC.7.1", "1.1.50", "1.0.0", 6, Small, Kids, "b3KU", "MXVC"},
    {Model::Dunlin, 4, KidsMotor, "MXVF.1.0", "1.4.7", "1.0.0", 6, Small, Kids, "b4KV", "MXVF"},
    {Model::Avocet, 3, AdultsBest, "MXA1", "1.2.5", "1.0.0", 6, Small, OfAvocet, "b3KV", "MXHZ"},
    {Model::Gannet, 3, AdultsHand, "MXQ1", "1.1.2", "1.0.0", 7, Coin, Fine, "b3WZ", "MXYQ"},
    {Model::Shrike, 3, AdultsMotor, "MXT1", "1.1.2", "1.0.0", 7, Coin, Fine, "b3KX", "MXYQ"},
};
// This catches a missing row, but not two that have changed places.
static_assert(std::size(Models) == Engine::EnumCount<Model>);

}  // namespace

const ModelFacts& ModelFacts::Of(Sim::Model model) {
    // Models count from 1, so Petrel is row 0. The table lasts as long as the program, so a
    // reference to a row may be kept.
    return Models[static_cast<std::size_t>(model) - 1];
}

}  // namespace Sim
