#pragma once

#include <QStringView>

#include <array>

// The qualifications that a position demands (ST_KWAL). Each is graded only where it is marked for that.

inline constexpr std::array<QStringView, 5> stageMarks = {u"X_1E", u"X_2E", u"X_3E", u"X_4E", u"X_5E"};
inline constexpr QStringView assessmentMark = u"X_OC";
