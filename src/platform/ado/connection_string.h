#pragma once

#include <QString>

#include <utility>
#include <vector>

namespace ado {

// What "Provider=...;Data Source=...;Password=..." says. Names are compared without regard to letter case,
// and of several equal ones the last counts.
class ConnectionString {
public:
    explicit ConnectionString(const QString &text); // throws when the text isn't made of names and values

    QString value(QStringView name, const QString &fallback = {}) const;

private:
    std::vector<std::pair<QString, QString>> entries;
};

// A value as it may be joined into a connection string. What holds ";", a quotation mark or outer blanks is
// quoted, so that no password ends early or adds a name of its own; a value that stands in quotation marks
// already stays.
QString connectionValue(const QString &value);

} // namespace ado
