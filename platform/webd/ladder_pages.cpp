/*
 * Runs two fixed ladders with accounts and ratings that live in memory, and answers in lines of
 * plain text. AddLadderPages makes one LadderService for all its pages. The table of pages ties
 * each address to a method, which Answer calls with the lock held.
 */
#include "webd/pages.h"
#include "webd/web_server.h"

#include <algorithm>
#include <mutex>

namespace
{
struct Ladder
{
    std::string id;
    std::string name;
    // Sent as it stands with "rules" right behind it, so the last line needs its line break too.
    std::string settings;
    std::vector<std::string> rules;
};

const Ladder ladders[] = {
    {"1",
     "Dawn Duel",
     "mod Iron Dawn\nmin_players_per_allyteam 1\nmax_players_per_allyteam 1\nstartpos 2\ngamemode any\n"
     "metal 500 2000\nenergy any\nunits 300 300\nrestricted moonowl\n",
     {"One against one."}},
    {"2",
     "Paper League",
     "mod Paper Fleet\nmin_players_per_allyteam 1\nmax_players_per_allyteam 3\nstartpos any\ngamemode any\n"
     "metal any\nenergy any\nunits any\nrestricted none\n",
     {"Two teams of up to three players. ", "Everybody reports his game."}},
};

constexpr const char* ladder_maps = "Twin_Rivers.smf\nSalt_Flats.smf\n";
constexpr int first_rating = 1500;
constexpr int points_for_a_report = 10;

std::string Lines(const std::vector<std::string>& lines)
{
    std::string text;
    for (const std::string& line : lines)
        text += line + "\n";
    return text;
}

// Null when no ladder has that id. Ids are compared as text, so "01" isn't "1".
const Ladder* FindLadder(const WebRequest& request)
{
    const Ladder* found = std::ranges::find(ladders, request.Field("ladder"), &Ladder::id);
    return found == std::end(ladders) ? nullptr : found;
}

constexpr const char* no_such_ladder = "error No such ladder.\n";
constexpr const char* wrong_password = "error Wrong name or password.\n";
constexpr const char* name_is_taken = "error That name is taken.\n";

/// Each public method is a page. A player has one rating for all ladders.
class LadderService
{
public:
    using Page = std::string (LadderService::*)(const WebRequest&);

    // The lock is held until the text is complete, because the methods use pointers into
    // m_accounts. They must not call Answer themselves: the mutex can't be locked twice by one
    // thread.
    WebAnswer Answer(Page page, const WebRequest& request)
    {
        const std::lock_guard guard(m_lock);
        return WebAnswer::Text((this->*page)(request));
    }

    std::string Register(const WebRequest& request)
    {
        if (request.Field("username").empty() || request.Field("password").empty())
            return "error An account needs a name and a password.\n";
        // An existing account is left untouched by try_emplace, so looking for the name and taking
        // it are one step. A new account starts with first_rating.
        const bool is_new =
            m_accounts.try_emplace(request.Field("username"), Account{request.Field("password")}).second;
        return is_new ? "notice Account created.\n" : name_is_taken;
    }

    std::string Check(const WebRequest& request)
    {
        return FindAccount(request) ? "notice The password is right.\n" : wrong_password;
    }

    // Moves the account, with password and rating, to the new name.
    std::string Rename(const WebRequest& request)
    {
        const Account* account = FindAccount(request);
        if (!account)
            return wrong_password;
        // The copy has to be made before the old entry is erased, as the account pointer leads
        // into that entry. An account's own name counts as taken too, so the erase below can't
        // remove the new entry.
        if (request.Field("newUser").empty() || !m_accounts.try_emplace(request.Field("newUser"), *account).second)
            return name_is_taken;
        m_accounts.erase(request.Field("username"));
        return "notice Account renamed.\n";
    }

    std::string AllRules(const WebRequest&)
    {
        // The number of rules tells where the next ladder begins. Ladder 2 ends with "rules 2 Two
        // teams of up to three players. " and a second line for the other rule.
        std::string text;
        for (const Ladder& ladder : ladders)
            text += "ladder " + ladder.id + " " + ladder.name + "\n" + ladder.settings + "rules " +
                    std::to_string(ladder.rules.size()) + " " + Lines(ladder.rules);
        return text;
    }

    std::string Rules(const WebRequest& request)
    {
        // With a single ladder the rules run to the end of the answer, so their number isn't
        // given.
        const Ladder* ladder = FindLadder(request);
        return ladder ? ladder->settings + "rules " + Lines(ladder->rules) : no_such_ladder;
    }

    // The ladders share one list of maps; the request's ladder merely has to exist.
    std::string Maps(const WebRequest& request) { return FindLadder(request) ? ladder_maps : no_such_ladder; }

    std::string Ranking(const WebRequest& request)
    {
        // One line for each name, in the order of the request. A name without an account gets
        // "n/a" twice, so that no line is missing.
        std::string text;
        for (const std::string& name : request.Fields("players[]"))
            text += RankingLine(name);
        return text;
    }

    std::string Headquarters(const WebRequest&)
    {
        // The map sorts by name and not by rating: at first "Pip 1420 2" stands before "Ronja 1505
        // 1".
        std::string text = "The ladder of the practice world: name, rating, rank.\n\n";
        for (const auto& [name, account] : m_accounts)
            text += RankingLine(name);
        return text;
    }

    // Adds the same points for each report that has the right password and both files. After nine
    // reports Pip has 1420 + 90 = 1510 and passes Ronja's 1505.
    std::string Report(const WebRequest& request)
    {
        Account* account = FindAccount(request);
        if (!account)
            return wrong_password;
        if (!request.file_names.contains("infolog") || !request.file_names.contains("script"))
            return "error The report lacks a file.\n";
        account->rating += points_for_a_report;
        return "notice Report accepted\n";
    }

private:
    struct Account
    {
        std::string password;
        int rating = first_rating;
    };

    // Null for an unknown name as well as for a wrong password, so the answer doesn't tell which
    // it was. The pointer holds until that account is erased.
    Account* FindAccount(const WebRequest& request)
    {
        const auto found = m_accounts.find(request.Field("username"));
        const bool fits = found != m_accounts.end() && found->second.password == request.Field("password");
        return fits ? &found->second : nullptr;
    }

    std::string RankingLine(const std::string& name) const
    {
        const auto found = m_accounts.find(name);
        if (found == m_accounts.end())
            return name + " n/a n/a\n";
        const int rating = found->second.rating;
        // Counting just the higher ratings lets equals share a rank: 1505, 1500, 1500 and 1420 get
        // the ranks 1, 2, 2 and 4.
        const auto better =
            std::ranges::count_if(m_accounts, [&](auto& other) { return other.second.rating > rating; });
        return name + " " + std::to_string(rating) + " " + std::to_string(better + 1) + "\n";
    }

    std::mutex m_lock;
    /// At first those of the lobby's residents who play ladder games.
    std::map<std::string, Account> m_accounts = {{"Ronja", {"practice", 1505}}, {"Pip", {"practice", 1420}}};
};

constexpr std::pair<const char*, LadderService::Page> pages[] = {
    {"/ladder/?", &LadderService::Headquarters},
    {R"(/ladder/lobby/registeraccount\.php)", &LadderService::Register},
    {R"(/ladder/lobby/checkaccount\.php)", &LadderService::Check},
    {R"(/ladder/lobby/renameaccount\.php)", &LadderService::Rename},
    {R"(/ladder/lobby/allrules\.php)", &LadderService::AllRules},
    {R"(/ladder/lobby/rules\.php)", &LadderService::Rules},
    {R"(/ladder/lobby/maplist\.php)", &LadderService::Maps},
    {R"(/ladder/lobby/ranking\.php)", &LadderService::Ranking},
    {R"(/ladder/lobby/report\.php)", &LadderService::Report},
};
} // namespace

void AddLadderPages(WebServer& web)
{
    // Each page's function holds a share of the service, which therefore lives as long as the last
    // of them.
    const auto service = std::make_shared<LadderService>();
    for (const auto& [pattern, page] : pages)
        web.AddPage(pattern,
                    [service, page = page](const WebRequest& request) { return service->Answer(page, request); });
}
