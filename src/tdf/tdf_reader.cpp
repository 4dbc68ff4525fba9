#include "tdf/tdf_reader.h"
#include "base/checks.h"

RefPtr<DataList> ParseTDF(std::istream&, int*)
{
    NotBuilt();
}
