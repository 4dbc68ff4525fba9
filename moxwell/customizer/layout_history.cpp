#include "moxwell/customizer/layout_history.h"

#include "moxwell/misc/text.h"

#include <wx/notebook.h>

#include <array>
#include <ranges>

namespace
{

const wxString name_property = "Name";
const wxString align_property = "Align";
const std::array<wxString, 4> bounds_properties = {"Height", "Left", "Top", "Width"};

/// The text as it stands between the quotes of a Python string.
wxString Escaped(const wxString& text)
{
    wxString escaped;
    for (const wxUniChar character : text)
    {
        if (character == '\\' || character == '"' || character == '\'')
            escaped << '\\' << character;
        else if (character == '\n')
            escaped << "\\n";
        else if (character < ' ')
            escaped << wxString::Format("\\x%02x", character.GetValue());
        else
            escaped << character;
    }
    return escaped;
}

wxString Quoted(const wxString& text)
{
    return "\"" + Escaped(text) + "\"";
}

/// Each line ended by CR LF.
wxString WholeLines(wxString text)
{
    text.Replace("\r\n", "\n");
    if (!text.empty() && !text.EndsWith("\n"))
        text += "\n";
    text.Replace("\n", "\r\n");
    return text;
}

class THistoryItemProperty : public THistoryItem
{
public:
    THistoryItemProperty(const ControlProperty& property, const wxString& before, const wxString& after)
        : THistoryItem(property.control), path(property.path), name(property.name), old_value(before), new_value(after)
    {
    }

    wxString ScriptText(const wxString& property_template) const override
    {
        const std::pair<const char*, wxString> placeholders[] = {
            {"$control", ControlPath(control)}, {"$subprop", path}, {"$propname", name}, {"$newvalue", new_value}};
        wxString text = WholeLines(property_template);
        for (const auto& [placeholder, value] : placeholders)
            text = ReplaceIgnoringCase(text, placeholder, Escaped(value));
        return text;
    }

    void Undo() override { ControlProperty{*control, path, name}.Set(old_value); }

    const wxString path;
    const wxString name;
    const wxString old_value;
    const wxString new_value;
};

/// Something new: a script makes it with one call, and notes it for its unloading.
class THistoryItemAddition : public THistoryItem
{
public:
    using THistoryItem::THistoryItem;

    wxString ScriptText(const wxString&) const override
    {
        return "\t" + Call(ComponentOf(control)) + "\r\n\tnewControlList.append(" + Quoted(ControlPath(control)) +
               ")\r\n";
    }

    void Undo() override { DeleteScriptControl(*control); }

private:
    virtual wxString Call(const Component& added) const = 0;
};

class THistoryItemControl : public THistoryItemAddition
{
    using THistoryItemAddition::THistoryItemAddition;

    wxString Call(const Component& added) const override
    {
        return wxString::Format("gui.AddControl(%s,%s,%s)", Quoted(added.Name), Quoted(ComponentPath(added.owner)),
                                Quoted(added.ClassName));
    }
};

class THistoryItemForm : public THistoryItemAddition
{
    using THistoryItemAddition::THistoryItemAddition;

    wxString Call(const Component& added) const override
    {
        return wxString::Format("gui.AddForm(%s,\"EmptyForm\",2)", Quoted(added.Name));
    }
};

class THistoryItemTab : public THistoryItemAddition
{
    using THistoryItemAddition::THistoryItemAddition;

    wxString Call(const Component& added) const override
    {
        return wxString::Format("gui.AddTab(\"New tab\",%s,%s)", Quoted(added.Name), Quoted(ControlPath(m_tabs)));
    }

    const wxWeakRef<wxWindow> m_tabs = control->GetParent();
};

} // namespace

void LayoutHistory::Apply(const ControlProperty& property, const wxString& value)
{
    const wxString old_value = property.Get();
    if (value == old_value)
        return;
    if (property.name == name_property && property.path.empty() && !CanRename(property.control))
        throw std::invalid_argument("A layout could not find it under another name.");

    // Taking back an alignment doesn't bring back the bounds: they are recorded ahead of it.
    std::vector<std::unique_ptr<THistoryItem>> bounds;
    if (property.name == align_property)
        for (const wxString& name : bounds_properties)
        {
            const ControlProperty bound{property.control, property.path, name};
            bounds.push_back(std::make_unique<THistoryItemProperty>(bound, bound.Get(), bound.Get()));
        }

    const wxWeakRef<wxWindow> control = &property.control;
    property.Set(value);
    if (!control)
        return;
    std::ranges::move(bounds, std::back_inserter(m_items));
    RecordChange(property, old_value, value);
}

// Changes of one property become one entry, with the oldest value. An alignment keeps those of the bounds apart.
void LayoutHistory::RecordChange(const ControlProperty& property, wxString old_value, const wxString& new_value)
{
    const bool is_bound = std::ranges::count(bounds_properties, property.name) > 0;
    for (auto item = m_items.rbegin(); item != m_items.rend() && property.name != align_property; ++item)
    {
        const auto* change = dynamic_cast<const THistoryItemProperty*>(item->get());
        if (change && is_bound && change->name == align_property)
            break;
        if (change && change->control == &property.control && change->path == property.path &&
            change->name == property.name)
        {
            old_value = change->old_value;
            m_items.erase(std::next(item).base());
            break;
        }
    }
    m_items.push_back(std::make_unique<THistoryItemProperty>(property, old_value, new_value));
}

void LayoutHistory::RecordAddition(wxWindow& added)
{
    if (added.IsTopLevel())
        m_items.push_back(std::make_unique<THistoryItemForm>(added));
    else if (dynamic_cast<wxNotebook*>(added.GetParent()))
        m_items.push_back(std::make_unique<THistoryItemTab>(added));
    else
        m_items.push_back(std::make_unique<THistoryItemControl>(added));
}

bool LayoutHistory::CanRename(const wxWindow& control) const
{
    const auto is_its_addition = [&](const auto& item)
    { return item->control == &control && dynamic_cast<const THistoryItemAddition*>(item.get()); };
    return std::ranges::any_of(m_items, is_its_addition);
}

wxString LayoutHistory::ScriptText(const wxString& property_template, size_t first) const
{
    wxString text;
    for (const auto& item : m_items | std::views::drop(first))
        if (HasPath(item->control))
            text += item->ScriptText(property_template);
    return text;
}

void LayoutHistory::Undo()
{
    const auto items = std::exchange(m_items, {});
    for (const auto& item : items | std::views::reverse)
        if (HasPath(item->control))
            Attempt([&] { item->Undo(); });
}

wxString ProfileText(const wxString& profile_template, const wxString& load_code, const wxString& unload_code)
{
    const wxString load_mark = "${loadProfileContent}";
    const wxString unload_mark = "${unloadProfileContent}";
    wxString text = WholeLines(profile_template);

    // The later one first: the code that is put in may hold a caption that looks like a mark.
    std::array places = {std::tuple(text.find(load_mark), load_mark.length(), load_code),
                         std::tuple(text.find(unload_mark), unload_mark.length(), unload_code)};
    std::ranges::sort(places, std::greater(), [](const auto& place) { return std::get<0>(place); });
    for (const auto& [position, length, code] : places)
        if (position != wxString::npos)
            text.replace(position, length, code);
    return text;
}
