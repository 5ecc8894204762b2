/*
 * Joins a name to the tests' source folder, fixed at compile time.
 */
#include "support/test_data.h"

QString testData(QStringView name) { return QStringLiteral(TESTS_FOLDER "/") + name.toString(); }
