#pragma once

#include <QString>

// The path of a file or folder among the tests' sources: testData(u"platform/sqlserver").
QString testData(QStringView name);
