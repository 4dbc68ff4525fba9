/*
 * Keeps the children of a section in two structures at once: a map by lower-case name for lookup
 * and a ring of raw pointers for order. The map holds the references that keep children alive,
 * while ring and parent pointers own nothing, so inserting and removing must change them together.
 * The ring starts and ends at `m_end`, a node that is not in the map. The getters for numbers and
 * colours start from the text that `GetString` finds.
 */
#include "tdf/tdf_tree.h"

#include "base/checks.h"

#include <wx/log.h>
#include <wx/tokenzr.h>

#include <cmath>
#include <vector>

namespace
{
/// The low eight bits of the number on a scale of 256.
unsigned char ColourChannel(double part)
{
    // The factor is just below 256, so that 1.0 gives 255 and 0.5 gives 127; 1.5 gives 383 and
    // wraps to 127. For an infinite or NaN part `fmod` returns NaN, which becomes 0.
    const double value = std::fmod(std::trunc(part * 255.99), 256);
    return std::isfinite(value) ? static_cast<int>(value) : 0;
}

template <typename T>
T Found(T value, bool was_found, bool* found)
{
    if (found)
        *found = was_found;
    return value;
}
} // namespace

void Node::Save(TDFWriter&) {}

void Node::Load(Tokenizer&) {}

wxString Node::Name() const
{
    return m_name;
}

bool Node::SetName(const wxString& name)
{
    // The parent's map is keyed by name, so a node that has a parent must be renamed through it or
    // it could no longer be found.
    if (m_parent)
        return m_parent->Rename(m_name, name);
    m_name = name;
    return true;
}

DataList* Node::GetParent() const
{
    return m_parent;
}

bool Node::IsChildOf(const DataList* list) const
{
    for (const DataList* parent = m_parent; parent; parent = parent->GetParent())
    {
        if (parent == list)
            return true;
    }
    return false;
}

void Node::ListRemove()
{
    if (m_prev)
        m_prev->m_next = m_next;
    if (m_next)
        m_next->m_prev = m_prev;
    m_prev = nullptr;
    m_next = nullptr;
}

void Node::ListInsertAfter(Node* where)
{
    ListRemove();
    if (!where)
        return;
    m_prev = where;
    m_next = where->m_next;
    where->m_next = this;
    if (m_next)
        m_next->m_prev = this;
}

wxString DataLeaf::GetValue() const
{
    return m_value;
}

void DataLeaf::SetValue(const wxString& value)
{
    m_value = value;
}

DataList::DataList() : m_end(new Node)
{
    // With the parent set, `InsertBefore` accepts `m_end` as a place; linked to itself, it spares
    // an empty list any special case.
    m_end->m_parent = this;
    m_end->m_prev = m_end.get();
    m_end->m_next = m_end.get();
}

DataList::~DataList()
{
    // Children held elsewhere outlive the list, so none may keep a pointer to it or to a
    // neighbour.
    m_end->m_parent = nullptr;
    for (const auto& [name, child] : m_children)
    {
        child->m_parent = nullptr;
        child->ListRemove();
    }
}

RefPtr<Node> DataList::Find(const wxString& name)
{
    if (name == "..")
        return m_parent;
    // The list must already be held by a `RefPtr`: the one made here would delete it on release if
    // it were the only one.
    if (name == ".")
        return this;
    const auto child = m_children.find(name.Lower());
    return child == m_children.end() ? RefPtr<Node>() : child->second;
}

RefPtr<Node> DataList::FindByPath(const wxString& path)
{
    DataList* section = this;
    if (path.StartsWith("/"))
    {
        while (section->m_parent)
            section = section->m_parent;
    }

    // Empty names are kept so that a trailing "/" shows: "a/b" gives whatever `b` is, "a/b/" gives
    // it only if it is a section.
    const wxArrayString names = wxStringTokenize(path, "/", wxTOKEN_RET_EMPTY_ALL);
    for (size_t i = 0; i + 1 < names.size(); ++i)
    {
        if (names[i].empty())
            continue;
        const RefPtr<DataList> next = section->Find(names[i]);
        if (!next.ok())
            return {};
        section = next.get();
    }
    return names.empty() || names.back().empty() ? RefPtr<Node>(section) : section->Find(names.back());
}

bool DataList::Insert(RefPtr<Node> node)
{
    return InsertBefore(node, m_end);
}

bool DataList::InsertBefore(RefPtr<Node> node, RefPtr<Node> before)
{
    if (!node.ok() || !before.ok() || before->m_parent != this)
        return false;
    // The map decides first: if the name is taken, the node stays with its old parent.
    if (!m_children.emplace(node->m_name.Lower(), node).second)
        return false;
    if (node->m_parent)
        node->m_parent->Remove(node);
    node->m_parent = this;
    node->ListInsertAfter(before->m_prev);
    return true;
}

void DataList::insertRename(RefPtr<Node> node)
{
    insertRename(node, m_end);
}

void DataList::insertRename(RefPtr<Node> node, RefPtr<Node> before)
{
    if (!node.ok() || !before.ok() || before->m_parent != this || InsertBefore(node, before))
        return;
    // Each try starts from this first name: "unit" becomes "unit!0", then "unit!1", not
    // "unit!0!1".
    const wxString name = node->Name();
    for (int i = 0; i < 10000; ++i)
    {
        node->SetName(name + "!" + std::to_string(i));
        if (InsertBefore(node, before))
            return;
    }
    wxLogError("insertRename: iterated over 10 000 names, way too many");
}

bool DataList::Remove(RefPtr<Node> node)
{
    if (!node.ok() || node->m_parent != this || node == m_end || m_children.erase(node->m_name.Lower()) == 0)
        return false;
    node->m_parent = nullptr;
    node->ListRemove();
    return true;
}

bool DataList::Remove(const wxString& name)
{
    return Remove(Find(name));
}

bool DataList::Rename(const wxString& old_name, const wxString& new_name)
{
    const auto old = m_children.find(old_name.Lower());
    if (old == m_children.end() || m_children.contains(new_name.Lower()))
        return false;
    // Keeps the node alive between the two map entries. The ring is not touched, so the node keeps
    // its place among its siblings.
    const RefPtr<Node> node = old->second;
    m_children.erase(old);
    node->m_name = new_name.Lower();
    m_children[node->m_name] = node;
    return true;
}

RefPtr<Node> DataList::First()
{
    return m_end->m_next;
}

RefPtr<Node> DataList::Last()
{
    return m_end->m_prev;
}

RefPtr<Node> DataList::End()
{
    return m_end;
}

RefPtr<Node> DataList::Next(RefPtr<Node> node)
{
    // Following the ring, the last child leads to `End`, and `End` leads to the first child again.
    return node.ok() ? node->m_next : nullptr;
}

RefPtr<Node> DataList::Prev(RefPtr<Node> node)
{
    return node.ok() ? node->m_prev : nullptr;
}

wxString DataList::GetString(const wxString& name, const wxString& missing, bool* found)
{
    // A section of that name is not a `DataLeaf`, so it counts as missing.
    const RefPtr<DataLeaf> leaf = Find(name);
    return Found(leaf.ok() ? leaf->GetValue() : missing, leaf.ok(), found);
}

long DataList::GetInt(const wxString& name, long missing, bool* found)
{
    long number = missing;
    const bool is_number = GetString(name).ToLong(&number);
    return Found(number, is_number, found);
}

double DataList::GetDouble(const wxString& name, double missing, bool* found)
{
    double number = missing;
    // Takes a point as the decimal sign whatever the locale.
    const bool is_number = GetString(name).ToCDouble(&number);
    return Found(number, is_number, found);
}

int DataList::GetDoubleArray(const wxString& name, int count, double* values)
{
    wxStringTokenizer numbers(GetString(name), " \t\r\n", wxTOKEN_STRTOK);
    int converted = 0;
    for (int i = 0; i < count && numbers.HasMoreTokens(); ++i)
    {
        // Stored by place: "1 x 3" sets `values[0]` and `values[2]`, leaves `values[1]` alone and
        // gives 2.
        if (numbers.GetNextToken().ToCDouble(&values[i]))
            ++converted;
    }
    return converted;
}

wxColour DataList::GetColour(const wxString& name, const wxColour& missing, bool* found)
{
    double part[3] = {};
    const bool is_colour = GetDoubleArray(name, 3, part) == 3;
    const wxColour colour(ColourChannel(part[0]), ColourChannel(part[1]), ColourChannel(part[2]));
    return Found(is_colour ? colour : missing, is_colour, found);
}
