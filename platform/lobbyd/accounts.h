#pragma once

#include <ctime>
#include <filesystem>
#include <map>
#include <string>

struct Account
{
    std::string password; ///< Protected: of what the client sends nothing can be read from the file.
    bool moderator = false;
    bool bot = false;
    bool banned = false;
    bool agreed = false;
    int seconds_in_game = 0;
    std::time_t last_login = 0;
    std::string last_address;
    std::map<std::string, int> map_grades; ///< By the map's hash. Forgotten when the server ends.

    /// 0 to 7, by the time in game.
    int Rank() const;
};

/// Who may log in, kept in a file. Without a file they last as long as the server.
class Accounts
{
public:
    /// Throws when the file can't be read or written.
    explicit Accounts(std::filesystem::path file);

    Account* Find(const std::string& nick);

    /// Null when the name is taken, in whatever letters.
    Account* Add(const std::string& nick, const std::string& password);
    void Remove(const std::string& nick);

    /// False when the new name is taken.
    bool Rename(const std::string& nick, const std::string& new_nick);

    /// The password as clients send it: the MD5 digest in Base64.
    static void SetPassword(Account& account, const std::string& password);
    static bool IsPassword(const Account& account, const std::string& password);

    /// A failure is only noted: nobody's game ends because a disk is full.
    void Save() const;

    const std::map<std::string, Account>& All() const { return m_accounts; }

private:
    bool IsTaken(const std::string& nick) const;
    void Write() const;

    std::filesystem::path m_file;
    std::map<std::string, Account> m_accounts;
};

/// How clients send a password that is known in clear.
std::string PasswordDigest(const std::string& clear);
