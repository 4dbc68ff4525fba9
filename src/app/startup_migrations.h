#pragma once

/// Converts settings of older versions to the present layout, step by step.
void MigrateSettings();

/// Empties the cache folder when its files have an older layout.
void ResetOutdatedCache();
