#include "tdf/tdf_tree.h"
#include "base/checks.h"

void Node::Save(TDFWriter&)
{
    NotBuilt();
}
void Node::Load(Tokenizer&)
{
    NotBuilt();
}
wxString Node::Name() const
{
    NotBuilt();
}
bool Node::SetName(const wxString&)
{
    NotBuilt();
}
DataList* Node::GetParent() const
{
    NotBuilt();
}
bool Node::IsChildOf(const DataList*) const
{
    NotBuilt();
}
void Node::ListRemove()
{
    NotBuilt();
}
void Node::ListInsertAfter(Node*)
{
    NotBuilt();
}
void DataLeaf::Save(TDFWriter&)
{
    NotBuilt();
}
void DataLeaf::Load(Tokenizer&)
{
    NotBuilt();
}
wxString DataLeaf::GetValue() const
{
    NotBuilt();
}
void DataLeaf::SetValue(const wxString&)
{
    NotBuilt();
}
DataList::DataList() {}
DataList::~DataList() = default;
void DataList::Save(TDFWriter&)
{
    NotBuilt();
}
void DataList::Load(Tokenizer&)
{
    NotBuilt();
}
RefPtr<Node> DataList::Find(const wxString&)
{
    NotBuilt();
}
RefPtr<Node> DataList::FindByPath(const wxString&)
{
    NotBuilt();
}
bool DataList::Insert(RefPtr<Node>)
{
    NotBuilt();
}
bool DataList::InsertBefore(RefPtr<Node>, RefPtr<Node>)
{
    NotBuilt();
}
void DataList::insertRename(RefPtr<Node>)
{
    NotBuilt();
}
void DataList::insertRename(RefPtr<Node>, RefPtr<Node>)
{
    NotBuilt();
}
bool DataList::Remove(RefPtr<Node>)
{
    NotBuilt();
}
bool DataList::Remove(const wxString&)
{
    NotBuilt();
}
bool DataList::Rename(const wxString&, const wxString&)
{
    NotBuilt();
}
RefPtr<Node> DataList::First()
{
    NotBuilt();
}
RefPtr<Node> DataList::Last()
{
    NotBuilt();
}
RefPtr<Node> DataList::End()
{
    NotBuilt();
}
RefPtr<Node> DataList::Next(RefPtr<Node>)
{
    NotBuilt();
}
RefPtr<Node> DataList::Prev(RefPtr<Node>)
{
    NotBuilt();
}
wxString DataList::GetString(const wxString&, const wxString&, bool*)
{
    NotBuilt();
}
long DataList::GetInt(const wxString&, long, bool*)
{
    NotBuilt();
}
double DataList::GetDouble(const wxString&, double, bool*)
{
    NotBuilt();
}
int DataList::GetDoubleArray(const wxString&, int, double*)
{
    NotBuilt();
}
wxColour DataList::GetColour(const wxString&, const wxColour&, bool*)
{
    NotBuilt();
}
