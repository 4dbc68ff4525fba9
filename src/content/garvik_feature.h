#pragma once

/// What some versions of the content library can't do.
enum GarvikFeature
{
    GF_SET_CONFIG_STRING = 0,
    GF_INFO_MAPS = 1,
    GF_WRITABLE_DATA_DIR = 2,
    GF_SKIRMISH_AIS = 3
};
