#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "app/account/PetRecords.h"
#include "app/session/RewardPost.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Box;
class Image;
class SameSize;
}  // namespace Engine

namespace App {

// The pet's gift of the day: a week of seven boxes, and a button to claim today's.
class MainMenu_DailyRewards final : public Widget {
public:
    enum class Home {
        MainMenu,  // shown only when there is a gift to claim
        PetGame,   // then it tells when the next one comes
    };

    explicit MainMenu_DailyRewards(Home home) : home(home) {}

    Event<> Closed;  // the child has claimed, now or before, or wants to go on; or nobody knows in the main menu

    void OnStart() override;
    void OnFrame() override;

private:
    using Gifts = std::vector<DerizoduveGetRewardList::rewardItem>;

    void RetrieveRewardStateResponse(const Reply<DerizoduveGetRewardList>& reply);
    void ClaimRewardResponse(const Reply<std::optional<DerizoduveGetRewardList>>& reply);

    // Today's; none when the backend counts another week.
    const Gifts* Today() const;
    bool IsTodayClaimed() const;

    Image& OpenPage(std::string_view title);
    void ShowFirstPage();
    void PutDayBox(Box& box, int day, SameSize& titles);
    void PutClaimButton(Image& panel);
    void ClaimReward();
    Task<> Claim();
    void TellFailure();
    void ShowSecondPage();
    Task<> Unwrap(Ref<Image> present, Ref<GameObject> gifts);
    void ClosePage();
    void ClosePressed();

    Home home;
    DerizoduveGetRewardList datasaved;
    Ref<GameObject> page;
    Ref<Box> rays;  // behind the present
    bool hasClaimed = false;
    bool isInDoubt = false;                // whether it was claimed, as no answer came
    std::optional<RewardPost::Hold> hold;  // while it is being claimed
};

}  // namespace App
