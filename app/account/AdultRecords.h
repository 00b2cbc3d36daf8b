/*
 * Holds the records that the adults' app exchanges with its backend: account, brushings, reports,
 * points and insurance. They are plain data without logic. JSON_RECORD lists the members that take
 * part in reading and writing JSON, so a new member has to be added there as well. Many requests
 * have a matching answer, and some values change their type between the two, above all dates,
 * which are WallTime in some records and plain text in others.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/graphics/Bitmap.h"
#include "engine/net/Json.h"

namespace App {

// The account of an adult

struct RegistrationRequestJSON {
    std::string email;
    std::string password;
    std::string first_name;
    std::string family_name;
    std::string language;  // "en"
    std::string country;   // "GB"
};
JSON_RECORD(RegistrationRequestJSON, email, password, first_name, family_name, language, country)

struct LoginRequestJSON {
    std::string email;
    std::string password;
};
JSON_RECORD(LoginRequestJSON, email, password)

// Only what has changed.
struct NameUpdate {
    // Without a value the name stays; an empty text is a value of its own and not the same as
    // nothing.
    std::optional<std::string> first_name;
    std::optional<std::string> family_name;
};

// Carries the brushing time alone, so that changing it can't touch the name, address or language
// that a UserUpdate brings along.
struct TimerUpdate {
    int target_duration = 0;  // seconds
};
JSON_RECORD(TimerUpdate, target_duration)

struct UserUpdate {
    // None of these members is optional. One that isn't set holds 0 or an empty text, which can't
    // be told from a chosen value, so fill in all of them before sending.
    int target_duration = 0;  // seconds
    std::string email;
    std::string first_name;
    std::string family_name;
    // Text here, but a WallTime in UserInfoResponseJSON, so a date taken from there has to be
    // formatted first.
    std::string DOB;
    std::string language;
};
JSON_RECORD(UserUpdate, target_duration, email, first_name, family_name, DOB, language)

// The phone that messages can be pushed to.
struct DeviceInfo {
    std::string device_model;
    std::string device_id;
    std::string device_os;
    std::string firebase_token;
};
JSON_RECORD(DeviceInfo, device_model, device_id, device_os, firebase_token)

struct UserInfoResponseJSON {
    struct Profile {
        std::string name;
        // The brushing time belongs to a profile in this answer, while TimerUpdate and UserUpdate
        // carry it without naming one.
        int target_duration = 0;  // seconds
    };
    std::string id;
    std::string email;
    std::string first_name;
    std::string family_name;
    bool confirmed = false;
    WallTime registered_at;
    WallTime DOB;
    std::string language;
    std::string country;
    WallTime confirmed_at;
    // The login comes in the same record as the personal data, so a copy of the whole record
    // contains it too.
    std::string token;
    // Can be empty, so check before taking the first one for its target_duration.
    std::vector<Profile> profiles;
};
// The inner record is declared before the outer one that contains it; the reports below keep the
// same order.
JSON_RECORD(UserInfoResponseJSON::Profile, name, target_duration)
JSON_RECORD(UserInfoResponseJSON, id, email, first_name, family_name, confirmed, registered_at, DOB, language, country,
            confirmed_at, token, profiles)

// What an adult has brushed

struct BrushDataResponse {
    std::string profile_id;
    std::string molarix_id;
    // The time is split by where the brush was, and these parts are fractions of seconds, whereas
    // target_duration below is whole seconds.
    float left = 0;  // seconds
    float right = 0;
    float up = 0;
    float down = 0;
    float stationary = 0;
    WallTime timestamp;
    std::string game_id;
    std::string game_name;
    std::string utc_offset;
    bool offline = false;
    int target_duration = 0;  // seconds
    bool fake = false;
    std::string id;
    std::string user_id;
};
JSON_RECORD(BrushDataResponse, profile_id, molarix_id, left, right, up, down, stationary, timestamp, game_id, game_name,
            utc_offset, offline, target_duration, fake, id, user_id)

struct DateRange {
    // Both ends are text, unlike the WallTime members of BrushReportCoverage that come back.
    std::string start_date;
    std::string end_date;
};
JSON_RECORD(DateRange, start_date, end_date)

// The days that each part of a report is about.
struct BrushDataRequestJSON {
    // Each part has a range of its own, so one request can ask for a single day of coverage and a
    // month of durations. The four names are the same as those of the parts in BrushReport.
    DateRange coverage;
    DateRange durations;
    DateRange frequencies;
    DateRange pressure;
};
JSON_RECORD(BrushDataRequestJSON, coverage, durations, frequencies, pressure)

struct BrushReport {
    struct PressureReportDirection {
        float low = 0;
        float moderate = 0;
        float high = 0;
    };
    struct PressureReport {
        PressureReportDirection up;
        PressureReportDirection down;
        PressureReportDirection left;
        PressureReportDirection right;
    };
    struct BrushReportCoverage {
        WallTime start_date;
        WallTime end_date;
        float up = 0;
        float down = 0;
        float left = 0;
        float right = 0;
        // A value of its own from the backend; nothing here adds it up from the four above or
        // keeps it in step with them.
        float total = 0;
    };
    struct BrushReportDurations {
        WallTime date;
        // The two halves of the day are apart, so a day's sum is am + pm. A half that isn't set is
        // 0.
        int am = 0;
        int pm = 0;
    };
    struct BrushReportFrequencies {
        WallTime date;
        int times_brushed = 0;
        std::string day_of_week;
    };
    PressureReport pressure;
    BrushReportCoverage coverage;
    std::vector<BrushReportDurations> durations;
    std::vector<BrushReportFrequencies> frequencies;
};
JSON_RECORD(BrushReport::PressureReportDirection, low, moderate, high)
JSON_RECORD(BrushReport::PressureReport, up, down, left, right)
JSON_RECORD(BrushReport::BrushReportCoverage, start_date, end_date, up, down, left, right, total)
JSON_RECORD(BrushReport::BrushReportDurations, date, am, pm)
JSON_RECORD(BrushReport::BrushReportFrequencies, date, times_brushed, day_of_week)
JSON_RECORD(BrushReport, pressure, coverage, durations, frequencies)

struct BrushStreakInfo {
    std::string user_id;
    std::string user_email;
    WallTime date_first_brush;
    WallTime date_today;
    int days_current_streak = 0;
    int days_best_streak = 0;
    int points_earned_total = 0;
    // Whole cents, unlike the euros of PointsBalance: 150 here is the same amount as 1.5 there, so
    // convert before comparing or adding.
    int cents_earned_total = 0;
    int points_earned_current_streak = 0;
    int cents_earned_current_streak = 0;
};
JSON_RECORD(BrushStreakInfo, user_id, user_email, date_first_brush, date_today, days_current_streak, days_best_streak,
            points_earned_total, cents_earned_total, points_earned_current_streak, cents_earned_current_streak)

// How somebody brushes beside everybody else.
struct BenchmarkResponse {
    struct BenchmarkStats {
        // The same type serves one user and the whole community, whose average needn't be a whole
        // number.
        float n_syncs = 0;
        // Nothing where nobody knows yet
        std::optional<float> frequency;  // brushings a day
        // Check this and its neighbours before use: nothing isn't the same as 0, and value()
        // throws when there is nothing.
        std::optional<float> coverage;
        std::optional<float> duration;  // seconds
    };
    std::string user_id;
    std::string start_date;
    std::string end_date;
    std::string last_brushed_at;
    std::string last_synced_at;
    int user_secret_score = 0;
    int user_score_percentile = 0;
    BenchmarkStats user_average;
    BenchmarkStats community_average;
};
JSON_RECORD(BenchmarkResponse::BenchmarkStats, n_syncs, frequency, coverage, duration)
JSON_RECORD(BenchmarkResponse, user_id, start_date, end_date, last_brushed_at, last_synced_at, user_secret_score,
            user_score_percentile, user_average, community_average)

struct BrushingAdvice {
    int priority = 0;
    std::string category;
    std::string code;
    int index = 0;
    std::string sample_text;
};
JSON_RECORD(BrushingAdvice, priority, category, code, index, sample_text)

struct PointsBalance {
    int points = 0;
    float euros = 0;
};
JSON_RECORD(PointsBalance, points, euros)

struct quizQuestionResponse {
    std::string category;
    std::string language;
    std::string question_text;
    std::string correct_answer;
    // The right answer isn't among these, so whoever shows the question has to mix it in. The list
    // has no fixed length.
    std::vector<std::string> wrong_answers;
};
JSON_RECORD(quizQuestionResponse, category, language, question_text, correct_answer, wrong_answers)

// The dental insurance, which points can be claimed from

struct UserEligibility {
    std::string user_id;
    std::string user_email;
    bool user_is_insured = false;
    bool user_is_fully_registered = false;
    bool user_is_registered = false;
    // This and the two below are texts and not flags like the three above. Compare their content:
    // even a text that says "false" isn't empty.
    std::string user_is_old_enough;
    std::string user_residence_eligible;
    std::string user_is_eligible;
};
JSON_RECORD(UserEligibility, user_id, user_email, user_is_insured, user_is_fully_registered, user_is_registered,
            user_is_old_enough, user_residence_eligible, user_is_eligible)

struct CreateCustomerRequest {
    std::string first_name;
    std::string family_name;
    std::string email;
    std::string DOB;
    std::string country;
};
JSON_RECORD(CreateCustomerRequest, first_name, family_name, email, DOB, country)

struct CreateCustomerResponse {
    std::string email;
    std::string user_id;
    std::string bs_customer_id;
    std::string subscription_id;
    std::string policy_id;
};
JSON_RECORD(CreateCustomerResponse, email, user_id, bs_customer_id, subscription_id, policy_id)

struct ClaimRequest {
    std::string risk_id;  // the treatment: "white_fillings" or "prophylaxis"
    // As text the amount is passed on exactly as it was written, without the rounding of a float;
    // to calculate with it, it has to be parsed.
    std::string amount;
    std::string bank_account_iban;
    std::string bank_account_holder;
    std::string bank_account_bic;
    std::string dentist_name;
    std::string dentist_visit_date;
};
JSON_RECORD(ClaimRequest, risk_id, amount, bank_account_iban, bank_account_holder, bank_account_bic, dentist_name,
            dentist_visit_date)

struct ClaimResponse {
    // The first seven members repeat the ClaimRequest, with amount and risk_id in the other order.
    // Use the names and not positions when copying between the two.
    std::string amount;
    std::string risk_id;
    std::string bank_account_iban;
    std::string bank_account_holder;
    std::string bank_account_bic;
    std::string dentist_name;
    std::string dentist_visit_date;
    // Known only once the claim has been made. A receipt refers to it by
    // InsuranceClaimReceiptData::claim_id, so the claim has to be sent before its receipt.
    std::string claim_id;
    int points_amount = 0;
    std::string points_amount_date;
};
JSON_RECORD(ClaimResponse, amount, risk_id, bank_account_iban, bank_account_holder, bank_account_bic, dentist_name,
            dentist_visit_date, claim_id, points_amount, points_amount_date)

struct InsuranceClaimReceiptData {
    std::string file_name;
    std::string file_type;
    std::string claim_id;
    // An image and not text, and this struct has no JSON_RECORD beside it as the others around it
    // do.
    Bitmap receiptImage;
};

// The answer to a receipt: it repeats the claim and the file's name and type, and adds the
// file_id.
struct ClaimDocumentResponse {
    std::string claim_id;
    std::string file_id;
    std::string file_name;
    std::string file_type;
};
JSON_RECORD(ClaimDocumentResponse, claim_id, file_id, file_name, file_type)

}  // namespace App
