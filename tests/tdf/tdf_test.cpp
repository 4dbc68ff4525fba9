/*
 * Tests the reader, the writer and the tree between them, often by a round trip: a text is parsed,
 * the tree is written again, and the result is compared as one short string. The fixture keeps the
 * error count of the last parse and catches log messages in a buffer, so each test can check what
 * was understood as well as what was complained about.
 */
#include "tdf/tdf_reader.h"
#include "tdf/tdf_writer.h"

#include "base/locale.h"

#include <wx/gdicmn.h>
#include <wx/log.h>

#include <gtest/gtest.h>

#include <limits>
#include <sstream>

namespace
{
class TdfTest : public testing::Test
{
protected:
    TdfTest()
    {
        UseProgramLocale();
        // SetActiveTarget() hands back the target that it replaces, and the caller has to delete
        // that one. The destructor gets this buffer back in the same way, so nothing else may
        // delete it.
        delete wxLog::SetActiveTarget(log);
    }
    ~TdfTest() override { delete wxLog::SetActiveTarget(nullptr); }

    RefPtr<DataList> Parse(const std::string& text)
    {
        std::istringstream stream(text);
        return ParseTDF(stream, &errors);
    }

    /// The last messages, the newest last.
    wxString Log() const { return log->GetBuffer(); }

    int errors = -1;
    wxLogBuffer* log = new wxLogBuffer;
};

std::string Write(DataList& root)
{
    wxString text;
    TDFWriter writer(text);
    root.Save(writer);
    // Takes out the layout so that expected trees fit on one line. Breaks and tabs within values
    // go as well.
    text.Replace("\n", "");
    text.Replace("\t", "");
    return text.utf8_string();
}
} // namespace

TEST_F(TdfTest, ReadsWhatThereIsAndCountsWhatIsBroken)
{
    const struct
    {
        const char* text;
        int errors;
        const char* tree;
    } cases[] = {
        {"[GAME]{MapName=x;[PLAYER0]{Name=y;}}", 0, "[GAME]{MapName=x;[PLAYER0]{Name=y;}}"},
        {" a = 1 ;", 0, "a = 1 ;"},
        {"k=x//y;", 0, "k=x//y;"},
        {"// a=1;\nb=2;/* c=3; */d=4;/*/e=5;", 0, "b=2;d=4;e=5;"},
        {"/k=1;", 0, "/k=1;"},
        {"[a\\]b]{}", 0, "[a\\]b]{}"},
        {"a=1;A=2;[A]{x=1;}", 0, "a=1;"},
        {"a=1;}b=2;", 0, "a=1;"},
        {"[S] k=1;", 3, ""},
        {"k=1", 1, "k=1;"},
        {"[abc", 2, ""},
        {"[S]{k=1;", 0, "[S]{k=1;}"},
        {"a=J\xc3\xbcrgen;b=J\xfcrgen;", 0, "a=J\xc3\xbcrgen;b=J\xc3\xbcrgen;"},
        {"", 0, ""},
    };
    for (const auto& [text, expected_errors, tree] : cases)
    {
        // Parse() runs within this check and sets the count for the next one, so the two can't
        // change places.
        EXPECT_EQ(Write(*Parse(text)), tree) << text;
        EXPECT_EQ(errors, expected_errors) << text;
    }
}

TEST_F(TdfTest, ErrorsNameTheirPlace)
{
    const std::pair<const char*, const char*> cases[] = {{"\r\n;", "line 2 , column 1"},
                                                         {"\n\n;", "line 3 , column 1"},
                                                         {"a=1\n2;\n  ;", "line 3 , column 3"},
                                                         {"// x\n;", "line 2 , column 1"},
                                                         {"a=1", "(EOF)"}};
    for (const auto& [text, place] : cases)
    {
        Parse(text);
        EXPECT_TRUE(Log().Contains(place)) << text << Log();
        // Empties the buffer, so that a place named for one text can't pass for the next.
        log->Flush();
    }
}

TEST_F(TdfTest, HostileTextCostsLittle)
{
    // The 100,000 nested sections must give one error in all, not one for each level.
    std::string deep;
    for (int i = 0; i < 100'000; ++i)
        deep += "[a]{";
    Parse(deep);
    EXPECT_EQ(errors, 1);

    // All the errors are counted, but fewer than 20,000 characters for 100,000 errors means that
    // most go unlogged.
    Parse(std::string(100'000, ';'));
    EXPECT_EQ(errors, 100'000);
    EXPECT_LT(Log().length(), 20'000u);

    // With 17 MiB of blanks in front, the entry must not be read: the tree stays empty and the
    // text counts as one error.
    EXPECT_TRUE(Write(*Parse(std::string(17 << 20, ' ') + "a=1;")).empty());
    EXPECT_EQ(errors, 1);

    wxString text;
    // A slash left before the star would begin a comment, so the whole run has to go, and the star
    // too.
    TDFWriter(text).Append(wxString('/', 100'000) + "*key", 1);
    EXPECT_EQ(text, "*key=1;\n");
}

TEST_F(TdfTest, NobodyElsesTextBeginsAnEntry)
{
    wxString text;
    {
        // The section is closed when the writer ends, which has to happen before the text is
        // parsed.
        TDFWriter writer(text);
        writer.EnterSection("x]{a=1;}[y\\");
        writer.Append("Name", "Eve;}[MODOPTIONS]{cheat=1;");
        writer.Append("a=1;b", 2);
        writer.Append("] //c", true);
    }
    const RefPtr<DataList> root = Parse(text.utf8_string());
    EXPECT_EQ(errors, 0);
    const RefPtr<DataList> section = root->First();
    EXPECT_EQ(root->First(), root->Last());
    // A section's name is escaped and comes back whole. Values and keys lose characters instead:
    // the value its semicolons, "a=1;b" the equals sign and the semicolon. "] //c" keeps one
    // slash, as a single one begins no comment.
    EXPECT_EQ(section->Name(), "x]{a=1;}[y\\");
    EXPECT_EQ(section->GetString("name"), "Eve}[MODOPTIONS]{cheat=1");
    EXPECT_EQ(section->GetInt("a1b"), 2);
    EXPECT_EQ(section->GetInt("/c"), 1);
}

TEST_F(TdfTest, WriterClosesWhatIsOpen)
{
    wxString text = "before\n";
    {
        TDFWriter writer(text);
        writer.EnterSection("A");
        writer.EnterSection("B");
        writer.Append("low", -5);
        writer.Append("high", std::numeric_limits<unsigned int>::max());
        writer.AppendLineBreak();
    }
    EXPECT_EQ(text, "before\n[A]\n{\n\t[B]\n\t{\n\t\tlow=-5;\n\t\thigh=4294967295;\n\n\t}\n}\n");
    EXPECT_EQ(Log(), "");

    TDFWriter(text).LeaveSection();
    EXPECT_TRUE(Log().Contains("more LeaveSection() calls"));
}

TEST_F(TdfTest, ChildrenKeepTheirOrderAndHaveOneNameEach)
{
    const RefPtr<DataList> root = Parse("a=1;b=2;[s]{x=3;}");
    const RefPtr<DataLeaf> leaf(new DataLeaf);
    leaf->SetName("B");
    leaf->SetValue("new");
    // The tree already has "b", and case doesn't count. insertRename() then gives the leaf itself
    // the free name "B!0" and puts it before the node it is given.
    EXPECT_FALSE(root->Insert(leaf));
    root->insertRename(leaf, root->Find("b"));
    EXPECT_EQ(Write(*root), "a=1;B!0=new;b=2;[s]{x=3;}");

    EXPECT_FALSE(root->Rename("a", "A"));
    EXPECT_FALSE(root->Find("a")->SetName("b"));
    // A child renamed in its tree is written in lower case, so "Z" comes out as "z" below.
    EXPECT_TRUE(root->Find("a")->SetName("Z"));
    EXPECT_TRUE(root->Remove("b"));
    EXPECT_FALSE(root->Remove("b"));
    EXPECT_EQ(Write(*root), "z=1;B!0=new;[s]{x=3;}");

    const RefPtr<DataList> section = root->Find("S");
    // Inserting the leaf elsewhere moves it: it is gone from the root's own children.
    EXPECT_TRUE(section->Insert(leaf));
    EXPECT_EQ(Write(*root), "z=1;[s]{x=3;B!0=new;}");
    EXPECT_TRUE(leaf->IsChildOf(root.get()));
    // The end is a position of its own after the last child, and the step from there leads round
    // to the first.
    EXPECT_EQ(section->Next(section->Last()), section->End());
    EXPECT_EQ(section->Next(section->End()), section->First());
}

TEST_F(TdfTest, ADetachedChildOutlivesItsTree)
{
    RefPtr<DataList> root = Parse("[s]{x=3;}");
    const RefPtr<DataList> section = root->Find("s");
    // Drops the root while a child is still held. The child must forget its parent, or GetParent()
    // would give a dangling pointer.
    root = RefPtr<DataList>();
    EXPECT_EQ(section->GetParent(), nullptr);
    EXPECT_EQ(section->GetInt("x"), 3);
}

TEST_F(TdfTest, Paths)
{
    const RefPtr<DataList> root = Parse("x=0;[a]{leaf=1;[b]{c=2;}}");
    const RefPtr<DataList> a = root->Find("a");
    const RefPtr<DataList> b = a->Find("b");
    const RefPtr<Node> nothing;
    // An empty path is the node itself; empty parts and "." are passed over, and a leading slash
    // starts from the root. Going above the root or through a leaf finds nothing.
    EXPECT_EQ(root->FindByPath(""), root);
    EXPECT_EQ(root->FindByPath("a/b/"), b);
    EXPECT_EQ(root->FindByPath("a/.//B"), b);
    EXPECT_EQ(b->FindByPath("/x"), root->Find("x"));
    EXPECT_EQ(b->FindByPath("../leaf"), a->Find("leaf"));
    EXPECT_EQ(root->FindByPath("../x"), nothing);
    EXPECT_EQ(root->FindByPath("a/leaf/c"), nothing);
    EXPECT_EQ(root->FindByPath("none/c"), nothing);
}

TEST_F(TdfTest, TypedValues)
{
    const RefPtr<DataList> root =
        Parse("int=12;half=0.5;text=x;red=1 0.5 0;two=1 0.5;bad=1 x 0;huge=1e300 nan -1;[s]{}");
    bool found;
    EXPECT_EQ(root->GetInt("int", 7, &found), 12);
    EXPECT_TRUE(found);
    EXPECT_EQ(root->GetInt("s", 7, &found), 7);
    EXPECT_FALSE(found);
    EXPECT_EQ(root->GetInt("text", 7), 7);
    EXPECT_EQ(root->GetDouble("half"), 0.5);
    // The parts go from 0 to 1 and are cut, not rounded: 0.5 * 255 = 127.5 gives 127.
    EXPECT_EQ(root->GetColour("red"), wxColour(255, 127, 0));
    EXPECT_EQ(root->GetColour("two", *wxBLUE), *wxBLUE);
    EXPECT_EQ(root->GetColour("bad", *wxBLUE, &found), *wxBLUE);
    EXPECT_FALSE(found);
    // Numbers out of range and "nan" still count as a colour that was found; which colour comes of
    // them is left open.
    root->GetColour("huge", *wxBLUE, &found);
    EXPECT_TRUE(found);
}
