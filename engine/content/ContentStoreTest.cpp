/*
 * Runs the store through whole downloads against a server that hands out a folder. The fixture
 * writes three files of 5, 7 and 4 bytes, lets MakePacks build the served pack from them, and
 * keeps what is downloaded in a third folder. Tests change the source, served or data folder
 * directly and then look at sizes, contents and the paths asked for. The loop's time is virtual,
 * so Get can drive a task to its end without real waiting.
 */
#include "engine/content/ContentStore.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/content/PackMaker.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/net/HttpClient.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"
#include "engine/storage/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;

// Hands out the files of a folder, and can be told to lie.
struct Server final : HttpClient {
    explicit Server(DataFolder& files) : files(files) {}

    Task<HttpResponse> Send(HttpRequest request, CancelToken) override {
        const std::string path = request.Url.substr(std::string_view("https://packs.test/").size());
        asked.push_back(path);
        // The path is noted before the wait, so a request that fails later counts as asked too.
        co_await Delay(50ms);
        if (isDown) throw HttpError(HttpError::Reason::NoConnection, "down");
        if (!files.Exists(path)) co_return HttpResponse{.Status = 404};
        co_return HttpResponse{.Status = 200, .Body = files.ReadText(path)};
    }

    DataFolder& files;
    bool isDown = false;
    std::vector<std::string> asked;
};

struct ContentStoreTest : testing::Test {
    ContentStoreTest() {
        source.Write("Race/pictures/race/car.svg", std::string_view("a car"));
        source.Write("Race/pictures/race/track.svg", std::string_view("a track"));
        source.Write("Race/sounds/race/horn.opus", std::string_view("honk"));
        MakePacks(source.PathOf(""), served.PathOf(""));
    }

    template <typename T>
    T Get(Task<T> task) {
        // EXPECT and not ASSERT, which can't be used in a function that returns a value.
        EXPECT_TRUE(loop.RunUntil([&] { return task.IsDone(); }));
        return task.TakeResult();
    }
    bool DownloadAll(const ContentBundleGroupManifest& manifest) {
        bool isComplete = true;
        for (const ContentGroup& group : manifest.group_assets) {
            // Get comes first, so the groups after a failed one are still fetched; Install runs
            // only when all have come.
            isComplete = Get(store.Download("Race", group)) && isComplete;
        }
        return isComplete && Get(store.Install(manifest));
    }
    std::string FileServedFor(const ContentBundleGroupManifest& manifest, std::string_view path) {
        for (const ContentGroup& group : manifest.group_assets) {
            for (const ContentFile& file : group.Files) {
                if (file.Path == path) return FilePath(file);
            }
        }
        return {};
    }

    // Members are made in this order and destroyed in reverse: the folders need the temporary one,
    // and the store holds references to the data, resources and server above it.
    TemporaryFolder temporary;
    DataFolder source{temporary.Path() / "source"};
    DataFolder served{temporary.Path() / "served"};
    DataFolder data{temporary.Path() / "data"};
    Loop loop{{.VirtualTime = true}};
    Resources resources{temporary.Path() / "resources"};
    Server server{served};
    ContentStore store{data, resources, server, "https://packs.test"};
};

TEST_F(ContentStoreTest, APackComesGroupByGroupAndGoesAgain) {
    const auto manifest = Get(store.LoadManifest("Race"));
    ASSERT_TRUE(manifest);
    std::vector<std::string> addresses;
    for (const ContentGroup& group : manifest->group_assets) addresses.push_back(group.Address);
    EXPECT_THAT(addresses, ElementsAre("pictures/race", "sounds/race/horn.opus"));
    // 5 for "a car", 7 for "a track" and 4 for "honk".
    EXPECT_EQ(Get(store.GetDownloadSize(*manifest)), 16u);

    EXPECT_TRUE(DownloadAll(*manifest));
    EXPECT_EQ(Get(store.GetDownloadSize(*manifest)), 0u);
    EXPECT_FALSE(resources.Find("pictures/race/car", {".svg"}));
    store.Mount("Race");
    EXPECT_TRUE(resources.Find("pictures/race/car", {".svg"}));

    server.isDown = true;
    EXPECT_TRUE(Get(store.LoadManifest("Race"))) << "the one of last time";
    store.Delete("Race");
    EXPECT_FALSE(resources.Find("pictures/race/car", {".svg"}));
    EXPECT_EQ(Get(store.GetDownloadSize(*manifest)), 16u);
}

TEST_F(ContentStoreTest, OnlyWhatTheManifestNamesCounts) {
    const auto manifest = Get(store.LoadManifest("Race"));
    const std::string car = FileServedFor(*manifest, "pictures/race/car.svg");
    served.Write(car, std::string_view("a cat"));  // as long as the car
    EXPECT_FALSE(DownloadAll(*manifest));
    // The wrong car is 5 bytes; the other 11 already wait in the new folder.
    EXPECT_EQ(Get(store.GetDownloadSize(*manifest)), 5u) << "the rest has come";

    served.Write(car, std::string_view("a car"));
    server.asked.clear();
    EXPECT_TRUE(DownloadAll(*manifest));
    EXPECT_THAT(server.asked, ElementsAre(car)) << "only what was missing";

    // The same length again, so only the hash can tell.
    data.Write("content/Race/pictures/race/car.svg", std::string_view("a bar"));
    EXPECT_EQ(Get(store.GetDownloadSize(*manifest)), 5u) << "damaged on the phone";
}

TEST_F(ContentStoreTest, ANewerPackTakesThePlaceOfTheOldOneAllAtOnce) {
    const auto old = Get(store.LoadManifest("Race"));
    ASSERT_TRUE(DownloadAll(*old));
    source.Write("Race/pictures/race/car.svg", std::string_view("a faster car"));
    source.Write("Race/pictures/race/cup.svg", std::string_view("a cup"));
    source.Delete("Race/sounds/race/horn.opus");
    MakePacks(source.PathOf(""), served.PathOf(""));

    const auto next = Get(store.LoadManifest("Race"));
    const std::string cup = FileServedFor(*next, "pictures/race/cup.svg");
    served.Move(cup, "elsewhere");
    // The cup is answered with 404, so Install isn't reached. The faster car is in the new folder
    // by now, but not in the pack's.
    EXPECT_FALSE(DownloadAll(*next));
    EXPECT_EQ(data.ReadText("content/Race/pictures/race/car.svg"), "a car");
    // The faster car in the new folder doesn't have the old hash, so Have goes on to the present
    // one and finds the old car there.
    EXPECT_EQ(Get(store.GetDownloadSize(Get(store.LoadKeptManifest("Race")).value())), 0u)
        << "the old one can be played";

    served.Move("elsewhere", cup);
    EXPECT_TRUE(DownloadAll(*next));
    EXPECT_EQ(data.ReadText("content/Race/pictures/race/car.svg"), "a faster car");
    // Not fetched again: Exchange has copied it from the old folder.
    EXPECT_EQ(data.ReadText("content/Race/pictures/race/track.svg"), "a track");
    // The next manifest doesn't name the horn, so it went with the old folder.
    EXPECT_FALSE(data.Exists("content/Race/sounds/race/horn.opus"));
}

TEST_F(ContentStoreTest, NoNameLeadsOutOfThePack) {
    // The right hash for an empty file, so that only the path can be what is refused.
    const std::string hash = Sha256({});
    for (const char* path : {"../settings", "/etc/passwd", "a/../../b", "", "a/", "./a"}) {
        const ContentBundleGroupManifest manifest{"Race", {{"a", {{path, 0, hash}}}}};
        served.Write(ManifestPath("Race"), ToJson(manifest));
        EXPECT_FALSE(Get(store.LoadManifest("Race"))) << path;
    }
    // Now the path is sound and the hash isn't.
    served.Write(ManifestPath("Race"), ToJson(ContentBundleGroupManifest{"Race", {{"a", {{"a", 0, "../../x"}}}}}));
    EXPECT_FALSE(Get(store.LoadManifest("Race")));

    ContentStore careless(data, resources, server, "http://packs.test");
    EXPECT_FALSE(Get(careless.LoadManifest("Race")));
}

}  // namespace
}  // namespace Engine
