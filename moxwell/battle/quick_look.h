#pragma once

#include <wx/stc/stc.h>

#include <functional>
#include <vector>

/// The battle's settings on one page, with what has just changed marked. It asks for its lines when it has to show
/// them, so a hundred changes in a row cost one.
class QuickLook : public wxStyledTextCtrl
{
public:
    struct Line
    {
        enum Kind
        {
            Plain,
            Title,
            Setting,
            ChangedSetting
        };

        Kind kind;
        wxString name;
        wxString value = {};
        wxString hint = {};

        bool operator==(const Line&) const = default;
    };

    QuickLook(wxWindow* parent, std::function<std::vector<Line>()> collect_lines);

    void MarkStale();
    /// Up to date.
    const std::vector<Line>& GetLines();

private:
    void SetUpStyles();
    void Write();
    void Append(const wxString& text, int style);
    void QuickLookRichEditMouseMove(wxMouseEvent& mouse);

    const std::function<std::vector<Line>()> m_collect_lines;
    std::vector<Line> m_lines;
    bool m_is_stale = false;
};
