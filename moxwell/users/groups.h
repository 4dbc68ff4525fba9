#pragma once

#include "moxwell/lobby/records.h"

/// A value that is missing or makes no sense takes its default.
std::vector<GroupPtr> ReadGroups(const wxString& path);
bool WriteGroups(const wxString& path, const std::vector<GroupPtr>& groups);

/// Nobody is in two groups: the user leaves the one he is in, whether he is logged in or not. Without a group that is
/// all.
void MoveToGroup(const wxString& name, const GroupPtr& group);
