#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Text.h"
#include "engine/net/Json.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/FileError.h"

namespace Sim {

// The accounts of one service, with all that belongs to them: one readable file for each, named
// after its id. Other programs may write them too.
template <typename Account>
class Accounts {
public:
    Accounts(Engine::DataFolder& folder, std::string name) : folder(folder), name(std::move(name)) { Refresh(); }

    // Reads what has changed on the disk.
    void Refresh() {
        for (const std::string& file : folder.List(name)) {
            const std::string id = file.substr(0, file.find('.'));
            if (std::exchange(written[id], WrittenAt(id)) == written[id]) continue;
            std::optional<Account> account = Engine::FromJson<Account>(folder.ReadText(name + "/" + file));
            if (account) accounts.insert_or_assign(id, *std::move(account));
        }
    }

    Account* Get(const std::string& id) {
        const auto found = accounts.find(id);
        return found != accounts.end() ? &found->second : nullptr;
    }
    // Addresses are the same in capitals.
    Account* FindByEmail(std::string_view email) {
        return Find([email = Engine::ToLower(email)](const Account& account) { return account.login.email == email; });
    }
    // Whoever has logged in with that token.
    Account* FindByToken(std::string_view token) {
        return Find([token](const Account& account) {
            return std::ranges::find(account.login.tokens, token) != account.login.tokens.end();
        });
    }

    Account& Add(Account account) {
        const std::string id = account.id;
        return accounts.insert_or_assign(id, std::move(account)).first->second;
    }
    // What could not be written has not happened: then the disk's state counts again.
    void Save(const Account& account) {
        const std::string id = account.id;
        try {
            folder.Write(name + "/" + id + ".json", Engine::ToJson(account));
        } catch (const Engine::FileError&) {
            written.erase(id);
            accounts.erase(id);
            throw;
        }
        written[id] = WrittenAt(id);
    }
    // Everybody has to log in anew.
    void ForgetLogins() {
        for (auto& [id, account] : accounts) {
            account.login.tokens.clear();
            Save(account);
        }
    }

    auto begin() const { return accounts.begin(); }
    auto end() const { return accounts.end(); }

private:
    template <typename Condition>
    Account* Find(Condition condition) {
        const auto found = std::ranges::find_if(accounts, [&](const auto& entry) { return condition(entry.second); });
        return found != accounts.end() ? &found->second : nullptr;
    }
    std::filesystem::file_time_type WrittenAt(const std::string& id) const {
        return std::filesystem::last_write_time(folder.PathOf(name + "/" + id + ".json"));
    }

    Engine::DataFolder& folder;
    std::string name;
    std::map<std::string, Account> accounts;
    std::map<std::string, std::filesystem::file_time_type> written;
};

}  // namespace Sim
