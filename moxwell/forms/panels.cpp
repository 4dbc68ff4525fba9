// The controls of controls.h that hold other controls.

#include "common/window_utils.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/page_box.h"

#include <wx/dcclient.h>
#include <wx/settings.h>

namespace
{
// A little lighter than the background in a dark theme, a little darker in a light one.
wxColour LineColour(const wxWindow& window)
{
    return window.GetBackgroundColour().ChangeLightness(wxSystemSettings::GetAppearance().IsDark() ? 115 : 82);
}

// The owner is looked up from the container's parent, so the container must already have one.
template <typename Container>
Container* Name(Container* container, const wxString& name, const wxString& class_name = {})
{
    AlignSizer::Of(*container);
    return Own(OwnerFor(*container->GetParent()), name, container, class_name);
}

// The title is a child docked at the top, so the sizer keeps room for it and puts the contents
// below. The box itself paints only the frame, which begins under the title.
class GroupBox : public wxPanel
{
public:
    GroupBox(wxWindow* parent, const wxString& caption) : wxPanel(parent), m_title(new wxWindow(this, wxID_ANY))
    {
        // A plain window would otherwise take the focus, and the Tab key would stop at the title.
        m_title->SetCanFocus(false);
        m_title->DisableFocusFromKeyboard();
        m_title->SetFont(GetFont().Bold());
        m_title->Bind(wxEVT_PAINT, &GroupBox::OnPaintTitle, this);
        Dock(m_title, Align::Top);
        // Comes after the font is set, because `SetLabel` measures the caption with it.
        SetLabel(caption);

        Bind(wxEVT_PAINT, &GroupBox::OnPaint, this);
        Bind(wxEVT_SIZE,
             [this](wxSizeEvent& event)
             {
                 event.Skip();
                 // The right and bottom lines of the frame move with the size, so the old ones
                 // have to be painted over.
                 Refresh();
             });
    }

    void SetLabel(const wxString& caption) override
    {
        m_caption = caption;
        // Without a caption the title takes no height, and the frame then surrounds the whole box.
        m_title->SetMinSize(caption.empty() ? wxSize(0, 0) : m_title->GetTextExtent(caption) + wxSize(2, 4));
        m_title->Refresh();
    }

    wxString GetLabel() const override { return m_caption; }

private:
    /// A panel shows no text: some themes give it another colour for that than their labels.
    wxColour TitleColour() const
    {
        return UseForegroundColour() ? GetForegroundColour() : wxStaticText::GetClassDefaultAttributes().colFg;
    }

    void OnPaintTitle(wxPaintEvent&)
    {
        wxPaintDC dc(m_title);
        // Asks the box and not the title, so that the caption turns grey together with the box.
        dc.SetTextForeground(IsEnabled() ? TitleColour() : wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
        dc.DrawText(m_caption, 1, 0);
    }

    void OnPaint(wxPaintEvent&)
    {
        wxPaintDC dc(this);
        dc.SetPen(LineColour(*this));
        dc.SetBrush(*wxTRANSPARENT_BRUSH);
        // The height that `SetLabel` chose. With a text 17 high it is 21, and the frame starts
        // there.
        const int top = m_title->GetMinHeight();
        dc.DrawRoundedRectangle(0, top, GetClientSize().x, GetClientSize().y - top, 5);
    }

    wxWindow* m_title;
    wxString m_caption;
};

// A strip that changes the extent of the sibling docked between it and their common edge. A press
// picks that sibling, the motion sets its extent, and the release stores the size it really got
// and runs the change handler.
class Splitter : public wxPanel
{
public:
    static constexpr int thickness = 6;

    explicit Splitter(wxWindow* parent) : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE)
    {
        SetMinSize({thickness, thickness});
        Bind(wxEVT_ENTER_WINDOW,
             [this](wxMouseEvent&) { SetCursor(wxCursor(MovesUpAndDown() ? wxCURSOR_SIZENS : wxCURSOR_SIZEWE)); });
        Bind(wxEVT_LEFT_DOWN, &Splitter::OnPress, this);
        Bind(wxEVT_MOTION, &Splitter::OnDrag, this);
        Bind(wxEVT_LEFT_UP, &Splitter::OnRelease, this);
        // wxWidgets expects whoever captures the mouse to handle this. The drag ends with the
        // extent that was set last.
        Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { m_dragged = nullptr; });
    }

    bool AcceptsFocus() const override { return false; }
    bool AcceptsFocusFromKeyboard() const override { return false; }

private:
    Align GetAlign() const { return AlignSizer::Of(*GetParent()).GetAlign(*this); }
    bool MovesUpAndDown() const { return GetAlign() == Align::Top || GetAlign() == Align::Bottom; }
    int Along(const wxSize& size) const { return MovesUpAndDown() ? size.y : size.x; }

    /// Counted from the splitter's edge of the parent.
    int Depth(const wxPoint& point) const
    {
        // Negated for the right and bottom edges, so that a smaller depth is nearer to the edge in
        // all four cases. With a splitter at x = 500 and its right-hand neighbour at 506, the
        // depths are -500 and -506.
        const int position = MovesUpAndDown() ? point.y : point.x;
        return GetAlign() == Align::Top || GetAlign() == Align::Left ? position : -position;
    }

    /// The nearest of those that are docked between the splitter and its edge.
    wxWindow* FindNeighbour() const
    {
        // Of the shown siblings with the same alignment and a smaller depth, the deepest wins.
        // With panels at x = 0 and 100 and a left splitter at 200, it is the one at 100.
        wxWindow* nearest = nullptr;
        for (wxWindow* sibling : GetParent()->GetChildren())
        {
            const int depth = Depth(sibling->GetPosition());
            if (sibling->IsShown() && AlignSizer::Of(*GetParent()).GetAlign(*sibling) == GetAlign() &&
                depth < Depth(GetPosition()) && (!nearest || depth > Depth(nearest->GetPosition())))
                nearest = sibling;
        }
        return nearest;
    }

    void OnPress(wxMouseEvent& event)
    {
        m_dragged = FindNeighbour();
        if (!m_dragged || HasCapture())
            return;
        // In terms of the screen, since the splitter itself moves during the drag. A press at
        // depth 700 beside a neighbour 200 wide gives 500; with the mouse at 730 the neighbour
        // gets 230.
        m_origin = Depth(ClientToScreen(event.GetPosition())) - Along(m_dragged->GetSize());
        CaptureMouse();
    }

    void OnDrag(wxMouseEvent&)
    {
        constexpr int least_extent = 30;
        if (!m_dragged)
            return;
        // The neighbour can't be dragged below what its contents need, nor below 30 pixels.
        const int least = std::max(least_extent, Along(m_dragged->GetEffectiveMinSize()));
        SetDockedExtent(m_dragged, std::max(least, Depth(wxGetMousePosition()) - m_origin));
    }

    void OnRelease(wxMouseEvent&)
    {
        if (HasCapture())
            ReleaseMouse();
        if (!m_dragged)
            return;
        // What it was given, which may be less than the mouse asked for.
        SetDockedExtent(m_dragged, Along(m_dragged->GetSize()));
        m_dragged = nullptr;
        Change(this);
    }

    wxWeakRef<wxWindow> m_dragged;
    int m_origin = 0;
};

/// Where the window can't be as wide as its contents need, it scrolls sideways, too.
class ScrollBox : public wxScrolledWindow
{
public:
    ScrollBox(wxWindow* parent, bool wants_whole_height)
        : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxHSCROLL | wxVSCROLL | wxTAB_TRAVERSAL),
          m_wants_whole_height(wants_whole_height)
    {
        SetScrollRate(GetCharWidth(), GetCharHeight());
    }

private:
    wxSize DoGetBestSize() const override
    {
        // Goes past the scrolled window to the panel's answer, which is the room for the whole
        // contents. A page box asks for all of it, a plain scroll box only for the width.
        const wxSize whole = wxPanel::DoGetBestSize();
        return m_wants_whole_height ? whole : wxSize(whole.x, wxScrolledWindow::DoGetBestSize().y);
    }

    /// A control that moves away below the mouse would lose the click.
    bool ShouldScrollToChildOnFocus(wxWindow*) override { return IsFromKey(); }

    const bool m_wants_whole_height;
};
} // namespace

wxPanel* NewPanel(wxWindow* parent, const wxString& name)
{
    return Name(new wxPanel(parent), name);
}

wxPanel* NewGroupBox(wxWindow* parent, const wxString& name, const wxString& caption)
{
    return Name(new GroupBox(parent, caption), name, "TSpTBXGroupBox");
}

wxScrolledWindow* NewScrollBox(wxWindow* parent, const wxString& name)
{
    return Name(new ScrollBox(parent, /*wants_whole_height*/ false), name);
}

wxScrolledWindow* NewPageBox(wxWindow* parent, const wxString& name)
{
    return Name(new ScrollBox(parent, /*wants_whole_height*/ true), name);
}

wxNotebook* NewTabControl(wxWindow* parent, const wxString& name, Handler on_change)
{
    // The handler is kept in the component, from where `NewTabSheet` takes it away for a moment
    // while it adds a page.
    auto* tabs = Own(OwnerFor(*parent), name, new wxNotebook(parent, wxID_ANY));
    ComponentOf(tabs).OnChange = std::move(on_change);
    return tabs;
}

wxPanel* NewTabSheet(wxNotebook* tabs, const wxString& name, const wxString& caption)
{
    wxPanel* sheet = Name(new wxPanel(tabs), name, "TSpTBXTabSheet");
    // The first page is chosen at once, while its form is still being built.
    const Handler on_change = std::exchange(ComponentOf(tabs).OnChange, {});
    tabs->AddPage(sheet, caption);
    ComponentOf(tabs).OnChange = on_change;
    return sheet;
}

// Has to be made after the control that it resizes: the first child of an edge is the outermost,
// and the splitter looks for its neighbour only towards the edge.
wxPanel* NewSplitter(wxWindow* parent, const wxString& name, Align align)
{
    wxPanel* splitter = Own(OwnerFor(*parent), name, new Splitter(parent), "TSpTBXSplitter");
    Dock(splitter, align, Splitter::thickness);
    return splitter;
}
