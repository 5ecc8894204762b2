#pragma once

#include <QMap>
#include <QString>

// Texts that a program leaves for other programs of the same account under a name such as "Software\Name\1".
// Nobody else can read them. Each name is a file of its own below the user's configuration folder.
bool writePrivateValues(const QString &name,
                        const QMap<QString, QString> &values); // replaces the former ones
QMap<QString, QString> readPrivateValues(const QString &name); // empty when there are none
void removePrivateValues(const QString &name);
