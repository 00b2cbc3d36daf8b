/*
 * Checks that stored records outlive the sudden death of the process that stored them, with the
 * file repositories and with the object store. A forked child does the work, reports over a pipe
 * and may be ended by a timer signal; the parent reads the pipe to its end, then opens the same
 * folder itself and looks for the records. The folder outlives the children, so each round goes on
 * from what the one before left behind.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <functional>
#include <random>
#include <string>
#include <vector>

#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/persistence/Stores.h"

namespace Molarix::Mobile::SDK::Persistence {
namespace {

constexpr int Rounds = 20;

const std::string Kinds = "SLFDC";  // session, log, firmware, device, calibration

void Store(const Repositories& stores, char kind, const std::string& id) {
    switch (kind) {
        case 'S':
            return stores.BrushingSessions->Add({id, SessionType::Online, Engine::Bytes(20'000, 1)});
        case 'L':
            return stores.Logs->Add({id, Engine::Bytes(20'000, 2)});
        case 'F': {
            Firmware firmware("MXVF~1.1.2~" + id);
            firmware.ParseFirmwareFile(
                Engine::ByteWriter().Append(Engine::ToBytes("MXVF")).Append(Engine::Bytes(24)).Take());
            return stores.Firmware->Add(firmware);
        }
        case 'D':
            return stores.SeenDevices->Update(
                {.DeviceInfo = {id, "MXVF", "1.2", "3.4"}, .UserInfo = {}, .LastSeen = {}});
        default:
            return stores.PressureCalibration->Add(Core::OnlinePressureCalibrationData(id));
    }
}

bool IsStored(const Repositories& stores, char kind, const std::string& id) {
    switch (kind) {
        case 'S':
            return stores.BrushingSessions->GetById(id).has_value();
        case 'L':
            return stores.Logs->GetById(id).has_value();
        case 'F':
            return stores.Firmware->GetById("Dunlin~1.1.2~" + id).has_value();
        case 'D':
            return stores.SeenDevices->GetById(id).has_value();
        default:
            return stores.PressureCalibration->GetById(id).has_value();
    }
}

class KilledTest : public testing::Test {
protected:
    // Runs the work in a process of its own and returns the lines that it reported. The process
    // ends with the work or, if that asks for it, at a random moment soon after.
    std::vector<std::string> Run(const std::function<void(int pipe)>& work) {
        std::array<int, 2> ends{};
        if (pipe(ends.data()) != 0) throw std::runtime_error("no pipe");
        // Drawn in the parent, because the child gets a copy of the generator: a draw made there
        // would leave the parent's state as it was and give each round the same moment.
        moment = std::uniform_int_distribution(1, 20'000)(random);
        const pid_t child = fork();
        if (child == 0) {
            try {
                work(ends[1]);
                _exit(0);
            } catch (const std::exception& error) {
                fmt::print(stderr, "{}\n", error.what());
                _exit(1);
            }
        }
        // The parent's own copy of the writing end has to go before it reads. The end of a pipe
        // shows only when no process holds that end open, so with it open the loop below would
        // wait forever after the child's death.
        close(ends[1]);
        std::string text;
        std::array<char, 4096> part{};
        for (ssize_t length; (length = read(ends[0], part.data(), part.size())) > 0;) text.append(part.data(), length);
        close(ends[0]);
        // Waiting comes after reading: a child that has filled the pipe blocks in write until
        // somebody reads, and would not end.
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status) || WEXITSTATUS(status) == 0) << "it could not start, or not store";

        std::vector<std::string> lines;
        for (const std::string_view line : Engine::Split(text, '\n')) {
            if (!line.empty()) lines.emplace_back(line);
        }
        return lines;
    }

    // Nothing gets the chance to clean up.
    void DieSoon() const {
        // The default action of SIGALRM ends the process without running destructors. With an
        // interval of zero the timer fires once; the moment is at least 1 because a value of zero
        // would switch the timer off.
        const itimerval timer{.it_interval = {}, .it_value = {.tv_sec = 0, .tv_usec = moment}};
        signal(SIGALRM, SIG_DFL);
        setitimer(ITIMER_REAL, &timer, nullptr);
    }

    // Stores one record of each kind after the other.
    std::vector<std::string> StoreUntilKilled(int round, bool useObjectStore) {
        return Run([&](int pipe) {
            Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
            const Repositories stores = OpenRepositories(folder, useObjectStore);
            for (int count = 0;; ++count) {
                for (const char kind : Kinds) {
                    // The round keeps the ids of several runs in one folder apart: count 12 of
                    // round 3 gives "3.12", which a session reports as "S3.12".
                    const std::string id = fmt::format("{}.{}", round, count);
                    Store(stores, kind, id);
                    const std::string line = kind + id + '\n';
                    // Reported only after Store has returned, so a record that was cut off halfway
                    // is not among the lines and nothing is expected of it. A write this short
                    // goes into a pipe as a whole, so no line arrives in part.
                    if (write(pipe, line.data(), line.size()) < 0) return;
                }
                // The timer starts after one record of each kind, which is why a round can be
                // expected to report at least as many lines as there are kinds.
                if (count == 0) DieSoon();
            }
        });
    }

    std::mt19937 random{1};
    int moment = 0;  // microseconds
    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
};

class KilledStoreTest : public KilledTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, KilledStoreTest, testing::Values(false, true),
                         [](const auto& info) { return info.param ? "ObjectStore" : "Files"; });

TEST_P(KilledStoreTest, TheNextRunFindsWhatWasReportedAsStored) {
    std::vector<std::string> reported;
    for (int round = 0; round < Rounds; ++round) {
        const std::vector<std::string> lines = StoreUntilKilled(round, GetParam());
        ASSERT_GE(lines.size(), Kinds.size());
        reported.insert(reported.end(), lines.begin(), lines.end());
    }
    const Repositories stores = OpenRepositories(folder, GetParam());
    for (const std::string& line : reported) EXPECT_TRUE(IsStored(stores, line[0], line.substr(1))) << line;
}

TEST_F(KilledTest, TheObjectStoreTakesOverEachFileOnceHoweverOftenItIsStopped) {
    std::vector<std::string> sessions;
    {
        Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
        const Repositories files = OpenRepositories(folder, false);
        for (int i = 0; i < 50; ++i) {
            sessions.push_back(std::to_string(i));
            Store(files, 'S', sessions.back());
        }
        Store(files, 'L', "log");
    }
    for (int round = 0; round < 5; ++round) {
        Run([this](int) {
            // Set before the opening, so that death falls into the takeover, at most 20,000
            // microseconds in. A child that is done sooner ends normally, which Run accepts too.
            DieSoon();
            OpenRepositories(folder, true);
        });
    }
    // The first opening completes what the stopped ones left over, the second shows that nothing
    // is taken over again. The matcher ignores order but not number, so a session that was moved
    // twice would fail.
    for (const char* start : {"first", "second"}) {
        const Repositories store = OpenRepositories(folder, true);
        std::vector<std::string> moved;
        for (const StoredSession& session : store.BrushingSessions->GetAll()) moved.push_back(session.Id);
        EXPECT_THAT(moved, testing::UnorderedElementsAreArray(sessions)) << start;
        EXPECT_EQ(store.Logs->GetAll().size(), 1) << start;
        EXPECT_TRUE(folder.List("sensorsData").empty());
        EXPECT_TRUE(folder.List("Logs").empty());
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Persistence
