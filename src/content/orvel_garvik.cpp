#include "content/igarvik.h"

#include "base/checks.h"

IGarvik& garvik()
{
    NotBuilt();
}
