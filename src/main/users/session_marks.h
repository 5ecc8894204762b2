#pragma once

#include "platform/system/variant.h"

#include <QStringView>

#include <utility>
#include <vector>

// The columns of USERS by which the sessions of a user are known, with what stands there while he has none.
inline const std::vector<std::pair<QStringView, Variant>> marksWithoutSession = {
    {u"X_InUse", false},        {u"X_RemoteInUse", false}, {u"X_NoC", false},        {u"X_ForceEnd", false},
    {u"X_SessionEnded", false}, {u"X_ConnectionId", u""},  {u"Machine_Name", u""},   {u"X_Idle_Time", 0},
    {u"X_LogCount", 0},         {u"X_TempIde", 0},         {u"X_LoginTime", nullptr}};
