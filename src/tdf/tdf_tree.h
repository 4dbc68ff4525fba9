#pragma once

#include "tdf/refcounted.h"

#include <wx/colour.h>
#include <wx/string.h>

#include <map>

class DataList;
class TDFWriter;
class Tokenizer;

/// A named item of a TDF tree: a `DataLeaf` with a value or a `DataList` with children.
class Node : public RefcountedContainer
{
public:
    virtual void Save(TDFWriter& writer);
    virtual void Load(Tokenizer& tokens);

    wxString Name() const;
    /// False when the parent has a child of that name already.
    bool SetName(const wxString& name);
    DataList* GetParent() const;
    bool IsChildOf(const DataList* list) const;

    void ListRemove();
    void ListInsertAfter(Node* where);

private:
    friend class DataList;

    DataList* m_parent = nullptr;
    Node* m_prev = nullptr;
    Node* m_next = nullptr;
    wxString m_name;
};

class DataLeaf : public Node
{
public:
    void Save(TDFWriter& writer) override;
    void Load(Tokenizer& tokens) override;

    wxString GetValue() const;
    void SetValue(const wxString& value);

private:
    wxString m_value;
};

/// A section: children in the order in which they were added, their names unique without regard to case.
///
/// Walk it from `First` with `Next` until `End`.
class DataList : public Node
{
public:
    DataList();
    ~DataList() override;

    void Save(TDFWriter& writer) override;
    void Load(Tokenizer& tokens) override;

    RefPtr<Node> Find(const wxString& name);
    /// Names separated by "/"; a leading "/" starts at the root, ".." goes up.
    RefPtr<Node> FindByPath(const wxString& path);

    bool Insert(RefPtr<Node> node);
    bool InsertBefore(RefPtr<Node> node, RefPtr<Node> before);
    /// As `Insert`, but a name that is taken gets "!0", "!1"... at its end.
    void insertRename(RefPtr<Node> node);
    void insertRename(RefPtr<Node> node, RefPtr<Node> before);
    bool Remove(RefPtr<Node> node);
    bool Remove(const wxString& name);
    bool Rename(const wxString& old_name, const wxString& new_name);

    RefPtr<Node> First();
    RefPtr<Node> Last();
    RefPtr<Node> End();
    RefPtr<Node> Next(RefPtr<Node> node);
    RefPtr<Node> Prev(RefPtr<Node> node);

    wxString GetString(const wxString& name, const wxString& missing = wxString(), bool* found = nullptr);
    long GetInt(const wxString& name, long missing = 0, bool* found = nullptr);
    double GetDouble(const wxString& name, double missing = 0, bool* found = nullptr);
    /// Fills `values` with at most `count` numbers; gives how many of them were numbers.
    int GetDoubleArray(const wxString& name, int count, double* values);
    wxColour GetColour(const wxString& name, const wxColour& missing = wxColour(), bool* found = nullptr);

private:
    std::map<wxString, RefPtr<Node>> m_children; ///< by name in lower case
    RefPtr<Node> m_end;                          ///< closes the ring of the children
};
