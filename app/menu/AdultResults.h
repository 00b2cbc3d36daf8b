#pragma once

#include <chrono>
#include <functional>
#include <vector>

#include "app/account/AdultRecords.h"
#include "engine/core/Loop.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace App {

// What adults have brushed: their streak and points, the last two weeks, how they compare with
// everybody, and what they could do better. Each card fills as soon as its answer is there, and anew when
// a brushing has arrived meanwhile or another day has begun; what can't be fetched is asked for again.
class AdultResults final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct Card {
        Box* Room = nullptr;
        Label* Note = nullptr;  // why there is nothing else
        std::function<void()> Ask;
        Ref<Box> Content;

        // Makes room for new content.
        Box& Renew();
        // It can't be fetched: better old content than none.
        void Miss() const;
    };

    static Card FillCard(const Image& sheet, const char* title, const Borders& inner);
    Card PutCard(const char* title, float height);
    void AskForAll();
    // What a card is to show, with room for it; without it the card asks again later.
    template <typename T>
    const T* Take(Card& card, const Reply<T>& reply);
    Task<> AskAgain(const Card& card);

    void StreakAnswered(const Reply<BrushStreakInfo>& reply);
    void PointsAnswered(const Reply<PointsBalance>& reply);
    void ReportAnswered(const Reply<BrushReport>& reply);
    void ShowTimes(const std::vector<BrushReport::BrushReportDurations>& days);
    void BenchmarkAnswered(const Reply<BenchmarkResponse>& reply);
    void ShowAdvice(bool isThere);
    void AdviceAnswered(const Reply<std::vector<BrushingAdvice>>& reply);

    Box* list = nullptr;
    float length = 0;  // of the cards so far
    std::chrono::local_days shownDay;
    Card streak;
    Card points;
    Card times;
    Card sides;
    Card comparison;
    Card advice;
    Timer pause;  // before all are asked again: brushings may come one after the other
};

}  // namespace App
