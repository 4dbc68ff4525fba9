#include "webd/pages.h"
#include "webd/web_server.h"

void AddHomePages(WebServer& web)
{
    web.AddPage("/", WebAnswer::Text("The home page of the practice world.\n"));
    web.AddPage("/newticket", WebAnswer::Text("Here you would report a fault.\n"));
    web.AddPage("/wiki/Contact", WebAnswer::Text("Here you would read how to reach the developers.\n"));
}
