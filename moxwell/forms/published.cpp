/*
 * Reads and writes the properties of components by name. Two tables, one for components and one
 * for their fonts, hold rows with a test whether the row applies, a getter and perhaps a setter;
 * `Publisher` makes the rows for one class. The functions at the end look up the first row that
 * fits a component and call it, so the order in which rows are published decides between equal
 * names. `SetParent` moves a control into another container and leaves a marker in its old sizer,
 * by which it finds its place again when it returns.
 */
#include "moxwell/forms/published.h"

#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"

#include <gtk/gtk.h>
#include <wx/tokenzr.h>

namespace
{
using Table = std::vector<PropertyInfo>;

// Callers rely on it never returning: `FindName` would go on with an index past the end.
[[noreturn]] void Refuse(const PropertyValue& value)
{
    throw std::invalid_argument("Invalid property value: " + PropertyText(value).utf8_string());
}

// Reads any value through its text, with a decimal point in every locale. Halves go to the even
// number, so "2.5" gives 2 and "3.5" gives 4.
int ToInteger(const PropertyValue& value)
{
    double number = 0;
    // The comparison is negated so that NaN, for which each comparison is false, is refused along
    // with numbers that don't fit.
    if (!PropertyText(value).Trim().Trim(false).ToCDouble(&number) || !(std::abs(number) <= INT32_MAX))
        Refuse(value);
    return static_cast<int>(std::lrint(number));
}

// Gives the position of the name, whatever its case. The lists of names must therefore stand in
// the same order as the values they are used for.
int FindName(const Texts& names, const wxString& wanted)
{
    const auto found = std::ranges::find_if(names, [&](const wxString& name) { return name.IsSameAs(wanted, false); });
    if (found == names.end())
        Refuse(wanted);
    return static_cast<int>(found - names.begin());
}

// Takes the two words in any case, or a number: "0" is false, "2" is true, and "yes" is refused by
// `ToInteger`.
bool ToBoolean(const PropertyValue& value)
{
    const wxString text = PropertyText(value);
    return text.IsSameAs("True", false) || (!text.IsSameAs("False", false) && ToInteger(value) != 0);
}

/// A submenu stands for the item that opens it.
template <typename Object>
Object* As(const Component& component)
{
    // For a popup menu `ItemOf` gives null, so the rows for menu items don't apply to it.
    if constexpr (std::is_same_v<Object, wxMenuItem>)
        if (auto* menu = dynamic_cast<wxMenu*>(component.object))
            return ItemOf(menu);
    return dynamic_cast<Object*>(component.object);
}

/// Makes the rows of the table for the objects of one class. Of rows with the same name the first that applies holds.
template <typename Object>
class Publisher
{
public:
    template <typename Value>
    using Getter = std::function<Value(Object&)>;
    template <typename Value>
    using Setter = std::function<void(Object&, const Value&)>;

    explicit Publisher(Table& table, std::function<bool(const Component&)> only = {})
        : m_table(table), m_only(std::move(only))
    {
    }

    void Integer(const char* name, Getter<int> get, Setter<int> set, const char* kind = "Integer")
    {
        Add(name, kind, {}, get, [set](Object& object, const PropertyValue& value) { set(object, ToInteger(value)); });
    }

    void Text(const char* name, Getter<wxString> get, Setter<wxString> set, const char* kind = "tkWString")
    {
        Add(name, kind, {}, get,
            [set](Object& object, const PropertyValue& value) { set(object, PropertyText(value)); });
    }

    // Without a setter of its own the row accepts a write and changes nothing, though a value that
    // is no boolean is still refused.
    void Boolean(
        const char* name, Getter<bool> get, Setter<bool> set = [](Object&, bool) {})
    {
        Add(
            name, "tkEnumeration", {"False", "True"}, [get](Object& object) { return get(object) ? "True" : "False"; },
            [set](Object& object, const PropertyValue& value) { set(object, ToBoolean(value)); });
    }

    // The getter's number is an index into the names; one outside them throws.
    void Enumeration(const char* name, const Texts& names, Getter<int> get, Setter<int> set)
    {
        Add(
            name, "tkEnumeration", names, [get, names](Object& object) { return names.at(get(object)); },
            [set, names](Object& object, const PropertyValue& value)
            { set(object, FindName(names, PropertyText(value))); });
    }

    // Tells only the type of the handler. The empty setter makes the row read-only.
    void Event(const char* name, const char* type)
    {
        Add(name, "tkMethod", {}, [type](Object&) { return type; }, {});
    }

    void Add(const char* name, const char* kind, const Texts& names, Getter<PropertyValue> get,
             Setter<PropertyValue> set)
    {
        PropertyInfo& info = m_table.emplace_back();
        info.name = name;
        info.kind = kind;
        info.value_names = names;
        // The class is tested first, so `only` may use the cast object without testing it for
        // null.
        info.applies = [only = m_only](const Component& component)
        { return As<Object>(component) && (!only || only(component)); };
        // Dereferences the cast unchecked: call it only for a component to which the row applies.
        // The same holds for the setter.
        info.get = [get](Component& component) { return get(*As<Object>(component)); };
        // An empty setter stays empty in the row, by which `SetProperty` knows that it can't be
        // written.
        if (set)
            info.set = [set](Component& component, const PropertyValue& value) { set(*As<Object>(component), value); };
    }

private:
    Table& m_table;
    std::function<bool(const Component&)> m_only;
};

/// The lists, notebooks and forms arrange their children by themselves.
AlignSizer* FindSizerAround(const wxWindow& window)
{
    wxWindow* parent = window.GetParent();
    // Null for a form, for a page of a notebook, and below for a parent with another kind of
    // sizer. Such windows have no "Align" and no "TabOrder", and `SetBounds` moves them directly.
    if (window.IsTopLevel() || !parent || dynamic_cast<wxBookCtrlBase*>(parent))
        return nullptr;
    return parent->GetSizer() ? dynamic_cast<AlignSizer*>(parent->GetSizer()) : &AlignSizer::Of(*parent);
}

/// A window is laid out when it opens. Before that all its controls lie in the upper left corner.
wxRect GetBounds(wxWindow& window)
{
    // An empty size means that the sizer has not arranged anything yet.
    if (const AlignSizer* sizer = FindSizerAround(window); sizer && sizer->GetSize() == wxSize())
        LayOutForm(&window);
    return window.GetRect();
}

void SetBounds(wxWindow& window, wxRect bounds)
{
    constexpr int largest = 16000; // what a display can draw
    bounds.SetSize({std::clamp(bounds.width, 0, largest), std::clamp(bounds.height, 0, largest)});
    bounds.SetPosition({std::clamp(bounds.x, -largest, largest), std::clamp(bounds.y, -largest, largest)});
    // Inside an `AlignSizer` the sizer must learn of the new bounds, or its next layout could undo
    // them. Elsewhere the flag makes -1 a real coordinate instead of "leave it as it is".
    if (AlignSizer* sizer = FindSizerAround(window))
        sizer->SetBounds(window, bounds);
    else
        window.SetSize(bounds, wxSIZE_ALLOW_MINUS_ONE);
}

void Rename(wxObject& object, const wxString& name)
{
    Component& component = ComponentOf(&object);
    // The component found may be this one itself, which is no clash.
    const Component* namesake = FindOwnedComponent(component.owner, name);
    if (name.Contains(".") || (namesake && namesake != &component))
        Refuse(name);
    component.Name = name;
}

void PublishComponents(Table& table)
{
    // Windows and menus both derive from `wxObject`, so these two rows apply to all components.
    Publisher<wxObject> component(table);
    component.Text(
        "Name", [](auto& object) { return ComponentOf(&object).Name; }, Rename, "tkString");
    component.Integer(
        "Tag", [](auto& object) { return ComponentOf(&object).Tag; },
        [](auto& object, int tag) { ComponentOf(&object).Tag = tag; });

    Publisher<wxMenuItem> item(table);
    // wxWidgets takes no item without a caption.
    item.Text("Caption", &wxMenuItem::GetItemLabel,
              [](auto& each, auto& text) { each.SetItemLabel(text.empty() ? wxString(" ") : text); });
    item.Boolean("Enabled", &wxMenuItem::IsEnabled, &wxMenuItem::Enable);
    item.Boolean(
        "Visible", [](auto& each) { return IsVisible(&each); }, [](auto& each, bool show) { SetVisible(&each, show); });
    item.Event("OnClick", "TNotifyEvent");
    // wxWidgets allows a mark only on check and radio items, so other items don't show this
    // property.
    Publisher<wxMenuItem>(table, [](const Component& each) { return As<wxMenuItem>(each)->IsCheckable(); })
        .Boolean("Checked", &wxMenuItem::IsChecked, &wxMenuItem::Check);
}

void PublishPlaces(Table& table)
{
    Publisher<wxWindow> window(table);
    const std::pair<const char*, int wxRect::*> edges[] = {
        {"Left", &wxRect::x}, {"Top", &wxRect::y}, {"Width", &wxRect::width}, {"Height", &wxRect::height}};
    for (const auto& [name, member] : edges)
        window.Integer(
            name, [member = member](auto& each) { return GetBounds(each).*member; },
            [member = member](auto& each, int value)
            {
                // Replaces one edge and sets all four together. An unchanged value sets nothing,
                // so the control isn't pinned to where it happens to be.
                wxRect bounds = GetBounds(each);
                if (std::exchange(bounds.*member, value) != value)
                    SetBounds(each, bounds);
            });

    // In the order of the names below, as the position in one list is the index into the other.
    static constexpr Align aligns[] = {Align::None, Align::Top,   Align::Bottom,
                                       Align::Left, Align::Right, Align::Client};
    Publisher<wxWindow> child(table, [](const Component& each) { return FindSizerAround(*each.GetWindow()); });
    child.Enumeration(
        "Align", {"alNone", "alTop", "alBottom", "alLeft", "alRight", "alClient"},
        [](auto& each) { return std::ranges::find(aligns, FindSizerAround(each)->GetAlign(each)) - aligns; },
        [](auto& each, int index) { FindSizerAround(each)->SetAlign(each, aligns[index]); });
    child.Integer(
        "TabOrder", [](auto& each) { return each.GetParent()->GetChildren().IndexOf(&each); },
        [](auto& each, int order)
        {
            const wxWindowList& siblings = each.GetParent()->GetChildren();
            // An order past either end means the first or the last place.
            order = std::clamp(order, 0, static_cast<int>(siblings.size()) - 1);
            // Moving forward, the control leaves a gap that shifts the ones after it. Of A B C D,
            // A goes to 2 by standing after C, which gives B C A D; D goes to 1 by standing before
            // B.
            if (order < siblings.IndexOf(&each))
                each.MoveBeforeInTabOrder(siblings[order]);
            else
                each.MoveAfterInTabOrder(siblings[order]);
        });
}

bool HasCaption(const Component& component)
{
    // A group box is known by its class name, since its C++ class is private to another file.
    return As<wxTopLevelWindow>(component) || As<wxAnyButton>(component) || As<wxCheckBox>(component) ||
           As<wxRadioButton>(component) || As<wxRadioBox>(component) || component.ClassName == "TSpTBXGroupBox" ||
           component.ClassName == "TSpTBXPanel";
}

wxBookCtrlBase* FindBookOf(const wxWindow& page)
{
    // A child of the notebook that isn't one of its pages doesn't count.
    auto* book = dynamic_cast<wxBookCtrlBase*>(page.GetParent());
    return book && book->FindPage(&page) != wxNOT_FOUND ? book : nullptr;
}

void PublishWindows(Table& table)
{
    // Stands before the other captions of windows, so that a page shows the text of its tab even
    // if its class has a caption, too.
    Publisher<wxWindow>(table, [](const Component& each) { return FindBookOf(*each.GetWindow()); })
        .Text(
            "Caption", [](auto& page) { return FindBookOf(page)->GetPageText(FindBookOf(page)->FindPage(&page)); },
            [](auto& page, auto& text) { FindBookOf(page)->SetPageText(FindBookOf(page)->FindPage(&page), text); });
    const auto set_caption = [](wxWindow& each, const wxString& text) { SetCaption(&each, text); };
    // Gives the text without mnemonic marks, unlike `GetLabel` in the next row.
    Publisher<wxStaticText>(table).Text(
        "Caption", [](auto& label) { return label.GetLabelText(); }, set_caption);
    Publisher<wxWindow>(table, HasCaption).Text("Caption", &wxWindow::GetLabel, set_caption);

    Publisher<wxWindow> window(table);
    window.Integer(
        "Color", [](auto& each) { return FromColour(each.GetBackgroundColour()); },
        [](auto& each, int color)
        {
            // Given the theme's colour back, it gets the theme's look back.
            each.SetBackgroundColour(wxNullColour);
            // After the reset the getter tells the theme's colour. Only a different one is set.
            if (FromColour(each.GetBackgroundColour()) != color)
                each.SetBackgroundColour(ToColour(color));
            each.Refresh();
        },
        "TColor");
    // The control's own state, not that of a disabled parent. `IsShown` in the next row is
    // likewise its own.
    window.Boolean("Enabled", &wxWindow::IsThisEnabled, [](auto& each, bool enable) { each.Enable(enable); });
    window.Boolean("Visible", &wxWindow::IsShown, [](auto& each, bool show) { SetVisible(&each, show); });
    window.Text("Hint", &wxWindow::GetToolTipText, [](auto& each, auto& text) { each.SetToolTip(text); });
    // Gives a holder for the same component with the part "Font", whose properties come from the
    // second table.
    window.Add("Font", "tkClass", {}, [](auto& each) { return PropertyHolder(ComponentOf(&each), "Font"); }, {});
    window.Text(
        "PopupMenu", [](auto& each) { return ComponentPath(FindComponent(ComponentOf(&each).PopupMenu)); },
        [](auto& each, auto& path)
        {
            // An unknown path, or one that leads to something other than a menu, takes the menu
            // away.
            const Component* menu = FindComponentByPath(path);
            ComponentOf(&each).PopupMenu = menu ? As<wxMenu>(*menu) : nullptr;
        },
        "tkString");

    for (const char* event : {"OnClick", "OnChange", "OnEnter", "OnExit"})
        window.Event(event, "TNotifyEvent");
    window.Event("OnMouseDown", "TMouseEvent");
    window.Event("OnMouseUp", "TMouseEvent");
    window.Event("OnMouseMove", "TMouseMoveEvent");
    window.Event("OnKeyDown", "TKeyEvent");
    window.Event("OnKeyUp", "TKeyEvent");
    window.Event("OnKeyPress", "TKeyPressEvent");

    Publisher<TWebBrowserWrapper> browser(table);
    browser.Event("OnBeforeNavigate2", "TWebBrowserBeforeNavigate2");
    browser.Text("URL", &TWebBrowserWrapper::GetURL, &TWebBrowserWrapper::NavigateToURL, "tkString");
    // The pointer to the member serves as the getter as it stands, and the setter writes through
    // it.
    for (const auto& [name, option] : {std::pair("UseCustomCtxMenu", &TWebBrowserWrapper::UseCustomCtxMenu),
                                       std::pair("Show3DBorder", &TWebBrowserWrapper::Show3DBorder),
                                       std::pair("ShowScrollBars", &TWebBrowserWrapper::ShowScrollBars),
                                       std::pair("AllowTextSelection", &TWebBrowserWrapper::AllowTextSelection)})
        browser.Boolean(name, option, [option](auto& each, bool is_on) { each.*option = is_on; });
}

/// By the names of "BorderStyle".
constexpr long border_styles[] = {wxBORDER_NONE,
                                  wxDEFAULT_FRAME_STYLE & ~wxRESIZE_BORDER,
                                  wxDEFAULT_FRAME_STYLE,
                                  wxDEFAULT_DIALOG_STYLE,
                                  wxDEFAULT_DIALOG_STYLE | wxFRAME_TOOL_WINDOW,
                                  wxDEFAULT_DIALOG_STYLE | wxFRAME_TOOL_WINDOW | wxRESIZE_BORDER};
// All the flags that a border style may set. They are cleared before the new ones go in, while the
// window's other flags survive.
constexpr long border_flags = wxBORDER_MASK | wxDEFAULT_FRAME_STYLE | wxFRAME_TOOL_WINDOW;

// Tells the index from the flags, in the reverse of the table above. A default dialog has a
// caption but is no tool window, can't be resized and has no minimize box, which gives 3.
int GetBorderStyle(wxTopLevelWindow& form)
{
    if (!form.HasFlag(wxCAPTION))
        return 0;
    if (form.HasFlag(wxFRAME_TOOL_WINDOW))
        return form.HasFlag(wxRESIZE_BORDER) ? 5 : 4;
    return form.HasFlag(wxRESIZE_BORDER) ? 2 : form.HasFlag(wxMINIMIZE_BOX) ? 1 : 3;
}

void SetBorderStyle(wxTopLevelWindow& form, int index)
{
    // First of all, because the calls below read the new flags through `HasFlag`.
    form.SetWindowStyleFlag((form.GetWindowStyleFlag() & ~border_flags) | border_styles[index]);
    GtkWindow* const window = GTK_WINDOW(form.GetHandle());
    gtk_window_set_decorated(window, form.HasFlag(wxCAPTION));
    // A window that hasn't been open asks for this then.
    form.m_gdkDecor = form.HasFlag(wxCAPTION) ? GDK_DECOR_ALL : 0;
    gtk_window_set_resizable(window, form.HasFlag(wxRESIZE_BORDER));
    // Or its place would be reckoned with the frame that it had before.
    gtk_window_set_gravity(window, form.HasFlag(wxCAPTION) ? GDK_GRAVITY_NORTH_WEST : GDK_GRAVITY_STATIC);
}

void PublishForms(Table& table)
{
    Publisher<wxTopLevelWindow> form(table);
    form.Enumeration("BorderStyle", {"bsNone", "bsSingle", "bsSizeable", "bsDialog", "bsToolWindow", "bsSizeToolWin"},
                     GetBorderStyle, SetBorderStyle);
    // A minimized window reads as minimized even if it was maximized before. Otherwise doubling
    // the boolean gives 0 or 2, the index of the name.
    form.Enumeration(
        "WindowState", {"wsNormal", "wsMinimized", "wsMaximized"},
        [](auto& each) { return each.IsIconized() ? 1 : 2 * each.IsMaximized(); },
        [](auto& each, int state)
        {
            // Minimizing leaves the maximized state alone; the other two states first bring the
            // window back and then set it.
            each.Iconize(state == 1);
            if (state != 1)
                each.Maximize(state == 2);
        });
}

void PublishTexts(Table& table)
{
    Publisher<wxTextCtrl> edit(table);
    edit.Text("Text", &wxTextCtrl::GetValue, [](auto& each, auto& text) { SetText(&each, text); });
    edit.Boolean(
        "ReadOnly", [](auto& each) { return !each.IsEditable(); }, [](auto& each, bool on) { each.SetEditable(!on); });
    // Only a single-line control is a `GtkEntry`; the casts below would fail for one with several
    // lines. A length of 0 means no limit, and negative ones become 0.
    Publisher<wxTextCtrl>(table, [](const Component& each) { return As<wxTextCtrl>(each)->IsSingleLine(); })
        .Integer(
            "MaxLength", [](auto& each) { return gtk_entry_get_max_length(GTK_ENTRY(each.GetHandle())); },
            [](auto& each, int length) { each.SetMaxLength(std::max(length, 0)); });
    Publisher<wxComboBox>(table).Text("Text", &wxComboBox::GetValue, &wxComboBox::SetValue);

    Publisher<TExRichEdit> chat(table);
    chat.Boolean("atBottom", &TExRichEdit::atBottom);
    chat.Boolean("isScrolling", &TExRichEdit::isScrolling);
}

template <typename Range>
void PublishRange(Table& table)
{
    // The bound being written wins and pushes the other away. In a range of 0 to 100, "Min" 150
    // gives 150 to 151, and "Max" -5 gives -6 to -5. "Min" stops one below the largest integer, so
    // that adding 1 can't overflow.
    Publisher<Range> range(table);
    // wxWidgets wants its least value below its greatest.
    range.Integer(
        "Min", &Range::GetMin,
        [](Range& each, int min)
        { each.SetRange(std::min(min, INT32_MAX - 1), std::max(each.GetMax(), std::min(min, INT32_MAX - 1) + 1)); });
    range.Integer("Max", &Range::GetMax,
                  [](Range& each, int max) { each.SetRange(std::min(each.GetMin(), max - 1), max); });
    range.Integer("Position", &Range::GetValue, [](Range& each, int position) { SetPosition(&each, position); });
}

void PublishValues(Table& table)
{
    const auto set_checked = [](auto& each, bool checked) { SetChecked(&each, checked); };
    Publisher<wxCheckBox>(table).Boolean("Checked", &wxCheckBox::GetValue, set_checked);
    Publisher<wxRadioButton>(table).Boolean("Checked", &wxRadioButton::GetValue, set_checked);

    PublishRange<wxSlider>(table);
    PublishRange<wxSpinCtrl>(table);
    // A gauge starts at 0 and has no "Min". Its position is clamped, as wxWidgets accepts none
    // outside the range.
    Publisher<wxGauge> bar(table);
    bar.Integer("Max", &wxGauge::GetRange, [](auto& each, int max) { each.SetRange(std::max(max, 1)); });
    bar.Integer("Position", &wxGauge::GetValue,
                [](auto& each, int position) { each.SetValue(std::clamp(position, 0, each.GetRange())); });

    // Joined without an escape character, so backslashes in items stay as they are. On the way
    // back empty lines are dropped: "a", an empty line and "b" make two items.
    Publisher<wxItemContainer>(table).Text(
        "Items", [](auto& each) { return wxJoin(each.GetStrings(), '\n', '\0'); },
        [](auto& each, auto& lines) { each.Set(wxStringTokenize(lines, "\r\n", wxTOKEN_STRTOK)); });
    // A radio box has fixed choices, so it gets this property but not "Items". A list box with
    // multiple selection has no single index and is left out.
    Publisher<wxItemContainerImmutable>(
        table,
        [](const Component& each) { return !As<wxListBox>(each) || !As<wxListBox>(each)->HasMultipleSelection(); })
        .Integer("ItemIndex", &wxItemContainerImmutable::GetSelection,
                 [](auto& each, int index) { SetItemIndex(dynamic_cast<wxControl*>(&each), index); });

    // The page is named by its component, not by the text of its tab. A name that no page has
    // changes nothing.
    Publisher<wxBookCtrlBase>(table).Text(
        "ActivePage",
        [](auto& book)
        {
            const Component* page = FindComponent(book.GetCurrentPage());
            return page ? page->Name : wxString();
        },
        [](auto& book, auto& name)
        {
            for (size_t page = 0; page < book.GetPageCount(); ++page)
                if (const Component* each = FindComponent(book.GetPage(page)); each && each->Name.IsSameAs(name, false))
                    book.SetSelection(page);
        },
        "tkString");
}

template <typename Change>
void ChangeFont(wxWindow& window, Change change)
{
    // The change works on a copy, which is then set as a whole. The layout comes last, when font
    // and label have their final size.
    wxFont font = window.GetFont();
    change(font);
    window.SetFont(font);
    // A button whose caption has just been changed would keep its old font.
    if (dynamic_cast<wxAnyButton*>(&window))
        window.SetLabel(window.GetLabel());
    Relayout(&window);
}

const Texts font_styles = {"fsBold", "fsItalic", "fsUnderline", "fsStrikeOut"};

PropertyValue GetFontStyle(wxWindow& window)
{
    const wxFont font = window.GetFont();
    // In the order of `font_styles`. Weights above bold count as bold, and a slanted font as
    // italic.
    const bool has[] = {font.GetWeight() >= wxFONTWEIGHT_BOLD, font.GetStyle() != wxFONTSTYLE_NORMAL,
                        font.GetUnderlined(), font.GetStrikethrough()};
    wxArrayString members;
    for (size_t style = 0; style < font_styles.size(); ++style)
        if (has[style])
            members.push_back(font_styles[style]);
    return wxJoin(members, ',');
}

void SetFontStyle(wxWindow& window, const PropertyValue& value)
{
    bool has[4] = {};
    // Brackets, commas and blanks all separate, so "[fsBold, fsItalic]" and "fsBold,fsItalic" mean
    // the same and "[]" clears all four. An unknown name is refused before the font is touched.
    for (const wxString& member : wxStringTokenize(PropertyText(value), "[], ", wxTOKEN_STRTOK))
        has[FindName(font_styles, member)] = true;
    ChangeFont(window,
               [&](wxFont& font)
               {
                   font.SetWeight(has[0] ? wxFONTWEIGHT_BOLD : wxFONTWEIGHT_NORMAL);
                   font.SetStyle(has[1] ? wxFONTSTYLE_ITALIC : wxFONTSTYLE_NORMAL);
                   font.SetUnderlined(has[2]);
                   font.SetStrikethrough(has[3]);
               });
}

void PublishFont(Table& table)
{
    // The rows belong to the window whose font it is, since the holder's component is that window.
    Publisher<wxWindow> font(table);
    font.Integer(
        "Color", [](auto& each) { return FromColour(each.GetForegroundColour()); },
        [](auto& each, int color)
        {
            each.SetForegroundColour(wxNullColour);
            if (FromColour(each.GetForegroundColour()) != color)
                each.SetForegroundColour(ToColour(color));
            each.Refresh();
        },
        "TColor");
    font.Text(
        "Name", [](auto& each) { return each.GetFont().GetFaceName(); },
        [](auto& each, auto& name)
        {
            ChangeFont(each,
                       [&](wxFont& changed)
                       {
                           // A face that isn't installed would leave no font at all.
                           if (wxFont other = changed; other.SetFaceName(name))
                               changed = other;
                       });
        },
        "tkString");
    font.Integer(
        "Size", [](auto& each) { return each.GetFont().GetPointSize(); },
        [](auto& each, int size)
        { ChangeFont(each, [size](wxFont& changed) { changed.SetPointSize(std::clamp(size, 1, 400)); }); });
    font.Add("Style", "tkSet", font_styles, GetFontStyle, SetFontStyle);
}

Table MakeTable(std::initializer_list<void (*)(Table&)> publishers)
{
    Table table;
    for (const auto publish : publishers)
        publish(table);
    // Stable, so that among equal names the order of publishing remains. It also brings these rows
    // next to each other, on which `GetProperties` relies.
    std::ranges::stable_sort(table, {}, [](const PropertyInfo& info) { return info.name.Lower(); });
    return table;
}

const Table& TableFor(const PropertyHolder& holder)
{
    // Built at the first call and kept to the end of the program, so pointers to rows stay valid.
    static const Table own =
        MakeTable({PublishComponents, PublishPlaces, PublishWindows, PublishForms, PublishTexts, PublishValues});
    static const Table font = MakeTable({PublishFont});
    return holder.part.empty() ? own : font;
}

/// Marks the place in a sizer that a control has left, until it comes back.
struct Seat : wxObject
{
    explicit Seat(wxWindow& owner) : control(&owner) {}

    // Weak, so the seat of a destroyed control matches nobody, even if a new control gets the same
    // address.
    const wxWeakRef<wxWindow> control;
};

void LeaveSeat(wxWindow& control)
{
    wxSizer* sizer = control.GetContainingSizer();
    if (!sizer)
        return;
    wxSizerItem* item = sizer->GetItem(&control);
    // Turns the item into an empty spacer instead of removing it, so that its position among the
    // others is kept.
    item->AssignSpacer(0, 0);
    item->SetUserData(new Seat(control));
}

// Searches the nested sizers as well, and says whether it found the seat. The caller has to lay
// out the parent afterwards.
bool ReturnToSeat(wxSizer& sizer, wxWindow& control)
{
    for (wxSizerItem* item : sizer.GetChildren())
    {
        if (item->IsSizer() && ReturnToSeat(*item->GetSizer(), control))
            return true;
        // Items without user data, or with data of another kind, give null here and are passed
        // over.
        if (const auto* seat = dynamic_cast<Seat*>(item->GetUserData()); seat && seat->control == &control)
        {
            item->AssignWindow(&control);
            // Lets `LeaveSeat` find the sizer when the control leaves again.
            control.SetContainingSizer(&sizer);
            return true;
        }
    }
    return false;
}
} // namespace

wxString PropertyHolder::GetClassName() const
{
    // The part "Font" gives "TFont".
    return part.empty() ? component->ClassName : "T" + part;
}

// Ignores the case of the name and gives the first row that applies, or null.
const PropertyInfo* GetPerpertyInfo(const PropertyHolder& holder, const wxString& name)
{
    for (const PropertyInfo& info : TableFor(holder))
        if (info.name.IsSameAs(name, false) && info.applies(*holder.component))
            return &info;
    return nullptr;
}

std::vector<Property> GetProperties(const PropertyHolder& holder)
{
    std::vector<Property> properties;
    // A name already taken is the last one in the result, so comparing with that is enough. Where
    // the first of several rows doesn't apply, the next one gets its turn.
    for (const PropertyInfo& info : TableFor(holder))
        if ((properties.empty() || properties.back().name != info.name) && info.applies(*holder.component))
            properties.push_back({info.name, info.get(*holder.component), info.kind});
    return properties;
}

void SetProperty(const PropertyHolder& holder, const wxString& name, const PropertyValue& value)
{
    // Writing a value back must not pin a control to the colour or the place that it happens to have.
    const PropertyInfo* info = GetPerpertyInfo(holder, name);
    // Compared as text, so the number 5 equals "5". An unknown or read-only property is passed
    // over silently, while a value that the setter can't read throws.
    if (info && info->set && PropertyText(info->get(*holder.component)) != PropertyText(value))
        info->set(*holder.component, value);
}

std::vector<wxString> GetEnumPropertyList(const PropertyHolder& holder, const wxString& name)
{
    const PropertyInfo* info = GetPerpertyInfo(holder, name);
    // Unlike the lookup, this wants the name in its exact case; otherwise the list is empty.
    return info && info->name == name ? info->value_names : Texts();
}

wxString PropertyText(const PropertyValue& value)
{
    if (const auto* number = std::get_if<int>(&value))
        return std::to_string(*number);
    if (const auto* number = std::get_if<double>(&value))
        return wxString::FromCDouble(*number);
    if (const auto* holder = std::get_if<PropertyHolder>(&value))
        return holder->GetClassName();
    return std::get<wxString>(value);
}

// Refuses controls, and windows that another kind of sizer arranges. A notebook is a control, so
// `SetParent` admits it separately.
bool CanHoldControls(const wxWindow& window)
{
    const wxSizer* sizer = window.GetSizer();
    return !dynamic_cast<const wxControl*>(&window) && (!sizer || dynamic_cast<const AlignSizer*>(sizer));
}

// Returns false and leaves everything as it was for a form, for a parent that can't hold controls,
// and for the control itself or something inside it as the parent.
bool SetParent(wxWindow& control, wxWindow& parent)
{
    wxWindow* const before = control.GetParent();
    if (&parent == before)
        return true;
    const bool can_hold = CanHoldControls(parent) || dynamic_cast<wxNotebook*>(&parent);
    if (control.IsTopLevel() || control.IsDescendant(&parent) || !can_hold)
        return false;

    // Bounds and alignment are read while the old parent still holds the control. One that no
    // `AlignSizer` arranged, such as a page, will fill its new parent.
    const wxRect bounds = control.GetRect();
    const AlignSizer* old_sizer = FindSizerAround(control);
    const Align align = old_sizer ? old_sizer->GetAlign(control) : Align::Client;
    if (wxBookCtrlBase* book = FindBookOf(control))
    {
        // The label carries the text of the tab, which is lost with the page, and `AddPage` below
        // takes it up again in another notebook.
        control.SetLabel(book->GetPageText(book->FindPage(&control)));
        book->RemovePage(book->FindPage(&control));
        // A page that wasn't in front is hidden and would stay so outside the notebook.
        control.Show();
    }
    // Before the old parent is laid out, or its sizer would still place a control that is no
    // longer its child.
    LeaveSeat(control);
    control.Reparent(&parent);
    before->Layout();

    // A notebook arranges its pages by itself, so bounds and alignment are not carried over.
    if (auto* book = dynamic_cast<wxNotebook*>(&parent))
        return book->AddPage(&control, control.GetLabel());
    if (ReturnToSeat(AlignSizer::Of(parent), control))
        parent.Layout();
    AlignSizer::Of(parent).SetBounds(control, bounds);
    AlignSizer::Of(parent).SetAlign(control, align);
    return true;
}
