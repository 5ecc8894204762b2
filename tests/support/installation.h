#pragma once

#include "support/temporary_server.h"

// A folder as dadeve-setup leaves it: the common database with ADMIN, the firm number 1 with its database,
// and the settings file. Set up once and copied for each test.
// tests/main/connected_modules.h connects the data modules to one.
class Installation : public TemporaryServer {
public:
    Installation();
    explicit Installation(const QString &copied); // of the databases in that folder
    Installation(const Installation &other) : Installation(other.folder()) {} // nobody may be writing there

    static constexpr QStringView prefix = u"Kadry", administratorPassword = u"Tajne#123", firmName = u"Żuraw";
};

void setUpInstallation(const QString &folder); // what every Installation is a copy of

struct SetupRun {
    int exitCode = 0;
    QString output, errors;
};
// An empty password: the environment has none.
SetupRun runSetup(const QStringList &arguments,
                  QStringView administratorPassword = Installation::administratorPassword);
