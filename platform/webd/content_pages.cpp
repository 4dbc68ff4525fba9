/*
 * Offers a folder of maps and games for browsing, search and download. AddContentPages reads the
 * folder's "index.txt" once, and each page of links keeps its own copy of that list, so a later
 * change of the index doesn't reach them. The files themselves are looked up in the folder at each
 * request.
 */
#include "webd/pages.h"
#include "webd/web_server.h"

#include <algorithm>
#include <cctype>
#include <fstream>

namespace fs = std::filesystem;

namespace
{
struct Item
{
    std::string type;
    std::string name;
    std::string file;
};

using Items = std::vector<Item>;

Items ReadIndex(const fs::path& folder)
{
    Items items;
    // An index that can't be opened gives an empty list, for which AddContentPages adds no page.
    std::ifstream index(folder / "index.txt");
    // Type and name end at a tab, the file at the line's end. Each line needs both tabs, as the
    // search for one runs on into the next line.
    for (Item item; getline(index, item.type, '\t') && getline(index, item.name, '\t') && getline(index, item.file);)
        items.push_back(item);
    return items;
}

/// "Reed Delta" for "Reed_Delta.smf".
std::string Title(const Item& item)
{
    // A game's name stays whole, because stem() would make "Iron Dawn 1" of "Iron Dawn 1.5".
    std::string title = item.type == "MAP" ? fs::path(item.name).stem().string() : item.name;
    std::ranges::replace(title, '_', ' ');
    return title;
}

WebAnswer Html(const std::string& body)
{
    return {.type = "text/html; charset=utf-8", .body = "<!DOCTYPE html>\n<title>Maps and games</title>\n" + body};
}

template <typename Test>
WebAnswer ListPage(const Items& items, const std::string& heading, Test is_listed)
{
    std::string links;
    for (const Item& item : items)
        if (is_listed(item))
            links += "<li><a href='/files/" + item.file + "'>" + Title(item) + "</a> (" + item.file + ")</li>\n";
    return Html("<h1>" + heading + "</h1>\n" +
                (links.empty() ? "<p>Nothing was found.</p>" : "<ul>\n" + links + "</ul>"));
}

WebAnswer MapList(const Items& items, const fs::path& folder, const WebRequest& request)
{
    std::string page = "<--<br>";
    for (const Item& item : items)
    {
        // The zip files are those of the tracker's shelf.
        if (item.type != "MAP" || item.file.ends_with(".zip"))
            continue;
        // The picture has the map's file name with another ending: "reed.bmp" for "reed.sdz". A
        // map without one is listed all the same.
        const std::string picture = fs::path(item.file).replace_extension("bmp").string();
        const std::string address = fs::exists(folder / picture) ? request.host + "/files/" + picture : "";
        page += "<a href='files.php?subcategory_id=2'>" + Title(item) + "</a> <img src='http://" + address +
                "'> <a href='files/" + item.file + "'>get</a><br>";
    }
    return Html(page + "-->\n");
}

bool Contains(const std::string& text, const std::string& part)
{
    // Taken as unsigned char, since std::tolower isn't defined for the negative values that a
    // plain char can have.
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    // An empty part gives an empty range, so it counts as not contained and a search for "" lists
    // nothing.
    return !std::ranges::search(text, part, {}, lower, lower).empty();
}
} // namespace

void AddContentPages(WebServer& web, const fs::path& folder)
{
    const Items items = ReadIndex(folder);
    if (items.empty())
        return;

    // No slash and no second dot fits: "reed.v2.sdz" isn't served. Zip files are left to the
    // shelf's page.
    web.AddPage(R"(/files/(index\.txt|[\w-]+\.(sdz|sd7|bmp)))",
                [folder](const WebRequest& request) { return WebAnswer::File(folder / request.match); });
    web.AddPage(R"(/maplist\.html)", [=](const WebRequest& request) { return MapList(items, folder, request); });
    web.AddPage(R"(/files\.php)",
                [items](const WebRequest& request)
                {
                    const bool games = request.Field("subcategory_id") == "5";
                    return ListPage(items, games ? "Games" : "Maps",
                                    [&](const Item& item) { return item.type == (games ? "MOD" : "MAP"); });
                });
    web.AddPage(R"(/search_result\.php)",
                [items](const WebRequest& request)
                {
                    // With the title searched too, both "reed_delta" and "reed delta" find
                    // "Reed_Delta.smf".
                    const std::string wanted = request.Field("search");
                    return ListPage(items, "Search results",
                                    [&](const Item& item)
                                    { return Contains(item.name, wanted) || Contains(Title(item), wanted); });
                });
}
