/*
 * Checks the texts of the app from three sides: small tables written into a temporary folder, a
 * pretended server that hands out packs with newer texts, and the tables in the source tree. The
 * fixture's Start plays one run of the app: it rebuilds phone, services and scene but keeps folder
 * and settings, so a second Start finds what the first one stored. The last test reads the real
 * tables and the source code itself, and reports keys that are asked for but not there.
 */
#include "app/shell/Counted.h"
#include "app/shell/Localization.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>

#include "app/shell/AppStartHook.h"
#include "app/shell/LocalisationDownloader.h"
#include "app/shell/Services.h"
#include "app/shell/ServicesTest.h"
#include "app/shell/Texts.h"
#include "engine/content/ContentManifest.h"
#include "engine/content/PackMaker.h"
#include "engine/core/Csv.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Fonts.h"
#include "engine/net/CurlClient.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "engine/ui/Wording.h"

namespace App {
namespace {

using testing::IsEmpty;

// Reads from the source tree, not from the temporary folder, so the tests that use it judge the
// real tables.
Resources BuiltIn() {
    return Resources(SOURCE "/resources");
}

// The order of the members counts: they are destroyed from the last to the first, so the scene
// goes before the services, and the services before the phone, settings and folder that they were
// given.
class LocalizationTest : public testing::Test {
protected:
    // Takes down the previous run from the top, first the scene, then the services, before the
    // phone under them is replaced. The tables have to be in the folder by now, because the new
    // Localization answers from them at once.
    Localization& Start(const char* languageOfPhone, const char* edition = "Zenda Molarix") {
        scene.Clear();
        services.reset();
        phone.emplace(PhoneDescription{.ProductName = edition, .Language = languageOfPhone});
        services.emplace(*phone, folder, settings, resources, network, "");
        return scene.Build(nullptr, [](GameObject& root) -> Localization& { return root.Add<Localization>(); });
    }

    TemporaryFolder temporary;
    DataFolder folder{temporary.Path()};
    Settings settings{folder};
    Resources resources{temporary.Path()};
    Loop loop{{.VirtualTime = true}};
    std::optional<Phone> phone;
    Vocabulary vocabulary;
    CurlClient network;
    std::optional<Services> services;
    Scene scene;
};

TEST_F(LocalizationTest, GivesTextsInTheChosenLanguage) {
    // Three rows here and in b.csv must be left out: the second "_Hello", the one with the key
    // "_7", and the "_Hello" of b.csv, which comes after a.csv. The quoted cell holds a curly
    // apostrophe and a line break, which come out as a straight one and a blank.
    folder.Write("texts/a.csv",
                 "key,en,de,fr\n"
                 "_Hello,Hello %#NAME#%,Hallo %#NAME#%,\n"
                 "_Lines,\"It\u2019s\none line\",,\n"
                 "_Hello,Double,,\n"
                 "_7,No key,,\n");
    folder.Write("texts/b.csv", "key,en\n_Hello,Later\n_Other,Other\n");
    int warnings = 0;
    // Counts lines of whatever level, so any other message would spoil the number too. It is set
    // before Start, as the tables are read there.
    SetLogSink([&warnings](LogLevel, std::string_view) { ++warnings; });

    Localization& texts = Start("de");
    EXPECT_EQ(Text("_Hello", "%#NAME#%", "Ada"), "Hallo Ada");
    EXPECT_EQ(Text("_Lines"), "It's one line") << "without a translation it is English";
    EXPECT_EQ(Text("_Other"), "Other");
    EXPECT_EQ(Text("_7"), "_7");
    EXPECT_EQ(warnings, 3) << "one for each row that is left out";
    EXPECT_EQ(Text(""), "");
    // Asking for a language by name leaves the current one alone, and the placeholder stays
    // because no value is put in here.
    EXPECT_EQ(texts.GetLocalization("_Hello", ELanguage::en), "Hello %#NAME#%");

    texts.SwitchLanguage(ELanguage::ko);
    // The choice is stored as its place in ELanguage, counted from 0, so ko is 8. Moving the
    // languages about would change what people have chosen.
    EXPECT_EQ(settings.Get("LanguageIndex", 0), 8);
    EXPECT_EQ(Start("de").GetLanguage(), ELanguage::ko) << "the choice outlives the run";
    for (const auto& [spoken, chosen] :
         {std::pair("de", ELanguage::de), {"sr", ELanguage::hr}, {"pt", ELanguage::en}}) {
        // 99 is beyond the 14 languages and counts as no choice, so the phone decides again:
        // Serbian gets Croatian as the closest, Portuguese gets English.
        settings.Set("LanguageIndex", 99);
        EXPECT_EQ(Start(spoken).GetLanguage(), chosen);
    }

    EXPECT_FALSE(texts.UseTables(Resources(temporary.Path() / "nothing")));
    EXPECT_EQ(Text("_Other"), "Other");
    // The sink refers to a local variable of this test, so it must be gone before the test ends.
    SetLogSink({});
}

TEST_F(LocalizationTest, WhoTriesAnotherLanguageFindsThatOfThePhoneAgain) {
    using enum ELanguage;
    // Spanish and debug are in none of the lists. The adult edition also lacks Polish, Korean and
    // Ukrainian, and has Dutch just for the phone that speaks it, in its usual place after
    // Russian. Serbian adds nothing, since its closest language, Croatian, is offered anyway.
    const std::tuple<const char*, const char*, std::vector<ELanguage>> phones[] = {
        {"Zenda Molarix", "pl", {en, de, fr, ru, nl, pl, ja, ko, it, uk, hr, hu}},
        {"Molarix Adults", "nl", {en, de, fr, ru, nl, ja, it, hr, hu}},
        {"Molarix Adults", "sr", {en, de, fr, ru, ja, it, hr, hu}},
    };
    for (const auto& [edition, spoken, offered] : phones) {
        Start(spoken, edition);
        EXPECT_EQ(AppStartHook().GetAppLanguages(), offered) << edition << " " << spoken;
    }
}

TEST_F(LocalizationTest, CountsInTheFormsOfEachLanguage) {
    // The key without an ending holds the form for all other numbers. The empty cells would show
    // English.
    folder.Write("texts/a.csv",
                 "key,en,de,fr,es,ru,nl,pl\n"
                 "_Coins_One,%#COUNT#% coin,,,,%#COUNT#% монета,,%#COUNT#% moneta\n"
                 "_Coins_Few,%#COUNT#% coins,,,,%#COUNT#% монеты,,%#COUNT#% monety\n"
                 "_Coins,%#COUNT#% coins,,,,%#COUNT#% монет,,%#COUNT#% monet\n");
    Localization& texts = Start("en");
    const auto count = [&](ELanguage language) {
        texts.SwitchLanguage(language);
        std::string all;
        // The numbers are picked for the exceptions: 12 and 111 end in 2 and 1 but take the form
        // for many in Russian and Polish, while 21 takes the singular in Russian and the form for
        // many in Polish.
        for (const int number : {1, 2, 5, 12, 21, 24, 111}) all += Counted(number, "_Coins").Text() + " ";
        return all;
    };
    EXPECT_EQ(count(ELanguage::en), "1 coin 2 coins 5 coins 12 coins 21 coins 24 coins 111 coins ");
    EXPECT_EQ(count(ELanguage::ru), "1 монета 2 монеты 5 монет 12 монет 21 монета 24 монеты 111 монет ");
    EXPECT_EQ(count(ELanguage::pl), "1 moneta 2 monety 5 monet 12 monet 21 monet 24 monety 111 monet ");
}

// A server of packs, with new texts.
struct PackServer final : HttpClient {
    // While it stalls, the manifest still arrives, so the download learns of the pack and gets
    // stuck on what follows. The wait lasts as long as the request allows silence, and then fails
    // as a timeout.
    Task<HttpResponse> Send(HttpRequest request, CancelToken) override {
        if (stalls && !request.Url.ends_with(ManifestPath("Localisation"))) {
            co_await Delay(request.LongestSilence);
            throw HttpError(HttpError::Reason::TimedOut, "Nothing comes");
        }
        // Cuts the start of the address off by its length, without comparing it. What is left is
        // the path in the served folder.
        const std::string path = request.Url.substr(std::string_view("http://127.0.0.1/content/").size());
        if (!files.Exists(path)) co_return HttpResponse{.Status = 404};
        co_return HttpResponse{.Status = 200, .Body = files.ReadText(path)};
    }

    TemporaryFolder temporary;
    DataFolder files{temporary.Path() / "served"};
    bool stalls = false;
};

TEST(LocalisationDownload, BringsNewTextsAndOtherwiseLeavesTheOldOnes) {
    PackServer server;
    DataFolder packs(server.temporary.Path() / "packs");
    packs.Write("Localisation/texts/news.csv", std::string_view("key,en\n_GenericText_Yes,Yes please\n"));
    // Turns the folder "Localisation" into a pack with its manifest, in the place that the server
    // reads from.
    MakePacks(packs.PathOf(""), server.files.PathOf(""));

    // The stalled round comes first and must end with the built-in "Yes"; the second one brings
    // "Yes please". "_GenericText_No" is not in the pack, so it shows in both rounds that a
    // download replaces just the texts it has.
    for (const bool stalls : {true, false}) {
        server.stalls = stalls;
        TestServices phone(&server);
        Vocabulary vocabulary;
        const AppStartHook hook;
        Scene scene;
        scene.Build(nullptr, [](GameObject& root) { root.Add<Localization>(); });
        Task<> download = DownloadTranslationFiles();
        // The download has to finish in the stalled round as well, so a timeout must not leave it
        // hanging.
        EXPECT_TRUE(phone.MainLoop.RunUntil([&] { return download.IsDone(); }, 1min));
        EXPECT_EQ(Text("_GenericText_Yes"), stalls ? "Yes" : "Yes please");
        EXPECT_EQ(Text("_GenericText_No"), "No");
    }
}

// What a text must have in every language: places for values, and marks of rich text. Where a line may not
// end is up to each of them.
std::multiset<std::string> MarksOf(const std::string& text) {
    // Finds one fixed word, placeholders such as %#NAME#%, tags except nobr, and anything in
    // braces. "<b>Hi %#NAME#%</b>" gives three marks. They are compared as a multiset, because a
    // translation may change their order but not their number.
    static const std::regex mark("Zenda|%#[^#]*#%|<(?!/?nobr)[^>]*>|\\{[^}]*\\}");
    return {std::sregex_token_iterator(text.begin(), text.end(), mark), std::sregex_token_iterator()};
}

// Gathers the faults instead of stopping at the first. The caller passes the same keys for each
// file, so a key that two files share is found too.
std::vector<std::string> FaultsOf(const std::string& file, std::set<std::string>& keys) {
    std::vector<std::string> faults;
    const auto rows = ReadCsv(BuiltIn().ReadText(file).value());
    const std::vector<std::string> header{"key", "en", "de", "fr", "es", "ru", "nl",   "pl",
                                          "ja",  "ko", "it", "uk", "hr", "hu", "debug"};
    // With other columns the checks below would blame the wrong languages, so it ends here.
    if (rows.empty() || rows[0] != header) return {file + ": the first row doesn't name the languages in their order"};
    for (std::size_t i = 1; i < rows.size(); ++i) {
        const std::vector<std::string>& row = rows[i];
        const std::string place = file + ": " + row[0];
        if (!keys.insert(row[0]).second) faults.push_back(place + " is there twice");
        if (row.size() != header.size()) {
            faults.push_back(place + " has " + std::to_string(row.size()) + " cells");
            // The loop below takes header and row by the same column and needs the row to be of
            // full length.
            continue;
        }
        for (std::size_t column = 1; column < row.size(); ++column) {
            const std::string& text = row[column];
            const std::string cell = place + ", " + header[column];
            // Stricter than the StringTable, which would show English for an empty cell: the app's
            // own tables must have a text everywhere.
            if (Trim(text).size() != text.size() || text.empty())
                faults.push_back(cell + " is empty or has loose blanks");
            if (MarksOf(text) != MarksOf(row[1])) faults.push_back(cell + " has other placeholders or tags");
            // TakeCharacter shortens the rest by one character, which ends the loop. Line breaks
            // need no picture.
            for (std::string_view rest = text; !rest.empty();) {
                const char32_t letter = TakeCharacter(rest);
                const bool isDrawn =
                    letter == '\n' || Fonts::Installed().FaceFor(letter, false, false).Face->Has(letter);
                if (!isDrawn) faults.push_back(cell + " has a letter without a picture: " + std::to_string(letter));
            }
        }
    }
    return faults;
}

// The keys that the code names: "_Menu_Play" or, with more to come, "_Calendar_Day_".
std::set<std::string> KeysInCode() {
    // The first half takes a literal with a capital after the first underscore and a second
    // underscore further on, wherever it stands. The second half takes shorter keys too, such as
    // "_SINGLEPLAYER", but just as the first argument of Text or Key. The files are searched as
    // plain text, so keys in comments count as well.
    static const std::regex named("\"(_[A-Z][A-Za-z]*_[A-Za-z0-9_]*)\"|(?:Text|Key)\\(\\s*\"(_[^\"]*)\"");
    std::set<std::string> keys;
    for (const char* part : {"/app", "/games", "/program"}) {
        const std::string root = SOURCE + std::string(part);
        if (!std::filesystem::exists(root)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            const std::string file = entry.path().string();
            // Tests make up keys of their own, such as "_Coins_One", that no real table has.
            if (!entry.is_regular_file() || file.ends_with("Test.cpp")) continue;
            const Bytes content = ReadFile(file);
            const std::string code(ToText(content));
            for (std::sregex_iterator found(code.begin(), code.end(), named), end; found != end; ++found) {
                keys.insert((*found)[1].matched ? (*found)[1] : (*found)[2]);
            }
        }
    }
    return keys;
}

TEST(TextTables, AreWholeInEveryLanguage) {
    std::set<std::string> keys;
    for (const std::string& file : BuiltIn().List("texts", ".csv")) EXPECT_THAT(FaultsOf(file, keys), IsEmpty());

    std::vector<std::string> missing;
    for (const std::string& key : KeysInCode()) {
        // The first key that is not smaller starts with the wanted one if any does. So
        // "_Calendar_Day_" is satisfied by any longer key that begins with it.
        const auto found = keys.lower_bound(key);
        if (found == keys.end() || !found->starts_with(key)) missing.push_back(key);
    }
    EXPECT_THAT(missing, IsEmpty()) << "the code asks for texts that no table has";
}

}  // namespace
}  // namespace App
