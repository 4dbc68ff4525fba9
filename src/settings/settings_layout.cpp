/*
 * Remembers how windows and lists look: positions and sizes, column widths, sorting and saved
 * layouts. Windows are fitted to the screen when they are stored, not when they are read, so the
 * getters don't adapt a value to a screen that has changed since. Sorting is kept as one group for
 * each level, with a column and a direction.
 */
#include "settings/settings.h"

#include "base/algorithms.h"
#include "base/safe_text.h"
#include "settings/qn_win_conf.h"

#include <wx/settings.h>

#include <algorithm>

namespace
{
// Not every desktop names a smallest window.
const wxSize smallest_window(112, 27);

int ScreenWidth()
{
    return wxSystemSettings::GetMetric(wxSYS_SCREEN_X);
}

int ScreenHeight()
{
    return wxSystemSettings::GetMetric(wxSYS_SCREEN_Y);
}

wxString WindowKey(const wxString& window, const char* what)
{
    return "/GUI/" + window + "/" + what;
}

// The spelling is part of the stored key: another one would lose the widths that are already
// saved.
wxString ColumnKey(const wxString& list, int column)
{
    return wxString::Format("GUI/ColoumnWidths/%s/%d", list, column);
}

wxString SortOrderKey(const wxString& list, int level)
{
    return wxString::Format("/UI/SortOrder/%s/%d", list, level);
}
} // namespace

wxPoint Settings::GetWindowPos(const wxString& window, const wxPoint& missing)
{
    const int left = ReadNumber(WindowKey(window, "left"), missing.x);
    return {left, ReadNumber(WindowKey(window, "top"), missing.y)};
}

void Settings::SetWindowPos(const wxString& window, const wxPoint& position)
{
    SetWindowLeft(window, position.x);
    SetWindowTop(window, position.y);
}

wxSize Settings::GetWindowSize(const wxString& window, const wxSize& missing)
{
    const int height = ReadNumber(WindowKey(window, "height"), missing.y);
    return {ReadNumber(WindowKey(window, "width"), missing.x), height};
}

void Settings::SetWindowSize(const wxString& window, const wxSize& size)
{
    SetWindowWidth(window, size.x);
    SetWindowHeight(window, size.y);
}

void Settings::SetWindowLeft(const wxString& window, int left)
{
    // Leaves at least 20 pixels to the right edge: on a screen 1920 wide, a left of 3000 becomes
    // 1900, and -50 becomes 0.
    WriteNumber(WindowKey(window, "left"), Clamp(left, 0, ScreenWidth() - 20));
}

void Settings::SetWindowTop(const wxString& window, int top)
{
    WriteNumber(WindowKey(window, "top"), Clamp(top, 0, ScreenHeight() - 20));
}

void Settings::SetWindowWidth(const wxString& window, int width)
{
    // GetMetric gives -1 where the platform has no such value, and the maximum is then 112.
    const int smallest = std::max(wxSystemSettings::GetMetric(wxSYS_WINDOWMIN_X), smallest_window.x);
    WriteNumber(WindowKey(window, "width"), Clamp(width, smallest, ScreenWidth()));
}

void Settings::SetWindowHeight(const wxString& window, int height)
{
    const int smallest = std::max(wxSystemSettings::GetMetric(wxSYS_WINDOWMIN_Y), smallest_window.y);
    WriteNumber(WindowKey(window, "height"), Clamp(height, smallest, ScreenHeight()));
}

int Settings::GetColumnWidth(const wxString& list, int column)
{
    return ReadNumber(ColumnKey(list, column), 0);
}

void Settings::SetColumnWidth(const wxString& list, int column, int width)
{
    WriteNumber(ColumnKey(list, column), width);
}

SortOrder Settings::GetSortOrder(const wxString& list)
{
    SortOrder order;
    // Levels are counted, not listed, so they have to run from 0 without a gap: with two groups,
    // levels 0 and 1 are read.
    const int levels = GetGroupCount("/UI/SortOrder/" + list);
    for (int level = 0; level < levels; ++level)
    {
        const int direction = ReadNumber(SortOrderKey(list, level) + "/dir", 1);
        // Without a stored column, the level's own number serves: level 1 sorts by column 1.
        order[level] = {ReadNumber(SortOrderKey(list, level) + "/col", level), direction};
    }
    return order;
}

void Settings::SetSortOrder(const wxString& list, const SortOrder& order)
{
    m_config->TakeAsOneValue("/UI/SortOrder/" + list);
    for (const auto& [level, item] : order)
    {
        WriteNumber(SortOrderKey(list, level) + "/dir", item.direction);
        WriteNumber(SortOrderKey(list, level) + "/col", item.column);
    }
}

wxArrayString Settings::GetLayoutList()
{
    wxArrayString layouts = GetEntryList("/Layout");
    // The entries are in the form made by SettingsKeyPart. Turned back, the names can be given to
    // GetLayout.
    std::transform(layouts.begin(), layouts.end(), layouts.begin(), SettingsKeyName);
    return layouts;
}

wxString Settings::GetLayout(const wxString& layout)
{
    return ReadText("/Layout/" + SettingsKeyPart(layout));
}

void Settings::SetLayout(const wxString& layout, const wxString& perspective)
{
    WriteText("/Layout/" + SettingsKeyPart(layout), perspective);
}
