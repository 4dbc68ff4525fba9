/*
 * Puts four kinds of controls behind one interface that speaks text. Each constructor makes the
 * window for one type of option, stores a function to read its value and one to write it, and ends
 * in `Adopt`, which notes the window and the event that `WhenChanged` binds to. The functions hold
 * a plain pointer to the window, so copies of an `OptionControl` share it, and none may be used
 * once it is gone. `GetOptionValueText` needs no control: it words a value for the reader.
 */
#include "battleroom/option_control.h"

#include "base/convert.h"
#include "controls/spin_ctrl_dbl.h"
#include "settings/tooltip.h"

#include <wx/bmpcbox.h>
#include <wx/checkbox.h>
#include <wx/textctrl.h>

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
// The 0.1 of a float, widened straight to a double, is 0.10000000149. The way through text gives
// the double of the written digits instead. Infinity and NaN have no digits and pass as they are.
double AsWritten(float number)
{
    return std::isfinite(number) ? StringToDouble(ExactFloatToWxString(number)) : number;
}

/// The control shows and holds six digits, unless a number of the range has more before the point.
int DigitsOf(const FloatOption& option)
{
    // A range up to 999999 gets 6 digits and one up to 1000000 gets 14, as `digits10` of a double
    // is 15. An infinite bound gets 14 too.
    const bool six_are_enough = std::max(std::abs(option.minimum), std::abs(option.maximum)) < 1e6;
    return six_are_enough ? 6 : std::numeric_limits<double>::digits10 - 1;
}

/// Neither the 0.1 of a float nor that of a sum is quite the 0.1 that the player types or steps to. It is less than the
/// digits show.
double Leeway(const FloatOption& option, float bound)
{
    // For a bound of 100 with six digits this comes to about 0.000012. A bound of 0 gets no
    // leeway, and needs none, being exact.
    const double share =
        DigitsOf(option) == 6 ? std::numeric_limits<float>::epsilon() : 16 * std::numeric_limits<double>::epsilon();
    return std::isfinite(bound) ? std::abs(bound) * share : 0;
}

wxString DescribeList(const ListOption& option)
{
    wxString text = option.description + "\n";
    for (const ListOptionItem& item : option.items)
        text += "\n" + item.name + ": " + item.description;
    return text;
}
} // namespace

OptionControl::OptionControl(wxWindow* parent, const BoolOption& option)
{
    auto* box = new wxCheckBox(parent, wxID_ANY, wxControl::EscapeMnemonics(option.name));
    box->SetValue(option.value);
    m_get_value = [box] { return ConvertToWxString(box->GetValue()); };
    m_set_value = [box](const wxString& value) { box->SetValue(StringToLong(value) != 0); };
    Adopt(box, wxEVT_CHECKBOX, option.description);
}

OptionControl::OptionControl(wxWindow* parent, const FloatOption& option)
{
    auto* spin = new wxSpinCtrlDbl;
    spin->Create(parent, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, 0,
                 AsWritten(option.minimum) - Leeway(option, option.minimum),
                 AsWritten(option.maximum) + Leeway(option, option.maximum), AsWritten(option.value),
                 AsWritten(option.step), DigitsOf(option));
    // Going back to a float drops the error of steps: 0.1 + 0.2 is 0.30000000000000004 as a
    // double, but the same float as 0.3.
    m_get_value = [spin] { return ExactFloatToWxString(static_cast<float>(spin->GetValue())); };
    m_set_value = [spin](const wxString& value) { spin->SetValue(StringToDouble(value)); };
    Adopt(spin, wxEVT_SPINCTRL, option.description);
}

OptionControl::OptionControl(wxWindow* parent, const ListOption& option)
{
    // Of a `wxComboBox` only the arrow would open the list: GTK gives it a text field.
    auto* choice =
        new wxBitmapComboBox(parent, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, option.item_names, wxCB_READONLY);
    // With three items, an index of 7 selects the last one, 2. Without items the upper bound would
    // be -1, below the lower one, which `std::clamp` doesn't allow.
    if (!option.items.empty())
        choice->SetSelection(std::clamp<int>(option.current_index, 0, option.items.size() - 1));
    // By their places: two items may have the same name.
    m_get_value = [choice, items = option.items]
    {
        const size_t index = choice->GetSelection();
        return index < items.size() ? items[index].key : wxString();
    };
    m_set_value = [choice, items = option.items](const wxString& value)
    {
        // A key that no item has leaves the selection as it is.
        if (const auto item = std::ranges::find(items, value, &ListOptionItem::key); item != items.end())
            choice->SetSelection(item - items.begin());
    };
    Adopt(choice, wxEVT_COMBOBOX, DescribeList(option));
}

OptionControl::OptionControl(wxWindow* parent, const StringOption& option)
{
    // Without `wxTE_PROCESS_ENTER` the field wouldn't send the `wxEVT_TEXT_ENTER` that is its
    // change event.
    auto* field = new wxTextCtrl(parent, wxID_ANY, option.value, wxDefaultPosition, parent->FromDIP(wxSize(220, -1)),
                                 wxTE_PROCESS_ENTER);
    // A longer one would be shown, but not played with.
    if (option.max_length > 0)
        field->SetMaxLength(option.max_length);
    m_get_value = [field] { return field->GetValue(); };
    m_set_value = [field](const wxString& value)
    {
        // The server's echo must not move the caret.
        if (field->GetValue() != value)
            field->ChangeValue(value);
    };
    Adopt(field, wxEVT_TEXT_ENTER, option.description);
}

void OptionControl::Adopt(wxControl* window, wxEventType change, const wxString& description)
{
    m_window = window;
    m_change = change;
    m_description = description;
    window->SetToolTip(TooltipIfEnabled(description.wc_str()));
}

void OptionControl::WhenChanged(std::function<void()> handler) const
{
    // The event type is only known at run time, so the tag tells `Bind` the event's class. The
    // event isn't skipped and stops here.
    m_window->Bind(wxEventTypeTag<wxCommandEvent>(m_change), [handler](wxCommandEvent&) { handler(); });
    // The player may leave a text field without pressing Enter, so losing the keyboard counts as a
    // change too. But it does so only after he has typed something, and not while the field is
    // being destroyed.
    if (const auto* field = dynamic_cast<wxTextCtrl*>(m_window))
        m_window->Bind(wxEVT_KILL_FOCUS,
                       [handler, field](wxFocusEvent& event)
                       {
                           event.Skip();
                           if (field->IsModified() && !field->IsBeingDeleted())
                               handler();
                       });
}

wxString GetOptionValueText(const OptionsWrapper& options, const wxString& key, int scope)
{
    // `KeyExists` fills this in. For an unknown key it is meant to stay `OPTION_NONE`, which leads
    // to the plain value below.
    OptionType type = OPTION_NONE;
    options.KeyExists(key, scope, type);
    const wxString value = options.GetSingleValue(key, scope);
    switch (type)
    {
    case OPTION_BOOL:
        return StringToLong(value) ? _("Yes") : _("No");
    case OPTION_LIST:
        return options.GetListCurrentName(key, scope);
    default:
        return value;
    }
}
