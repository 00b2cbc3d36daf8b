#pragma once

#include <vector>

#include "app/account/AdultRecords.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace App {

// What adults have brushed: their streak and points, the last two weeks, how they compare with
// everybody, and what they could do better. Each card fills as soon as its answer is there.
class AdultResults final : public Widget {
public:
    void OnCreated() override;

private:
    Box& PutCard(const char* title, float height);
    void StreakAnswered(const Reply<BrushStreakInfo>& reply);
    void PointsAnswered(const Reply<PointsBalance>& reply);
    void ReportAnswered(const Reply<BrushReport>& reply);
    void BenchmarkAnswered(const Reply<BenchmarkResponse>& reply);
    void AdviceAnswered(const Reply<std::vector<BrushingAdvice>>& reply);

    Box* list = nullptr;
    float length = 0;  // of the cards so far
    Box* streak = nullptr;
    Box* points = nullptr;
    Box* times = nullptr;
    Box* sides = nullptr;
    Box* comparison = nullptr;
    Box* advice = nullptr;
};

}  // namespace App
