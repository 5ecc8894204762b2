#pragma once

#include <QString>

namespace sqlserver {

// What a session has set and functions go by. The session owns it and may change it between statements.
struct Settings {
    enum class DateOrder { mdy, dmy, ymd, ydm, myd, dym };

    QString database = QStringLiteral("master"); // the current one
    DateOrder dateOrder = DateOrder::mdy;        // SET DATEFORMAT
    int firstWeekday = 7;                        // SET DATEFIRST: 1 is Monday
    QString userName = QStringLiteral("dbo");
    QString loginName = QStringLiteral("sa");
    QString programName, hostName;
};

} // namespace sqlserver
