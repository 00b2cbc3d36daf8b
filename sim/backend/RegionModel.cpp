/*
 * Writes the ONNX model down directly from the samples, with no iterative training. Each sample
 * becomes a row of weights, a bias and a row of votes, stored as constants in the graph. At
 * inference X goes through Gemm to one score per sample, through Softmax to shares, and through
 * MatMul with the votes to 16 probabilities, which ArgMax or ZipMap turns into the output. Nodes
 * find each other by the names of their inputs and outputs, so a renamed tensor has to change
 * wherever it is used.
 */
#include "sim/backend/RegionModel.h"

#include <initializer_list>
#include <string>
#include <tuple>
#include <vector>

#include "onnx.pb.h"

namespace Sim {

namespace {

// Width of a row of votes and number of labels; it has to cover the 0 to 15 of
// RegionSample::Region.
constexpr int RegionCount = 16;
constexpr int FeatureCount = std::tuple_size_v<decltype(RegionSample::Features)>;

using Shape = std::initializer_list<std::size_t>;

onnx::Node& AddNode(onnx::Graph& graph, const char* operation, std::initializer_list<const char*> inputs,
                    const char* output) {
    onnx::Node& node = *graph.add_node();
    node.set_op_type(operation);
    for (const char* input : inputs) node.add_input(input);
    node.add_output(output);
    return node;
}

onnx::Attribute& AddAttribute(onnx::Node& node, const char* name, onnx::Attribute::Type type) {
    onnx::Attribute& attribute = *node.add_attribute();
    attribute.set_name(name);
    attribute.set_type(type);
    return attribute;
}

// The values are in row order, and there must be as many as the sizes multiply to: 3 samples with
// 15 features need 45 weights.
void AddTensor(onnx::Graph& graph, const char* name, Shape shape, const std::vector<float>& values) {
    onnx::Tensor& tensor = *graph.add_initializer();
    tensor.set_name(name);
    tensor.set_data_type(onnx::FLOAT);
    for (const std::size_t size : shape) tensor.add_dims(size);
    tensor.mutable_float_data()->Add(values.begin(), values.end());
}

void SetTensor(onnx::Type& type, onnx::Element element, Shape shape) {
    type.mutable_tensor_type()->set_elem_type(element);
    for (const std::size_t size : shape) type.mutable_tensor_type()->mutable_shape()->add_dim()->set_dim_value(size);
}

void AddOperators(onnx::Model& model, const char* domain, int version) {
    onnx::OperatorSet& operators = *model.add_opset_import();
    operators.set_domain(domain);
    operators.set_version(version);
}

}  // namespace

Engine::Bytes TrainRegionModel(std::span<const RegionSample> samples, RegionAnswer answer) {
    // Each sample S counts with exp(-k |X - S|^2), in which the square of X makes no difference.
    constexpr float k = 20;
    std::vector<float> weights, biases, votes;
    for (const RegionSample& sample : samples) {
        // Starts at zero and gathers -k |S|^2. With a single feature of 0.5 the weight is 20 and
        // the bias -5, so X = 0.5 scores 5, while a sample at 0 scores 0: shares of about 0.993
        // and 0.007.
        float& bias = biases.emplace_back();
        for (const float feature : sample.Features) {
            weights.push_back(2 * k * feature);
            bias -= k * feature * feature;
        }
        // One 1 in the sample's own column, else zeros, so that MatMul adds up the shares by
        // region.
        for (int region = 0; region < RegionCount; ++region) votes.push_back(region == sample.Region);
    }

    onnx::Model model;
    model.set_ir_version(8);
    // The empty domain is that of the standard operators. From version 13 on, Softmax works along
    // the last axis by default, here the samples.
    AddOperators(model, "", 13);
    AddOperators(model, "ai.onnx.ml", 2);
    onnx::Graph& graph = *model.mutable_graph();
    graph.set_name("regions");
    onnx::Value& input = *graph.add_input();
    input.set_name("X");
    SetTensor(*input.mutable_type(), onnx::FLOAT, {1, FeatureCount});
    AddTensor(graph, "weights", {samples.size(), FeatureCount}, weights);
    AddTensor(graph, "biases", {samples.size()}, biases);
    AddTensor(graph, "votes", {samples.size(), RegionCount}, votes);
    onnx::Node& likeness = AddNode(graph, "Gemm", {"X", "weights", "biases"}, "likeness");
    // The weights have one row per sample; transposed, they fit the 1 x 15 input and give 1 x
    // samples.
    AddAttribute(likeness, "transB", onnx::Attribute::INT).set_i(1);
    AddNode(graph, "Softmax", {"likeness"}, "shares");
    AddNode(graph, "MatMul", {"shares", "votes"}, "probabilities");

    onnx::Value& output = *graph.add_output();
    output.set_name("region");
    if (answer == RegionAnswer::Label) {
        onnx::Node& label = AddNode(graph, "ArgMax", {"probabilities"}, "region");
        // Along the regions; the default axis 0 would compare the single row with itself. The
        // reduced axis is kept, hence the 1 x 1 output.
        AddAttribute(label, "axis", onnx::Attribute::INT).set_i(1);
        SetTensor(*output.mutable_type(), onnx::INT64, {1, 1});
    } else {
        onnx::Node& map = AddNode(graph, "ZipMap", {"probabilities"}, "region");
        // ZipMap is not a standard operator, so without its domain a runtime would not find it.
        map.set_domain("ai.onnx.ml");
        onnx::Attribute& labels = AddAttribute(map, "classlabels_int64s", onnx::Attribute::INTS);
        for (int region = 0; region < RegionCount; ++region) labels.add_ints(region);
        auto& entry = *output.mutable_type()->mutable_sequence_type()->mutable_elem_type()->mutable_map_type();
        entry.set_key_type(onnx::INT64);
        SetTensor(*entry.mutable_value_type(), onnx::FLOAT, {});
    }
    const std::string bytes = model.SerializeAsString();
    return Engine::Copy(Engine::ToBytes(bytes));
}

}  // namespace Sim
