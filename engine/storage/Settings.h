#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/Ref.h"
#include "engine/storage/DataFolder.h"

namespace Engine {

// Small values that outlive the app, by key: whole numbers, floats and texts.
//
//     const int language = settings.Get("LanguageIndex", 0);
//     settings.Set("LanguageIndex", 3);
//
// A value of another kind than asked for reads as the default. Changes reach the disk with
// Save, at the latest when the settings go; a crash leaves the last saved state whole.
//
// The app has one, the first that was made; whoever needs it asks for Settings::Current().
class Settings final : public Tracked {
public:
    explicit Settings(DataFolder& folder, std::string_view fileName = "settings");
    Settings(const Settings&) = delete;
    Settings& operator=(const Settings&) = delete;
    ~Settings() { Save(); }

    static Settings& Current() { return *current; }

    bool Has(std::string_view key) const { return values.contains(key); }

    std::int32_t Get(std::string_view key, std::int32_t otherwise) const;
    float Get(std::string_view key, float otherwise) const;
    std::string Get(std::string_view key, std::string_view otherwise) const;

    void Set(std::string_view key, std::int32_t value) { Put(key, value); }
    void Set(std::string_view key, float value) { Put(key, value); }
    void Set(std::string_view key, std::string_view value) { Put(key, std::string(value)); }

    void Delete(std::string_view key);
    void DeleteAll(std::span<const std::string_view> except = {});  // those whose keys begin so stay

    // False when the file could not be written; the next call tries again.
    bool Save();

private:
    using Value = std::variant<std::int32_t, float, std::string>;

    template <typename T>
    T Find(std::string_view key, T otherwise) const;
    void Put(std::string_view key, Value value);
    void Load(std::string_view text);
    std::string Written() const;

    static inline Ref<Settings> current;

    DataFolder& folder;
    std::string fileName;
    std::map<std::string, Value, std::less<>> values;
    bool changed = false;
};

}  // namespace Engine
