#include "app/account/RemotePopup.h"

#include "app/account/BackendTest.h"
#include "engine/device/Phone.h"

namespace App {
namespace {

using testing::ElementsAre;

class RemotePopupTest : public BackendTest {
protected:
    // Offers it day after day; on which of them it was seen.
    std::vector<int> DaysSeen(const popupData& popup, int days, bool presses = false) {
        std::vector<int> seen;
        for (int day = 0; day < days; ++day) {
            for (int i = 0; i < 2; ++i) {
                RemotePopup::Show(popup);
                world.Wait(500ms);
                if (!world.Visitor.Sees("Spring is here")) continue;
                seen.push_back(day);
                world.Visitor.Tap(presses ? "Look" : "Spring is here");
            }
            world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + 24h);
        }
        return seen;
    }

    // It is June 2026, in Britain.
    popupData news{.id = "spring",
                   .start_ts = std::chrono::local_days(std::chrono::year(2026) / 6 / 2),
                   .end_ts = WallTime::max(),
                   .times_to_view = 2,
                   .content = {{"News", "Frühling", "", "", {"de"}},
                               {"News", "Spring is here", "Look", "https://example.org/spring", {"fr", "gb", "us"}}}};
};

TEST_F(RemotePopupTest, IsShownOnceADayAsOftenAsItAsksFor) {
    EXPECT_THAT(DaysSeen(news, 5), ElementsAre(1, 2)) << "it begins tomorrow";
    news.id = "other";
    news.content[1].regions = {"jp"};
    EXPECT_THAT(DaysSeen(news, 2), ElementsAre());
}

TEST_F(RemotePopupTest, OpensOnlyLinksToTheWeb) {
    std::vector<std::string> opened;
    world.Runtime.Phone.LinkOpened.Add(&world.Runtime.Scene, [&](const std::string& link) { opened.push_back(link); });
    DaysSeen(news, 2, true);
    news.id = "bad";
    news.content[1].button_link = "file:///etc/passwd";
    EXPECT_THAT(DaysSeen(news, 1, true), ElementsAre(0));
    EXPECT_THAT(opened, ElementsAre("https://example.org/spring"));
}

}  // namespace
}  // namespace App
