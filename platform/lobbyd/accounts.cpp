/*
 * Holds the accounts in a map by nick and mirrors them in a text file with one line for each. The
 * constructor reads the file; `Add`, `Remove` and `Rename` change the map and then have `Save`
 * rewrite the whole file. Changes made through a pointer from `Find`, or by `SetPassword`, reach
 * the file with the next `Save`. Passwords come in as the digest that `PasswordDigest` makes and
 * are stored as a salted hash.
 */
#include "lobbyd/accounts.h"

#include <boost/algorithm/string/predicate.hpp>

#include <md5.h>
#include <sodium.h>

#include <algorithm>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <stdexcept>

int Account::Rank() const
{
    static constexpr int hours_for_rank[] = {5, 15, 30, 100, 300, 1000, 3000};
    // Counts the thresholds reached: 20 hours pass 5 and 15, so the rank is 2. Exactly 5 hours
    // already give 1.
    return static_cast<int>(
        std::ranges::count_if(hours_for_rank, [this](int hours) { return seconds_in_game >= hours * 3600; }));
}

Accounts::Accounts(std::filesystem::path file) : m_file(std::move(file))
{
    // Must come before other calls of libsodium. It returns 1 when it has run before, so only a
    // negative result is a failure.
    if (sodium_init() < 0)
        throw std::runtime_error("the cryptographic library does not start");
    std::ifstream in(m_file);
    std::string nick;
    // A missing file reads like an empty one. `std::quoted` lets blanks and quotes in a text
    // survive the round trip.
    while (in >> std::quoted(nick))
    {
        Account account;
        in >> std::quoted(account.password) >> account.moderator >> account.bot >> account.banned >> account.agreed >>
            account.seconds_in_game >> account.last_login >> std::quoted(account.last_address);
        // Stopping here keeps the `Write` below from replacing the file with just the accounts
        // read so far.
        if (!in)
            throw std::runtime_error(m_file.string() + ": the account of " + nick + " can't be read");
        m_accounts[nick] = account;
    }
    in.close();
    // `Write` rather than `Save`, so a file that can't be written is an exception at the start and
    // not just a note later.
    Write();
}

void Accounts::Save() const
try
{
    Write();
}
catch (const std::exception& error)
{
    std::cerr << "lobbyd: " << error.what() << std::endl;
}

void Accounts::Write() const
{
    if (m_file.empty())
        return;
    // The new file is written beside the old one and renamed over it, so a failure halfway leaves
    // the old accounts in place.
    const std::filesystem::path fresh = m_file.string() + ".new";
    {
        std::ofstream out(fresh);
        for (const auto& [nick, account] : m_accounts)
            out << std::quoted(nick) << ' ' << std::quoted(account.password) << ' ' << account.moderator << ' '
                << account.bot << ' ' << account.banned << ' ' << account.agreed << ' ' << account.seconds_in_game
                << ' ' << account.last_login << ' ' << std::quoted(account.last_address) << '\n';
        // Flushing brings out a full disk before the rename; the end of the block closes the file.
        if (!out.flush())
            throw std::runtime_error("can't write " + fresh.string());
    }
    std::filesystem::permissions(fresh, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    std::filesystem::rename(fresh, m_file);
}

Account* Accounts::Find(const std::string& nick)
{
    const auto found = m_accounts.find(nick);
    // The pointer stays good while other accounts come and go, and through `Rename`, until this
    // account is removed.
    return found == m_accounts.end() ? nullptr : &found->second;
}

bool Accounts::IsTaken(const std::string& nick) const
{
    // Looks through the whole map because its keys are ordered by exact letters: "Bob" blocks
    // "bob" here, while `Find` tells them apart.
    return std::ranges::any_of(m_accounts, [&](const auto& entry) { return boost::iequals(entry.first, nick); });
}

Account* Accounts::Add(const std::string& nick, const std::string& password)
{
    if (IsTaken(nick))
        return nullptr;
    Account& account = m_accounts[nick];
    SetPassword(account, password);
    Save();
    return &account;
}

void Accounts::Remove(const std::string& nick)
{
    m_accounts.erase(nick);
    Save();
}

bool Accounts::Rename(const std::string& nick, const std::string& new_nick)
{
    // The account's own name counts too, so changing "Bob" to "bob" is refused.
    if (IsTaken(new_nick))
        return false;
    // Moves the map's node, so pointers to the account stay valid. The nick must exist, as an
    // empty node has no key to set.
    auto entry = m_accounts.extract(nick);
    entry.key() = new_nick;
    m_accounts.insert(std::move(entry));
    Save();
    return true;
}

void Accounts::SetPassword(Account& account, const std::string& password)
{
    char protected_form[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(protected_form, password.data(), password.size(), crypto_pwhash_OPSLIMIT_MIN,
                          crypto_pwhash_MEMLIMIT_MIN) != 0)
        throw std::runtime_error("not enough memory to protect a password");
    // The text contains its salt and cost, so the same password gives another text next time;
    // compare with `IsPassword`, not with ==.
    account.password = protected_form;
}

bool Accounts::IsPassword(const Account& account, const std::string& password)
{
    return crypto_pwhash_str_verify(account.password.c_str(), password.data(), password.size()) == 0;
}

std::string PasswordDigest(const std::string& clear)
{
    MD5_CTX md5;
    MD5Init(&md5);
    MD5Update(&md5, reinterpret_cast<const unsigned char*>(clear.data()), clear.size());
    unsigned char digest[MD5_DIGEST_LENGTH];
    MD5Final(digest, &md5);
    char text[sodium_base64_ENCODED_LEN(sizeof digest, sodium_base64_VARIANT_ORIGINAL)];
    // 16 bytes of digest become 24 characters, the last two of them "=".
    return sodium_bin2base64(text, sizeof text, digest, sizeof digest, sodium_base64_VARIANT_ORIGINAL);
}
