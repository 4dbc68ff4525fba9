/*
 * Keeps uploaded replays in memory and gives them back by number. Upload checks the form, the
 * file's name and its first bytes before it stores anything; Download reads the same list, under
 * the same lock.
 */
#include "webd/pages.h"
#include "webd/web_server.h"

#include <algorithm>
#include <mutex>

namespace
{
constexpr const char* access_token = "brontisveg";
constexpr const char* file_part = "tiedosto";
constexpr const char* plain_parts[] = {"postdata[lobbynick]", "postdata[description]", "submit"};

// The numbers are part of the answer, "FAILURE 4" for NoReplay, so a new kind belongs at the end.
enum Failure
{
    WrongFileType = 1,
    BadRequest,
    AlreadyUploaded,
    NoReplay
};

WebAnswer Refuse(Failure failure)
{
    return WebAnswer::Text("FAILURE " + std::to_string(failure));
}

class ReplaySite
{
public:
    WebAnswer Upload(const WebRequest& request)
    {
        // These parts have to be present, but may be empty.
        const auto has = [&](const char* part) { return request.fields.contains(part); };
        if (request.Field("secretzon") != access_token || !std::ranges::all_of(plain_parts, has) ||
            !request.file_names.contains(file_part))
            return Refuse(BadRequest);
        if (!request.file_names.at(file_part).ends_with(".sdf"))
            return Refuse(WrongFileType);
        std::string bytes = request.Field(file_part);
        if (!bytes.starts_with("orvel demofile") && !bytes.starts_with('\1'))
            return Refuse(NoReplay);

        const std::lock_guard guard(m_lock);
        // Whole contents are compared, so a known replay is refused under another file name too.
        if (std::ranges::count(m_replays, bytes) > 0)
            return Refuse(AlreadyUploaded);
        // The size after adding is the new replay's number: the first one becomes
        // "/replays/1.sdf". Nothing is removed, so numbers stay valid.
        m_replays.push_back(std::move(bytes));
        return WebAnswer::Text("SUCCESS http://" + request.host + "/replays/" + std::to_string(m_replays.size()) +
                               ".sdf");
    }

    WebAnswer Download(const WebRequest& request)
    {
        const std::lock_guard guard(m_lock);
        // The page's pattern admits one to six digits without a leading zero. So std::stoul
        // doesn't throw, and the number is at least 1, as the index below needs.
        const size_t number = std::stoul(request.match);
        return number <= m_replays.size() ? WebAnswer{.body = m_replays[number - 1]} : WebAnswer::NotFound();
    }

private:
    std::mutex m_lock;
    std::vector<std::string> m_replays;
};
} // namespace

void AddReplayPages(WebServer& web)
{
    const auto site = std::make_shared<ReplaySite>();
    web.AddPageWithField("/", "act", std::bind_front(&ReplaySite::Upload, site));
    web.AddPage(R"(/replays/([1-9]\d{0,5})\.sdf)", std::bind_front(&ReplaySite::Download, site));
}
